/*
 * Turns an order into the records that the app's pages read. The short record for lists and the
 * full one for a single order share their common fields and the way goods are shown, so a change
 * there reaches both. Amounts are held in cents and converted to yuan only here, as text or as
 * numbers depending on the field. Remaining times are worked out from the sample's clock at each
 * call, so the same order gives a different record later.
 */
import type { ListedOrder, MallOrder, OrderGoods } from '../../../src/mall/orders/records/mall_order'
import { OrderPayStatus } from '../../../src/wallet/payment/payment_records'
import type { Sample } from '../../sample'
import { shownHeldCoupon } from '../../wallet/coupons'
import { balanceOf, yuanOf, yuanText } from '../../wallet/ledger'
import { isWaiting } from '../../wallet/order_book'
import type { Seller } from '../../world'
import { premisesOf } from '../terms'
import {
  couponsUsedBy,
  discountsOf,
  isSent,
  isUndeliverable,
  sum,
  type Basket,
  type Bill,
  type Line,
} from './baskets'
import { shippingOf, Stage } from './delivery'
import { canBePickedUp, type Order } from './orders'

/**
 * Counted from `pickup.at` on the sample's clock. A registration at 1000 blocks the next one until
 * 1060, and at 1045 its `send_timeout` is 15.
 */
export const PICKUP_LOCK = 60
/** The postage type of an order that the buyer fetches. */
const FETCHED = 5
const unpaidStatus = {
  [OrderPayStatus.waiting]: 1,
  [OrderPayStatus.cancelled]: 2,
  [OrderPayStatus.timedOut]: 3,
}

/**
 * An unpaid order takes its status from the payment, a paid one from its delivery stage, so the
 * same number means different things depending on `pay`. The order of the two properties matters:
 * `inTab` joins their values into text such as '2,4'.
 */
export const statusOfOrder = ({ payment: { status }, stage }: Order) =>
  status === OrderPayStatus.paid ? { pay: 2, status: stage } : { pay: 1, status: unpaidStatus[status] }

/** A won lot, until something has been paid for it. */
export const isEditable = ({ kind, payment }: Order) =>
  kind === 4 && isWaiting(payment) && !payment.parts.length

/**
 * Gives one list for each discount of the bill. The chosen coupon is found by identity, so `held`
 * has to be the very object in `usable`, not a copy.
 */
export const couponLists = (bill: Bill) =>
  discountsOf(bill).map(({ usable, held }) =>
    usable.map((one) => ({ ...shownHeldCoupon(one), selected: one === held })),
  )

export const addressFields = ({ address }: Pick<Basket, 'address'>) =>
  address && {
    addressee: address.addressee,
    tel: address.tel,
    state: address.state,
    city: address.city,
    address: address.address,
  }

function placeOf(seller: Seller) {
  const { tel, address } = premisesOf(seller)
  return { transport_tel: tel, transport_address: address }
}

/**
 * The place to fetch from is added only to a line that is not sent. Gifts are listed under their
 * line at a price of 0.00, with their own counts.
 */
const goodsRecord = (basket: Basket, line: Line): OrderGoods => ({
  unique_key: line.key,
  name: line.name,
  icon: line.icon,
  icon_original: line.icon,
  sale_type: line.saleType,
  curr_price: yuanText(line.cents),
  price: yuanText(line.cents),
  buy_count: line.count,
  status: line.isLacking ? 2 : 1,
  postage_type: line.postage,
  transport: line.transports.map(({ type, price }) => ({ type, price })),
  transport_type: line.transport?.type,
  transport_price: line.transport?.price,
  ...(!isSent(line) && placeOf(line.seller)),
  freight_unable: isUndeliverable(basket, line),
  gift: line.gifts?.map(({ article: { key, name, pictures }, count }) => ({
    unique_key: key,
    name,
    icon: pictures[0],
    icon_original: pictures[0],
    show_price: '0.00',
    buy_count: count,
    status: 1,
  })),
})

/**
 * Has three results: an empty array when there is nothing to register, a null `send_timeout` when
 * the buyer may register, and the registration with its countdown once made.
 */
function pickupRecord(sample: Sample, order: Order) {
  if (!order.pickup)
    return canBePickedUp(order) && order.payment.pay_time && order.stage === Stage.paid
      ? { send_timeout: null }
      : ([] as [])
  // Takes `at` out, so that the record carries the time left instead of the moment of
  // registration.
  const { at, ...registration } = order.pickup
  return { ...registration, send_timeout: Math.max(0, at + PICKUP_LOCK - sample.clock.now()) }
}

/**
 * `payed_info` stays empty until `pay_time` is set, even if the payment already has parts.
 */
const commonFields = (sample: Sample, order: Order) => ({
  unique_key: order.payment.key,
  out_trade_no: order.payment.out_trade_no,
  ...statusOfOrder(order),
  total: yuanText(order.bill.cents),
  payed_info: order.payment.pay_time
    ? order.payment.parts.map(({ channel, cents }) => ({ channel, amount: yuanText(cents) }))
    : [],
  receive: pickupRecord(sample, order),
})

/**
 * An order that is still open shows address 0, even when its basket already has an address.
 */
export const listedOrder = (sample: Sample, order: Order): ListedOrder => ({
  ...commonFields(sample, order),
  sale_type: order.basket.lines[0]!.saleType,
  product: order.basket.lines.map((line) => goodsRecord(order.basket, line)),
  postage: yuanOf(sum(order.bill.groups, ({ postage }) => postage)),
  address: order.isOpen ? 0 : (order.basket.address?.id ?? 0),
})

/**
 * The shape of `coupon` depends on the order: a list of choices for each discount while it is
 * editable, afterwards a flat list of the coupons used. `user_amount` adds up only the parts paid
 * through channel 2. `postage_type` comes from the first line, unless no line is sent at all.
 */
export function fullOrder(sample: Sample, order: Order): MallOrder {
  const { basket, bill, payment } = order
  return {
    ...commonFields(sample, order),
    ...addressFields(basket),
    ...shippingOf(sample, order),
    address_id: basket.address?.id,
    create_time: payment.create_time,
    type: order.kind,
    user_amount: yuanOf(sum(payment.parts, ({ channel, cents }) => (channel === 2 ? cents : 0))),
    dcoin_discount: yuanOf(payment.coins),
    refund_amount: yuanOf(payment.refunded),
    left_amount: yuanOf(balanceOf(basket.user)),
    allow_edit_address: isEditable(order),
    coupon: isEditable(order) ? couponLists(bill) : couponsUsedBy(bill).map(shownHeldCoupon),
    remarks: basket.remarks,
    interval_times: isWaiting(payment) ? payment.expires - sample.clock.now() : undefined,
    postage_type: basket.lines.some(isSent) ? basket.lines[0]!.postage : FETCHED,
    seller: bill.groups.map(({ seller, lines, postage, cents }) => ({
      name: seller.name,
      seller_key: seller.key,
      total: yuanText(cents),
      postage: yuanOf(postage),
      cost_amount: yuanOf(basket.deposit),
      product: lines.map((line) => goodsRecord(basket, line)),
    })),
  }
}
