import { OpenVexaMallGoodsListView } from '@/navigation/openers/mall'
import { COUPON_LIMIT_REACHED, COUPON_SOLD_OUT, CouponReceive } from '@/wallet/coupons/coupon_receive'
import { GetNeedMoney, isCouponHeld, type Coupon } from '@/wallet/coupons/coupons_common_data'

/** The taps on a list's coupon cards. `mark` changes every coupon of a key. */
export function CouponsCenterCommon(mark: (key: string, fields: Partial<Coupon>) => void) {
  const claims = new CouponReceive(
    (answer, key) => isCouponHeld(answer) && mark(key, { bReceive: true }),
    (code, key) => {
      if (code === COUPON_LIMIT_REACHED) mark(key, { bReceive: true })
      else if (code === COUPON_SOLD_OUT) mark(key, { surplus: 0 })
      else return false
      return true
    },
  )

  return {
    onClickGetCouponsButton(coupon: Coupon) {
      const { unique_key, use_limit, amount } = coupon
      if (isCouponHeld(coupon)) OpenVexaMallGoodsListView({ Coupons: { unique_key, use_limit, amount } })
      else void claims.SendCouponReceiveReq(unique_key, GetNeedMoney(coupon))
    },
  }
}
