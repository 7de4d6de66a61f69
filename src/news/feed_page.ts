import { HTTP_BASE_URL } from '@/core/settings'
import type { PageExtras } from '@/core/windows'
import { runtime } from '@/runtime'
import { REQ_TYPE_NEXT } from '@/widgets/lists/paged_list'
import { nextTick, watch } from 'vue'
import { useNewsFeed, type NewsFeedAnswer, type NewsFeedOptions } from './news_feed'

/** Whatever address a page was given, the association's own server is asked. */
const pathOf = (address: string) => address.replace(HTTP_BASE_URL, '')

export type FeedExtras = PageExtras['tabbar_home_news_common']

export const feedOptionsOf = (extras: FeedExtras): NewsFeedOptions => ({
  RequestUrl: pathOf(extras.HomeReqUrl),
  PrevRequestUrl: pathOf(extras.PrevReqUrl).replace('@PAGE', '{TIME}'),
  NextRequestUrl: pathOf(extras.NextReqUrl).replace('@PAGE', '{PAGE}'),
  RequestBody: extras.HomeBody,
  DecDataType: extras.NewsDataType,
  reloads: extras.IsNeedFiltrate,
})

/** The feed of a page whose host names the addresses, and shows the empty view. The hook hears of each answer once it is drawn. */
export function useFeedPage<Answer extends NewsFeedAnswer = NewsFeedAnswer>(
  extras: FeedExtras,
  onNewsDataUpdate?: (answer: Answer, bMore: boolean) => void,
) {
  const host = runtime.window.parent
  const from = { WebviewId: runtime.window.id }
  const list = useNewsFeed(feedOptionsOf(extras), (answer, kind) => {
    if (answer.info != null) host?.fire('UpdateHomePlusInfo', { PlusInfo: answer.info })
    void nextTick(() => {
      host?.fire(list.items.value.length ? 'HideNewsEmptyView' : 'ShowNewsEmptyView', from)
      onNewsDataUpdate?.(answer as Answer, kind === REQ_TYPE_NEXT)
    })
  })

  watch(list.shows, (shows) => shows === 'failure' && host?.fire('HideNewsEmptyView', from))
  runtime.on('ChangeTabbarType', () => {
    if (!list.hasNews() && !list.state.loading) void list.loadHome()
  })
  return list
}
