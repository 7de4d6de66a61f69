/*
 * Holds what the final rankings are made of: columns by chosen type, the request for one page of a
 * table, and the sorting of products. Products have no columns here; `rankedProducts` orders their
 * rows instead.
 */
import type { Figure } from '@/core/format'
import { Chosen } from '../awards/award_tables'
import { candidatesOf, prizePath } from '../awards/prize'
import type { AwardCandidate, AwardRanking } from '../awards/records'

/** The width is in design units. */
export type RankColumn = [title: string, width: number, cell: (row: AwardCandidate) => Figure | undefined]

const rank = (row: AwardCandidate) => row.rank || '--'
const title = (row: AwardCandidate) => row.title
const votes: RankColumn = ['票数', 180, ({ vote_number }) => vote_number ?? 0]

/**
 * The widths of each table add up to 750, for instance 116 + 260 + 210 + 164, so a wider column
 * needs a narrower neighbour.
 */
export const rankColumns: Partial<Record<number, RankColumn[]>> = {
  [Chosen.unit]: [['名次', 120, rank], ['办赛单位', 450, title], votes],
  [Chosen.house]: [
    ['名次', 116, rank],
    ['鸽舍名称', 260, title],
    ['地区', 210, ({ address }) => address],
    ['总分', 164, ({ score }) => (Number(score) > 0 ? score : '--')],
  ],
  [Chosen.race]: [['名次', 120, rank], ['赛事名称', 450, title], votes],
  [Chosen.auctioneer]: [['名次', 150, rank], ['拍卖主持人姓名', 420, title], votes],
}

export const finalTableRequest = (PrizeKey: string) => ({
  method: 'POST' as const,
  path: () => prizePath(PrizeKey),
  body: ({ page }: { page: number }) => ({ page, candidate: 1 }),
  // It holds the score of the user's own loft.
  ofUser: true,
})

/**
 * Ranks come as numbers or text: `'2'` gives 2. A missing rank, unreadable text or 0 gives the
 * largest safe integer and sorts last.
 */
const placeOf = ({ rank }: AwardCandidate) => parseInt(`${rank}`) || Number.MAX_SAFE_INTEGER

/** A page's products by their rank; those without one come last. */
export const rankedProducts = (answer: AwardRanking) =>
  candidatesOf(answer, Chosen.product)
    .sort((one, other) => placeOf(one) - placeOf(other))
    .map((product) => ({ ...product, vote_number: `${product.vote_number ?? 0}` }))
