import type { AuctionGoodsDetail, CornerIcon } from '@/auction/lots/auction_goods'
import type { DetailGoods } from '@/auction/lots/sections/goods_sections'
import type { TransportEntry } from './postage'
import type { Figure } from '@/core/format'
import { getHttpImageFullUrl } from '@/core/pictures'
import type { Coupon } from '@/wallet/coupons/coupons_common_data'

/** Goods at a fixed price as their own page has them. Money is in yuan. */
export interface GoodsDetails extends DetailGoods {
  /** 1 not yet on sale, 2 on sale, 3 ended, 4 closed, 5 sold out. */
  status?: Figure
  /** Outside an activity. */
  current_price?: Figure
  sale_price?: Figure
  /** Before the activity; nothing or 0 where there is none. */
  sale_init_price?: Figure | null
  bActivity?: boolean
  /** Seconds to the end of a running activity; otherwise above 0 while one is to come. */
  activity_interval?: Figure
  activity_start?: Figure
  /** Foot rings: 1 singly, otherwise in groups of `unit_count`. */
  sale_unit?: Figure
  unit_count?: Figure
  sale_total?: Figure
  saled_total?: Figure
  /** For each user; 0 for none. */
  buy_limit?: Figure
  buy_num?: Figure
  /** For each item bought. */
  gift_num?: Figure
  /** Of a gift. */
  show_price?: Figure
}

export interface DetailSeller {
  unique_key?: string
  name?: string
  /** A partner's badge. */
  support?: { image?: string } | null
  contact_phone?: string
}

/** What the answers of all detail pages have. */
export interface DetailAnswer {
  /** The address and the picture that are shared. */
  share?: string
  image?: string
  corner_icon?: CornerIcon | null
  seller?: DetailSeller | null
}

export interface GoodsDetailAnswer extends DetailAnswer {
  goods: GoodsDetails
  live_show?: AuctionGoodsDetail['live_show']
  attrList?: DetailGoods['attrList']
  transport?: TransportEntry[] | null
  coupon?: Coupon[] | null
  /** Entries in the user's cart. */
  cart?: Figure
  bCanBuy?: boolean
}

export interface ShowPigeonDetails extends Pick<
  DetailGoods,
  'name' | 'image' | 'original' | 'video' | 'desc' | 'dove_evaluation_image' | 'dove_dna'
> {
  footring?: string
  gender?: Figure | null
  feather?: string
  eye?: string
  bloodline?: string
}

export interface ShowPigeonAnswer extends DetailAnswer {
  info: ShowPigeonDetails
}

export interface GiftList {
  num: Figure
  list?: { key: string; name: string; icon?: string; price: Figure }[] | null
}

export const shareOf = ({ share, image }: DetailAnswer, title = '') => ({
  link: share ?? '',
  title,
  image: getHttpImageFullUrl(image) || undefined,
})

const FOOT_RINGS = 1

export function unitsOf({ type, sale_unit, unit_count }: GoodsDetails) {
  if (Number(type) !== FOOT_RINGS) return { price: '元', stock: '' }
  if (Number(sale_unit) === 1) return { price: '元/个', stock: '个' }
  return { price: `元/组（1组${unit_count}个）`, stock: '组' }
}

export const stockText = (goods: GoodsDetails) =>
  `${Number(goods.sale_total ?? 0) - Number(goods.saled_total ?? 0)}${unitsOf(goods).stock}`

export const giftText = (count: Figure) => `每购买1件商品可领取${count}件赠品`

export function priceActivityOf({ sale_init_price, bActivity, activity_interval }: GoodsDetails) {
  if (!(Number(sale_init_price) > 0)) return
  if (bActivity) return 'running'
  if (Number(activity_interval) > 0) return 'coming'
}

/** Empty for goods that can be bought. */
export const unavailableMark = ({ status }: GoodsDetails) => ({ 2: '', 5: '无货' })[Number(status)] ?? '无效'

const refusals = ['', '商品库存不足', '商品已售罄', '商品已下架', '商品不存在', '超过限购数量']

/** Why the server won't take goods into an order; empty when it will. */
export const refusalText = (status?: Figure | null) =>
  refusals[parseInt(`${status}`)] ?? '系统错误，请稍后重试'
