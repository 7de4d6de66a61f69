/*
 * Merges the coupon pages' parameters and events into the interfaces of `@/core/windows`. It
 * consists of types alone, so it does nothing at run time.
 */
import type { FromData } from '@/core/from_data'
import type { CouponCounts, MyCouponsType } from './my_coupons'

/**
 * Has no keys of its own, for pages that are opened without parameters.
 */
type NoExtras = Record<never, never>
type Return = { FromData?: FromData | null }

declare module '@/core/windows' {
  interface PageExtras {
    coupons_center_main: Return
    coupons_center_recommend: NoExtras
    coupons_center_sub: { CouponsType: string }
    coupons_exchange_main: Return
    coupons_exchange_sub: NoExtras
    mall_details_coupons_list_main: { GoodsId: string }
    mall_details_coupons_list_sub: { GoodsId: string }
    my_coupons_main: Return
    my_coupons_sub: NoExtras
  }
  // A `void` event carries no value. In `RefreshCouponCount`, `Init` tells the two shapes apart,
  // so it must be tested before `Type` and `Value` are read.
  interface PageEvents {
    ChangeTable: { TableId: string }
    RefreshMyCoupons: void
    /** All counts, or by how many one has fallen. */
    RefreshCouponCount: ({ Init: true } & CouponCounts) | { Init: false; Type: MyCouponsType; Value: number }
    /** `All`: rows that are still to come will be ticked too. */
    UpdateChooseCount: { Count: number; All: boolean }
    ChangeCouponsType: { Type: MyCouponsType }
    ChangeManagerMode: { Manager: boolean }
    ChangeAllSelectState: { Select: boolean }
    DeleteSelectCoupons: void
  }
}
