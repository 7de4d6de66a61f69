import { onGetGoodsBrowses, type AuctionGoods, type CornerIcon } from '@/auction/lots/auction_goods'
import { timesToDateString, type Figure } from '@/core/format'
import { toCents } from '@/core/money'
import { debugAlert } from '@/core/settings'
import type { MarkedText } from '@/widgets/search/keyword_mark'

/** Goods as lists have them. Money is in yuan, pictures are paths on the image server. */
export interface MallGoods {
  unique_key: string
  name?: string
  /** The name with the hits of a search marked; the search sets it. */
  keyword_name?: MarkedText
  /** The jump code in place of the card's own. */
  gottype?: Figure
  url?: string
  second_key?: string
  image?: string
  /** The picture of a pigeon that is only shown. */
  icon?: string
  /** 1 at a fixed price, 2 a lot. */
  sale_type?: Figure
  sale_price?: Figure
  /** The price outside its activity. */
  sale_init_price?: Figure | null
  bActivity?: boolean
  /** Seconds to the end of a running activity; otherwise not 0 when one is to come. */
  activity_interval?: Figure
  activity_start?: Figure
  /** 1 by the piece, 2 in groups of `unit_count`. */
  sale_unit?: Figure
  unit_count?: Figure
  browse_number?: Figure
  browse?: Figure
  coupon?: { use_limit?: Figure; amount?: Figure } | null
  /** 2 is free. */
  postage_type?: Figure
  /** 1: buying earns points. */
  g_point?: Figure
  /** 1 not yet on sale, 2 on sale, 3 ended, 4 closed, 5 sold out. */
  status?: Figure | null
  /** The first is a range of foot rings. */
  product_attr?: { start_value?: Figure; end_value?: Figure }[] | null
  corner_icon?: CornerIcon | null
  /** Rewards for reaching a price. */
  target_info?: unknown[] | null
  /** A partner's icon. */
  support?: { image?: string } | null
  seller_name?: string
  seller?: { entity_name?: string } | null
}

export type MallLot = MallGoods & AuctionGoods

export interface MallSeller {
  unique_key: string
  entity_name: string
  /** The name with the hits of a search marked. */
  keyword_name?: MarkedText
  image?: string
  tel?: string
  area?: string
}

export interface PointsGoods {
  unique_key: string
  goods_name: string
  goods_cover?: string
  /** What they cost in yuan, for comparison. */
  init_price?: Figure | null
  goods_point: Figure
  source_type?: Figure
}

/** The figure before "折"; 0 for no badge. */
export function GetGoodsPriceScale({ sale_price, sale_init_price }: MallGoods) {
  const initial = toCents(sale_init_price)
  if (initial <= 0 || Number.isNaN(parseFloat(`${sale_price}`))) return 0
  const percent = (toCents(sale_price) * 100) / initial
  return percent > 99 ? 0 : Math.max(1, Math.floor(percent)) / 10
}

/** While there is one, the price line shows the initial price. */
export function activityOf({ sale_init_price, bActivity, activity_interval }: MallGoods) {
  if (!(Number(sale_init_price) > 0) || bActivity == null) return
  if (bActivity) return 'running'
  if (Number(activity_interval)) return 'coming'
}

export const activityStart = (goods: Pick<MallGoods, 'activity_start'>) =>
  timesToDateString(goods.activity_start, 'MM月dd日 hh:mm')

export const earnsPoints = ({ g_point }: MallGoods) => Number(g_point) === 1

export function onGetMallGoodsCouponsPostage(goods: MallGoods) {
  const { use_limit, amount } = goods.coupon ?? {}
  return [
    amount != null && { text: `领券${Number(use_limit) > 0 ? use_limit : ''}减${amount}`, look: 'red' },
    Number(goods.postage_type) === 2 && { text: '免运费', look: 'green' },
    earnsPoints(goods) && { text: '送积分', look: 'gold' },
  ].filter((tag) => tag !== false)
}

export const onGetMallGoodsBrowses = (goods: MallGoods) =>
  onGetGoodsBrowses(goods) > 0 ? `${onGetGoodsBrowses(goods)}人气` : ''

export function onGetMallGoodsAttr({ product_attr }: MallGoods) {
  const range = product_attr?.[0]
  return range ? `${range.start_value ?? ''}~${range.end_value ?? ''}` : ''
}

export const isOutOfStock = ({ status }: MallGoods) => status != null && ![1, 2].includes(Number(status))

/** A record with the kind of card that draws it. */
export interface Card {
  kind: 'goods' | 'lot' | 'pigeon'
  record: MallGoods
}

type Records = MallGoods[] | null | undefined

export const cardsAs = (kind: Card['kind'], records: Records): Card[] =>
  Object.values(records ?? [])
    .filter(Boolean)
    .map((record) => ({ kind, record }))

const saleKinds: Record<string, Card['kind']> = { 1: 'goods', 2: 'lot' }

/** Each by its own `sale_type`; one that the app doesn't know gets no card. */
export const cardsBySaleType = (records: Records): Card[] =>
  Object.values(records ?? []).flatMap((record) => {
    const kind = saleKinds[`${record?.sale_type}`]
    if (!kind) debugAlert('未处理的商品状态')
    return kind ? [{ kind, record }] : []
  })
