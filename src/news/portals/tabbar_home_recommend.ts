import { HTTP_BASE_URL } from '@/core/settings'
import type { DecorationItem } from '@/navigation/jump'
import { REQ_TYPE_NEXT } from '@/widgets/lists/paged_list'
import { shallowRef, type ShallowRef } from 'vue'
import { feedOptionsOf, type FeedExtras } from '../feed_page'
import { useNewsFeed, type NewsFeedAnswer } from '../news_feed'
import type { NewsItem } from '../vexa_common_news_item'

export type PortalExtras = FeedExtras & { NeedVersions?: boolean }

/** The answers of a portal's home feed; a series adds sections of its own. */
export interface PortalAnswer extends NewsFeedAnswer {
  carousel?: (DecorationItem & { add_time?: number })[]
  menu?: DecorationItem[]
  /** The pinned news. */
  top?: NewsItem[]
}

const homePaths = {
  home: 'home-home.html',
  worldchampionship: 'worldchampionship-home.html',
  chinacup: 'chinacup-home.html',
  worldcup: 'worldcup-home.html',
  league: 'league-home.html',
  springleague: 'springleague-home.html',
  intercontinentalcup: 'intercontinentalcup-home.html',
}

/** For the home page of a portal. */
export const portalExtras = (portal: keyof typeof homePaths): PortalExtras => ({
  NeedVersions: false,
  HomeReqUrl: HTTP_BASE_URL + homePaths[portal],
  PrevReqUrl: `${HTTP_BASE_URL}${portal}-prev-all-@PAGE.html`,
  NextReqUrl: `${HTTP_BASE_URL}${portal}-next-all-@PAGE.html`,
  NewsDataType: 'news',
})

/** For `tabbar_home_news_common` with one kind of a portal's news, such as intercontinentalcup-rule.html. */
export const portalFeedExtras = (portal: string, kind: string): FeedExtras => ({
  HomeReqUrl: `${HTTP_BASE_URL}${portal}-${kind}.html`,
  PrevReqUrl: `${HTTP_BASE_URL}${portal}-prev-${kind}-@PAGE.html`,
  NextReqUrl: `${HTTP_BASE_URL}${portal}-next-${kind}-@PAGE.html`,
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
