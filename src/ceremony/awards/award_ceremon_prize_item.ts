/*
 * Turns candidates and winners of the ceremony's prizes into cells ready to be drawn, and decides
 * what a tap on one opens. The table `kinds` holds what differs between the sorts of candidates.
 * `createCells` stores the remaining votes where needed and sends each record through `cellOf`,
 * which combines the table with the stage. `tapOf` later works from the finished cell alone, so
 * all that it needs must have been put there.
 */
import type { Figure } from '@/core/format'
import { gotoOtherView } from '@/navigation/jump'
import { openPage } from '@/navigation/openers/common'
import { GAwardItemInfo, is2018, onFormatVoteNumber, refereeText, Stage, type AwardKey } from './award_tables'
import type { AwardCandidate } from './records'
import { SetCeremonyVoteLimitNum, type Ballot, type VoteKind } from './vote'

export type AwardType = 'company' | 'race' | 'house' | 'referee' | 'science' | 'goods' | 'auctioneer'
export type PictureShape = 'wide' | 'square' | 'portrait'

/**
 * Optional fields switch behaviour on: a kind with neither `vote` nor `bare` gets the basic cell
 * in each stage, without number or ballot.
 */
interface Kind {
  award_type?: AwardType
  shape: PictureShape
  /** A candidate without a picture: only its name, or its name in the picture's place. */
  bare?: 'name' | 'plate'
  /** The name gets one line in place of two. */
  short?: boolean
  /** Below the name. */
  lines?(record: AwardCandidate, isListing: boolean): (string | undefined)[]
  /** The jump code of a candidate's page; a kind without one has no such page. */
  code?: number
  vote?: { kind: VoteKind; award: AwardKey }
}

const company = (record: AwardCandidate) => [record.company]
const desc = (record: AwardCandidate) => [record.desc]

/**
 * `satisfies` checks each entry yet keeps the exact keys, from which `CellKind` is derived. A new
 * kind needs only an entry here.
 */
const kinds = {
  judge: { shape: 'portrait', short: true, lines: desc },
  assoc: { award_type: 'company', shape: 'square', bare: 'name' },
  assocMatch: { award_type: 'race', shape: 'wide', bare: 'plate', lines: company },
  loft: { award_type: 'race', shape: 'wide', lines: company },
  company: { award_type: 'company', shape: 'wide', code: 31, vote: { kind: 'company', award: 'trust' } },
  match: {
    award_type: 'race',
    shape: 'wide',
    short: true,
    lines: company,
    code: 28,
    vote: { kind: 'match', award: 'expect' },
  },
  training: { award_type: 'company', shape: 'portrait', lines: desc },
  house: {
    award_type: 'house',
    shape: 'wide',
    // The score appears only in listings and only above zero: "92" adds 总分：92, while a missing
    // score becomes NaN and adds nothing.
    lines: ({ tel, address, score }, isListing) => [
      tel,
      address,
      ...(isListing && Number(score) > 0 ? [`总分：${score}`] : []),
    ],
    code: 27,
  },
  referee: {
    award_type: 'referee',
    shape: 'portrait',
    short: true,
    lines: ({ level, address }) => [refereeText(level), address],
  },
  auctioneer: {
    award_type: 'auctioneer',
    shape: 'portrait',
    short: true,
    lines: ({ team }) => [team],
    code: 97,
    vote: { kind: 'auctioneer', award: 'auctioneer' },
  },
  goods: {
    award_type: 'goods',
    shape: 'square',
    lines: ({ company_name }) => [company_name],
    code: 26,
    vote: { kind: 'goods', award: 'product' },
  },
  science: { award_type: 'science', shape: 'portrait', lines: company, code: 29 },
  media: { award_type: 'company', shape: 'portrait', lines: desc },
  awardee: { award_type: 'company', shape: 'square', lines: ({ desc }) => (desc ? [desc] : []) },
} satisfies Record<string, Kind>
export type CellKind = keyof typeof kinds

/** What `<AwardCell>` draws, and what its tap needs. */
export interface Cell {
  kind: CellKind
  unique_key?: string
  award_step?: number
  award_type?: AwardType
  type?: Figure
  url?: string
  shape: PictureShape
  bare?: Kind['bare']
  icon?: string
  name?: string
  short?: boolean
  lines: (string | undefined)[]
  badge?: string
  vote_number?: Figure
  votable?: boolean
  ballot?: Ballot
}

export interface CellOptions {
  /** Cells without a stage take no taps. */
  awardStep?: number
  prizeKey?: string
  vote_limit?: Figure
  bShowDetail?: Figure | boolean
  /** Winners keep their numbers, votes and scores. */
  bShowListing?: boolean
}

/**
 * The stage decides most of the result. Candidates get numbers and ballots, and winners lose them
 * unless `bShowListing` is set.
 */
function cellOf(name: CellKind, record: AwardCandidate, options: CellOptions): Cell {
  // The annotation widens the entry to `Kind`, so fields that this kind leaves out can be read as
  // undefined.
  const { award_type, shape, bare, short, lines, code, vote }: Kind = kinds[name]
  const { awardStep, prizeKey, bShowDetail, bShowListing = false } = options
  const isCandidate = awardStep === Stage.candidates
  // Candidates drawn as a bare name lose their stage here, which is how `tapOf` comes to ignore
  // them. For a kind with a code, the record's own `type` goes first; the code stands in only if
  // `bShowDetail` is 1 or true. A match without a type thus gets 28, or nothing when details are
  // off.
  const cell: Cell = {
    kind: name,
    unique_key: name === 'goods' ? record.product_key : record.unique_key,
    award_step: isCandidate && bare === 'name' ? undefined : awardStep,
    award_type,
    type: code && (record.type || (Number(bShowDetail) === 1 ? code : undefined)),
    url: record.url,
    shape,
    icon: record.icon,
    name: record.title,
    short,
    lines: lines?.(record, !isCandidate && bShowListing) ?? [],
  }
  if (!vote && !bare) return cell
  // Winners outside a listing end here, as do bare kinds without a vote: the name gets its full
  // room and empty lines are dropped.
  if (!isCandidate && !(vote && bShowListing))
    return { ...cell, short: false, lines: cell.lines.filter(Boolean) }
  if (!vote) return { ...cell, bare }
  // Depends on the award and not on the record. Of the awards used in `kinds`, only `product` has
  // voting on, so only goods are votable.
  const votable = GAwardItemInfo[vote.award].vote
  // Spreading false adds no field. A goods candidate numbered 7 gets the badge "007", its votes (0
  // if unknown) and a ballot; a company candidate gets the badge but neither votes nor ballot. In
  // a listing of winners the votes show for both, without a ballot.
  return {
    ...cell,
    badge: onFormatVoteNumber(record.serial_number),
    votable,
    ...((votable || !isCandidate) && { vote_number: record.vote_number ?? 0 }),
    ...(votable && isCandidate && { ballot: { prize_key: prizeKey, prize_name: record.prizeName } }),
  }
}

/** A list of candidates also leaves the user's remaining votes of its kind in the storage. */
export function createCells(
  name: CellKind,
  records: AwardCandidate[] | undefined,
  options: CellOptions = {},
): Cell[] {
  if (!records) return []
  const { vote }: Kind = kinds[name]
  // Matches store their limit only if their award takes votes; the other kinds with a vote store
  // it regardless.
  const isCounted = vote && (vote.kind !== 'match' || GAwardItemInfo[vote.award].vote)
  // An empty list still stores the number, while a missing one has returned before this point.
  if (isCounted && options.awardStep === Stage.candidates)
    SetCeremonyVoteLimitNum(vote.kind, options.vote_limit)
  return records.map((record) => cellOf(name, record, options))
}

/**
 * The first cell can speak for the rest, since a list is made of one kind in one stage. An empty
 * list gives 3, and so do winners, whose cells carry no `bare`.
 */
export const columnsOf = (cells: Cell[]) => (cells[0]?.bare === 'name' ? 2 : 3)

/** Nothing for a cell that takes no taps. */
export function tapOf({ unique_key, award_step, award_type, type, url }: Cell, year?: Figure) {
  if (!unique_key) return
  // Candidates go by their jump code and address, so no `award_type` is needed here.
  if (award_step === Stage.candidates) return () => gotoOtherView(type, unique_key, url, { From: 'ceremony' })
  // Winners need an `award_type`, which judges lack, and goods of 2018 have no page. Cells without
  // a stage, or from the announcement, also stop here.
  if (award_step !== Stage.results || !award_type || (is2018(year) && award_type === 'goods')) return
  const page = is2018(year)
    ? 'ban_jiang/award_ceremon_rewarded_intro2018'
    : 'ban_jiang/award_ceremon_rewarded_intro'
  // Both versions of the page open under the same window id.
  return () => openPage(page, { unique_key, AwardType: award_type }, { id: 'award_ceremon_rewarded_intro' })
}
