import { get, type RequestOptions } from '@/core/server'
import { dayOf } from '../referee'
import type { Id, MatchInfo, StageInfo, StageReferee } from '../stage/stage'

/** A race, or a stage of one. */
export interface RefereeSheetItem {
  id: Id
  name: string
  time: number
  company: string
}

export interface StageSheet {
  info: StageInfo
  referee?: StageReferee[]
}

export interface StageCode extends MatchInfo {
  qr: string
}

export interface ApplyParams<Unit> {
  company: string
  list?: Unit[]
}

export function comingYears() {
  const min = new Date().getFullYear()
  return { min, max: min + 5 }
}

/** Whether that list has what was applied for; gives nothing when that can't be told. */
export async function isListed(path: string, form: { name: string; time: string }, options: RequestOptions) {
  const list = await get<RefereeSheetItem[]>(path, { ...options, expect: 'list' })
  if (!list.ok) return undefined
  return list.data.some(({ name, time }) => name === form.name && dayOf(time).startsWith(form.time))
}
