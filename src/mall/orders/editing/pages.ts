import type { Coupon } from '@/wallet/coupons/coupons_common_data'

interface CouponChoice {
  Title: string
  CouponsDatas: Coupon[]
  /** "common" for the platform, else a seller's key. */
  CouponCate: string
}

declare module '@/core/windows' {
  interface PageExtras {
    mall_order_coupons_select_list: CouponChoice
  }
  interface PageEvents {
    ShowCouponsSelectList: CouponChoice
    /** The key "0" is no coupon. */
    SelectCoupons: { CouponCate: string; CouponsKey: string }
  }
}
