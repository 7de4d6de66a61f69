import { checkLogin } from '@/core/authentication'
import { GetFromData } from '@/core/from_data'
import { runtime, type EventName } from '@/runtime'
import { halfScreen } from '@/widgets/dialogs/half_screen'
import { passes } from '@/widgets/forms/form'
import type { LoftMatchItem } from '../list/loft_match'
import type { InvalidMatching } from './invalid_names'

/** The server sends a name of digits as a number. */
export type EntrantName = string | number

export type EntrantSearchRace = LoftMatchItem

export interface EntrantSearchAnswer {
  count: number | string
  list?: EntrantSearchRace[]
}

export interface EntrantCandidate {
  user_name: EntrantName
  /** The member number. */
  number: number | string
  is_join?: boolean
}

export interface JoinedRace extends LoftMatchItem {
  name_list?: EntrantName[]
}

export interface JoinedAnswer {
  invalid?: InvalidMatching[]
  year?: number | string
  year_list?: (number | string)[]
  race_list?: JoinedRace[]
}

export const SHORT_NAME_TIP = '参赛名称不得低于2个汉字'

export const isSearchable = (keyword: string) => passes([keyword.length < 2, SHORT_NAME_TIP])

/** The text before the first occurrence of the keyword, that occurrence, and the rest. */
export function splitAtKeyword(name: EntrantName, keyword: string) {
  const text = `${name}`
  const start = text.indexOf(keyword)
  return start < 0 ? [text, '', ''] : [text.slice(0, start), keyword, text.slice(start + keyword.length)]
}

const searchFrame = halfScreen('match_statis/matching_search_frame', 'ShowSearchFrameView')

/** Gives the function that starts a matching; `reload` runs when the user comes back from it. */
export function useMatching(from: string, refreshEvent: EventName, reload: () => unknown) {
  runtime.on(refreshEvent, () => void reload())
  return function onShowSearchFrameView() {
    if (checkLogin())
      searchFrame.open({ webviewId: runtime.window.id, FromData: GetFromData(from, refreshEvent) })
  }
}
