/** The first fancier's 60 earlier orders, in all states. They hold no stock. */
import { OrderPayStatus } from '../../../src/wallet/payment/payment_records'
import type { User } from '../../account/users'
import { leadingBid, lotsOf, priceOf } from '../../auction/house'
import { bidderOf } from '../../auction/offers'
import { further } from '../../auction/sessions'
import { kept, type Feature } from '../../feature'
import { cycle, DAY, HOUR, times } from '../../kit'
import { bookPastPoints } from '../../points/ledger'
import type { Sample } from '../../sample'
import { bookPast } from '../../wallet/ledger'
import { payInThePast, placeOrder, refundInThePast } from '../../wallet/order_book'
import { daysFromNow, people } from '../../world'
import { articlesOf } from '../catalogue'
import { giftsOf } from '../terms'
import { articleLine, basketOf, billOf, lotLine, sum, type Line } from './baskets'
import { isCalledOff, refuses, ship, Stage } from './delivery'
import { awaitSeller, enterOrder, placedOrdersOf, pointsFor } from './orders'

/**
 * The history below is made for this account only, and the points orders take their own sample
 * history from it too.
 */
export const regularBuyer = people[0]!

/**
 * The last three are payment states of orders that were never paid, and are looked up in
 * `OrderPayStatus`. The others name a `Stage` and are reached only after a payment.
 */
type State = keyof typeof Stage | 'waiting' | 'cancelled' | 'timedOut'
/**
 * Orders 0 to 8 take these by index. Index 1 is the lot that still waits, and the shipped ones
 * begin at 6, where `ageOf` jumps from minutes to days.
 */
const LATEST: State[] = [
  'waiting',
  'waiting',
  'waiting',
  'paid',
  'paid',
  'paid',
  'shipped',
  'shipped',
  'shipped',
]
/**
 * Taken in turn from order 9 on, so 9 is completed and 13 refused. Order 12 has to be completed,
 * as the refund for its lacking goods is made only on that path.
 */
const EARLIER: State[] = [
  'completed',
  'completed',
  'cancelled',
  'completed',
  'refused',
  'timedOut',
  'completed',
  'unhandled',
]

/** In seconds. */
const ageOf = (index: number) => (index < 6 ? (index + 1) * 700 : (index - 4) * DAY + index * 977)

/** Makes the user the winner of the last small session's lot that a stranger had won by that time. */
function winLot(sample: Sample, user: User, time: number) {
  // Lots without bids drop out before `leadingBid` is asked. The `!` at the end needs the sample
  // to hold a suitable lot for each time asked; without one the next line would fail.
  const lot = further
    .filter(({ firstEnd }) => firstEnd < time)
    .flatMap((session) => lotsOf(sample, session))
    .findLast((lot) => lot.closed && lot.bids.length && !leadingBid(lot)!.account)!
  Object.assign(leadingBid(lot)!, bidderOf(user), { onSite: false })
  return lot
}

/** The latest is `dd9001`. One in four is a won pigeon, one in three has several goods. */
function linesOf(sample: Sample, user: User, index: number): Line[] {
  if (index % 4 === 1) {
    const lot = winLot(sample, user, daysFromNow(0) - ageOf(index))
    const line = lotLine(lot, priceOf(lot))
    // Order 1 is the lot that still waits for payment, so its transport is left open. Later lots
    // take the first one offered.
    return [{ ...line, transport: index > 1 ? line.transports[0] : undefined }]
  }
  const articles = articlesOf(sample).filter(({ bird, seller }) => !bird && !refuses(seller))
  // An index that divides by 3 and isn't a lot gives 2, 4 or 5 rows: order 3 gets 2 + 3 = 5. Order
  // 12 gets 2, so it has the row 1 that is marked as lacking.
  return times(index % 3 ? 1 : 2 + (index % 4), (row) => {
    const article = cycle(articles, index * 5 + row * 7)
    const gifts = giftsOf(sample, article)
      .slice(0, 1)
      .map((article) => ({ article, count: 1 }))
    // The fields after the spread replace those of `articleLine`, so they must stay below it.
    return {
      ...articleLine(sample, article, 1 + ((index + row) % 2)),
      gifts,
      article: undefined,
      isLacking: index === 12 && row === 1,
    }
  })
}

function enterPast(sample: Sample, user: User, index: number) {
  const state = LATEST[index] ?? cycle(EARLIER, index - LATEST.length)
  const lines = linesOf(sample, user, index)
  const isLot = lines[0]!.saleType === 2
  const basket = basketOf(user, lines, isLot ? 20000 : 0)
  if (index % 6 === 0) basket.remarks = '请在工作日送货，谢谢'
  if (isLot) basket.coupons = { 0: '0', [lines[0]!.seller.key]: '0' }
  const bill = billOf(sample, basket, [])
  const terms = {
    key: `dd${9001 + index}`,
    name: `购买${lines[0]!.name}`,
    cents: bill.cents,
    seconds: isLot ? 2 * DAY : 5 * HOUR,
  }
  const payment = placeOrder(sample, user, terms)
  // Moves the order back from the moment it was placed: order 0 by 700 seconds, order 6 by two
  // days and 5862 seconds. The trade number contains this time, so it can be made only afterwards.
  payment.create_time -= ageOf(index)
  payment.out_trade_no = `${payment.create_time}${9001 + index}`
  const order = enterOrder(sample, {
    kind: isLot ? 4 : 1,
    basket,
    bill,
    payment,
    isOpen: isLot && state === 'waiting',
  })
  const { create_time, out_trade_no } = payment
  const depositName = `竞拍保证金：${lines[0]!.name}`
  bookPast(user, create_time - HOUR, -basket.deposit, depositName, out_trade_no)

  // Nothing was paid, so the order ends here, before any payment, shipping, refund or points.
  if (state === 'waiting' || state === 'cancelled' || state === 'timedOut')
    return void (payment.status = OrderPayStatus[state])
  const pay_time = payInThePast(payment, cycle([3, 4, 10], index))
  if (state === 'paid') return awaitSeller(sample, order)
  if (state === 'shipped') return ship(sample, order, pay_time + DAY)
  order.stage = Stage[state]
  // An order that was called off gets its deposit back a day after it was made and its payment
  // back without a stated amount. It earns no points.
  if (isCalledOff(order.stage)) {
    bookPast(user, create_time + DAY, basket.deposit, `退还${depositName}`, out_trade_no)
    return refundInThePast(payment)
  }
  // For goods this is 0 except in order 12, where the second row's price is multiplied by its
  // count. A lot gets back the postage of its first group instead.
  const lacking = sum(lines, ({ isLacking, cents, count }) => (isLacking ? cents * count : 0))
  refundInThePast(payment, isLot ? bill.groups[0]!.postage : lacking)
  bookPastPoints(user, pay_time + (isLot ? 1 : 3) * DAY, pointsFor(order), '购物赠送')
  const { name: user_name, phone: user_tel } = regularBuyer
  if (isLot)
    order.pickup = { user_name, user_tel, captcha: '508213', at: pay_time, receive_time: pay_time + DAY }
  else order.shippedAt = pay_time + DAY
}

const makePast = kept((sample) => {
  const user = sample.findUser(regularBuyer.account)!
  // Empties the list but keeps what the user has ordered in the meantime. The past is then entered
  // from the oldest, 59, to the latest, 0, and the newer orders go back in front, which keeps the
  // latest first.
  const since = placedOrdersOf(user).splice(0)
  for (let index = 59; index >= 0; index--) enterPast(sample, user, index)
  placedOrdersOf(user).unshift(...since)
})

/** The latest first. */
export function myOrders(sample: Sample, user: User) {
  // The past has to be entered before the list is read. For other users the list holds just what
  // they ordered themselves.
  if (user.data.account === regularBuyer.account) makePast(sample)
  return placedOrdersOf(user).filter(({ isDeleted }) => !isDeleted)
}

export default { past: makePast } satisfies Feature
