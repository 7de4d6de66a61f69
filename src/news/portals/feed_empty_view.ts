import { getCommonSuyStyle, VexaCreateWebview } from '@/core/windows'
import { runtime, type AppWindow } from '@/runtime'

/**
 * For the host of a feed page: the empty page lies over the feed while that has no news. Above it the feed can be
 * pulled. A host of several feeds names the one on show, and hides the empty page when it shows another.
 */
export function useFeedEmptyView(id: string, topOffset = 38, shownFeed?: () => AppWindow | undefined) {
  let view: AppWindow | undefined
  const hide = () => view?.hide()
  const isShown = (WebviewId?: string) => !shownFeed || !WebviewId || WebviewId === shownFeed()?.id

  runtime.on('HideNewsEmptyView', (detail) => isShown(detail?.WebviewId) && hide())
  runtime.on('ShowNewsEmptyView', (detail) => {
    if (!isShown(detail?.WebviewId)) return
    if (view) return view.show()
    const top = shownFeed?.()?.style.top
    const style = getCommonSuyStyle(top ? parseInt(top) : undefined, undefined, topOffset)
    view = VexaCreateWebview('wox_common_empty_view', id, style, { TipText: detail?.TipText || '暂无信息' })
    runtime.window.append(view)
  })
  return { hide }
}
