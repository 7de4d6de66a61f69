/** What the one-loft races add to the model of `races/`: brands, and the entrant names that accounts have matched. */
import type { LoftMatchItem } from '../../src/loft_races/list/loft_match'
import type { InvalidMatching } from '../../src/loft_races/matching/invalid_names'
import { keptForUser, type SampleRequest, type Visit } from '../feature'
import { cycle, found } from '../kit'
import { castOf, entrantsOf, entriesOf } from '../races/entries'
import { racePlans, type RacePlan } from '../races/plans'
import { people } from '../world'

/** Those under way come first, then the latest. */
export const loftRaces = racePlans
  .filter(({ category }) => category === 2)
  .sort((one, other) => +(other.status === 4) - +(one.status === 4) || other.start - one.start)

/** 6,512 birds and five stages. */
export const largestRace = loftRaces.find(({ stages }) => stages.length === 5)!

export const loftRaceOf = ({ keys, form }: Visit) =>
  found(
    loftRaces.find(({ key }) => key === (keys.key ?? form.race)),
    1000,
  )

export const brandsOf = ({ index }: RacePlan) => cycle([[2], [], [2, 16], [], [16], []], index)

export const listedRace = (race: RacePlan): LoftMatchItem => ({
  unique_key: race.key,
  name: race.name,
  year: race.year,
  register_fee: race.fee,
  brand_race_id: brandsOf(race).reduce((bits, bit) => bits | bit, 0),
})

export const percent = (part: number, whole: number) => (whole ? +((100 * part) / whole).toFixed(2) : 0)

export interface Match {
  race: RacePlan
  name: string
}

/** He has matched all his names, in every year. */
export const matchedFancier = people[2]!
/** He has matched his names too, and three that the lofts have since struck off. */
export const fancierWithLostNames = people[5]!

export const matchesOf = keptForUser(({ data: { account } }) => {
  if (account !== matchedFancier.account && account !== fancierWithLostNames.account) return new Set<Match>()
  const own = loftRaces.flatMap((race) =>
    castOf(race).flatMap(({ name, account: owner }) => (owner === account ? [{ race, name }] : [])),
  )
  const lost = ['长路一棚', '长路二棚', '老耿赛鸽'].map((name) => ({ race: largestRace, name }))
  return new Set<Match>(account === matchedFancier.account ? own : [...own, ...lost])
})

export const exists = ({ race, name }: Match) =>
  [castOf, entrantsOf].some((listOf) => listOf(race).some((entrant) => entrant.name === name))

const matchesAsked = (request: SampleRequest) => (request.session.account ? [...matchesOf(request.user)] : [])

/** The user's names in a race that still exist; a visitor has none. */
export const namesOf = (request: SampleRequest, race: RacePlan) =>
  matchesAsked(request)
    .filter((match) => match.race === race && exists(match))
    .map(({ name }) => name)

export const invalidOf = (request: SampleRequest): InvalidMatching[] =>
  matchesAsked(request)
    .filter((match) => !exists(match))
    .map(({ race, name }) => ({ unique_key: race.key, name: race.name, year: race.year, user: name }))

export const birdsOf = (race: RacePlan, names: string[]) =>
  names.length ? entriesOf(race).filter(({ entrant }) => names.includes(entrant.name)) : []
