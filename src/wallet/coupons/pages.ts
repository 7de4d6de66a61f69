import type { Coupon } from './coupons_common_data'

/** What a `<CouponPicker>`'s page is opened with. */
export interface CouponChoice {
  Title: string
  CouponsDatas: Coupon[]
  /** "common" for the platform, else a seller's key. */
  CouponCate: string
}

declare module '@/core/windows' {
  interface PageEvents {
    ShowCouponsSelectList: CouponChoice
    /** The key "0" is no coupon. */
    SelectCoupons: { CouponCate: string; CouponsKey: string }
    /** At the page that has bought a coupon, with its key; from the older checkout it has no detail. */
    PaymentSucceed: Pick<Coupon, 'unique_key'> | undefined
  }
}
