/** The birds of the ranked series with their three stages. Made by rule when first asked for. */
import { stagePoints, totalPoints } from '../../src/cups/ranked/simulation/stage_points'
import type { SeriesKey } from '../../src/cups/series'
import { DAY, seeded, times } from '../kit'
import { registerOf } from '../lofts/register'
import { lofts, people, timeOf } from '../world'

/** The seasons, from the latest. */
export const YEARS = [2026, 2025, 2024] as const
/**
 * A target for a series and year. The share of a loft is rounded up, so seven lofts would get 286
 * each and 2,002 together.
 */
const BIRDS = 2000

/** For what never changes. */
export function remembered<Keys extends unknown[], Value>(make: (...keys: Keys) => Value) {
  // Arguments are joined into a text key such as "league,2026", so they must be simple values
  // whose texts differ. Callers share the stored value and must not alter it.
  const made = new Map<string, Value>()
  return (...keys: Keys) => {
    if (!made.has(`${keys}`)) made.set(`${keys}`, make(...keys))
    return made.get(`${keys}`)!
  }
}

/** The lofts that take part; those of the world have flown their stages. */
export const rankedLofts = {
  league: registerOf.gp.slice(0, 30),
  springleague: registerOf.gp.slice(0, 12),
  intercontinentalcup: registerOf.gp.slice(0, 16),
}

export const finalDayOf = (series: SeriesKey, year: number) =>
  timeOf(`${year}-${series === 'springleague' ? '05-10' : '11-08'} 07:30`)

/** From the best: the lowest points. */
export const birdsOf = remembered((series: SeriesKey, year: number) => {
  // Each series has 100,000 serials and each loft 1,000 of them: springleague, loft 3, bird 45
  // gives 3103045. More birds per loft would run into the next loft's rings.
  const firstSerial = 3_000_000 + Object.keys(rankedLofts).indexOf(series) * 100_000
  const birds = lofts.flatMap((loft, place) => {
    // Every value below is drawn from this one sequence, so adding, removing or moving a draw
    // changes the results that follow it.
    const chance = seeded(`${series} ${year} ${loft.key}`)
    const talents = times(Math.ceil(BIRDS / lofts.length), chance.next)
    const stages = ['第一关', '第二关', '第三关'].map((game, index) => {
      // A bird keeps its talent through all three stages and luck is added to it, so good birds
      // tend to stay in front.
      const flown = talents.map((talent, bird) => ({ bird, time: talent + chance.next() * 0.6 }))
      const ranks: number[] = []
      let rank = 0
      // Each step adds at least 1, so places never repeat within a loft's stage. Draws of 4, 2 and
      // 7 give places 4, 6 and 13; the gaps stand for birds that are not listed.
      for (const { bird } of flown.sort((one, other) => one.time - other.time))
        ranks[bird] = rank += chance.whole(1, 9)
      return {
        game,
        ranks,
        distance: chance.whole(3200 + index * 900, 3800 + index * 900) / 10,
        entries: Math.round(loft.capacity * (0.9 - index * 0.18)) + chance.whole(0, 99),
        time: finalDayOf(series, year) - (2 - index) * 10 * DAY,
      }
    })
    return talents.map((_talent, bird) => {
      const owner = chance.pick(people)
      const results = stages.map(({ ranks, ...stage }) => {
        const flight = { ...stage, rank: ranks[bird]! }
        return { ...flight, points: stagePoints(flight)! }
      })
      return {
        ring: `${year}-${owner.association.slice(0, 2)}-${firstSerial + place * 1000 + bird}`,
        owner,
        loft,
        results,
        total: totalPoints(results.map(({ points }) => points)),
        /** The seed of its pictures. */
        look: chance.whole(0, 9999),
      }
    })
  })
  // Equal totals still get different places, in the order in which the birds were made.
  return birds
    .sort((one, other) => one.total - other.total)
    .map((bird, index) => ({ ...bird, rank: index + 1 }))
})

export type RankedBird = ReturnType<typeof birdsOf>[0]
