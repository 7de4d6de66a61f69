/*
 * Reports how the birds of one matched name did in a race, and how a single bird flew against the
 * winner of each stage. Both routes first gather the flown stages with their results, then
 * `byStage` turns these into objects under the same stage keys that `levelsOf` lists. The first
 * route takes stages of status 2, the second those that have any result.
 */
import type { FlightChartAnswer } from '../../src/loft_races/report/flight_chart'
import type { LoftMatchReport, StageCount } from '../../src/loft_races/report/report'
import type { Feature } from '../feature'
import { found, MINUTE, momentText } from '../kit'
import { entriesOf } from '../races/entries'
import { stageStatus, type RacePlan } from '../races/plans'
import { resultsOf, type Result } from '../races/results'
import { birdsOf, invalidOf, loftRaceOf, namesOf, percent } from './model'

/**
 * Lists all stages, flown or not, so a key here may have no value in the objects made by
 * `byStage`.
 */
const levelsOf = ({ stages }: RacePlan) =>
  stages.map(({ key, name, distance, release }) => ({
    uiq_key: key,
    name,
    space_distance: Math.round(distance),
    date: momentText(release).slice(0, 10),
  }))

const byStage = <Row extends { key: string }, Value>(rows: Row[], valueOf: (row: Row) => Value) =>
  Object.fromEntries(rows.map((row) => [row.key, valueOf(row)]))

/**
 * The best rank is the lowest number. Without results it is left undefined, because `Math.min()`
 * of nothing is Infinity.
 */
const countOf = (collect: number, homing: number, results: Result[]): StageCount => ({
  collect,
  homing,
  rate: percent(homing, collect),
  rank: results.length ? Math.min(...results.map(({ rank }) => rank)) : undefined,
})

/**
 * With a `MINUTE` of 60, 125 gives 2′05″; the winner's own lag is 0′00″. The seconds should be
 * whole, as a fraction would be printed as it is.
 */
const lagText = (seconds: number) =>
  `${Math.floor(seconds / MINUTE)}′${`${seconds % MINUTE}`.padStart(2, '0')}″`

export default {
  routes: {
    'GET match-report-{key}.html': (request): LoftMatchReport => {
      const race = loftRaceOf(request)
      const now = request.sample.clock.now()
      const invalid = invalidOf(request)
      const user_list = namesOf(request, race)
      const select = request.form.name || user_list[0]
      // Covers a visitor, a user without names in this race, and a name that isn't the user's. The
      // last matters most: it keeps the report to names in `user_list`.
      if (!user_list.includes(select)) return { invalid, user_list }

      const birds = birdsOf(race, [select])
      const flown = race.stages
        .filter((stage) => stageStatus(stage, now) === 2)
        .map((stage) => ({
          key: stage.key,
          home: resultsOf(stage, now).filter(({ entry }) => birds.includes(entry)),
        }))
      // Results of all flown stages together, so the rank in `count_info` is the best of the whole
      // race.
      const results = flown.flatMap(({ home }) => home)
      // `homing` counts the last flown stage only: with 10 birds and 4 home from it, the rate is
      // 40. Before any stage is flown it falls back to all birds, which gives 100. In `rank_list`,
      // 0 stands for a bird without a result in a flown stage.
      return {
        invalid,
        race_info: { name: race.name, year: race.year },
        count_info: countOf(birds.length, (flown.at(-1)?.home ?? birds).length, results),
        user_list,
        select,
        foot_ring: birds.map(({ ring, plumage }) => ({ foot_ring: ring, info: plumage })),
        level_list: levelsOf(race),
        rank_list: Object.fromEntries(
          birds.map((bird) => [
            bird.ring,
            byStage(flown, ({ home }) => home.find(({ entry }) => entry === bird)?.rank ?? 0),
          ]),
        ),
        count_list: byStage(flown, ({ home }) => {
          // Measured against all birds of the name at every stage, not against those left after
          // the stage before.
          const counts = countOf(birds.length, home.length, home)
          return { ...counts, rate: `${counts.rate}%` }
        }),
      }
    },

    'POST match-result-show-homing-{key}-chart.html': (request): FlightChartAnswer => {
      const race = loftRaceOf(request)
      const bird = found(
        entriesOf(race).find(({ ring }) => ring === request.form.dove),
        504,
      )
      // Stages without results drop out. The first result is taken as the winner, so `resultsOf`
      // has to return them in order of rank. `own` stays undefined where the bird has no result.
      const flown = race.stages.flatMap((stage) => {
        const results = resultsOf(stage, request.sample.clock.now())
        const own = results.find(({ entry }) => entry === bird)
        return results[0] ? [{ key: stage.key, winner: results[0], own }] : []
      })
      // Only the stages with a result of this bird. Hence `my` and `time_list` may have fewer keys
      // than `one`, and the total distance leaves out the other stages; a total of 0 is sent as
      // undefined.
      const finished = flown.flatMap(({ own, ...stage }) => (own ? [{ ...stage, own }] : []))
      return {
        race_info: { name: race.name, year: race.year },
        user_name: bird.entrant.name,
        foot_ring: bird.ring,
        number: bird.serial,
        total_distance: Math.round(finished.reduce((sum, { own }) => sum + own.distance, 0)) || undefined,
        level_list: levelsOf(race),
        speed_list: {
          one: byStage(flown, ({ winner }) => +winner.speed.toFixed(1)),
          my: byStage(finished, ({ own }) => +own.speed.toFixed(1)),
        },
        time_list: byStage(finished, ({ own, winner }) => lagText(own.time - winner.time)),
      }
    },
  },
} satisfies Feature
