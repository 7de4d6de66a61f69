/*
 * Describes the statistics of a race and builds the columns and cells of its two tables, the
 * entrants' scores and one owner's birds. The column builders give each stage a prefixed name, and
 * `scoreText` and `placeOf` take that name apart again to find the value in a row. A builder and
 * its reader therefore have to agree on the names.
 */
import type { Figure } from '@/core/format'
import type { SlideColumn } from '@/widgets/lists/slide_table'
import type { OwnerRaceEntry } from '@/auction/lots/owners/owner_records'

export interface StageColumn {
  key: string
  title: string
  /** Birds. */
  per: Figure
}

export interface MatchScoreRow {
  user_key?: string
  name: string
  ring?: string
  /** In the chosen ranking. */
  rank?: Figure
  sum?: Figure
  speed?: Figure
  /** By the key of the stage. */
  rank_list?: Record<string, Figure> | null
}

type ByProvince = { state: Figure; num: Figure }[] | null
type ByPlumage = { feather: string; num: Figure }[] | null

/** All but `list` counts in the first answer only. */
export interface MatchStatisData {
  subject_key?: string
  race_name?: string
  year?: Figure
  /** 1 spring, else autumn. */
  type?: Figure
  /** Stages, entrants, birds collected and cleared. */
  num?: Figure
  join_num?: Figure
  get_num?: Figure
  clear_num?: Figure
  info_list?:
    | { name: string; type?: string; distance: Figure; num_get: Figure; num_homing: Figure; rate: Figure }[]
    | null
  address?: ByProvince
  feather?: ByPlumage
  /** The same for the prize list of the final. */
  address_level?: ByProvince
  feather_level?: ByPlumage
  award_img?: { type: Figure; key?: string; link?: string; icon?: string; name: string }[] | null
  has_rank?: boolean
  has_speed?: boolean
  column?: StageColumn[] | null
  list?: MatchScoreRow[] | null
}

export interface MatchOwnerRingRow {
  ring?: string
  rank?: { rank?: Figure; point?: Figure } | null
  speed?: { rank?: Figure; speed?: Figure } | null
  rank_list?: Record<string, { rank?: Figure; speed?: Figure } | undefined> | null
}

/**
 * Takes the shared fields from `OwnerRaceEntry`, but has three counts under names of its own,
 * which `entryOf` translates.
 */
export interface OwnerStage extends Pick<OwnerRaceEntry, 'name' | 'a_rate' | 'rate' | 'rank' | 'num'> {
  join_num: number
  awards: number
  homing_num: number
}

export interface MatchOwnerStatisData {
  name: string
  address?: string
  give_num?: Figure
  level_list?: OwnerStage[] | null
  column?: StageColumn[] | null
  list?: MatchOwnerRingRow[] | null
}

/** The overview, or the ranking by places or by speed. */
export type ScoreType = '' | 'rank' | 'speed'

/**
 * Keeps stage columns apart from the fixed ones. A stage with the key `rank` becomes `stage:rank`,
 * so it is looked up in `rank_list` and not in the row's own `rank`.
 */
const STAGE = 'stage:'

/**
 * Missing stages give no columns, so the callers can spread the result unchecked.
 */
const stageColumns = (stages: StageColumn[] | null | undefined, width: number): SlideColumn[] =>
  (stages ?? []).map(({ key, title, per }) => ({ name: STAGE + key, title, note: `${per}羽`, width }))

/**
 * The overview has the name and the stages only. Each ranking adds the place and its own total:
 * `sum` for places, `speed` for speed.
 */
export const scoreColumns = (type: ScoreType, stages?: StageColumn[] | null): SlideColumn[] => [
  { name: 'name', title: '参赛信息', note: '点击鸽主查看详细', width: 128 },
  ...(type ? [{ name: 'rank', title: '排名', width: 52 }] : []),
  ...(type === 'rank' ? [{ name: 'sum', title: '综合名次', width: 76 }] : []),
  ...(type === 'speed' ? [{ name: 'speed', title: '综合分速', width: 88 }] : []),
  ...stageColumns(stages, 72),
]

/**
 * With a `rank_list` of `{ rank: '3名' }`, the column `stage:rank` gives "3名" and `stage:g2` gives
 * "--". A fixed column without a value stays blank instead, and a figure of 0 counts as missing in
 * both cases.
 */
export const scoreText = (row: MatchScoreRow, column: string) =>
  column.startsWith(STAGE)
    ? row.rank_list?.[column.slice(STAGE.length)] || '--'
    : row[column as 'rank' | 'sum' | 'speed'] || ''

export const ringColumns = (stages?: StageColumn[] | null): SlideColumn[] => [
  { name: 'ring', title: '足环号', width: 128 },
  { name: 'rank', title: '综合名次', note: '排名', width: 80 },
  { name: 'speed', title: '综合分速', note: '排名', width: 84 },
  ...stageColumns(stages, 84),
]

/** A bird's place and the figure below it; nothing unless both are there. */
export function placeOf(row: MatchOwnerRingRow, column: string) {
  // One type with optional fields covers all three kinds of record, so that place and figure can
  // be read the same way below.
  const given: { rank?: Figure; point?: Figure; speed?: Figure } | null | undefined = column.startsWith(STAGE)
    ? row.rank_list?.[column.slice(STAGE.length)]
    : row[column as 'rank' | 'speed']
  // Only the fixed `rank` column shows points. A stage, even one with the key `rank`, arrives here
  // with its prefix and shows its speed, as in 4名 above 1300.
  const figure = column === 'rank' ? given?.point : given?.speed
  return given?.rank && figure ? { place: `${given.rank}名`, figure } : undefined
}

/**
 * The three counts are taken out before the rest is spread, so they appear under their new names
 * only.
 */
export const entryOf = ({ join_num, awards, homing_num, ...stage }: OwnerStage): OwnerRaceEntry => ({
  ...stage,
  enter: join_num,
  award: awards,
  deposit: homing_num,
})
