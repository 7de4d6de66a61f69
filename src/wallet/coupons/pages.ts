import type { Coupon } from './coupons_common_data'

declare module '@/core/windows' {
  interface PageEvents {
    /** At the page that has bought a coupon, with its key; from the older checkout it has no detail. */
    PaymentSucceed: Pick<Coupon, 'unique_key'> | undefined
  }
}
