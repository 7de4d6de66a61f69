import { HTTP_WAP_URL } from '@/core/settings'
import { gotoView, type JumpTarget } from '@/navigation/jump'
import * as Jump from '@/navigation/jumps'
import { openPage } from '@/navigation/openers/common'
import type { PortalAnswer } from '@/news/portals/tabbar_home_recommend'
import { cups, type CupKey } from '../series'
import type { CupRaceItem } from './cup_race'

/** On the scoreboard it also has the points of each station, under the station's key. */
export interface CupIntegralRow {
  id: number | string
  rank: number | string
  name: string
  integral?: number | string
  [station: string]: number | string | undefined
}

export interface CupStationItem extends JumpTarget {
  title: string
  /** The first is its icon. */
  image?: string[]
}

export interface CupHomeAnswer extends PortalAnswer {
  race?: CupRaceItem[]
  shack?: CupStationItem[]
  integral?: CupIntegralRow[]
}

export interface CupScoreboardAnswer {
  /** Pages. */
  total?: number | string
  /** For each season a time in it. */
  year?: (number | string)[]
  /** The stations' titles by their keys. */
  field?: Record<string, string>
  list?: CupIntegralRow[]
}

/** Seasons are years in China, wherever the phone is. */
export const seasonOf = (time: number | string) => new Date((Number(time) + 8 * 3600) * 1000).getUTCFullYear()

export function openScoreDetail(cup: CupKey, { id, name }: CupIntegralRow) {
  const page = cups[cup]?.detailPage
  if (page) openPage(page, { IntegralId: id, Name: name })
}

export function openPointsExplanation(cup: CupKey) {
  const path = cups[cup]?.explanation
  if (path) void gotoView(Jump.outsideLink, HTTP_WAP_URL + path)
}
