/*
 * Merges the introduction pages into the app's window types. A page typed Record<never, never> is
 * handed no race; introducedRace can find it in the extras of the open match_introduce_main.
 */
import type { MatchDetailsJson, RaceExtras } from '../detail/match_details'

type OfRace = { MatchDetailsJson: MatchDetailsJson; unique_key?: string }

declare module '@/core/windows' {
  interface PageExtras {
    'match_detail/match_introduce_main': RaceExtras
    'match_detail/match_score_detail': OfRace
    'match_detail/match_expected_return': OfRace
    'match_detail/match_price_allocation': OfRace
    'match_detail/match_score_calculation_method': OfRace
    'match_detail/match_read_rules': { Rules?: string }
    'match_detail/match_introduce_base_info': Record<never, never>
    'match_detail/match_rule_detail': Record<never, never>
  }
}
