/** What becomes of the entries, stage by stage. `now` is `sample.clock.now()`. */
import { HOUR, MINUTE, seeded } from '../kit'
import { distanceKm } from '../world'
import { entriesOf, once, pigeonsIn, racesOfRing, type Entry } from './entries'
import { racePlans, stageStatus, type RacePlan, type Stage } from './plans'

export interface Collected {
  entry: Entry
  /** Unix seconds. */
  time: number
}

export interface Result {
  entry: Entry
  rank: number
  /** Of the arrival, in Unix seconds. */
  time: number
  /** In km. */
  distance: number
  /** In seconds. */
  flightTime: number
  /** In metres a minute. */
  speed: number
}

/** Distance, flight time and speed are those of all its stages; `score` is what the race's method makes of them. */
export interface CombinedResult extends Result {
  score: number
}

export interface Placing extends Result {
  race: RacePlan
  /** None for the combined result. */
  stage?: Stage
}

const rounded = (value: number) => Math.round(value * 10000) / 10000
const speedOf = (distance: number, flightTime: number) => rounded((distance * 1000 * MINUTE) / flightTime)
const sum = (values: number[]) => values.reduce((total, value) => total + value, 0)
const ranked = <Row extends Result>(rows: Row[]) => rows.map((row, index) => ({ ...row, rank: index + 1 }))

/** The best so many, the best first: talent counts, and so does the day. */
function fittest(entries: Entry[], count: number, seed: string) {
  const chance = seeded(seed)
  return entries
    .map((entry) => ({ entry, form: entry.talent * 0.4 + chance.next() }))
    .sort((one, other) => other.form - one.form)
    .slice(0, count)
    .map(({ entry }) => entry)
}

const birdsOf = once((stage: Stage): Entry[] =>
  (stage.previous
    ? arrivalsOf(stage.previous).map(({ entry }) => entry)
    : fittest(entriesOf(stage.race), stage.collected, `${stage.key} fit`)
  ).sort((one, other) => one.serial - other.serial),
)

/** Every bird that comes home from a stage sooner or later, by rank. */
const arrivalsOf = once((stage: Stage): Result[] => {
  const results = fittest(birdsOf(stage), stage.homed, stage.key).map((entry, place) => {
    const behind = place / stage.homed
    // A few fly ahead, the flock follows, stragglers come until the next day.
    const pace = stage.pace * (1 - 0.24 * Math.sqrt(behind) - 0.5 * behind ** 5)
    const distance =
      stage.race.category === 2 ? stage.distance : distanceKm(stage.releasePosition, entry.entrant.position)
    const flightTime = Math.max(Math.round((distance * 1000 * MINUTE) / pace), 1)
    const time = stage.release + flightTime
    return { entry, rank: 0, time, distance, flightTime, speed: speedOf(distance, flightTime) }
  })
  results.sort((one, other) => other.speed - one.speed)
  results.forEach((result, index) => (result.rank = index + 1))
  return results
})

const collectionOf = once((stage: Stage): Collected[] =>
  birdsOf(stage).map((entry, index) => ({
    entry,
    time: stage.collectedAt - Math.round(4 * HOUR * (1 - index / stage.collected)),
  })),
)

/** The birds in the baskets, in the order of their entries; none before the collection has ended. */
export const collectedOf = (stage: Stage, now: number): readonly Collected[] =>
  stageStatus(stage, now) > 0 ? collectionOf(stage) : []

const homeBy = <Row extends Result>(rows: Row[], now: number) =>
  rows.every(({ time }) => time <= now) ? rows : ranked(rows.filter(({ time }) => time <= now))

/** The birds that are home by now, by rank. */
export const resultsOf = (stage: Stage, now: number): readonly Result[] =>
  stageStatus(stage, now) === 2 ? homeBy(arrivalsOf(stage), now) : []

/** `resultsOf(…).length`, without making the birds of a stage that is long over. */
export const homedCount = (stage: Stage, now: number) =>
  now > stage.release + 96 * HOUR ? stage.homed : resultsOf(stage, now).length

/** The stages of the combined result: all but the qualifying one. */
export const countedStages = (race: RacePlan) => race.stages.filter(({ code }) => code > 0)

/** Of method 3: 1 for the first stage, a tenth more for each further one. */
export const weightsOf = (race: RacePlan) => countedStages(race).map((_, index) => (10 + index) / 10)

const combinationOf = once((race: RacePlan): CombinedResult[] => {
  const stages = countedStages(race)
  const weights = weightsOf(race)
  const byEntry = stages.map((stage) => new Map(arrivalsOf(stage).map((result) => [result.entry, result])))
  const rows = arrivalsOf(stages.at(-1)!).map(({ entry, time }) => {
    const flights = byEntry.map((results) => results.get(entry)!)
    const distance = rounded(sum(flights.map((flight) => flight.distance)))
    const flightTime = sum(flights.map((flight) => flight.flightTime))
    const speed = speedOf(distance, flightTime)
    const parts = flights.map((flight, index) =>
      race.method === 4 ? flight.rank : flight.speed * (race.method === 3 ? weights[index]! : 1),
    )
    const score = race.method === 2 ? speed : rounded(sum(parts))
    return { entry, rank: 0, time, distance, flightTime, speed, score }
  })
  return ranked(rows.sort((one, other) => (other.score - one.score) * (race.method === 4 ? -1 : 1)))
})

/** The birds that are home from every stage, by the race's method; none for a race without one. */
export const combinedOf = (race: RacePlan, now: number): readonly CombinedResult[] =>
  race.method && stageStatus(race.stages.at(-1)!, now) === 2 ? homeBy(combinationOf(race), now) : []

/** What the chosen birds have reached in a race: the combined result, then the stages from the last to the first. */
export function placingsIn(race: RacePlan, now: number, chosen: (entry: Entry) => boolean): Placing[] {
  const among = (results: readonly Result[], stage?: Stage) =>
    results.filter(({ entry }) => chosen(entry)).map((result) => ({ ...result, race, stage }))
  return [
    ...among(combinedOf(race, now)),
    ...[...race.stages].reverse().flatMap((stage) => among(resultsOf(stage, now), stage)),
  ]
}

const latestFirst = (races: RacePlan[]) => [...races].sort((one, other) => other.start - one.start)

/** Of any ring that is entered somewhere, the latest race first. */
export const placingsOfRing = (ring: string, now: number) =>
  latestFirst(racesOfRing(ring)).flatMap((race) => placingsIn(race, now, (entry) => entry.ring === ring))

/** Of a person's pigeons in the world, the latest race first. */
export const placingsOfOwner = (account: string, now: number) =>
  latestFirst(racePlans.filter((race) => pigeonsIn(race).some(({ owner }) => owner === account))).flatMap(
    (race) => placingsIn(race, now, ({ pigeon }) => pigeon?.owner === account),
  )

/** As pigeon pages and honours name a placing's stage: -1 is the combined result, and qualifying a regular race. */
export const stageCodeOf = ({ stage }: Placing) => (stage ? Math.max(stage.code, 0) : -1)
