import type { TopicInfo } from '@/auction/lots/topic_info'
import type { NewsItem } from '@/news/vexa_common_news_item'
import type { Coupon } from '@/wallet/coupons/coupons_common_data'
import type { MallGoods, PointsGoods } from '../cards/vexa_mall_common'

export interface StoreInfo {
  unique_key?: string
  entity_name?: string
  share_url?: string
  share_icon?: string
  /** A partner's icon and page. */
  support?: { image?: string; url?: string } | null
  /** It may show pigeons, hold auctions, and sell for points. */
  sale_dove?: boolean
  sale_qualification?: boolean
  point?: boolean
  /** The names of the home tab's blocks. */
  sort?: string[] | null
}

export type GoodsBlock = 'discount' | 'auction' | 'recommend' | 'purchase' | 'exhibition'
export type Block = GoodsBlock | 'coupon' | 'subject'

export interface StoreHome extends Partial<Record<GoodsBlock, MallGoods[] | null>> {
  info: StoreInfo
  coupon?: Coupon[] | null
  subject?: TopicInfo[] | null
}

export interface StoreList {
  info?: StoreInfo
  product?: MallGoods[] | null
  exhibition?: MallGoods[] | null
  subject?: TopicInfo[] | null
  point?: PointsGoods[] | null
}

export interface StoreQualification {
  image?: string
  entity_name?: string
  tel?: string
  area?: string
  linkman?: string
  address?: string
  /** Markup. */
  content?: string
}

export interface StoreGroups {
  list?: { id: number | string; name: string; number: number | string }[] | null
  advert?: Record<string, NewsItem> | NewsItem[] | null
}

/** For jumps from a shop: their pages don't lead back into it. */
export const FROM_SHOP = { From: 'SellerOnlineMall' }

export const BLOCK_TITLES: Record<Block, string> = {
  coupon: '',
  discount: '折扣专区',
  subject: '拍卖专题',
  auction: '拍卖商品',
  recommend: '推荐商品',
  purchase: '普通商品',
  exhibition: '名鸽展示',
}

/** In the seller's order; unknown and empty ones are left out. */
export const blocksOf = (home: StoreHome) =>
  (home.info.sort ?? [])
    .map((name) => (name === 'dove' ? 'exhibition' : name) as Block)
    .filter((name) => Object.hasOwn(BLOCK_TITLES, name) && home[name]?.length)

export const searchTypesOf = ({ sale_qualification, sale_dove }: StoreInfo = {}): Record<string, string> => ({
  product: '商品',
  ...(sale_qualification && { subject: '拍卖专题', auction: '拍卖商品' }),
  ...(sale_dove && { exhibition: '名鸽展示' }),
})

/** A newer record takes away no tab, nor the picture that is shared. */
export const renewed = (known: StoreInfo | undefined, info: StoreInfo): StoreInfo => ({
  ...info,
  share_icon: info.share_icon || known?.share_icon,
  sale_dove: info.sale_dove || known?.sale_dove,
  sale_qualification: info.sale_qualification || known?.sale_qualification,
  point: info.point || known?.point,
})
