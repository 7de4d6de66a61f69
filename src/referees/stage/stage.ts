/**
 * Describes the races, stages, referees and jobs that the referee pages exchange with the server,
 * and turns some of them into paths and texts. Ids may be numbers or numeric strings, so code that
 * compares them has to convert them first.
 */
export type Id = number | string

export interface MatchInfo {
  /** Of the race. */
  name: string
  /** The stage's name. */
  game: string
}

export interface StageInfo extends MatchInfo {
  time: number
  company?: string
  tel?: string
}

export interface PendingRefereeRace extends StageInfo {
  id: Id
}

export interface StageReferee {
  icon?: string
  name: string
  level: string
  state: Id
  tel?: string
  /** He has registered on site. */
  is_verify?: boolean
}

export interface RefereeRaceDetail {
  is_end: boolean
  chief_verify: boolean
  /** Only for the chief referee. */
  chief?: { qr: string; is_complete?: boolean; can_complete?: boolean; summarize?: string } | null
  info: StageInfo
  referee?: (StageReferee & { job: string })[]
}

export interface RefereeJobAllocation {
  is_chief: boolean
  is_end: boolean
  job_list: [value: Id, name: string][]
  referee: (StageReferee & { id: Id; job?: Id[] })[]
}

export interface RefereeJob {
  value: number
  name: string
}

export interface JobChecklist {
  GameID: Id
  RefereeId: Id
  AllJobList: RefereeJob[]
  CurJobList: Id[]
}

/** Takes a referee's jobs. */
export const jobEditPath = (GameID: Id) => `referee-race-wait-job-edit-${GameID}.html`

/** Nobody hands it out or takes it away. */
export const CHIEF_JOB = 1

/**
 * Held ids are converted, so '2' finds the job with the value 2. An id without a job yields an
 * empty array, which flatMap drops, so no blank line is left. Without values the result is ''.
 */
export const onGetJobString = (values: Id[] | undefined, jobs: RefereeJob[]) =>
  (values ?? []).flatMap((held) => jobs.find(({ value }) => value === Number(held))?.name ?? []).join('\n')

export function signInQuestion(address: string) {
  const question = '您是否确定已经到达执裁地点并签到?<br>(系统将记录您当前的位置)'
  if (!address) return question
  const row = document.createElement('p')
  // append() makes the address a text node, so outerHTML escapes a "<" in it, while the question's
  // own <br> remains markup.
  row.append(
    Object.assign(document.createElement('i'), { className: 'van-icon van-icon-location' }),
    ` ${address}`,
  )
  return question + row.outerHTML
}
