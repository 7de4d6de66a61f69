/*
 * Checks that the generated entries, stage results, combined results and placings agree with one
 * another. The figures are recomputed from single flights or reached by a second path, then
 * compared, so few expected numbers are written down.
 */
import { expect, test } from 'vitest'
import { HOUR } from '../kit'
import { daysFromNow, people, pigeonsOf } from '../world'
import { entrantsOf, entriesOf } from './entries'
import { racePlans, stageStatus } from './plans'
import { collectedOf, combinedOf, homedCount, placingsOfOwner, placingsOfRing, resultsOf } from './results'

/**
 * The same moment from which today's releases are reckoned back, so a stage under way has birds
 * both home and still flying.
 */
const now = daysFromNow(0)
const named = (part: string) => racePlans.find(({ name }) => name.includes(part))!
/**
 * Ties pass, and so does an empty list.
 */
const falling = (values: number[]) => values.every((value, index) => !index || value <= values[index - 1]!)

test.each(['燕赵长风秋季大奖赛', '沪苏浙联赛', '京津冀千公里赛'])('the tables of %s agree', (name) => {
  const race = named(name)
  // The birds still in the race: all entries at first, then after each stage only those that came
  // home. Entries are compared as objects, so the lists must share them, not copies.
  let left = new Set(entriesOf(race))
  expect(new Set([...left].map(({ ring }) => ring)).size).toBe(race.entries)
  expect(new Set(entrantsOf(race).map(({ name }) => name)).size).toBe(entrantsOf(race).length)
  for (const stage of race.stages) {
    const collected = new Set(collectedOf(stage, now).map(({ entry }) => entry))
    const results = resultsOf(stage, now)
    // A stage before its collection gives an empty list, so the races named above must have every
    // stage collected by now.
    expect([collected.size, results.length]).toEqual([stage.collected, homedCount(stage, now)])
    expect([...collected].every((entry) => left.has(entry))).toBe(true)
    expect(results.every(({ entry }) => collected.has(entry))).toBe(true)
    expect(falling(results.map(({ speed }) => speed))).toBe(true)
    const { speed, distance, time } = results.at(-1)!
    // Kilometres times 60000 over seconds gives metres a minute: 500 km in 25000 s is 1200.
    expect(speed).toBeCloseTo((distance * 60000) / (time - stage.release), 3)
    left = new Set(results.map(({ entry }) => entry))
  }
})

test('birds come home as time passes, and a held stage has none', () => {
  const stage = named('珠江杯').stages.at(-1)!
  // Ten minutes apart, while the flock is still arriving.
  const [soon, later] = [homedCount(stage, now), homedCount(stage, now + HOUR / 6)]
  expect(soon).toBeGreaterThan(20)
  expect(later).toBeGreaterThan(soon)
  expect(later).toBeLessThan(stage.homed)
  // A held stage is released 12 hours from now and its collection ended 14 hours before that, so
  // two hours ago: collected, not released.
  expect(stageStatus(named('浦江').stages[0]!, now)).toBe(1)
})

test.each([1, 2, 3, 4])('the combined result follows method %i', (method) => {
  const race = racePlans.find((race) => race.method === method && race.status === 3)!
  const [winner, second] = combinedOf(race, now)
  const flights = race.stages
    .filter(({ code }) => code > 0)
    .map((stage) => resultsOf(stage, now).find(({ entry }) => entry === winner!.entry)!)
  const total = (of: (flight: (typeof flights)[0], index: number) => number) =>
    flights.reduce((sum, flight, index) => sum + of(flight, index), 0)
  // In the order of the method numbers, hence `method - 1` below. Method 2 divides the totals: 300
  // km in 15000 s and 500 km in 30000 s make 1066.7, not the mean of 1100.
  const scores = [
    total(({ speed }) => speed),
    (total(({ distance }) => distance) * 60000) / total(({ flightTime }) => flightTime),
    total(({ speed }, index) => speed * (1 + index / 10)),
    total(({ rank }) => rank),
  ]
  expect(winner!.score).toBeCloseTo(scores[method - 1]!, 3)
  // For a sum of ranks the lowest wins, so negated scores must fall.
  expect(falling([winner!.score, second!.score].map((score) => (method === 4 ? -score : score)))).toBe(true)
})

test('an owner has the placings of the rings', () => {
  const { account } = people[0]!
  const ofRings = pigeonsOf(account).flatMap(({ ring }) => placingsOfRing(ring, now))
  expect(ofRings.length).toBeGreaterThan(20)
  expect(placingsOfOwner(account, now)).toHaveLength(ofRings.length)
  // A bird without a `pigeon` belongs to nobody in the world, yet its ring must be found, with
  // exactly one placing.
  const stranger = resultsOf(named('京津冀').stages[0]!, now).find(({ entry }) => !entry.pigeon)!
  expect(placingsOfRing(stranger.entry.ring, now)).toMatchObject([{ rank: stranger.rank }])
})
