/*
 * Turns the ceremony's home record into what its page draws: groups of awards with their cells and
 * buttons, the partner keys worth showing, and the judges' cells. `groupsOf` walks the
 * classification by position and has `awardOf` build each award, which takes its cells from
 * `createCells` and its buttons from `buttonsOf`. The stage given by `stageOf` decides which
 * entries and buttons appear. Nothing is kept between calls.
 */
import { debugAlert } from '@/core/settings'
import type { JumpTarget } from '@/navigation/jump'
import * as Jump from '@/navigation/jumps'
import { createCells, type Cell, type CellKind } from '../awards/award_ceremon_prize_item'
import {
  GAwardItemInfo,
  is2018,
  Stage,
  stageOf,
  type AwardKey,
  type PartnerKey,
} from '../awards/award_tables'
import type { AwardCeremonyHome, AwardRecord, HomeEntry } from '../awards/records'

/**
 * The keys also define `HomeKey`, so an award needs an entry here before it can join one of the
 * first four groups. Names cross over: `company` is drawn as `assoc`, while `trust` is drawn as
 * `company`.
 */
const cellKinds = {
  company: 'assoc',
  association: 'assocMatch',
  shack: 'loft',
  club: 'loft',
  trust: 'company',
  expect: 'match',
  product: 'goods',
  welfare: 'media',
  science: 'science',
  reporter: 'media',
  contribution: 'media',
} satisfies Partial<Record<AwardKey, CellKind>>
type HomeKey = keyof typeof cellKinds

export const GAwardGroupTitles = ['单位奖项', '', '产品奖项', '其他奖项', '合作伙伴']
export const GAwardGroupVote = [false, false, true, false, false]
/**
 * Goes by index with the titles and vote flags above. The empty list holds its place for them and
 * is dropped only at the end of `groupsOf`.
 */
export const GAwardGroupClassify: [HomeKey[], HomeKey[], HomeKey[], HomeKey[], PartnerKey[]] = [
  ['company', 'association', 'shack', 'club', 'trust', 'expect'],
  [],
  ['product'],
  ['welfare', 'science', 'reporter', 'contribution'],
  ['partner', 'special', 'support', 'cooperation'],
]
/**
 * Index of the last group, whose keys are partners and not awards; it has to move along with that
 * group.
 */
const PARTNER_GROUP = 4

export const GRecommendNames: AwardKey[] = ['trust', 'expect', 'house', 'product', 'auctioneer', 'science']

export interface AwardButton {
  text: string
  action: 'detail' | 'recommend' | 'live'
  target: JumpTarget
}

export interface Award {
  key: AwardKey
  header?: string
  description?: string
  cells: Cell[]
  buttons: AwardButton[]
}

function buttonsOf(key: AwardKey, stage: number, record: AwardRecord): AwardButton[] {
  const button = (text: string, action: AwardButton['action'], target: JumpTarget = record) => ({
    text,
    action,
    target,
  })
  if (stage === Stage.announcement)
    return [
      button('查看详细', 'detail'),
      ...(GRecommendNames.includes(key) ? [button('我要自荐', 'recommend')] : []),
    ]
  if (stage === Stage.candidates)
    return [button(key === 'welfare' || key === 'reporter' ? '查看详情' : '查看全部候选', 'detail')]
  // At the remaining stages the record decides: no `btn_url`, `type` or `url` means no buttons.
  return [
    ...(record.btn_url ? [button('颁奖现场', 'live', { type: Jump.outsideLink, url: record.btn_url })] : []),
    ...(record.type || record.url ? [button('查看更多', 'detail')] : []),
  ]
}

/** `info` is the second line, whichever field a kind of cell reads it from. */
const candidateOf = ({ image, info, ...entry }: HomeEntry, prizeName?: string) => ({
  ...entry,
  icon: image,
  company: info,
  company_name: info,
  desc: info,
  product_key: entry.unique_key,
  prizeName,
})

function awardOf(key: HomeKey, home: AwardCeremonyHome): Award[] {
  const block = home[key] ?? {}
  const awardStep = stageOf(home)
  // An array brings its record as the first item and no candidates; an object has `base` and
  // `list`. A missing block became `{}`, so `base` is undefined and the award is left out.
  const { base, list } = Array.isArray(block) ? { base: block[0], list: undefined } : block
  if (!base) return []
  const [header, description] = is2018(home.info.year)
    ? [GAwardItemInfo[key].title, base.title]
    : [base.title, base.info]
  const candidates =
    awardStep === Stage.announcement ? undefined : list?.map((entry) => candidateOf(entry, base.title))
  const cells = createCells(cellKinds[key], candidates, {
    awardStep,
    prizeKey: base.unique_key,
    vote_limit: base.vote_limit,
    bShowDetail: key === 'expect',
  })
  return [{ key, header, description, cells, buttons: buttonsOf(key, awardStep, base) }]
}

export function groupsOf(home: AwardCeremonyHome) {
  const groups = GAwardGroupClassify.map((keys, index) => ({
    title: GAwardGroupTitles[index],
    isVoting: GAwardGroupVote[index] && stageOf(home) === Stage.candidates,
    awards: index === PARTNER_GROUP ? [] : (keys as HomeKey[]).flatMap((key) => awardOf(key, home)),
    partners: index === PARTNER_GROUP ? (keys as PartnerKey[]).filter((key) => home[key]?.length) : [],
  }))
  // Filtering waits until after the mapping, because titles, flags and `PARTNER_GROUP` rely on the
  // original index. A group whose awards all came out empty still stays.
  return groups.filter((_, index) => GAwardGroupClassify[index]!.length)
}

export function judgesOf(home: AwardCeremonyHome): Cell[] {
  if (stageOf(home) === Stage.announcement) return []
  if (!home.judges?.length) debugAlert('没有评委信息')
  return createCells(
    'judge',
    home.judges?.map((judge) => candidateOf(judge)),
  )
}
