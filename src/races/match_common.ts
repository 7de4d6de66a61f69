import { timesToDateString, type MaybeFigure } from '@/core/format'
import { openPage } from '@/navigation/openers/common'
import { checkLogin } from '@/core/authentication'

/** A race in a list. Of a field with two names, the second counts when the first is empty. */
export interface RaceListItem {
  unique_key: string
  name?: string
  title?: string
  /** 1 sign-up open, 2 racing, 3 ended, 4 live. */
  status?: MaybeFigure
  race_status?: MaybeFigure
  /** Of the organiser: 1 association, 2 loft, 3 club. */
  category?: MaybeFigure
  race_category?: MaybeFigure
  /** Entry fee per bird, in yuan. */
  signup_price?: MaybeFigure
  /** Prize money, in ten thousands of yuan. */
  price?: MaybeFigure
  game_start_time?: MaybeFigure
  game_end_time?: MaybeFigure
  /** While a loft takes birds in, or a club sells its rings. */
  signup_start?: MaybeFigure
  signup_end?: MaybeFigure
  final_admission?: MaybeFigure
  final_tail_price?: MaybeFigure
  total_score?: MaybeFigure
  contractor?: string
}

export const isPresent = (value?: MaybeFigure) => Number(value) > 0

/** Not a number when the race has none. */
export const statusOf = (race: RaceListItem) => Number(Number(race.status) || (race.race_status ?? NaN))

const signupLabels: Record<number, string> = { 2: '收鸽时间：', 3: '售环时间：' }

/** The server sends 0 for a date that isn't set yet. */
const dateOf = (time: MaybeFigure) => (isPresent(time) ? timesToDateString(time, 'yyyy.MM.dd') : '')

export function timeRowOf(race: RaceListItem): string {
  const signupLabel = statusOf(race) < 2 && signupLabels[Number(race.category) || Number(race.race_category)]
  const times = signupLabel
    ? [race.signup_start, race.signup_end]
    : [race.game_start_time, race.game_end_time]
  return (signupLabel || '比赛时间：') + times.map(dateOf).join(' - ')
}

type Flag = boolean | string | null
export const isSet = (flag?: Flag) => `${flag}` === 'true'

/** The tap on a ring in a table. `owner`: somebody has registered the pigeon; `self`: the user has. */
export function onClickPigeonFootring(ring: string, owner?: Flag, self?: Flag) {
  if (!isSet(owner)) return
  if (isSet(self)) openPage('look_pigeon_info', { FootRing: ring })
  else if (checkLogin()) openPage('other_pigeon_details', { FootRing: ring, SelfPigeon: false })
}
