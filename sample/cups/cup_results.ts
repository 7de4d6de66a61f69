/** The award pigeons of the China Cup and the World Cup, and what each entrant's points come to. */
import type { CupKey } from '../../src/cups/series'
import { cycle, seeded, times } from '../kit'
import { strangerName } from '../races/entries'
import { associations, lofts, people } from '../world'
import { remembered, YEARS } from './ranked_results'

const AWARDS = 80
const COUNTED = 3

/** An entrant's number is its place here, from 1. */
export const entrants = [
  ...people.map(({ name }) => name),
  ...times(176, (index) => strangerName(index * 37)),
]

export const stations = lofts.map((loft) => ({ ...loft, title: `${loft.name.slice(2, 4)}站` }))

/** Points are hundredths. */
export const awardsOf = remembered((cup: CupKey) =>
  YEARS.flatMap((year) =>
    stations.flatMap((station) => {
      // One sequence per cup, year and station. The order of draws matters: one more draw here
      // would change every later figure of the race.
      const chance = seeded(`${cup} ${year} ${station.key}`)
      const number = Math.round(station.capacity * (0.6 + chance.next() * 0.3))
      const homed = Math.round(number * (0.25 + chance.next() * 0.4))
      // All awards of a race share this one object, and the standings tell races apart by it. With
      // 40 % homed, homing is 400, or 4.00 points.
      const race = {
        year,
        station,
        number,
        homed,
        base: station.stars * 250,
        homing: Math.round((homed / number) * 1000),
      }
      // Points fall with the root of the rank: of 2500 birds, rank 1 gets 2500 and rank 4 gets
      // 1250.
      return times(AWARDS, (index) => {
        // The people of the world win most often.
        const entrant = 1 + Math.floor(chance.next() ** 1.6 * entrants.length)
        const ring = `${year}-${cycle(associations, entrant).ringCode}-${chance.whole(2_000_000, 2_999_999)}`
        return { race, entrant, ring, rank: index + 1, points: Math.round(number / Math.sqrt(index + 1)) }
      })
    }),
  ),
)

const sum = (figures: number[]) => figures.reduce((total, figure) => total + figure, 0)

/** Of a year, or of all years: the entrants with points, from the best. */
export const standingsOf = remembered((cup: CupKey, year?: number) => {
  const scores = new Map<number, Map<ReturnType<typeof awardsOf>[0]['race'], number>>()
  for (const { race, entrant, points } of awardsOf(cup)) {
    if (year && race.year !== year) continue
    const own = scores.get(entrant) ?? new Map()
    // Base and homing points count once per race, however many awards an entrant has in it. With
    // base 1000, homing 400 and awards of 2500 and 1250, the race gives 5150.
    scores.set(entrant, own.set(race, (own.get(race) ?? race.base + race.homing) + points))
  }
  return [...scores]
    .map(([entrant, own]) => {
      const races = [...own]
        .map(([race, points]) => ({ race, points }))
        .sort((one, other) => other.points - one.points)
      // Takes each year's best three, which relies on the sort above.
      const counted = YEARS.flatMap((each) =>
        races.filter(({ race }) => race.year === each).slice(0, COUNTED),
      )
      // Adds up all races at the station, counted or not, so the stations together may exceed the
      // total.
      const stationPoints = (key: string) =>
        sum(races.filter(({ race }) => race.station.key === key).map(({ points }) => points))
      return { entrant, stationPoints, total: sum(counted.map(({ points }) => points)) }
    })
    .sort((one, other) => other.total - one.total)
    .map((standing, index) => ({ ...standing, rank: index + 1 }))
})
