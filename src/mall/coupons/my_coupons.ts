/*
 * Gives the tabs of the user's coupons, the types derived from their ids, and the text of a tab's
 * count.
 */
import type { Coupon } from '@/wallet/coupons/coupons_common_data'

export const myCouponsTabs = [
  { id: 'allow', name: '可用' },
  { id: 'used', name: '已使用' },
  { id: 'invalid', name: '失效' },
] as const

export type MyCouponsType = (typeof myCouponsTabs)[number]['id']
export type CouponCounts = Partial<Record<MyCouponsType, number | string>>

export interface MyCouponsPage {
  list: Coupon[]
  info?: CouponCounts | null
}

/**
 * 100 becomes "99+", while -3, undefined or text that isn't a number becomes "0".
 */
export const countText = (count?: number | string) =>
  Number(count) > 99 ? '99+' : `${Math.max(0, Number(count) || 0)}`
