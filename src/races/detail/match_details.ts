import type { MaybeFigure } from '@/core/format'
import { matchDetailsTableName } from '@/core/settings'

/** -1 qualifying, 0 regular, 1 to 6; "colligate" is the combined result. */
export type MatchStage = number | string

export interface RaceDetail {
  name: string
  /** 1 loft, 2 national, 4 international. */
  type?: MaybeFigure
  /** "2": of several stages. */
  format?: MaybeFigure
  /** In yuan; the entry fee includes the feeding fee. */
  signup_price?: MaybeFigure
  raise_price?: MaybeFigure
  /** Prize money, tail prize and the organiser's deposit, in ten thousands of yuan. */
  price?: MaybeFigure
  final_tail_price?: MaybeFigure
  run_bond?: MaybeFigure
  final_admission?: MaybeFigure
  /** Percentages for 6000 to 10000 entries; five more for entrants who have paid a deposit. */
  expected_return?: string[] | null
  allocation?: { title: string; list?: { rank: string; money: string }[] | null }[] | null
  /** The method of the combined result, 1 to 4, and the weights of method 3. */
  arithmetic?: MaybeFigure
  ratio?: string
  rules?: string
  total_score?: MaybeFigure
  security_score?: MaybeFigure
  cost_performance_score?: MaybeFigure
  run_exp?: string
  /** 1 association. */
  category?: MaybeFigure
  signup_end?: MaybeFigure
  create_time?: MaybeFigure
}

export interface MatchDetailsJson {
  detail: RaceDetail
  /** A stage has been collected when its status is above 0, and has results with 2. */
  game?: { stage: MatchStage; status: MaybeFigure }[] | null
  /** 1 sponsors, 2 organisers, 3 referee units. */
  company?: Partial<Record<1 | 2 | 3, { name: string }[] | null>> | null
  category_info?: { image?: string; name?: string } | null
  supply?: { supply: string; create_time?: MaybeFigure }[] | null
  live?: MaybeFigure
  live_list?: { url: string; channel: number | string; stage: MatchStage }[] | null
  /** Of the user: 2 follows the race, 3 has entered it. */
  status?: MaybeFigure
}

/** What the race's frame hands to its tabs. */
export interface RaceExtras {
  unique_key: string
  MatchDetailsJson: MatchDetailsJson
  IsLoftMatch?: boolean
  MatchName?: string
  type?: 'result' | 'my'
}

export interface ChosenStage {
  MatchStage: MatchStage
  MatchStatus: MaybeFigure
}

export const isLoftMatch = ({ type }: RaceDetail) => [1, 4].includes(Number(type))

export function firstStageOf({ game }: MatchDetailsJson): ChosenStage {
  return { MatchStage: game?.[0]?.stage ?? 0, MatchStatus: game?.[0]?.status ?? 0 }
}

export function stageTabsOf({ game, detail }: MatchDetailsJson, withCombined: boolean) {
  const tabs = (game ?? []).map(({ stage, status }): ChosenStage & { label: string } => ({
    label: matchDetailsTableName[stage] ?? '',
    MatchStage: stage,
    MatchStatus: status,
  }))
  if (withCombined && `${detail.format}` === '2')
    tabs.push({ label: '多关赛(综)', MatchStage: 'colligate', MatchStatus: 2 })
  return tabs
}
