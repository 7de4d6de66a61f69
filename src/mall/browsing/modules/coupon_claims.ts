/*
 * Tracks the coupons of a page while they are claimed or bought. Claims and payments write changes
 * by key into one reactive map, and the button's text and its click both read the coupon through
 * `closedAs`, so they agree on whether it is still open.
 */
import { runtime } from '@/runtime'
import { CouponReceive } from '@/wallet/coupons/coupon_receive'
import { GetNeedMoney, isCouponHeld, type Coupon } from '@/wallet/coupons/coupons_common_data'
import { reactive } from 'vue'

export type CouponClaims = ReturnType<typeof useCouponClaims>

/** Claims and buys the coupons of a page, and knows by key what has become of them since they were answered. */
export function useCouponClaims({ tellsRefusals = false } = {}) {
  const changes = reactive(new Map<string, Partial<Coupon>>())
  // A new change replaces the earlier one for that key; the two aren't merged.
  const mark = (key: string, change: Partial<Coupon>) => void changes.set(key, change)
  const claims = new CouponReceive(mark, tellsRefusals)
  runtime.on('PaymentSucceed', (bought) => bought && mark(bought.unique_key, { bReceive: true }))

  // Being held goes before being sold out. A missing `surplus` gives NaN, which is not <= 0, so
  // the coupon stays open.
  function closedAs(coupon: Coupon) {
    const current = { ...coupon, ...changes.get(coupon.unique_key) }
    if (isCouponHeld(current)) return 'StatusHave'
    return Number(current.surplus) <= 0 ? 'StatusNot' : undefined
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
    // Without the changes, coupons count again just as they were answered.
    forget: () => changes.clear(),
  }
}
