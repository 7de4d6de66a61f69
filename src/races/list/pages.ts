/**
 * Types the windows of the race list and search, and the events that pass between windows.
 * Declarations merge with those of the other modules, so a key must keep one type throughout. A
 * void event carries no data.
 */
declare module '@/core/windows' {
  interface PageExtras {
    vexa_match_list_main: Record<never, never>
    vexa_match_list_sub: Record<never, never>
    vexa_match_content_main: Record<never, never>
    vexa_match_content_sub: Record<never, never>
    vexa_matchsearch_main: { RecommendAssoc?: object }
    vexa_matchsearch_sub: Record<never, never>
    /** Without a year, or with "0", the total standings. */
    match_standings_search_main: { year?: string | number }
    match_standings_search_sub: Record<never, never>
  }
  interface PageEvents {
    UpdateShareInfo: { ShareTitle?: string; ShareUrl?: string; ShareImage?: string | null }
    OpenMatchSearchView: void
    ClickSearchStandings: { Keyword: string }
  }
}
