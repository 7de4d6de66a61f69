/*
 * Sorts raffle tickets by their state and words that state for display. Times are in seconds.
 */
import { localTimeStamp } from '@/core/format'

export type TicketListType = 'available' | 'used' | 'invalid'
export type TicketCounts = Partial<Record<TicketListType, number>>

export interface RaffleTicket {
  raffle_key: string
  is_used: boolean
  is_end: boolean
  end_time: number
}

const THREE_DAYS = 60 * 60 * 24 * 3

export const isUsable = ({ is_used, is_end }: RaffleTicket) => !is_used && !is_end

/**
 * The order of the checks matters: a used ticket that has also ended reads as used. One with two
 * days left (172800 s, below 259200) is marked as expiring soon, one with four days left gets no
 * stamp.
 */
export function stampOf({ is_used, is_end, end_time }: RaffleTicket) {
  if (is_used) return '已使用'
  if (is_end) return '已过期'
  return end_time - localTimeStamp() < THREE_DAYS ? '即将过期' : ''
}

/**
 * A count of 0 is shown as "(0)"; only a missing count leaves the bare label. 100 becomes "99+".
 */
export const countedLabel = (label: string, count?: number) =>
  count == null ? label : `${label}(${count > 99 ? '99+' : count})`
