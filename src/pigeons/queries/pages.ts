/**
 * Adds the query pages and their events to the window module's interfaces, so that extras and
 * event data are typed by page or event name. The keyword is optional wherever it appears, so a
 * receiver needs a default for it.
 */
type Keyword = { Keyword?: string }
/** In px. */
type Height = { ViewHeight?: number }

declare module '@/core/windows' {
  interface PageExtras {
    'tools/footring_score_query_main': Keyword
    'tools/footring_score_query_sub': Record<never, never>
    'tools/owner_score_query_main': Keyword
    'tools/owner_score_query_sub': Record<never, never>
    'tools/owner_trade_query_main': Keyword
    'tools/owner_trade_query_sub': Record<never, never>
    'tools/tools_dove_ovner_detail_main': { unique_key: string }
    'tools/half_owner_score_query_main': Keyword & Height
    'tools/half_owner_score_detail_main': { unique_key: string } & Height
    'tools/half_owner_trade_query_main': Keyword & Height
  }
  interface PageEvents {
    SearchFootringScore: Keyword
    SearchDoveOwnerResult: Keyword
    SearchOwnerTradeRecord: Keyword
    ShowHalfOwnerScoreView: Keyword
    ShowHalfOwnerTradeView: Keyword
    ShowOwnerScoreDetail: { unique_key: string }
  }
}

/**
 * `useQuery` reads `Keyword` from whichever of these it listens to, so an event added here must
 * carry one.
 */
export type SearchEvent = 'SearchFootringScore' | 'SearchDoveOwnerResult' | 'SearchOwnerTradeRecord'
