/**
 * Types the windows that search for sessions, or for lots within one session, and the events that
 * carry the keyword to them.
 */
type Nothing = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    'mall/sc_auction_topic_search_main': { SearchType?: string }
    'mall/sc_auction_topic_search_sub': Nothing
    'mall/sc_auction_topic_detail_search_main': { unique_key: string; ClassifyTopic?: boolean }
    'mall/sc_auction_topic_detail_search_sub': Nothing
    auction_topic_detail_search_main: { unique_key: string }
    auction_topic_detail_search_sub: Nothing
  }
  interface PageEvents {
    AuctionTopicSearch: { Keyword: string }
    AuctionTopicDetailSearch: { Keyword: string }
  }
}

/**
 * Both events have the same payload, so code given either name can treat them alike.
 */
export type SearchEvent = 'AuctionTopicSearch' | 'AuctionTopicDetailSearch'
