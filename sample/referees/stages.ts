/*
 * Makes the races and stages of a sample with their crews and records, and turns them into what
 * the app is sent. `refereeingOf` holds the one shared state: callers get the stored objects and
 * change them in place, so an approval or a new crew shows wherever the stage is read next.
 * Whether a stage is over depends on its summary alone, which `completed` supplies for past
 * stages.
 */
import type { ReleaseTrackPoint } from '../../src/referees/drive/drive'
import type { DutyRecord } from '../../src/referees/duties/duties'
import type { StageInfo, StageReferee } from '../../src/referees/stage/stage'
import { kept } from '../feature'
import { cycle, dateText, DAY, times } from '../kit'
import { clip } from '../live/clips'
import type { Sample } from '../sample'
import { associations, morning, picture, type Association } from '../world'
import { codePicture, levelName, refereesOf, type Referee } from './register'

export const JOBS = { chief: 1, collect: 2, release: 3, watch: 4, signup: 5, results: 6 }
/**
 * In the order of `JOBS`, which count from 1: the name of job 3 is at index 2.
 */
export const JOB_NAMES = ['总裁判长', '集鸽裁判', '司放裁判', '监放裁判', '报到裁判', '成绩裁判']

export interface SupervisedRace {
  id: number
  name: string
  time: number
  level: string
  organiser: Association
  supervisors: Association[]
  isApproved: boolean
}

export interface CrewMember {
  referee: Referee
  jobs: number[]
  isOnSite: boolean
}

/**
 * The optional fields fill up as the stage goes on; a new one has none of them.
 */
export interface Stage {
  id: number
  race: SupervisedRace
  name: string
  time: number
  /** The chief first; nobody until the assignment. */
  crew: CrewMember[]
  /** Where the chief has signed in. */
  address?: string
  collect?: DutyRecord
  watch?: DutyRecord
  signup?: DutyRecord
  /** A past stage's is made when it is asked for. */
  track?: ReleaseTrackPoint[]
  hasArrived?: boolean
  summary?: string
}

export const RACE_LEVELS = ['国家级赛事', '省级赛事', '地市级赛事']
/**
 * Ids of stages: 13 is the first of the fifth race, and 12 the last of the fourth.
 */
export const [WAITING_STAGE, COMPLETED_STAGE] = [13, 12]

/** Whoever has bound a card, and two more. */
export const crewFor = (sample: Sample): CrewMember[] =>
  refereesOf(sample)
    .filter(({ id, account }) => account || id <= 4)
    .map((referee, index) => ({ referee, jobs: index ? [] : [JOBS.chief], isOnSite: false }))

/**
 * Gives only the fields to lay over the stage, so the crew here replaces the one passed in.
 */
function completed({ id, time, crew }: Stage): Partial<Stage> {
  // Stages lie 9 apart and photos 3 apart, so up to three photos of a kind never share a number
  // with another stage: stage 1 has 9, 12 and 15, stage 2 begins at 18.
  const photos = (kind: string, count: number) => times(count, (index) => picture(kind, id * 9 + index * 3))
  const counts = { number: `${3200 + id * 40}`, cage: `${80 + id}` }
  // One entry for each place in the crew. A fifth member would get undefined, which is why
  // `refereeingOf` cuts the crew to four.
  const jobs = [[JOBS.chief], [JOBS.release, JOBS.watch], [JOBS.collect], [JOBS.signup, JOBS.results]]
  return {
    crew: crew.map((member, index) => ({ ...member, jobs: jobs[index]!, isOnSite: true })),
    address: '北京市朝阳区北苑路18号',
    collect: {
      ...counts,
      time: `${dateText(time - DAY)} 14:00`,
      mode: '一次性铅封',
      mode_number: 'BJ0001-BJ0095',
      desc: '逐羽验环、扫描入笼，集鸽秩序良好。',
      icon: photos('loft', 3),
    },
    watch: {
      ...counts,
      desc: '全程高速，中途停车通风两次，赛鸽状态良好。',
      time: `${dateText(time)} 07:30`,
      address: '高速公路服务区南侧开阔地',
      longitude_degree: '115',
      longitude_minute: '28',
      longitude_second: '12',
      latitude_degree: '38',
      latitude_minute: '52',
      latitude_second: '26',
      seal: '铅封完好',
      weather: '晴，西北风2级',
      unit: '河北省信鸽协会',
      video: clip('release'),
      icon: photos('race', 2),
    },
    signup: { desc: '前三十名已查棚验鸽，足环、暗章与集鸽记录一致。', check: photos('pigeon', 3), score: [] },
    hasArrived: true,
    summary: '本关集鸽、司放、报到均按竞赛规程进行，未收到申诉，成绩有效。',
  }
}

/** Five races of three stages; the last race is still to be refereed. */
export const refereeingOf = kept((sample) => {
  const names = ['京华杯幼鸽赛', '燕山特比环赛', '京津冀联翔赛', '长城杯三关赛', '首都精英大奖赛']
  // The offsets are -179, -134, -89, -44 and 1. A race's stages span 14 days, so each race is
  // through before the next begins, and only the last lies ahead.
  const races = names.map((name, index): SupervisedRace => ({
    id: index + 1,
    name,
    time: morning((index - 4) * 45 + 1),
    level: cycle(RACE_LEVELS, index + 1),
    organiser: associations[0]!,
    supervisors: [associations[2]!],
    isApproved: true,
  }))
  const stages = times(15, (index): Stage => {
    const race = races[Math.floor(index / 3)]!
    const name = cycle(['第一关', '第二关', '决赛'], index)
    const stage = {
      id: index + 1,
      race,
      name,
      time: race.time + (index % 3) * 7 * DAY,
      crew: crewFor(sample).slice(0, 4),
    }
    // Stages 1 to 12 get the records; 13 to 15 stay without a summary and so are not over.
    return stage.id < WAITING_STAGE ? { ...stage, ...completed(stage) } : stage
  })
  // Stays empty until `showCode` puts a code here.
  return { races, stages, shownCode: '' }
})

/**
 * Compares with undefined, so even an empty summary ends the stage.
 */
export const isOver = ({ summary }: Stage) => summary !== undefined

/**
 * Past stages come latest first, coming ones soonest first. Members are matched by identity, so
 * the referee must be the object from `refereesOf`, not a copy. Sorting touches only the filtered
 * array.
 */
export const stagesFor = (sample: Sample, referee: Referee, over: boolean) =>
  refereeingOf(sample)
    .stages.filter(
      (stage) => isOver(stage) === over && stage.crew.some((member) => member.referee === referee),
    )
    .sort((one, other) => (over ? other.time - one.time : one.time - other.time))

/**
 * The ending follows from the id, so a stage has the same code each time: for id 1, 8 * 48271 =
 * 386168, which is `89yw` in base 36.
 */
export const stageCode = (id: number) => `VEXA-STAGE:${id}:${((id + 7) * 48271).toString(36)}`

/** The panel can hold the last one before the camera. */
export const showCode = (sample: Sample, { id }: Stage) =>
  codePicture((refereeingOf(sample).shownCode = stageCode(id)))

/**
 * `name` is the race's and `game` the stage's; the office's sheet overrides company and phone.
 */
export const infoOf = ({ race, name, time }: Stage): StageInfo => ({
  name: race.name,
  game: name,
  time,
  company: race.organiser.name,
  tel: race.organiser.phone,
})

/**
 * `is_verify` tells whether the member is on site, not whether the referee has bound a card.
 */
export const rowOf = ({ referee, isOnSite }: CrewMember): StageReferee => ({
  icon: referee.icon,
  name: referee.name,
  level: levelName(referee),
  state: referee.state,
  tel: referee.tel,
  is_verify: isOnSite,
})
