/*
 * Ties each kind of search hit to the shape of its record and to the jump codes that announce it.
 * A hit's `type` is looked up in the code table to get its kind, and kind and record are then
 * paired so that a check of `kind` narrows the record. A new kind needs an entry in both the
 * record map and the code table, or the table no longer compiles.
 */
import type { AuctionGoods } from '@/auction/lots/auction_goods'
import type { TopicInfo } from '@/auction/lots/topic_info'
import type { KingHallPerson, KingHallPigeon } from '@/cups/hall/king_hall'
import type { LoftClubItem } from '@/lofts/kinds'
import type { MallGoods, MallSeller } from '@/mall/cards/vexa_mall_common'
import type { ReportHit } from '@/mall/shops/corvel/corvel'
import * as Jump from '@/navigation/jumps'
import type { NewsItem } from '@/news/vexa_common_news_item'
import type { RaceListItem } from '@/races/match_common'

/** The record of each kind of hit. */
export interface HitRecords {
  news: NewsItem
  race: RaceListItem
  association: { number: string; name?: string }
  goods: MallGoods
  lot: AuctionGoods
  loft: LoftClubItem
  session: TopicInfo
  seller: MallSeller
  showPigeon: MallGoods
  hallPigeon: KingHallPigeon
  hallPerson: KingHallPerson
  report: { data?: ReportHit | null }
  subMallNews: NewsItem
}
export type HitKind = keyof HitRecords

/** `type` is a jump code, and tells which of the records it is. */
export type SearchResultItem = HitRecords[HitKind] & { type?: number | string }

const typesOfKinds: Record<HitKind, number[]> = {
  news: [Jump.notice, Jump.news, Jump.outsideLink, Jump.columnArticle, Jump.photos, Jump.live, Jump.replay],
  race: [Jump.race],
  association: [Jump.association],
  goods: [Jump.goods],
  lot: [Jump.lot],
  loft: [Jump.loft, Jump.club],
  session: [Jump.session],
  seller: [Jump.seller],
  showPigeon: [Jump.showPigeon],
  hallPigeon: [Jump.famousPigeon],
  hallPerson: [Jump.famousPerson],
  report: [Jump.certifiedReport],
  subMallNews: [Jump.certifiedNews],
}

/**
 * Number() lets 19 and '19' both find loft. A missing type becomes NaN, which is in no list, so
 * the result is undefined, as for an unlisted code.
 */
export const kindOf = ({ type }: SearchResultItem) =>
  (Object.keys(typesOfKinds) as HitKind[]).find((kind) => typesOfKinds[kind].includes(Number(type)))

/** A hit with the kind of cell that draws it. */
export type Cell = { [Kind in HitKind]: { kind: Kind; record: HitRecords[Kind] } }[HitKind]

/**
 * A kind passed in wins over the one derived from `type`, and the cast does not check that the
 * record fits it. Without any kind the result is undefined, so callers must allow for hits that
 * have no cell.
 */
export const cellOf = (record: SearchResultItem, kind = kindOf(record)) => kind && ({ kind, record } as Cell)
