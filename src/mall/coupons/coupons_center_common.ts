/*
 * Decides what a tap on a coupon card does: a coupon already held opens its goods, another is
 * claimed.
 */
import { runtime } from '@/runtime'
import { openCouponGoods } from '@/wallet/coupons/coupon_goods'
import { CouponReceive } from '@/wallet/coupons/coupon_receive'
import { GetNeedMoney, isCouponHeld, type Coupon } from '@/wallet/coupons/coupons_common_data'

export const COUPON_PAGE_SIZE = 20

/** The taps on a list's coupon cards. `mark` changes every coupon of a key. */
export function CouponsCenterCommon(mark: (key: string, fields: Partial<Coupon>) => void) {
  // An event without a value is ignored; otherwise coupons of the bought key are flagged
  // `bReceive` through the list's own `mark`.
  runtime.on('PaymentSucceed', (bought) => bought && mark(bought.unique_key, { bReceive: true }))
  const claims = new CouponReceive(mark)
  return {
    onClickGetCouponsButton(coupon: Coupon) {
      if (isCouponHeld(coupon)) openCouponGoods(coupon)
      else void claims.SendCouponReceiveReq(coupon.unique_key, GetNeedMoney(coupon))
    },
  }
}
