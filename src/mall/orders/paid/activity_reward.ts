import type { Coupon } from '@/wallet/coupons/coupons_common_data'

export const RAFFLE_TICKET = 1
export const REWARD_COUPON = 2

/** What a payment or a confirmed receipt has earned. */
export interface ActivityReward {
  type: number | string
  /** Of a ticket: its id, its raffle's key and its end. */
  id?: number | string
  unique_key?: string
  end_time?: number | string
  coupon?: Coupon
}
