import { getCommonSuyStyle, VexaCreateWebview } from '@/core/windows'
import { runtime, type AppWindow } from '@/runtime'

/** For the host of a feed page: the empty page lies over the feed while that has no news. Above it the feed can be pulled. */
export function useFeedEmptyView(id: string, topOffset = 38) {
  let view: AppWindow | undefined
  runtime.on('HideNewsEmptyView', () => view?.hide())
  runtime.on('ShowNewsEmptyView', (detail) => {
    if (view) return view.show()
    const style = getCommonSuyStyle(undefined, undefined, topOffset)
    view = VexaCreateWebview('wox_common_empty_view', id, style, { TipText: detail?.TipText || '暂无信息' })
    runtime.window.append(view)
  })
}
