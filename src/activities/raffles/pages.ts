/*
 * Merges the raffle pages and their events into the types of `@/core/windows`, so a page name or
 * event name fixes the shape of its data. Raffles are named by `unique_key` and prizes by
 * `prize_key`; the two are not interchangeable.
 */
import type { FromData } from '@/core/from_data'
import type { TicketCounts, TicketListType } from './tickets'

type Raffle = { unique_key: string; FromData?: FromData | null }

declare module '@/core/windows' {
  interface PageExtras {
    'raffle/raffle_activity_detail': Raffle
    'raffle/raffle_draw_turntable': Raffle
    'raffle/raffle_draw_tiger': Raffle
    'raffle/raffle_address_info': { prize_key: string; prizeName?: string; FromData?: FromData | null }
    /** With a raffle's key, only the prizes of that raffle. */
    'raffle/raffle_result_main': { unique_key?: string }
    'raffle/raffle_result_sub': Record<never, never>
    'raffle/raffle_result_prize_detail': { prize_key: string }
    'raffle/raffle_ticket_list_main': Record<never, never>
    'raffle/raffle_ticket_list_sub': Record<never, never>
  }
  interface PageEvents {
    RefreshRaffleActivity: void
    RefreshRaffleResult: void
    RefreshTicketList: void
    ChangeTicketListType: { Type: TicketListType }
    /**
     * The counts are partial, so a listener must expect a list type to be missing.
     */
    RefreshTicketNumber: TicketCounts
  }
}
