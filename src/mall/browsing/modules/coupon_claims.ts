import { runtime } from '@/runtime'
import { COUPON_LIMIT_REACHED, COUPON_SOLD_OUT, CouponReceive } from '@/wallet/coupons/coupon_receive'
import { GetNeedMoney, isCouponHeld, type Coupon } from '@/wallet/coupons/coupons_common_data'
import { reactive } from 'vue'

type Closed = 'StatusHave' | 'StatusNot'

export type CouponClaims = ReturnType<typeof useCouponClaims>

/** Claims and buys the coupons of a page, and knows by key what has become of them since they were answered. */
export function useCouponClaims({ tellsRefusals = false } = {}) {
  const marks = reactive(new Map<string, Closed>())

  const claims = new CouponReceive(
    (answer, key) => isCouponHeld(answer) && marks.set(key, 'StatusHave'),
    (code, key) => {
      if (code === COUPON_LIMIT_REACHED) marks.set(key, 'StatusHave')
      else if (code === COUPON_SOLD_OUT) marks.set(key, 'StatusNot')
      else return false
      return !tellsRefusals
    },
    !tellsRefusals,
  )
  runtime.on('PaymentSucceed', (bought) => bought && marks.set(bought.unique_key, 'StatusHave'))

  function closedAs(coupon: Coupon): Closed | undefined {
    if (isCouponHeld(coupon)) return 'StatusHave'
    return marks.get(coupon.unique_key) ?? (Number(coupon.surplus) <= 0 ? 'StatusNot' : undefined)
  }

  return {
    closedAs,
    buttonText(coupon: Coupon) {
      const closed = closedAs(coupon)
      if (closed) return closed === 'StatusHave' ? '已领取' : '已领光'
      return GetNeedMoney(coupon) ? `${GetNeedMoney(coupon)}元抢购` : '立即领取'
    },
    onClickGetCouponsButton(coupon: Coupon) {
      if (!closedAs(coupon)) void claims.SendCouponReceiveReq(coupon.unique_key, GetNeedMoney(coupon))
    },
    forget: () => marks.clear(),
  }
}
