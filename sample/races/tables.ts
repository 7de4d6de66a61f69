/*
 * Answers the paged tables of a race (sign-ups, collected birds, results, the user's own results)
 * and the points standings over several years. The race comes from the key in the route and the
 * stage from the form; lists that depend on time are computed for the sample clock's present
 * moment. The race tables share rowOf for the columns about the bird and its loft, then add their
 * own. Standings are summed from the finals of the chosen years and ranked before the keyword
 * narrows them.
 */
import type { RaceTableRow } from '../../src/races/detail/race_tables'
import type { StandingsRow } from '../../src/races/list/race_list'
import type { Feature, SampleRequest } from '../feature'
import { found, matches, momentText, pageOf } from '../kit'
import { entriesOf, type Entry } from './entries'
import { planOf, racePlans } from './plans'
import { collectedOf, combinedOf, resultsOf, type Result } from './results'

const PAGE = 50

/**
 * The area is the entrant's country or, without one, the association's province with its suffix
 * cut off, so 广东省 becomes 广东. The owner flag says that a pigeon is linked to the entry, self that
 * it belongs to the session's account.
 */
const rowOf = ({ entrant, ring, info, pigeon }: Entry, { session }: SampleRequest): RaceTableRow => ({
  name: entrant.name,
  area: entrant.country ?? entrant.association.province.replace(/省|市|自治区/, ''),
  foot_ring: ring,
  dove_info: info,
  house_number: entrant.number,
  house_longitude: `东经${entrant.position[0].toFixed(4)}°`,
  house_latitude: `北纬${entrant.position[1].toFixed(4)}°`,
  association: entrant.association.name,
  owner: Boolean(pigeon),
  self: Boolean(pigeon && pigeon.owner === session.account),
})

const raceOf = ({ keys }: SampleRequest) => found(planOf(keys.key))
/**
 * Codes are compared as text because the form sends text. The result is undefined when no stage
 * fits, and the callers then show an empty table.
 */
const stageOf = (request: SampleRequest) =>
  raceOf(request).stages.find(({ code }) => `${code}` === request.form.stage)

/**
 * The stage value 'colligate' asks for the combined ranking, other values for one stage. For
 * method 4 the combined rows keep their own speed; otherwise the score takes its place, so
 * resultTable needs no special case.
 */
function resultsAsked(request: SampleRequest): readonly Result[] {
  const now = request.sample.clock.now()
  const race = raceOf(request)
  // Where the combined score is made of speeds, it is what the table shows.
  if (request.form.stage === 'colligate')
    return combinedOf(race, now).map((row) => (race.method === 4 ? row : { ...row, speed: row.score }))
  const stage = stageOf(request)
  return stage ? resultsOf(stage, now) : []
}

const resultTable = (results: readonly Result[], request: SampleRequest) => ({
  table: pageOf(results, request.keys.page, PAGE).map(
    ({ entry, rank, distance, time, speed, flightTime }): RaceTableRow => ({
      ...rowOf(entry, request),
      rank,
      distance: distance.toFixed(3),
      time: momentText(time),
      speed: speed.toFixed(4),
      fly_time: flightTime,
    }),
  ),
})

/** By name: the first hundred of each final get from 100 points down to 1. */
function pointsOf(year: number, now: number) {
  // Points are keyed by name, so several birds of one entrant add up: ranks 3 and 10 in one final
  // give 98 + 91 = 189. Taking the first hundred relies on resultsOf returning rank order, and a
  // race counted here needs at least one stage.
  const points = new Map<string, number>()
  for (const { stages } of racePlans.filter((race) => race.year === year && race.status === 3))
    for (const { entry, rank } of resultsOf(stages.at(-1)!, now).slice(0, 100))
      points.set(entry.entrant.name, (points.get(entry.entrant.name) ?? 0) + 101 - rank)
  return points
}

export default {
  routes: {
    'POST race-data-{key}-signup-{page}.html': (request) => ({
      table: pageOf(entriesOf(raceOf(request)), request.keys.page, PAGE).map((entry) => ({
        ...rowOf(entry, request),
        serial: entry.serial,
        time: momentText(entry.signedUp),
      })),
    }),
    'POST race-data-{key}-collect-{page}.html': (request) => {
      const { keys, sample } = request
      const stage = stageOf(request)
      // The serial runs on across pages: the first row of page 2 is (2 - 1) * 50 + 0 + 1 = 51. It
      // must use the same page size as pageOf.
      return {
        table: pageOf(stage ? collectedOf(stage, sample.clock.now()) : [], keys.page, PAGE).map(
          ({ entry, time }, index) => ({
            ...rowOf(entry, request),
            serial: (Number(keys.page) - 1) * PAGE + index + 1,
            time: momentText(time),
          }),
        ),
      }
    },
    'POST race-data-{key}-result-{page}.html': (request) => resultTable(resultsAsked(request), request),
    'POST race-data-{key}-my-{page}.html': (request) => {
      const { account } = request.user.data
      // Filtering comes before paging, so the pages count just the user's own rows, while the
      // ranks stay those of the full result.
      const own = resultsAsked(request).filter(({ entry }) => entry.entrant.account === account)
      return resultTable(own, request)
    },

    'POST race-integral-{page}.html': ({ keys, form, sample }): { list: StandingsRow[] } => {
      const now = sample.clock.now()
      const thisYear = Number(momentText(now).slice(0, 4))
      // The order matters: the rows below read index 1 as last year and index 2 as the year
      // before. When the form names a year, the list has one item and both of those columns stay
      // undefined.
      const years = (form.year ? [Number(form.year)] : [thisYear, thisYear - 1, thisYear - 2]).map((year) =>
        pointsOf(year, now),
      )
      const standings = [...new Set(years.flatMap((points) => [...points.keys()]))]
        .map((name) => ({
          name,
          integral: years.reduce((sum, points) => sum + (points.get(name) ?? 0), 0),
          last_year: years[1]?.get(name),
          prev_year: years[2]?.get(name),
        }))
        .sort((one, other) => other.integral - one.integral)
        .map((row, index) => ({ ...row, rank: index + 1 }))
      // The ranks are already set here, so a search shows a name with its place in the whole
      // standings. Equal totals get consecutive ranks, not a shared one.
      const hits = standings.filter(({ name }) => matches(form.keyword, name))
      return { list: pageOf(hits, keys.page, PAGE) }
    },
  },
} satisfies Feature
