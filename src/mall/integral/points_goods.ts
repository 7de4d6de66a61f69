/*
 * Describes goods that are paid for with points, fetches their details and adapts them to what
 * other pages read. The details come from `usePointsGoods`; `detailGoodsOf` then evens out the
 * pictures and the video for the shared sections, while the status helpers decide whether an
 * exchange is possible and what its button says.
 */
import type { AuctionGoodsDetail } from '@/auction/lots/auction_goods'
import type { TransportEntry } from '../goods/postage'
import type { Figure } from '@/core/format'
import { useAnswer, type AnswerOptions } from '@/widgets/answers/answer'
import type { PointsGoods as PointsGoodsSummary } from '../cards/vexa_mall_common'
import type { DetailAnswer, GoodsDetails } from '../goods/goods_details'

export type { PointsGoodsSummary }

export const PointsGoodsType = { physical: 1, coupon: 2, raffleTicket: 3, entryTicket: 4 } as const
export const PointsGoodsStatus = { coming: 1, onSale: 2, ended: 3, closed: 4, soldOut: 5 } as const

export interface PointsMallPage {
  point: PointsGoodsSummary[]
  share_url?: string
  share_title?: string
  share_desc?: string
  share_image?: string
}

/**
 * The two picture fields are omitted from the base and declared anew, because an interface can't
 * widen the type of a field it inherits.
 */
export interface PointsGoods extends Omit<GoodsDetails, 'image' | 'original'> {
  /** One path, or several. */
  image?: string | string[] | null
  original?: string | string[] | null
  sale_integral: Figure
  /** The organisers that accept an entry ticket. */
  company_num?: Figure
}

export interface PointsGoodsDetail extends DetailAnswer {
  goods: PointsGoods
  goods_type: Figure
  /** What the user holds. */
  point?: Figure
  /** For the older pages. */
  transport?: TransportEntry[] | null
  live_show?: AuctionGoodsDetail['live_show']
  bCanBuy?: boolean
}

/**
 * `options` is spread last, so a caller can override the settings above it.
 */
export const usePointsGoods = (key: string, options?: AnswerOptions<PointsGoodsDetail>) =>
  useAnswer<PointsGoodsDetail>(`point-market-${encodeURIComponent(key)}.html`, {
    method: 'POST',
    expect: ['goods'],
    ofUser: true,
    ...options,
  })

/**
 * A missing or empty path gives [], "a" gives ["a"], and a list of paths comes out as an equal
 * list.
 */
const pathsOf = (paths: PointsGoods['image']) => [paths || []].flat()

/** As the sections of a detail page read goods. */
export const detailGoodsOf = (goods: PointsGoods) => ({
  ...goods,
  image: pathsOf(goods.image),
  original: pathsOf(goods.original),
  video: goods.video?.[0]?.url ? goods.video : [],
})

/**
 * The status may come as 2 or "2", hence the conversion.
 */
export const isOnSale = ({ status }: Pick<PointsGoods, 'status'>) =>
  Number(status) === PointsGoodsStatus.onSale

/**
 * Statuses 3, 4 and 5 have no entry and give "无效", as does a missing one.
 */
export const exchangeButtonText = ({ status }: Pick<PointsGoods, 'status'>) =>
  ({ [PointsGoodsStatus.coming]: '未开始', [PointsGoodsStatus.onSale]: '立即兑换' })[Number(status)] ?? '无效'
