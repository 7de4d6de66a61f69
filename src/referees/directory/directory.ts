/**
 * Describes referees in a directory and the filter that narrows it. fieldsOf renames the filter's
 * members to lower-case fields and drops the unset ones: { Keyword: '', State: 0 } becomes {
 * state: 0 }.
 */
type Code = number | string

export interface RefereeMember {
  name: string
  level?: Code
  state: Code
  city: Code
  portrait?: string
}

export interface RefereeFilter {
  Keyword?: string
  State?: Code
  City?: Code
  Level?: Code
  AssocId?: string
}

/** What is unset or empty stays out; the province 0 doesn't. */
export function fieldsOf({ Keyword, State, City, Level, AssocId }: RefereeFilter) {
  const all = { keyword: Keyword, state: State, city: City, level: Level, association: AssocId }
  return Object.fromEntries(Object.entries(all).filter(([, value]) => value != null && value !== ''))
}
