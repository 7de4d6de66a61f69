import type { AuctionGoods } from '@/auction/lots/auction_goods'
import { add_zero, timeToSurplusString, type Figure } from '@/core/format'
import { getJsonLength } from '@/core/settings'
import { getHttpImageFullUrl } from '@/core/pictures'

type LotTerms = Pick<
  AuctionGoods,
  | 'subject_key'
  | 'dove_owner'
  | 'curr_price'
  | 'init_price'
  | 'add_price'
  | 'add_price_type'
  | 'auction_ratio'
  | 'ladder'
  | 'auction_number'
  | 'interval_times'
>

/** A lot, or goods at a fixed price, that a seller offers in a live. Money is in yuan. */
export interface LiveProductInfo extends Partial<LotTerms> {
  unique_key: string
  /** 1 goods, 2 a lot. */
  sale_type?: Figure
  /** Of a lot: 2 in auction, above that ended. */
  status?: Figure | null
  name?: string
  /** Its place among the live's items. */
  rank?: Figure
  image?: string | string[] | null
  self_top?: boolean
  /** The top bidder. */
  current_user?: string
  /** Once the lot is sold. */
  record?: { user_name: string; user_icon?: string; amount: Figure } | null
  sale_price?: Figure
  /** The price outside the activity, which `sale_price` is within it. */
  sale_init_price?: Figure | null
  /** The activity's price holds. */
  bActivity?: boolean
  coupon?: { use_limit?: Figure; amount?: Figure } | null
  /** 2 is free. */
  postage_type?: Figure
}

export interface CurrentGoodsAnswer {
  /** Empty while the seller shows nothing. */
  info?: Partial<LiveProductInfo> | null
  /** The items of the live, and those in the user's cart. */
  count?: Figure
  trolly?: Figure
}

export interface Deal {
  user_name: string
  user_icon?: string
  amount: Figure
  goods_name?: string
  self_top?: boolean
}

export const isInAuction = ({ status }: LiveProductInfo) => Number(status) === 2
export const hasEnded = ({ status }: LiveProductInfo) => Number(status) > 2
export const hasCoupon = ({ coupon }: LiveProductInfo) => getJsonLength(coupon) > 0

export const onFormatNumber = ({ rank }: LiveProductInfo) => (Number(rank) ? `${rank}`.padStart(3, '0') : '')

export const onGetGoodsIcon = ({ image }: LiveProductInfo) =>
  getHttpImageFullUrl([image].flat()[0]) || '/images/shangjiazanwutu.svg'

export function bidderText(info: LiveProductInfo) {
  if (!info.current_user || !(isInAuction(info) || hasEnded(info))) return '当前价'
  const name = info.self_top ? '您' : info.current_user
  return hasEnded(info) ? `成交价（出价人：${name}）` : `当前价（出价人：${name}）`
}

/** Below so many seconds a lot's time runs in tenths. */
export const LAST_SECONDS = 180

export function surplusText(seconds: number) {
  const tenths = Math.round(seconds * 10)
  const whole = timeToSurplusString(Math.floor(tenths / 10), 'dd天hh:mm:ss', false)
  return seconds < LAST_SECONDS ? `${whole}.${tenths % 10}` : whole
}

export const onGetSurplusTime = (seconds: number) =>
  `剩:${[(seconds / 3600) % 24, (seconds / 60) % 60, seconds % 60].map((part) => add_zero(Math.floor(part))).join(':')}`

export function onCreateProductPlusInfo(info: LiveProductInfo) {
  const hints: string[] = []
  const { use_limit, amount } = info.coupon ?? {}
  if (hasCoupon(info)) hints.push(`领券${Number(use_limit) > 0 ? use_limit : ''}减${amount}`)
  if (Number(info.postage_type) === 2) hints.push('免运费')
  return hints
}
