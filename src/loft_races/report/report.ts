import type { Figure } from '@/core/format'
import { getNullData } from '../detail/race_detail'
import type { InvalidMatching } from '../matching/invalid_names'
import type { EntrantName } from '../matching/matching'

/**
 * Of the user's birds: how many were entered, how many are still in the loft, their share in percent, the best rank.
 * The share in a stage is a text with its sign.
 */
export interface StageCount {
  collect: Figure
  homing: Figure
  rate: Figure
  rank?: Figure
}

export interface ReportLevel {
  uiq_key: string
  name: string
  /** In km. */
  space_distance?: Figure
  date?: string
}

export interface LoftMatchReport {
  invalid?: InvalidMatching[]
  race_info?: { name: string; year: Figure }
  /** Absent when the user has nothing in the race. */
  count_info?: StageCount
  user_list?: EntrantName[]
  /** Whose data these are. */
  select?: EntrantName
  /** `info` is the feather colour. */
  foot_ring?: { foot_ring: string; info: string }[]
  level_list?: ReportLevel[]
  /** By ring, then by stage. */
  rank_list?: Record<string, Record<string, Figure>>
  count_list?: Record<string, StageCount>
}

export function onRefreshTableData({ foot_ring: birds, level_list, rank_list }: LoftMatchReport) {
  const stages = birds?.length ? (level_list ?? []) : []
  const rankText = (rank?: Figure) => (getNullData(rank, '') ? `${rank}名` : '--')
  return {
    head: ['足环号', '羽色', ...stages.map(({ space_distance }) => `${space_distance ?? '--'}公里`)],
    rows: (birds ?? []).map(({ foot_ring, info }) => [
      foot_ring,
      info,
      ...stages.map(({ uiq_key }) => rankText(rank_list?.[foot_ring]?.[uiq_key])),
    ]),
  }
}
