import type { MatchListQuery } from './loft_match'

declare module '@/core/windows' {
  interface PageExtras {
    'match_detail_loft/new_loft_match_list_main': Record<never, never>
    'match_detail_loft/new_loft_match_list_sub': Record<never, never>
  }
  interface PageEvents {
    /** The list of matches to release gets it without a query. */
    RefreshMatchList: MatchListQuery | undefined
    UpdateAreaList: { AreaList: (number | string)[] }
  }
}
