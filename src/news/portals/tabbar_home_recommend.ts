import { HTTP_BASE_URL } from '@/core/settings'
import type { DecorationItem } from '@/navigation/jump'
import { REQ_TYPE_NEXT } from '@/widgets/lists/paged_list'
import { shallowRef, type ShallowRef } from 'vue'
import { feedOptionsOf, type FeedExtras } from '../feed_page'
import { useNewsFeed, type NewsFeedAnswer } from '../news_feed'
import type { NewsItem } from '../vexa_common_news_item'
import { feedPathsOf, type Portal } from './portal_paths'

export type PortalExtras = FeedExtras & { NeedVersions?: boolean }

/** The answers of a portal's home feed; a series adds sections of its own. */
export interface PortalAnswer extends NewsFeedAnswer {
  carousel?: (DecorationItem & { add_time?: number })[]
  menu?: DecorationItem[]
  /** The pinned news. */
  top?: NewsItem[]
}

/** For `tabbar_home_news_common` with one kind of a portal's news. */
export function portalFeedExtras(portal: Portal, kind: string): FeedExtras {
  const [first, newer, next] = feedPathsOf(portal, kind)
  return {
    HomeReqUrl: HTTP_BASE_URL + first,
    PrevReqUrl: HTTP_BASE_URL + newer,
    NextReqUrl: HTTP_BASE_URL + next,
  }
}

/** For the home page of a portal. */
export const portalExtras = (portal: Portal): PortalExtras => ({
  ...portalFeedExtras(portal, 'all'),
  NeedVersions: false,
  NewsDataType: 'news',
})

/**
 * A portal's home feed, drawn by `<PortalFeed>`. `sections` holds the lists around the news, from the first load and
 * the pull-downs: a missing or empty one leaves its section as it was.
 */
export function usePortalFeed<Answer extends PortalAnswer = PortalAnswer>(
  extras: FeedExtras,
  onNewsDataUpdate?: (answer: Answer, bMore: boolean) => void,
) {
  const sections: ShallowRef<Partial<Answer>> = shallowRef({})
  const list = useNewsFeed(feedOptionsOf(extras), (answer, kind) => {
    const bMore = kind === REQ_TYPE_NEXT
    const filled = Object.entries(answer).filter(([, value]) => Array.isArray(value) && value.length)
    if (!bMore) sections.value = { ...sections.value, ...Object.fromEntries(filled) }
    onNewsDataUpdate?.(answer as Answer, bMore)
  })
  return { ...list, sections }
}

export type PortalFeed = Omit<ReturnType<typeof usePortalFeed>, 'sections'> & {
  sections: { readonly value: PortalAnswer }
}
