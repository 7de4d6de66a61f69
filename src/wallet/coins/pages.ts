/*
 * Merges the coin pages' names, their opening extras and an event without a payload into the
 * interfaces of the window module; nothing here runs.
 */
import type { FromData } from '@/core/from_data'

declare module '@/core/windows' {
  interface PageExtras {
    'pigeon_coin/pigeon_coin_balance': { FromData?: FromData | null }
    'pigeon_coin/pigeon_coin_exchange': { FromData?: FromData | null }
    'pigeon_coin/pigeon_coin_exchange_agreement': Record<never, never>
    'pigeon_coin/pigeon_coin_record_main': Record<never, never>
    'pigeon_coin/pigeon_coin_record_sub': Record<never, never>
  }
  interface PageEvents {
    RefreshPigeonCoinBalance: void
  }
}
