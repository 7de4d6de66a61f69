/*
 * Declares the extras of the pages for buying live time and for its records; only the main buying
 * page takes any, an optional `FromData`.
 */
import type { FromData } from '@/core/from_data'

type NoExtras = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    'live_manage/live_time_buy_main': { FromData?: FromData | null }
    'live_manage/live_time_buy_sub': NoExtras
    'live_manage/match_live_consume_detail': NoExtras
    'live_manage/match_live_consume_recharege': NoExtras
    'live_manage/match_live_consume_expend': NoExtras
  }
}
