import { HTTP_BASE_URL } from '@/core/settings'
import type { PageExtras } from '@/core/windows'
import { runtime } from '@/runtime'
import { REQ_TYPE_NEXT } from '@/widgets/lists/paged_list'
import { nextTick } from 'vue'
import { useNewsFeed, type NewsFeedAnswer } from './news_feed'

/** Whatever address a page was given, the association's own server is asked. */
const pathOf = (address: string) => address.replace(HTTP_BASE_URL, '')

/** The feed of a page whose host names the addresses, and shows the empty view. The hook hears of each answer once it is drawn. */
export function useFeedPage<Answer extends NewsFeedAnswer = NewsFeedAnswer>(
  extras: PageExtras['tabbar_home_news_common'],
  onNewsDataUpdate?: (answer: Answer, bMore: boolean) => void,
) {
  const host = runtime.window.parent
  const list = useNewsFeed(
    {
      RequestUrl: pathOf(extras.HomeReqUrl),
      PrevRequestUrl: pathOf(extras.PrevReqUrl).replace('@PAGE', '{TIME}'),
      NextRequestUrl: pathOf(extras.NextReqUrl).replace('@PAGE', '{PAGE}'),
      RequestBody: extras.HomeBody,
      DecDataType: extras.NewsDataType,
      reloads: extras.IsNeedFiltrate,
    },
    (answer, kind) => {
      if (answer.info != null) host?.fire('UpdateHomePlusInfo', { PlusInfo: answer.info })
      void nextTick(() => {
        if (!list.hasNews()) host?.fire('ShowNewsEmptyView')
        onNewsDataUpdate?.(answer as Answer, kind === REQ_TYPE_NEXT)
      })
    },
  )

  runtime.on('ChangeTabbarType', () => {
    if (!list.hasNews() && !list.state.loading) void list.loadHome()
  })
  return list
}
