/**
 * Types the visit pages and their search events for '@/core/windows'; both search pages share one
 * set of extras, of which only the loft's number is required.
 */
type VisitSearch = { LoftNumber: number | string; MatchKey?: string; Self?: boolean }

declare module '@/core/windows' {
  interface PageExtras {
    loft_info_visit: { LoftNumber: number | string }
    loft_visit_search_main: VisitSearch
    loft_visit_search_sub: VisitSearch
    loft_visit_details_main: { VisitId: number | string }
  }
  interface PageEvents {
    ClickSearchIcon: void
    ClickVisitSearchBut: { Keyword: string }
  }
}
