/**
 * Holds the fixed tables of the award ceremony and small functions that read loosely typed answers
 * by them. A prize's `chosen_type` is matched against `Chosen`, and `listKeys` then names the
 * field of the answer with its candidates. The functions fall back to a default on missing or odd
 * values and do not throw.
 */
const awards = {
  company: { title: '年度先进工作单位', vote: false },
  shack: { title: '年度十大影响力赛事' },
  club: { title: '年度十大精品俱乐部赛事' },
  association: { title: '年度十大精品协会赛事' },
  trust: { title: '年度最值得信赖办赛单位' },
  expect: { title: '2020最值得期待赛事' },
  achievement: { title: '终身成就奖' },
  referee: { title: '年度优秀裁判员' },
  training: { title: '年度优秀教练员' },
  house: { title: '年度优秀鸽舍' },
  auctioneer: { title: '年度最受欢迎拍卖主持人' },
  product: { title: '年度最受鸽友欢迎信鸽产品', vote: true },
  welfare: { title: '年度公益奖' },
  science: { title: '年度科技创新奖' },
  reporter: { title: '年度最佳媒体人奖' },
  contribution: { title: '特殊贡献奖' },
  partner: { title: '官方合作伙伴' },
  special: { title: '特邀赞助商' },
  support: { title: '嘉宾赞助商' },
  cooperation: { title: '媒体宣传' },
}
/**
 * Derived from the table, so adding or removing an award there changes the type with it.
 */
export type AwardKey = keyof typeof awards
export type PartnerKey = 'partner' | 'special' | 'support' | 'cooperation'

/**
 * Gives each award an optional `vote`, which the plain table has on two entries only. Absent
 * counts as no voting.
 */
export const GAwardItemInfo: Record<AwardKey, { title: string; vote?: boolean }> = awards

export const g_refereeLevel = ['', '国家级', '一级', '二级', '三级']
/**
 * The level is the index: 2 gives 一级裁判. Level 0, an unknown level or no number gives plain 裁判.
 */
export const refereeText = (level: unknown) => `${g_refereeLevel[Number(level)] ?? ''}裁判`

export const Stage = { announcement: 1, candidates: 2, results: 3 } as const
/**
 * A missing, zero or non-numeric step counts as the announcement.
 */
export const stageOf = (answer?: { info?: { step?: unknown } }) =>
  Number(answer?.info?.step) || Stage.announcement

/** The ceremony of 2018 has headers and winners' pages of its own. */
export const is2018 = (year: unknown) => `${year}` === '2018'

/** A prize's `chosen_type`: what its candidates are. */
export const Chosen = {
  unit: 1,
  house: 2,
  product: 3,
  referee: 4,
  race: 5,
  science: 9,
  auctioneer: 10,
} as const

/** Where a prize's answer has them. */
export const listKeys = {
  [Chosen.unit]: 'company_list',
  [Chosen.house]: 'house_list',
  [Chosen.product]: 'manufacturer_list',
  [Chosen.referee]: 'referee_list',
  [Chosen.race]: 'race_list',
  [Chosen.science]: 'science_list',
  [Chosen.auctioneer]: 'auctioneer_list',
} as const

export const raceModels = [
  { text: '公棚赛', value: 1 },
  { text: '俱乐部赛', value: 2 },
]

/**
 * 7 becomes "007" and 1234 stays whole, as padding never cuts. Zero, a missing number or text that
 * is no number gives "---".
 */
export const onFormatVoteNumber = (nNumber?: number | string) =>
  Number(nNumber) ? `${nNumber}`.padStart(3, '0') : '---'
