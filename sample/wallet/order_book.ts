import type { ActivityReward } from '../../src/mall/orders/paid/activity_reward'
import type { PaymentData } from '../../src/wallet/checkout/checkout_records'
import { OrderPayStatus, PaymentChannelId } from '../../src/wallet/payment/payment_records'
import type { User } from '../account/users'
import { kept, type Form } from '../feature'
import { DAY, found, MINUTE } from '../kit'
import type { Sample } from '../sample'
import { balanceOf, book, bookCoins, bookPast, coinsOf, yuanOf } from './ledger'

/** What a feature says of an order of its own. Amounts are cents, and a coin is worth one. */
export interface OrderTerms {
  /** Names its entries in the ledger. */
  name: string
  /** May be changed while nothing is paid. */
  cents: number
  /** Without dashes; by default the book makes one. */
  key?: string
  /** Until it times out; half an hour by default. */
  seconds?: number
  /** The most that coins may cover. */
  coinLimit?: number
  /** The deposit can't pay it. */
  outsideOnly?: boolean
  /** Its money stays in the deposit. */
  isTopUp?: boolean
  /** It can be paid while credit is owed. */
  despiteCredit?: boolean
  /** Sees every payment request first, with the paying page's own fields; it may throw a `Failure`. */
  beforePayment?(form: Form, order: PayOrder): void
  /** Once. What it gives is shown on the success page. */
  onPaid?(order: PayOrder): ActivityReward[] | void
  /** Cancelled or timed out; part payments have gone back. */
  onClosed?(order: PayOrder): void
}

export interface PayOrder extends OrderTerms {
  key: string
  out_trade_no: string
  user: User
  status: (typeof OrderPayStatus)[keyof typeof OrderPayStatus]
  create_time: number
  expires: number
  pay_time?: number
  /** What has been paid, by coins and by channels. */
  coins: number
  parts: { channel: number; cents: number }[]
  /** Of the money; coins go back as coins. */
  refunded: number
  rewards: ActivityReward[]
}

/** Every order that is paid in the app, whichever feature has placed it. */
export const ordersOf = kept(() => new Map<string, PayOrder>())

export function placeOrder(sample: Sample, user: User, terms: OrderTerms): PayOrder {
  const orders = ordersOf(sample)
  const now = sample.clock.now()
  const order: PayOrder = {
    ...terms,
    key: terms.key ?? `pay${1001 + orders.size}`,
    out_trade_no: `${now}${1001 + orders.size}`,
    user,
    status: OrderPayStatus.waiting,
    create_time: now,
    expires: now + (terms.seconds ?? 30 * MINUTE),
    coins: 0,
    parts: [],
    refunded: 0,
    rewards: [],
  }
  orders.set(order.key, order)
  sample.clock.at(order.expires, () => close(sample, order, OrderPayStatus.timedOut))
  return order
}

/** The user's own, or the end of the request. */
export function orderOf(sample: Sample, user: User, key: string) {
  const order = ordersOf(sample).get(key)
  return found(order?.user === user ? order : undefined, 373)
}

export const isWaiting = (order: PayOrder) => order.status === OrderPayStatus.waiting
const paidOf = ({ coins, parts }: PayOrder) => parts.reduce((sum, { cents }) => sum + cents, coins)
export const restOf = (order: PayOrder) => order.cents - paidOf(order)
export const coinOfferOf = (order: PayOrder) =>
  order.coins ? 0 : Math.min(order.coinLimit ?? 0, coinsOf(order.user), restOf(order))

export function payByCoins(sample: Sample, order: PayOrder) {
  const coins = coinOfferOf(order)
  bookCoins(sample, order.user, -coins, `订单抵扣：${order.name}`, order.out_trade_no)
  order.coins += coins
  settle(sample, order)
}

/** Takes as much as the deposit has. */
export function payByBalance(sample: Sample, order: PayOrder) {
  const cents = Math.min(balanceOf(order.user), restOf(order))
  book(sample, order.user, -cents, order.name, order.out_trade_no)
  if (cents) order.parts.push({ channel: PaymentChannelId.account, cents })
  settle(sample, order)
}

/** Money from outside passes through the deposit's records; what the order no longer needs stays there. */
export function receivePayment(sample: Sample, order: PayOrder, channel: number, cents: number) {
  const { user, name, out_trade_no } = order
  const needed = isWaiting(order) ? Math.min(cents, restOf(order)) : 0
  book(sample, user, needed, order.isTopUp ? name : `付款转入：${name}`, out_trade_no)
  if (!order.isTopUp) book(sample, user, -needed, name, out_trade_no)
  book(sample, user, cents - needed, `多付退回：${name}`, out_trade_no)
  if (needed) order.parts.push({ channel, cents: needed })
  settle(sample, order)
}

/** Marks an order paid of which nothing is left to pay. */
export function settle(sample: Sample, order: PayOrder) {
  if (!isWaiting(order) || restOf(order) > 0) return
  order.status = OrderPayStatus.paid
  order.pay_time = sample.clock.now()
  order.rewards = order.onPaid?.(order) || []
}

export const cancelOrder = (sample: Sample, order: PayOrder) => close(sample, order, OrderPayStatus.cancelled)

function close(sample: Sample, order: PayOrder, status: PayOrder['status']) {
  if (!isWaiting(order)) return
  order.status = status
  refundOrder(sample, order)
  order.onClosed?.(order)
}

/** Gives back what has been paid: coins as coins, money into the deposit. */
export function refundOrder(sample: Sample, order: PayOrder) {
  bookCoins(sample, order.user, order.coins, `退款：${order.name}`, order.out_trade_no)
  refundMoney(sample, order, paidOf(order) - order.coins)
}

export function refundMoney(sample: Sample, order: PayOrder, cents: number) {
  order.refunded += cents
  book(sample, order.user, cents, `退款：${order.name}`, order.out_trade_no)
}

/** An order from before the start was paid from outside, a minute after it was placed. */
export function payInThePast(order: PayOrder, channel: number) {
  const { user, name, cents, out_trade_no } = order
  const pay_time = order.create_time + MINUTE
  Object.assign(order, { status: OrderPayStatus.paid, pay_time, parts: [{ channel, cents }] })
  bookPast(user, pay_time, cents, `付款转入：${name}`, out_trade_no)
  bookPast(user, pay_time, -cents, name, out_trade_no)
  return pay_time
}

/** The money came back a day later, and was taken out of the deposit. */
export function refundInThePast(order: PayOrder, cents = order.cents) {
  const { user, name, out_trade_no, create_time } = order
  order.refunded = cents
  bookPast(user, create_time + DAY, cents, `退款：${name}`, out_trade_no)
  bookPast(user, create_time + DAY + 20 * MINUTE, -cents, '退还保证金', `${create_time + DAY}0001`)
}

/** What the older checkout is opened with. */
export const paymentDataOf = (order: PayOrder) =>
  ({
    unique_key: order.key,
    pay_amount: yuanOf(order.cents),
    left_amount: yuanOf(balanceOf(order.user)),
    dcoin_can_discount: yuanOf(coinOfferOf(order)),
    dcoin_discount: yuanOf(order.coins),
    tel: order.user.data.tel,
  }) satisfies PaymentData
