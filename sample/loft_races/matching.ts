/*
 * Ties entrant names in the races to a user's account, and lists or removes those ties. All routes
 * that change or list them work on the one set that `matchesOf` keeps for the user, so an addition
 * shows at once in `namesOf` and `invalidOf`. Races are compared as objects, so a match must hold
 * a race taken from `loftRaces`.
 */
import type {
  EntrantCandidate,
  EntrantSearchAnswer,
  JoinedAnswer,
} from '../../src/loft_races/matching/matching'
import { Failure, type Feature, type Visit } from '../feature'
import { momentText } from '../kit'
import { entrantsOf } from '../races/entries'
import type { RacePlan } from '../races/plans'
import { exists, invalidOf, listedRace, loftRaceOf, loftRaces, matchesOf, namesOf } from './model'

/**
 * A missing keyword counts as empty and fails like one that is too short; 2 and 15 characters are
 * both still accepted.
 */
function entrantsFound(race: RacePlan, { form: { keyword = '' } }: Visit) {
  if (keyword.length < 2 || keyword.length > 15) throw new Failure(4901)
  return entrantsOf(race).filter(({ name }) => name.includes(keyword))
}

export default {
  routes: {
    'GET match-myjoin-search.html': (request): EntrantSearchAnswer => {
      // The keyword is checked inside the callback, so a bad one ends the whole search at the
      // first race.
      const races = loftRaces.filter((race) => entrantsFound(race, request).length)
      return { count: races.length, list: races.map(listedRace) }
    },
    'GET match-myjoin-search-{key}.html': (request): { user_list: EntrantCandidate[] } => {
      const race = loftRaceOf(request)
      const matched = namesOf(request, race)
      return {
        user_list: entrantsFound(race, request).map(({ name, number }) => ({
          user_name: name,
          number,
          is_join: matched.includes(name),
        })),
      }
    },
    'POST match-myjoin-add.html': (request) => {
      const matches = matchesOf(request.user)
      const match = { race: loftRaceOf(request), name: request.form.user_name }
      if (!exists(match)) throw new Failure(4903)
      // The set compares objects, not their contents, and would take a second match with the same
      // race and name. This check is what keeps out duplicates.
      if (namesOf(request, match.race).includes(match.name)) throw new Failure(4902)
      matches.add(match)
    },

    'GET match-myjoin.html': (request): JoinedAnswer => {
      const matches = [...matchesOf(request.user)]
      // Filtering `loftRaces` yields each race once, however many names are matched in it, and in
      // the common order.
      const joined = loftRaces.filter((race) => matches.some((match) => match.race === race))
      const year_list = [...new Set(joined.map(({ year }) => year))].sort((one, other) => other - one)
      // `parseInt` stops at the first character that isn't a digit, which leaves the year that the
      // text begins with.
      const thisYear = parseInt(momentText(request.sample.clock.now()))
      // A year asked for wins, even if it has no matches and the list comes out empty. Otherwise
      // it is this year if matched, else the latest: in 2026, with matches in 2025 and 2024, it is
      // 2025.
      const year =
        Number(request.form.year) || (year_list.includes(thisYear) ? thisYear : (year_list[0] ?? thisYear))
      return {
        invalid: invalidOf(request),
        year,
        year_list,
        race_list: joined
          .filter((race) => race.year === year)
          .map((race) => ({
            ...listedRace(race),
            name_list: matches.filter((match) => match.race === race).map(({ name }) => name),
          })),
      }
    },
    'POST match-myjoin-remove.html': (request) => {
      const matches = matchesOf(request.user)
      const race = loftRaceOf(request)
      const names: string[] = request.form.user_name ?? []
      if (!names.length) throw new Failure(2340)
      // A set may lose members while it is iterated. Names that aren't matched are passed over
      // without an error.
      for (const match of matches)
        if (match.race === race && names.includes(match.name)) matches.delete(match)
    },
    'POST match-myjoin-remove-all.html': ({ user }) => matchesOf(user).clear(),
  },
} satisfies Feature
