/*
 * Makes training flights for a loft by rule and serves them as a paged list and as the results of
 * a single flight. Each flight is a copy of a race's `clearing` stage with its own key, distance,
 * release and `homed`, so `resultsOf` can work on it as on a race. The list hands out the flight's
 * key, from which the detail route finds first the loft and then the flight.
 */
import type { TrainingFlight, TrainingResultAnswer } from '../../src/lofts/training/training'
import type { Feature } from '../feature'
import { cycle, DAY, found, matches, momentText, pageOf, times } from '../kit'
import { once } from '../races/entries'
import { racePlans, type Stage } from '../races/plans'
import { resultsOf } from '../races/results'
import { lofts } from '../world'
import { registerOf, unitOf, type Registered } from './register'

const FLIGHTS = 24

/** The latest first. They lead up to the loft's last race; a loft without races trains the birds of another. */
const flightsOf = once((loft: Registered): Stage[] => {
  const { key } = cycle(lofts, registerOf.gp.indexOf(loft))
  // Each loft of the world needs a plan with status 3 and a `clearing`, or this throws.
  const { clearing } = racePlans.find(({ organiser, status }) => organiser === key && status === 3)!
  return times(FLIGHTS, (index) => {
    // Index 0 is the last and longest flight, 120 km and two days before the race; index 23 is the
    // first, 5 km and 48 days before.
    const distance = 5 * (FLIGHTS - index)
    return {
      ...clearing!,
      key: `${loft.number}x${index}`,
      name: `第${FLIGHTS - index}站${distance}公里训放`,
      release: clearing!.release - (index + 1) * 2 * DAY,
      releasePlace: `${clearing!.race.releasePlace}方向${distance}公里处`,
      distance,
      // The first flight wasn't clocked.
      homed: index === FLIGHTS - 1 ? 0 : Math.min(3000 + index * 9, clearing!.collected - 20),
    }
  })
})

/** As lists show them. */
export const trainingOf = (number: string | undefined) =>
  flightsOf(unitOf('gp', number)).map(({ key, name, distance, release, releasePlace }): TrainingFlight => ({
    unique_key: key,
    name,
    distance,
    time: release,
    address: releasePlace,
  }))

export default {
  routes: {
    'GET training-{number}-{page}.html': ({ keys }) => pageOf(trainingOf(keys.number), keys.page, 20),

    'POST training-detail-{key}-{page}.html': ({ keys, form, sample, session }): TrainingResultAnswer => {
      // The `x` ends the number, so that loft 12 doesn't answer for the key `123x0`.
      const loft = registerOf.gp.find(({ number }) => keys.key!.startsWith(`${number}x`))
      const flight = found(loft && flightsOf(loft).find(({ key }) => key === keys.key), 1601)
      // Ranks are given before the keyword filters, so a bird that is found keeps its place in the
      // whole flight.
      const results = resultsOf(flight, sample.clock.now()).filter(({ entry }) =>
        matches(form.keyword, entry.entrant.name, entry.ring),
      )
      return {
        info: { name: flight.name },
        record: pageOf(results, keys.page, 50).map(({ rank, entry, speed, time }) => ({
          rank,
          name: entry.entrant.name,
          foot_ring: entry.ring,
          speed: speed.toFixed(4),
          time: momentText(time),
          dove_info: entry.info,
          owner: Boolean(entry.pigeon),
          self: Boolean(entry.pigeon && entry.pigeon.owner === session.account),
        })),
      }
    },
  },
} satisfies Feature
