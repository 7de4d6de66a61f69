/*
 * Works out how the entries of one prize are shown: the kind of cell, whether search and a filter
 * are offered, and where the live scene leads. `candidateCells` and `winnerCells` both ask
 * `cellKindOf` for the kind and hand it to `createCells`; without a kind they give an empty list.
 * Flags are compared through `Number`, so 1 and `'1'` mean the same.
 */
import type { Figure } from '@/core/format'
import type { JumpTarget } from '@/navigation/jump'
import * as Jump from '@/navigation/jumps'
import { createCells, type CellKind } from '../awards/award_ceremon_prize_item'
import { Chosen, stageOf } from '../awards/award_tables'
import { candidatesOf, chosenTypeOf } from '../awards/prize'
import type { AwardPrizeDetail } from '../awards/records'

/**
 * Leaves out units and races, which `cellKindOf` settles itself.
 */
const cellKinds: Record<number, CellKind> = {
  [Chosen.house]: 'house',
  [Chosen.product]: 'goods',
  [Chosen.referee]: 'referee',
  [Chosen.science]: 'science',
  [Chosen.auctioneer]: 'auctioneer',
}

/** Units and races come in several sorts, which only their first picture and `show_detail` tell apart. */
function cellKindOf(answer: AwardPrizeDetail, areWinners: boolean): CellKind | undefined {
  const kind = chosenTypeOf(answer)
  if (kind !== Chosen.unit && kind !== Chosen.race) return cellKinds[kind]
  const [first] = candidatesOf(answer)
  const hasDetail = Number(answer.prize.show_detail) === 1
  // With an empty list there is no picture to judge by, so units and races get no kind.
  if (!first) return
  // A race without a picture is `assocMatch` whatever `show_detail` says; with a picture, 1 gives
  // `match` and 0 gives `loft`.
  if (kind === Chosen.race) return !first.icon ? 'assocMatch' : hasDetail ? 'match' : 'loft'
  if (areWinners) return hasDetail ? 'company' : 'awardee'
  return !first.icon ? 'assoc' : hasDetail ? 'company' : 'training'
}

export const isVoted = ({ prize }: AwardPrizeDetail) => Number(prize.vote) === 1
export const showsCandidates = ({ prize }: AwardPrizeDetail) => Number(prize.show_chosen) === 1

export function candidateCells(answer: AwardPrizeDetail, prizeKey: string, vote_limit: Figure) {
  const kind = showsCandidates(answer) && cellKindOf(answer, false)
  if (!kind) return []
  // Withheld for `training`, so those cells are built without knowing the stage.
  const awardStep = kind === 'training' ? undefined : stageOf(answer)
  return createCells(kind, candidatesOf(answer), {
    awardStep,
    prizeKey,
    vote_limit,
    bShowDetail: answer.prize.show_detail,
  })
}

/**
 * Units and races need both the detailed kind of cell and a vote; houses, products and auctioneers
 * can be searched without a vote.
 */
export function isSearchable(answer: AwardPrizeDetail) {
  const kind = cellKindOf(answer, false)
  if (kind === 'company' || kind === 'match') return isVoted(answer)
  return kind === 'house' || kind === 'goods' || kind === 'auctioneer'
}

const filters = {
  [Chosen.unit]: ['filter_company', '请选择单位简称'],
  [Chosen.product]: ['filter_manufacturer', '请选择品牌商家'],
  [Chosen.race]: ['filter_race', '请选择办赛单位'],
  [Chosen.auctioneer]: ['filter_autioneer', '请选择拍卖主持人团队'],
} as const

export function filterOf(answer: AwardPrizeDetail) {
  const filter = filters[chosenTypeOf(answer) as keyof typeof filters]
  if (!filter || !isVoted(answer)) return
  const [member, prompt] = filter
  // Titles serve as both text and value. If the member is missing, `全部` remains the only choice.
  const choices = (answer[member] ?? []).map(({ title }) => ({ text: title, value: title }))
  return { prompt, choices: [{ text: '全部', value: '' }, ...choices] }
}

export function winnerCells(answer: AwardPrizeDetail) {
  const kind = cellKindOf(answer, true)
  const options = { awardStep: stageOf(answer), bShowDetail: answer.prize.show_detail, bShowListing: true }
  return kind ? createCells(kind, candidatesOf(answer), options) : []
}

export const hasFinalTable = (kind?: CellKind) =>
  ['company', 'match', 'house', 'goods', 'auctioneer'].includes(kind ?? '')

/** An address is an outside link, as on the ceremony's home. */
export function liveSceneOf({ prize }: AwardPrizeDetail): JumpTarget | undefined {
  // `url_info` may be a single item or a list; `flat` makes a list of either, and only the first
  // item counts. A plain text becomes `{ url }` and so ends up with the type `Jump.outsideLink`.
  const [first] = [prize.url_info].flat()
  const { type, unique_key, url }: JumpTarget = typeof first === 'string' ? { url: first } : (first ?? {})
  return type || url ? { type: type || Jump.outsideLink, unique_key, url } : undefined
}
