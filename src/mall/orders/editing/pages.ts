/*
 * Opening the coupon picker takes a `CouponChoice` as its extras.
 */
import type { CouponChoice } from '@/wallet/coupons/pages'

declare module '@/core/windows' {
  interface PageExtras {
    mall_order_coupons_select_list: CouponChoice
  }
}
