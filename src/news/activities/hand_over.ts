import type { FromData } from '@/core/from_data'

export const MOST_BIRDS = 999

/** A race with the stations where its birds are handed in. */
export interface HandOverStationGroup {
  name: string
  list?: { id: number | string; name: string }[] | null
}

/** What each page of the sign-up hands to the next. */
export interface HandOverFlow {
  unique_key: string
  name?: string
  statio?: HandOverStationGroup[] | null
  FromData?: FromData | null
}

export const flowOf = ({ unique_key, name, statio, FromData }: HandOverFlow): HandOverFlow => ({
  unique_key,
  name,
  statio,
  FromData,
})

export type HandOverSignupForm = {
  user_name: string
  user_tel: string
  /** The entrant's name at the lofts. */
  name: string
  other: string
  /** Birds by the id of their station. */
  number: Record<string, number>
}

export interface CountedRace {
  name: string
  list?: { name: string; num: number }[] | null
}

export interface HandOverSignupRecord extends Omit<HandOverSignupForm, 'number'> {
  create_time: number
  statio_list?: CountedRace[] | null
}

export const countOf = (typed?: string) => Math.max(0, parseInt(typed ?? '') || 0)

/** The counts above 0 of what stands in the stations' fields. */
export const countsOf = (typed: Record<string, string>): HandOverSignupForm['number'] =>
  Object.fromEntries(
    Object.entries(typed).flatMap(([station, text]) => (countOf(text) ? [[station, countOf(text)]] : [])),
  )

/** Every race, with those of its stations that have a count. */
export const countedRaces = (statio: HandOverFlow['statio'], counts: HandOverSignupForm['number']) =>
  (statio ?? []).map(({ name, list }) => ({
    name,
    list: (list ?? []).flatMap(({ id, name }) => (counts[id] ? [{ name, num: counts[id] }] : [])),
  }))
