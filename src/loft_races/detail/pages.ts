/*
 * Adds the race detail pages to the shared page and event types by declaration merging, so that
 * each page's extras and each event's payload are checked by name. The import and export make this
 * a module, without which the block would not merge.
 */
import type { LoftMatchLiveAnswer } from './race_detail'

type Key = { unique_key: string }
export type RaceTabExtras = Key & { LoftName?: string }

declare module '@/core/windows' {
  interface PageExtras {
    'match_detail_loft/loft_match_detail_main': RaceTabExtras
    'match_detail_loft/loft_match_path_main': RaceTabExtras
    'match_detail_loft/loft_match_path_sub': Key & { PathData?: LoftMatchLiveAnswer }
    'match_detail_loft/loft_match_data_live_sub': Partial<Key>
    'match_detail_loft/loft_match_rule_sub': RaceTabExtras
    'match_detail_loft/loft_match_dove_main': RaceTabExtras
    'match_detail_loft/loft_match_dove_sub': Key
    'match_detail_loft/loft_history_match_main': Key & { loftName?: string }
    'match_detail_loft/loft_history_match_sub': Record<never, never>
  }
  interface PageEvents {
    UpdateLoftName: { LoftName: string }
    ChangeMyReportItem: void
    ChangeRuleItem: void
  }
}
