/*
 * Answers an association's office about its races and stages, and takes its applications for
 * supervision and for referees. The office follows from the logged-in account, and lookups by id
 * go through `ownRace`, so another office's race is treated like one that doesn't exist.
 * Applications add to the lists of `refereeingOf`; a clock job later approves the race or assigns
 * the crew. The scene does both at once for whatever is there.
 */
import type { RefereeSheetItem, StageCode, StageSheet } from '../../src/referees/sheets/sheets'
import type { Feature, SampleRequest } from '../feature'
import { found, pageOf } from '../kit'
import type { Sample } from '../sample'
import { associations, timeOf } from '../world'
import { refuse, REVIEW_SECONDS } from './register'
import {
  crewFor,
  infoOf,
  RACE_LEVELS,
  refereeingOf,
  rowOf,
  showCode,
  type Stage,
  type SupervisedRace,
} from './stages'

/**
 * The account `vexa010000` belongs to the association numbered `010000`; an account that fits none
 * gives undefined.
 */
const officeOf = ({ user }: SampleRequest) =>
  associations.find(({ number }) => user.data.account === `vexa${number}`)

/**
 * The id is the path's key unless the caller passes one, as `ownStage` must, because its own key
 * is a stage's id.
 */
function ownRace(request: SampleRequest, id = Number(request.keys.id)) {
  const office = officeOf(request)
  return found(
    refereeingOf(request.sample).races.find((race) => race.id === id && race.organiser === office),
    1000,
  )
}

function ownStage(request: SampleRequest) {
  const stage = found(
    refereeingOf(request.sample).stages.find(({ id }) => id === Number(request.keys.id)),
    1000,
  )
  // Called for its check alone: the stage exists, but its race may be another office's.
  ownRace(request, stage.race.id)
  return stage
}

const namesOf = ({ supervisors }: SupervisedRace) => supervisors.map(({ name }) => name)
const unitOf = (race: SupervisedRace) => namesOf(race).join('、') + (race.isApproved ? '' : '（待审核）')
/**
 * A stage has no supervisors of its own, so the race comes separately to supply the company.
 */
const listed = ({ id, name, time }: SupervisedRace | Stage, race: SupervisedRace): RefereeSheetItem => ({
  id,
  name,
  time,
  company: unitOf(race),
})

function assign(sample: Sample, stage: Stage) {
  // The clock job and the scene can both reach a stage. Making the crew anew would wipe the jobs
  // and sign-ins it already holds.
  if (!stage.crew.length) stage.crew = crewFor(sample)
}

export default {
  routes: {
    'GET race-judge-list-{page}.html': (request) => {
      const office = officeOf(request)
      const races = refereeingOf(request.sample).races.filter(({ organiser }) => organiser === office)
      // The copy puts the newest first; the stored list keeps its order.
      return pageOf(races.toReversed(), request.keys.page).map((race) => listed(race, race))
    },
    'GET race-judge-game-list-{id}.html': (request) => {
      const race = ownRace(request)
      return refereeingOf(request.sample)
        .stages.filter((stage) => stage.race === race)
        .map((stage) => listed(stage, race))
    },
    'GET race-judge-game-detail-{id}.html': (request): StageSheet => {
      const stage = ownStage(request)
      // Replaces the organiser's name and phone from `infoOf` with those of the supervisors. There
      // is a first one, since an application without any is refused with 1005.
      const info = { ...infoOf(stage), company: unitOf(stage.race), tel: stage.race.supervisors[0]!.phone }
      return { info, referee: stage.crew.map(rowOf) }
    },
    'GET race-judge-game-verify-{id}.html': (request): StageCode => {
      const stage = ownStage(request)
      // This GET also changes state: `showCode` remembers the code as the last one shown.
      return { qr: showCode(request.sample, stage), name: stage.race.name, game: stage.name }
    },

    'GET race-judge-apply-param.html': (request) => ({
      company: found(officeOf(request)).name,
      list: associations.map(({ number, name }) => ({ id: number, name })),
    }),
    'POST race-judge-apply.html': (request) => {
      const organiser = found(officeOf(request))
      const { name = '', time = '', association_id: ids = [] } = request.form
      // An unknown id drops out, which makes the list shorter than `ids` and leads to 1006. A
      // repeated id stays in twice, so it takes the set below to find it and give 1007.
      const supervisors = (ids as string[]).flatMap(
        (id) => associations.find(({ number }) => number === id) ?? [],
      )
      refuse(
        [!name.trim(), 1001],
        [name.length > 50, 1002],
        [!time, 1003],
        [!/^\d{4}-(0[1-9]|1[0-2])$/.test(time), 1004],
        [!ids.length, 1005],
        [supervisors.length < ids.length, 1006],
        [new Set(ids).size < ids.length, 1007],
      )
      const { races } = refereeingOf(request.sample)
      const race = {
        id: races.length + 1,
        name,
        time: timeOf(`${time}-01 12:00`),
        level: RACE_LEVELS[1]!,
        organiser,
        supervisors,
        isApproved: false,
      }
      races.push(race)
      // Changes the very object that was pushed; a copy in the list would stay unapproved.
      request.sample.clock.after(REVIEW_SECONDS, () => (race.isApproved = true))
      return { list: namesOf(race) }
    },

    'GET race-judge-game-apply-{id}-param.html': (request) => {
      const race = ownRace(request)
      return { company: race.organiser.name, list: namesOf(race) }
    },
    'POST race-judge-game-apply-{id}.html': (request) => {
      const { sample, form } = request
      const race = ownRace(request)
      const { name = '', time = '' } = form
      // The last pattern checks only the digits, so `2025-13-40` fits it; `timeOf` has to give a
      // usable time as well.
      refuse(
        [!name.trim(), 1008],
        [name.length > 20, 1009],
        [!time, 1010],
        [!/^\d{4}-\d\d-\d\d$/.test(time) || !timeOf(time), 1011],
      )
      const { stages } = refereeingOf(sample)
      // An empty crew marks the stage as waiting for `assign`.
      const stage: Stage = { id: stages.length + 1, race, name, time: timeOf(`${time} 12:00`), crew: [] }
      stages.push(stage)
      sample.clock.after(REVIEW_SECONDS, () => assign(sample, stage))
      return { time, name }
    },
  },
  scenes: {
    裁判: {
      'referees-assigned': {
        label: '批准监赛申请并委派裁判',
        play(sample) {
          const { races, stages } = refereeingOf(sample)
          for (const race of races) race.isApproved = true
          for (const stage of stages) assign(sample, stage)
        },
      },
    },
  },
} satisfies Feature
