/*
 * Adds the race detail pages and their events to the app's window types; nothing runs here. The
 * sub pages of collecting and results need the chosen stage besides the usual extras.
 */
import type { ChosenStage, RaceExtras } from './match_details'

declare module '@/core/windows' {
  interface PageExtras {
    'match_detail/match_details_main': { unique_key: string; MatchName?: string }
    'match_detail/match_signup_main': RaceExtras
    'match_detail/match_collect_main': RaceExtras
    'match_detail/match_result_main': RaceExtras
    'match_detail/match_signup_sub': RaceExtras
    'match_detail/match_collect_sub': RaceExtras & ChosenStage
    'match_detail/match_result_sub': RaceExtras & ChosenStage
  }
  interface PageEvents {
    ClickMatchGameTab: ChosenStage & { unique_key: string }
    UpdateMatchMyResult: void
  }
}
