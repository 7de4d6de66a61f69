/*
 * Describes the sheets of races and stages, and reads a list of them to tell which entries bear
 * the name being sent.
 */
import { get, type ReadKnown } from '@/core/server'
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
  // In 2030, this gives 2030 to 2035.
  const min = new Date().getFullYear()
  return { min, max: min + 5 }
}

/** What that list has. Colleagues apply there, too. */
export const readSheets =
  (listPath: string): ReadKnown =>
  async (options, sent) => {
    const list = await get<RefereeSheetItem[]>(listPath, { ...options, expect: 'list' })
    // A failed request gives undefined, not an empty list, so that "unknown" differs from "none".
    if (!list.ok) return
    return list.data.map(({ id, name }) => ({ key: id, isOwn: name === sent.get('name') }))
  }
