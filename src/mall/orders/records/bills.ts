/*
 * Turns an order and its seller groups into the labelled rows of a bill, and works out the sums
 * behind them. Sums go through the money helpers and get their sign from `yuan`, while reductions
 * pass through `deduction`, which leaves out those that aren't above zero. Coupons are flattened
 * once and then split between the platform's and the shops'. What belongs to the whole order is
 * kept apart from what belongs to one seller.
 */
import { PostageType, strTransportType, type TransportEntry } from '@/mall/goods/postage'
import type { Figure } from '@/core/format'
import { addMoney, moneyText, multiplyMoney, subtractMoney, type Amount } from '@/core/money'
import type { Coupon } from '@/wallet/coupons/coupons_common_data'
import type { MallOrder, OrderGoods, OrderSellerGroup } from './mall_order'
import { isUnpaid } from './order_states'

export interface BillRow {
  label: string
  text: string
  onTap?(): void
}

export const yuan = (amount: Amount) => `￥${moneyText(amount)}`

/** No row for nothing. */
export const deduction = (label: string, amount: Amount): BillRow[] =>
  Number(amount) > 0 ? [{ label, text: `-${yuan(amount)}` }] : []

/**
 * Counts may come as text, so each is converted before adding: '2' and 3 give 5, not '023'.
 */
export const countOf = (goods: { buy_count: Figure }[]) =>
  goods.reduce((sum, { buy_count }) => sum + Number(buy_count), 0)

/** In the order of each group's first item. */
export const groupsOf = <Item>(items: Item[], keyOf: (item: Item) => unknown) =>
  [...new Set(items.map(keyOf))].map((key) => items.filter((item) => keyOf(item) === key))

/**
 * A current price that is missing, zero or '0.00' gives way to `show_price`, and without that to
 * 0.
 */
export const unitPrice = ({ curr_price, show_price }: OrderGoods) =>
  Number(curr_price) ? curr_price : (show_price ?? 0)

const postageWords: Record<number, string> = {
  [PostageType.collected]: '运费由卖家收取',
  [PostageType.pickUp]: '上门自取',
  [PostageType.free]: '免运费',
  [PostageType.onDelivery]: '运费到付',
}

/** Of one seller's goods. */
export function postageText(goods: { postage_type?: Figure }[], postage: Amount) {
  // As numbers, '3' and 3 are one type, so the set holds each type once.
  const types = new Set(goods.map(({ postage_type }) => Number(postage_type)))
  // A single item of this type is enough to show the amount, whatever the others have.
  if (types.has(PostageType.bySeller)) return yuan(postage)
  // Types without words drop out here: 4, 6 and 6 leave just the words of 6.
  const words = [...types].flatMap((type) => postageWords[type] ?? [])
  // Two different wordings can't share one row, so they read as a zero price; with no wording at
  // all it is '--'.
  return words.length > 1 ? '￥0.00' : (words[0] ?? '--')
}

/** As in "汽运：￥60.00"; the pick-up and the discount stand without a price. */
export function modeText({ type, price }: { type?: TransportEntry['type']; price?: Amount }) {
  // A missing type becomes NaN, finds no label and ends as an empty text.
  const label = strTransportType[Number(type)] ?? ''
  return label.endsWith('￥') ? label + moneyText(price) : label
}

export const goodsAndPostage = ({ product, postage }: OrderSellerGroup): BillRow[] => [
  {
    label: '商品金额',
    text: yuan(addMoney(...product.map((goods) => multiplyMoney(unitPrice(goods), goods.buy_count)))),
  },
  { label: '运费', text: postageText(product, postage) },
]

/**
 * `Object.values` reads lists and keyed records alike. Entries that are themselves lists are
 * choices rather than used coupons, so they are dropped along with empty ones.
 */
const usedCoupons = ({ coupon }: MallOrder) =>
  Object.values(coupon ?? {}).filter((one): one is Coupon => Boolean(one) && !Array.isArray(one))
const isOfPlatform = ({ platform }: Coupon) => Number(platform) === 1

export const platformCoupons = (order: MallOrder) => usedCoupons(order).filter(isOfPlatform)
/**
 * A platform coupon never counts here, even if it carries the same `seller_key`.
 */
export const shopCoupon = (order: MallOrder, { seller_key }: OrderSellerGroup) =>
  usedCoupons(order).find((coupon) => !isOfPlatform(coupon) && coupon.seller_key === seller_key)

/** The platform's coupon, coins and the postage discount belong to the whole order: of several sellers none bears them. */
export function groupAmount(order: MallOrder, { total }: OrderSellerGroup) {
  if (order.seller.length > 1) return total
  const whole = order.total ?? total
  // Only a paid order has the reductions taken off: 3.10 less 1 and 2 gives 0.1, while the same
  // order unpaid stays at 3.10.
  return isUnpaid(order) ? whole : subtractMoney(whole, order.discount_amount, order.dcoin_discount)
}

/**
 * The amounts of all platform coupons are added into one row. An order with no reductions gives an
 * empty list.
 */
export const orderWideRows = (order: MallOrder) => [
  ...deduction('商家运费优惠', order.discount_amount),
  ...deduction('平台优惠', addMoney(...platformCoupons(order).map(({ amount }) => amount))),
  ...deduction('鸽币抵扣', order.dcoin_discount),
  ...deduction('账户保证金余额支付', order.user_amount),
  ...deduction('线下支付', order.offline_amount),
  ...deduction('退款', order.refund_amount),
]
