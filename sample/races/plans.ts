/** The races with their stages and counts. Nothing here makes a bird, so lists of races cost nothing. */
import { cycle, DAY, HOUR, MINUTE, momentText, seeded } from '../kit'
import {
  daysFromNow,
  distanceKm,
  lofts,
  organisers,
  picture,
  races,
  releasePlaces,
  timeOf,
  type Position,
  type Race,
} from '../world'

export interface Stage {
  key: string
  race: RacePlan
  /** -1 qualifying, 0 regular, 1 to 6. */
  code: number
  name: string
  /** The flight whose birds, once home, are collected for this one. */
  previous?: Stage
  /** Unix seconds: the collection has ended, and the birds are let go. */
  collectedAt: number
  release: number
  releasePlace: string
  releasePosition: Position
  /** To the organiser, in km. */
  distance: number
  /** Of the winner, in metres a minute. */
  pace: number
  collected: number
  /** In the end; `resultsOf` tells who is home by now. */
  homed: number
}

export interface RacePlan extends Race {
  /** Its place in `racePlans`. */
  index: number
  year: number
  /** Of the young birds that fly it. */
  ringYear: number
  /** 1 loft, 2 national, 3 local, 4 international (flown from a loft too). */
  type: 1 | 2 | 3 | 4
  /** Of the combined result: 1 sum of speeds, 2 all distances over all times, 3 weighted speeds, 4 sum of ranks; 0 none. */
  method: 0 | 1 | 2 | 3 | 4
  /** Of the organiser. */
  position: Position
  province: string
  /** Places that are paid in the final. */
  admitted: number
  /** A loft's short flight before the stages, which shows what birds are left. */
  clearing?: Stage
  stages: Stage[]
}

interface Peculiar {
  codes?: number[]
  type?: RacePlan['type']
  /** Stages that are flown after the race's `start`. */
  later?: number
  homed?: number
  /** The birds are collected and wait for better weather. */
  held?: boolean
}

const PECULIAR: Record<string, Peculiar> = {
  珠江杯三关鸽王赛决赛: { codes: [1, 2, 3] },
  锦江杯预赛: { codes: [-1, 1, 2], later: 1 },
  浦江会员联翔赛: { held: true },
  燕赵长风双关赛: { codes: [1, 2] },
  运河白帆三关鸽王赛: { codes: [1, 2, 3] },
  世界信鸽锦标赛: { codes: [1, 2], type: 4 },
  全省会员精英赛: { codes: [] },
  '2026年秋季决赛': { codes: [1, 2, 3] },
  '2026年秋季预赛': { codes: [0] },
  '2026年燕赵长风秋季大奖赛': { codes: [1, 2, 3, 4, 5] },
  '2026年运河白帆秋季第三关': { codes: [1, 2, 3] },
  '2026年岱岳星驰秋季决赛': { type: 4 },
  '2026年京津冀千公里赛': { type: 2, homed: 5000 },
  '2026年沪苏浙联赛第二站': { codes: [-1, 1, 2, 3, 4, 5, 6] },
  '2026年齐鲁飞虹特比环赛': { codes: [1, 2] },
}

const STAGE_NAMES = ['资格赛', '常规赛', '第一关', '第二关', '第三关', '第四关', '第五关', '第六关']

const yearOf = (time: number) => Number(momentText(time).slice(0, 4))

/** The lofts' races of the two years before, from where each flies today. */
const earlierRaces = ['2025-10', '2025-04', '2024-10', '2024-04'].flatMap((month, season) =>
  lofts.slice(0, season < 3 ? 12 : 7).map((loft, index): Race => {
    const latest = races.find(({ organiser }) => organiser === loft.key)!
    const start = timeOf(`${month}-${12 + index} 07:30`)
    const [year, autumn] = [month.slice(0, 4), season % 2 === 0]
    const share = (autumn ? 0.62 : 0.4) - season * 0.03
    return {
      ...latest,
      key: `ss${year.slice(2)}${(autumn ? 51 : 11) + index}`,
      name: `${year}年${loft.name.slice(2, 6)}${autumn ? '秋季大奖赛' : '春季精英赛'}`,
      status: 3,
      start,
      end: start + 2 * DAY,
      signupStart: start - 200 * DAY,
      signupEnd: start - 60 * DAY,
      fee: latest.fee - 100 * (season + 1),
      prize: Math.round(latest.prize * (share + 0.2)),
      entries: Math.round(loft.capacity * share) + index * 7,
      cover: picture('race', index * 3 + (season % 2)),
    }
  }),
)

const { status, start, end, signupStart, signupEnd } = races[0]!

/** Flown today from one loft, with guests from abroad. */
const worldChampionship: Race = {
  ...races.find(({ name }) => name === '2026年岱岳星驰秋季决赛')!,
  status,
  start,
  end,
  signupStart,
  signupEnd,
  key: 'sjb2026',
  name: '世界信鸽锦标赛',
  entries: 600,
}

function planned(race: Race, index: number): RacePlan {
  const inLoft = race.category === 2
  const usual = inLoft ? [-1, 1, 2, 3].slice(0, 3 + (index % 2)) : [0]
  const { codes = usual, type = inLoft ? 1 : 3, later = 0, homed, held } = PECULIAR[race.name] ?? {}
  const { position, province } = organisers.find(({ key }) => key === race.organiser)!
  const plan: RacePlan = {
    ...race,
    index,
    year: yearOf(race.start),
    ringYear: Math.min(yearOf(race.signupStart), 2026),
    type,
    method: codes.filter((code) => code > 0).length > 1 ? cycle([1, 2, 3, 4] as const, index) : 0,
    position,
    province,
    admitted: Math.ceil(race.entries / 500) * 50,
    stages: [],
  }

  const chance = seeded(race.key)
  const main = codes.length - 1 - later
  const underWay = race.status === 2 || race.status === 4
  /** `step` counts from the stage that is flown at the race's `start`, from its release place. */
  const flight = (key: string, code: number, name: string, step: number, previous?: Stage): Stage => {
    const share = key === 'clear' ? 0.15 : 1 + (step * 0.7) / codes.length
    const [east, north] = position.map(
      (degrees, axis) => +(degrees + (releasePlaces[race.releasePlace]![axis]! - degrees) * share).toFixed(4),
    )
    const distance = distanceKm([east!, north!], position)
    const pace = chance.whole(1180, 1460)
    const today = underWay && step === 0
    // Whenever the server starts, today's first birds have just come home.
    const sinceRelease = held ? -12 * HOUR : (distance * 1000 * MINUTE) / (pace * 0.85)
    const release = today
      ? Math.floor((daysFromNow(0) - sinceRelease) / MINUTE) * MINUTE
      : race.start + step * 7 * DAY
    const collected = previous?.homed ?? Math.round(race.entries * (inLoft ? 0.9 : 0.96))
    return {
      key: `${race.key}${key}`,
      race: plan,
      code,
      name,
      previous,
      collectedAt: release - 14 * HOUR,
      release,
      releasePlace: step ? `${race.releasePlace}方向${Math.round(distance)}公里` : race.releasePlace,
      releasePosition: [east!, north!],
      distance,
      pace,
      collected,
      homed: homed ?? Math.round(collected * (0.99 - share * 0.2 - chance.next() * 0.04)),
    }
  }

  if (inLoft) plan.clearing = flight('clear', 0, '清棚', -main - 1)
  for (const [place, code] of codes.entries()) {
    const previous = plan.stages.at(-1) ?? plan.clearing
    plan.stages.push(flight(`g${place + 1}`, code, STAGE_NAMES[code + 1]!, place - main, previous))
  }
  return plan
}

/** The races of the world, in its order, then the lofts' earlier ones and the championship. */
export const racePlans = [...races, ...earlierRaces, worldChampionship].map(planned)
export const championship = racePlans.at(-1)!

export const planOf = (key?: string) => racePlans.find((race) => race.key === key)

/** 0 not yet collected, 1 collected, 2 released. */
export const stageStatus = (stage: Stage, now: number) =>
  now >= stage.release ? 2 : now >= stage.collectedAt ? 1 : 0
