/*
 * Tours the two pages that follow a payment, both as the fancier. The first needs a real order, so
 * one with a raffle ticket and two coupons is placed and paid in the sample when its extras are
 * asked for; the second gets by with fixed extras.
 */
import { couponsOf, shownCoupon } from '../../../../../sample/wallet/coupons'
import { payByBalance } from '../../../../../sample/wallet/order_book'
import { daysFromNow } from '../../../../../sample/world'
import type { TestPhone } from '../../../phone'
import { tour } from '../../../tour'
import { fancier, order } from '../../../wallet/paying'

const as = fancier.account

function rewarded(phone: TestPhone) {
  const ticket = { type: 1, id: 7, unique_key: 'raffle', end_time: daysFromNow(7) }
  const coupons = couponsOf(phone.sample)
    .slice(2, 4)
    .map((offer) => ({ type: 2, coupon: shownCoupon(offer) }))
  const placed = order(phone, { onPaid: () => [ticket, ...coupons] })
  // Paying comes after placing, since the rewards are handed over by the order's onPaid.
  payByBalance(phone.sample, placed)
  return { unique_key: placed.key }
}

tour([
  { page: 'mall/order/order_payment_success', as, extras: rewarded, optional: true },
  {
    page: 'mall_payfor_success',
    as,
    extras: { From: 'assoc_cost', ordernum: '17982847001001', Balance: false },
    optional: true,
  },
])
