import { runtime } from '@/runtime'
import { openCouponGoods } from '@/wallet/coupons/coupon_goods'
import { CouponReceive } from '@/wallet/coupons/coupon_receive'
import { GetNeedMoney, isCouponHeld, type Coupon } from '@/wallet/coupons/coupons_common_data'

export const COUPON_PAGE_SIZE = 20

/** The taps on a list's coupon cards. `mark` changes every coupon of a key; `reload` follows a purchase or a login. */
export function CouponsCenterCommon(
  mark: (key: string, fields: Partial<Coupon>) => void,
  reload: () => unknown,
) {
  runtime.on('PaymentSucceed', () => reload())
  // Also in the tabs and sheets that haven't asked for the login.
  runtime.on('UpdateLoginState', () => reload())

  const claims = new CouponReceive(mark)
  return {
    onClickGetCouponsButton(coupon: Coupon) {
      if (isCouponHeld(coupon)) openCouponGoods(coupon)
      else void claims.SendCouponReceiveReq(coupon.unique_key, GetNeedMoney(coupon))
    },
  }
}
