/*
 * Types the answers of the mall's home and turns the older home's section items into card records.
 * `sectionCard` picks the kind of card and has the matching builder rename the item's fields,
 * while `sectionHeads` gives each section its title and its jump to more.
 */
import type { Figure } from '@/core/format'
import type { Card, MallGoods } from '@/mall/cards/vexa_mall_common'
import type { DecorationItem } from '@/navigation/jump'
import * as Jump from '@/navigation/jumps'
import type { PigeonItem, SessionItem } from '../modules/activity_module'

/** Goods or a lot in the older home's sections. */
export interface SectionItem extends Partial<MallGoods> {
  unique_key: string
  /** 15 goods, 16 a lot. */
  type?: Figure
  title?: string
  entity_name?: string
  price?: Figure | null
  curr_price?: Figure
  end_time?: Figure
  interval_times?: Figure
  offer_number?: Figure
}

export type GoodsSection =
  'auction' | 'product' | 'footring' | 'dove' | 'drug' | 'foodstuff' | 'tool' | 'other'

export interface LandingData {
  carousel?: (DecorationItem | null)[] | null
  menu?: DecorationItem[] | null
}

/**
 * Any section may be missing or null, so a reader must handle both.
 */
export interface MallHomeData extends LandingData, Partial<Record<GoodsSection, SectionItem[] | null>> {
  /** The activity that makes up the home. Without one the older home draws all that follows. */
  project_key?: string | null
  advertisement?: DecorationItem[] | null
  banner?: DecorationItem[] | null
  /** The sections, in their order. */
  sort?: string[] | null
  subject?: SessionItem[] | null
  exhibition?: { exhibition?: PigeonItem[] | null } | null
}

export interface LiveSellerCountData {
  count: Figure
  /** Empty for a seller without a picture. */
  icon_list?: string[] | null
}

interface SectionHead {
  title: string
  /** The jump of "更多", and the type of goods that goes with it. */
  more?: number
  ProductType?: number
}

/**
 * The Record type demands a head for each section, so a new `GoodsSection` doesn't compile until
 * it has one here. "product" has no `more`.
 */
export const sectionHeads: Record<GoodsSection | 'subject', SectionHead> = {
  subject: { title: '拍卖专题', more: Jump.sessions },
  auction: { title: '正在拍卖', more: Jump.lotList },
  product: { title: '热销商品' },
  footring: { title: '足环', more: Jump.allGoods, ProductType: 9 },
  dove: { title: '信鸽', more: Jump.allGoods, ProductType: 7 },
  drug: { title: '鸽保健品', more: Jump.allGoods, ProductType: 3 },
  foodstuff: { title: '鸽粮', more: Jump.allGoods, ProductType: 2 },
  tool: { title: '鸽具', more: Jump.allGoods, ProductType: 4 },
  other: { title: '其他', more: Jump.allGoods, ProductType: 6 },
}

/**
 * The item's type becomes the card's jump code, `gottype`.
 */
const namesOf = (item: SectionItem) => ({
  gottype: item.type,
  name: item.title,
  seller_name: item.entity_name,
})

/**
 * The item is spread last, so a field that it already has under the card's name wins over the
 * derived one. An empty, null or numeric 0 `price` falls back to `curr_price`: { price: null,
 * curr_price: 80 } gets the `sale_price` 80.
 */
export const onBuildNormalGoodsData = (item: SectionItem): MallGoods => ({
  ...namesOf(item),
  sale_price: item.price || item.curr_price,
  ...item,
})

/**
 * Here `price` is only a stand-by: { price: 50, curr_price: 80 } keeps 80, and without a
 * `curr_price` of its own the lot gets 50.
 */
export const onBuildAuctionGoodsData = (item: SectionItem) => ({
  ...namesOf(item),
  curr_price: item.price,
  auction_number: item.offer_number,
  ...item,
})

/**
 * All of the "auction" section are lots, whatever their type. Elsewhere the type decides, read as
 * a number because it may come as text.
 */
export const sectionCard = (section: GoodsSection, item: SectionItem): Card =>
  section === 'auction' || Number(item.type) === Jump.lot
    ? { kind: 'lot', record: onBuildAuctionGoodsData(item) }
    : { kind: 'goods', record: onBuildNormalGoodsData(item) }

export interface MallSupportInfo {
  share_url?: string
  share_image?: string
  title?: string
  icon?: string
  tel?: string[] | null
}
