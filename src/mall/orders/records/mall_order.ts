import type { TransportEntry } from '@/mall/goods/postage'
import type { Figure } from '@/core/format'
import type { Amount } from '@/core/money'
import type { Coupon } from '@/wallet/coupons/coupons_common_data'
import { bankApps } from '@/wallet/payment/payment_records'

export interface OrderStatus {
  /** 1 unpaid, 2 paid. */
  pay: Figure
  status: Figure
}

export interface ShippingAddress {
  addressee?: string
  tel?: string
  /** Codes of the region tables. */
  state?: Figure
  city?: Figure
  address?: string
}

export interface OrderGoods {
  unique_key: string
  name: string
  icon?: string
  icon_original?: string
  /** 1 goods, 2 an auction lot. */
  sale_type?: Figure
  /** The unit price: `show_price` stands in for `curr_price`, lists have `price`, points orders `sale_integral`. */
  curr_price?: Amount
  show_price?: Amount
  price?: Amount
  sale_integral?: Figure
  buy_count: Figure
  /** 1 in stock, 2 out of stock, 3 refused. */
  status?: Figure
  postage_type?: Figure
  transport?: TransportEntry[] | null
  transport_type?: Figure
  transport_price?: Amount
  transport_tel?: string
  transport_address?: string
  freight_unable?: boolean
  gift?: OrderGoods[] | null
}

export interface OrderSellerGroup {
  name: string
  seller_key: string
  total?: Amount
  /** Of a points order. */
  integral?: Figure
  postage?: Amount
  /** What the bidder's deposit has covered. */
  cost_amount?: Amount
  product: OrderGoods[]
}

export interface OrderPickup {
  /** Seconds until the registration may be changed; nothing while there is none. */
  send_timeout?: Figure | null
  user_name?: string
  user_tel?: string
  captcha?: string
  receive_time?: Figure
}

export interface PaidPart {
  channel?: Figure
  amount: Amount
  channel_name?: string
}

interface OrderBase extends OrderStatus {
  unique_key: string
  out_trade_no: string
  total?: Amount
  payed_info?: PaidPart[] | null
  /** Empty when the order can't be picked up on site. */
  receive?: OrderPickup | [] | null
}

export interface ListedOrder extends OrderBase {
  product?: OrderGoods[] | null
  postage?: Amount
  /** The id; 0 while the order has no address. */
  address?: Figure | null
  sale_type?: Figure
  /** Of a points order. */
  integral?: Figure
}

/** Those of each category, or single ones. The server sends lists also as records with numbers for keys. */
export type OrderCoupons = (Coupon[] | Coupon)[] | Record<string, Coupon[] | Coupon> | null

export interface MallOrder extends OrderBase, ShippingAddress {
  create_time?: Figure
  /** 4 an auction, 5 an auction at its fixed price. */
  type?: Figure
  /** Paid from the deposit, and by coins. */
  user_amount?: Amount
  dcoin_discount?: Amount
  /** The sellers' discount on the postage. */
  discount_amount?: Amount
  offline_amount?: Amount
  refund_amount?: Amount
  left_amount?: Amount
  /** Lists to choose from while `allow_edit_address`, else those that were used. */
  coupon?: OrderCoupons
  address_id?: Figure
  allow_edit_address?: boolean
  remarks?: string
  /** Seconds left to pay, and until the receipt is confirmed by itself. */
  interval_times?: Figure
  sendout_interval_times?: Figure
  postage_type?: Figure
  post_type?: string
  post_number?: string
  seller: OrderSellerGroup[]
}

/** It is paid when it is made; its groups and goods name points in place of prices. */
export type PointsOrder = MallOrder

/** Who will collect the pigeons of an order. */
export interface PickupRegistration {
  orderKey: string
  userName: string
  userTel: string
  captcha?: string
  itemIndex?: number
}

export const isAuctionOrder = ({ type }: MallOrder) => [4, 5].includes(Number(type))

export const pickupOf = ({ receive }: OrderBase) =>
  Object.keys(receive ?? {}).length ? (receive as OrderPickup) : undefined

export const registeredPickup = ({ userName, userTel, captcha }: PickupRegistration): OrderPickup => ({
  send_timeout: 60,
  user_name: userName,
  user_tel: userTel,
  captcha,
})

const channelNames: [name: string, channels: number[]][] = [
  ['线下支付', [1]],
  ['账户保证金余额支付', [2]],
  ['微信支付', [3, 7, 8, 9, 13]],
  ['支付宝支付', [4, 11]],
  ['银行卡支付', [5, 6, 10, ...Object.keys(bankApps).map(Number)]],
]

export function paidPartText({ channel, channel_name, amount }: PaidPart) {
  const name = channelNames.find(([, channels]) => channels.includes(Number(channel)))?.[0]
  return `${name ?? channel_name ?? ''}：￥${amount}`
}
