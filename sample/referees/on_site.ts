/*
 * Runs a stage on site for its referees: signing in, sharing out jobs, recording the duties,
 * tracking the release drive and closing the stage. Nearly all stage routes start at postOf,
 * directly or through asChief and onDuty, which turn the request into a stage and the user's place
 * in its crew. The handlers then change that stage object in place, so later requests see the
 * result. The chief signs in first, the others follow with the stage's code, and the three records
 * must be in before the chief can complete.
 */
import gcoord from 'gcoord'
import type { RefereeExperience } from '../../src/referees/card/referee_card'
import type { ReleaseAnswer } from '../../src/referees/drive/drive'
import type { DutyAnswer } from '../../src/referees/duties/duties'
import type { RefereeJobAllocation, RefereeRaceDetail } from '../../src/referees/stage/stage'
import type { Feature, SampleRequest } from '../feature'
import { json } from '../files'
import { found, HOUR, pageOf } from '../kit'
import { levelName, refereeOf, refuse } from './register'
import { driveSouth } from './road'
import {
  infoOf,
  isOver,
  JOB_NAMES,
  JOBS,
  RACE_LEVELS,
  refereeingOf,
  rowOf,
  showCode,
  stageCode,
  stagesFor,
  type Stage,
} from './stages'

/**
 * The order is a rule: a record can be submitted once those before it are in. Release isn't
 * listed, as it keeps a track instead of a record, and completing a stage doesn't wait for it.
 */
const DUTIES = ['collect', 'watch', 'signup'] as const
type Duty = (typeof DUTIES)[number] | 'release'

/** The stage, and the user's place in its crew. */
function postOf({ sample, user, keys }: SampleRequest) {
  // The lookups go from general to particular, each with its own code: the user must be a referee,
  // the stage must exist (1000) and the referee must be in its crew (5513).
  const referee = refereeOf(sample, user.data.account)
  const stage = found(
    refereeingOf(sample).stages.find(({ id }) => id === Number(keys.id)),
    1000,
  )
  const member = found(
    stage.crew.find((member) => member.referee === referee),
    5513,
  )
  const isChief = member.jobs.includes(JOBS.chief)
  // The chief may enter the collect and signup records without holding those jobs. Watch and
  // release need the job itself, even for the chief.
  const mayEnter = (duty: Duty) =>
    member.jobs.includes(JOBS[duty]) || (isChief && (duty === 'collect' || duty === 'signup'))
  return { stage, member, isChief, mayEnter }
}

/**
 * Presence isn't asked for here, because chiefverify, the route that records the chief's arrival,
 * goes through this check itself.
 */
function asChief(request: SampleRequest) {
  const post = postOf(request)
  refuse([!post.isChief, 5516], [isOver(post.stage), 5518])
  return post
}

/**
 * The checks run from the stage to the person: a finished stage gives 5518, a missing duty 5513
 * and a referee who hasn't signed in 5517. A referee without the duty is therefore told so even
 * before signing in.
 */
function onDuty(request: SampleRequest, duty: Duty) {
  const { stage, member, mayEnter } = postOf(request)
  refuse([isOver(stage), 5518], [!mayEnter(duty), 5513], [!member.isOnSite, 5517])
  return stage
}

/**
 * Builds the handler that reads a duty's page. Crew members without the duty may read it too;
 * is_allow tells the page whether they may also enter something. The two flags are spread last, so
 * a record can't override them.
 */
function dutyAnswer<Answer extends DutyAnswer>(duty: Duty, records: (stage: Stage) => Answer) {
  return (request: SampleRequest): Answer => {
    const { stage, mayEnter } = postOf(request)
    return { ...records(stage), is_end: isOver(stage), is_allow: mayEnter(duty) }
  }
}

const canComplete = (stage: Stage) => DUTIES.every((duty) => stage[duty])

/**
 * Makes up a track for a stage that has arrived without one. The first point's apart holds a
 * moment, eight hours before the stage's time; the later points hold the gap of 60 instead.
 */
const pastTrack = ({ time }: Stage) =>
  driveSouth(120, 60).map(({ lng, lat }, index) => ({ long: lng, lat, apart: index ? 60 : time - 8 * HOUR }))
/**
 * The track is created on first use and kept on the stage. Callers get that same array, so a point
 * pushed by the release route is there at the next reading.
 */
const trackOf = (stage: Stage) => (stage.track ??= stage.hasArrived ? pastTrack(stage) : [])

export default {
  routes: {
    'GET referee-race-wait-{page}.html': ({ sample, user, keys }) =>
      pageOf(stagesFor(sample, refereeOf(sample, user.data.account), false), keys.page).map((stage) => ({
        id: stage.id,
        ...infoOf(stage),
      })),

    'GET referee-race-total-{page}.html': ({ sample, user, keys }): RefereeExperience => {
      const referee = refereeOf(sample, user.data.account)
      // The counts by level cover all of these stages, while the list holds one page of them.
      const stages = stagesFor(sample, referee, true)
      return {
        info: {
          icon: referee.icon,
          name: referee.name,
          level: levelName(referee),
          association: referee.association.name,
          card_no: referee.card!.no,
          count_list: RACE_LEVELS.map((name) => ({
            name,
            count: stages.filter(({ race }) => race.level === name).length,
          })),
        },
        list: pageOf(stages, keys.page).map((stage) => ({ id: stage.id, company: '', ...infoOf(stage) })),
      }
    },

    'GET referee-race-wait-detail-{id}.html': (request): RefereeRaceDetail => {
      const { stage, isChief } = postOf(request)
      // A function rather than a ready object, so that showCode runs just when a chief opens the
      // page.
      const chief = () => ({
        qr: showCode(request.sample, stage),
        is_complete: isOver(stage),
        can_complete: canComplete(stage),
        summarize: stage.summary,
      })
      return {
        is_end: isOver(stage),
        chief_verify: stage.crew[0]!.isOnSite,
        chief: isChief ? chief() : undefined,
        info: infoOf(stage),
        referee: stage.crew.map((member) => ({
          ...rowOf(member),
          job: member.jobs.map((job) => JOB_NAMES[job - 1]).join('、'),
        })),
      }
    },

    'POST referee-race-chiefverify-{id}.html': (request) => {
      const { stage, member } = asChief(request)
      refuse([member.isOnSite, 5514])
      member.isOnSite = true
      stage.address = request.form.address
    },
    'POST referee-race-verify-{id}.html': (request) => {
      const { stage, member } = postOf(request)
      // The code must belong to this very stage, so one scanned at another stage gives 4505. A
      // second sign-in gives 5514, and nobody can sign in this way before the chief is there.
      refuse(
        [request.form.info !== stageCode(stage.id), 4505],
        [member.isOnSite, 5514],
        [!stage.crew[0]!.isOnSite, 5517],
      )
      member.isOnSite = true
      return { name: stage.race.name, game: stage.name }
    },

    'GET referee-race-wait-job-{id}.html': (request): RefereeJobAllocation => {
      const { stage, isChief } = postOf(request)
      return {
        is_chief: isChief,
        is_end: isOver(stage),
        job_list: JOB_NAMES.map((name, index) => [index + 1, name]),
        referee: stage.crew.map((member) => ({ ...rowOf(member), id: member.referee.id, job: member.jobs })),
      }
    },
    'POST referee-race-wait-job-edit-{id}.html': (request) => {
      const { crew } = asChief(request).stage
      const member = found(
        crew.find(({ referee }) => referee.id === Number(request.form.referee)),
        5500,
      )
      const given: number[] = (request.form.job ?? []).map(Number)
      // The chief's job is taken from what the member already has, the others from the form, so an
      // edit can neither grant nor remove it. Asking for chief, release and watch for an ordinary
      // referee leaves release and watch. Walking through JOBS also drops duplicates and unknown
      // numbers, and a form without jobs clears all but the chief's.
      member.jobs = Object.values(JOBS).filter((job) =>
        (job === JOBS.chief ? member.jobs : given).includes(job),
      )
    },

    'GET referee-race-wait-collect-{id}.html': dutyAnswer('collect', ({ collect }) => ({ info: collect })),
    'GET referee-race-wait-watch-{id}.html': dutyAnswer('watch', ({ collect, watch }) => ({
      collect,
      watch,
    })),
    'GET referee-race-wait-signup-{id}.html': dutyAnswer('signup', ({ race, name, signup }) => ({
      name: race.name,
      game: name,
      info: signup,
    })),
    'POST referee-race-wait-{duty:collect|watch|signup}-submit-{id}.html': (request) => {
      const duty = request.keys.duty as (typeof DUTIES)[number]
      const stage = onDuty(request, duty)
      // For signup this looks at collect and watch; for collect the slice is empty and nothing is
      // required. A repeated submit replaces the earlier record until the stage is over.
      refuse([DUTIES.slice(0, DUTIES.indexOf(duty)).some((earlier) => !stage[earlier]), 5519])
      stage[duty] = request.form
    },
    'POST referee-race-upload-{kind:collect|watch|watchicon|check|score}.html': ({
      sample,
      user,
      keys,
      form,
      origins,
    }) => {
      refereeOf(sample, user.data.account)
      const url = found(keys.kind === 'watchicon' ? form.uploadImage : form.myfile)
      return { url, share: `${origins.app}/static${url}` }
    },

    'GET referee-race-wait-release-{id}.html': dutyAnswer('release', (stage): ReleaseAnswer => ({
      list: trackOf(stage),
      name: stage.crew.find(({ jobs }) => jobs.includes(JOBS.release))?.referee.name,
      point_end: Boolean(stage.hasArrived),
    })),
    'POST referee-race-wait-release-{phase:start|point|end}-{id}.html': (request) => {
      const stage = onDuty(request, 'release')
      const { phase } = request.keys
      // The answer to the first arrival may have been lost.
      if (stage.hasArrived && phase === 'end') return
      const track = trackOf(stage)
      // After the arrival, a further start or point is refused with 5518. A point or an end needs
      // a track that has been started, otherwise 108; start itself may come on an empty one.
      refuse([stage.hasArrived, 5518], [phase !== 'start' && !track.length, 108])
      const { long, lat, apart } = request.form
      track.push({ long, lat, apart })
      // The arrival is pushed as a point first, so the track includes the place where the drive
      // ended.
      stage.hasArrived = phase === 'end'
    },

    'POST referee-race-wait-complete-{id}.html': (request) => {
      const { stage } = asChief(request)
      refuse([!canComplete(stage), 5519])
      // The summary is the one thing changed here, and it closes the stage: later submits are
      // refused with 5518.
      stage.summary = request.form.summarize ?? ''
    },
  },
  raw: {
    'referees/last-code': ({ sample }) => json(refereeingOf(sample).shownCode),
    'referees/road': () =>
      json(
        driveSouth(1800, 2).map(({ lng, lat }) => gcoord.transform([lng, lat], gcoord.GCJ02, gcoord.WGS84)),
      ),
  },
} satisfies Feature
