/*
 * Declares what the pages for matching entrant names are opened with and what their events carry.
 * The search frame and the name selection each use one record type for both the page's extras and
 * the event that shows it, so either way in gives data of the same shape.
 */
import type { FromData } from '@/core/from_data'
import type { JoinedRace } from './matching'

type NoExtras = Record<never, never>
/**
 * `useMatching` fills it from the starting page and its refresh event; null and absence are both
 * allowed.
 */
type Return = { FromData?: FromData | null }
type SearchFrameRecord = Return & { webviewId: string }
type SelectNameRecord = Return & { MatchData: JoinedRace }

declare module '@/core/windows' {
  interface PageExtras {
    'match_statis/matching_search_frame': SearchFrameRecord
    'match_statis/matching_search_result_main': Return & { Keyword: string }
    'match_statis/matching_search_result_sub': NoExtras
    'match_statis/matching_confirm_main': Return & {
      unique_key: string
      MatchName: string
      Year: number | string
      Keyword: string
    }
    'match_statis/matching_confirm_sub': NoExtras
    'match_statis/my_join_match_main': NoExtras
    'match_statis/my_join_match_sub': NoExtras
    'match_statis/relieve_matching_list_main': Return & { SelectYear: number | string }
    'match_statis/relieve_matching_list_sub': NoExtras
    'match_statis/relieve_matching_select_name': SelectNameRecord
  }
  interface PageEvents {
    ShowSearchFrameView: SearchFrameRecord
    ClickMatchingSearch: { Keyword: string }
    RefreshJoinMatchList: void
    RaceMatched: { Year: number | string }
    ShowSelectNameView: SelectNameRecord
  }
}
