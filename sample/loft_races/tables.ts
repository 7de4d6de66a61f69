/*
 * Serves the tables of birds handed in, basketed and homed, for everybody or for the user's own
 * names. A route first builds the full list of lines; `table` then narrows it by keyword, or
 * `mine` by matched names, and `rowsOf` cuts out the page last. Numbers are given before the
 * narrowing, so a bird keeps its number from the full list in any search.
 */
import type { LoftDataRow, LoftTableAnswer, MyRowsAnswer } from '../../src/loft_races/tables/loft_table'
import type { Feature, SampleRequest } from '../feature'
import { found, matches, momentText, pageOf } from '../kit'
import { entriesOf, type Entry } from '../races/entries'
import type { RacePlan, Stage } from '../races/plans'
import { collectedOf, resultsOf } from '../races/results'
import { invalidOf, loftRaceOf, namesOf } from './model'

/**
 * The meaning of `number` depends on the builder: serial of the entry, place in the basketing
 * order, or rank. Only homed birds have a speed.
 */
interface Line {
  entry: Entry
  number: number
  time: number
  speed?: number
}

const handedIn = (race: RacePlan): Line[] =>
  entriesOf(race).map((entry) => ({ entry, number: entry.serial, time: entry.signedUp }))

/**
 * Numbers follow the order that `collectedOf` returns, starting from 1.
 */
const basketed = (stage: Stage, { sample }: SampleRequest): Line[] =>
  collectedOf(stage, sample.clock.now()).map((bird, index) => ({ ...bird, number: index + 1 }))

/**
 * The time shown for a homed bird is that of its basketing, looked up by the entry object. This
 * needs `collectedOf` and `resultsOf` to share the same entry objects, and each bird with a result
 * to be among those collected.
 */
function homed(stage: Stage, request: SampleRequest): Line[] {
  const times = new Map(basketed(stage, request).map(({ entry, time }) => [entry, time]))
  return resultsOf(stage, request.sample.clock.now()).map(({ entry, rank, speed }) => ({
    entry,
    number: rank,
    time: times.get(entry)!,
    speed,
  }))
}

/**
 * Only the lines of the page, at most 100, are turned into texts. Lines without a speed keep it
 * undefined.
 */
const rowsOf = (lines: Line[], { form }: SampleRequest): LoftDataRow[] =>
  pageOf(lines, form.page, 100).map(({ entry, number, time, speed }) => ({
    number,
    user_name: entry.entrant.name,
    foot_ring: entry.ring,
    info: entry.info,
    g_date: momentText(time),
    attribution: entry.entrant.association.province,
    speed: speed?.toFixed(4),
  }))

/**
 * The keyword may fit the entrant's name, the entrant's number or the ring.
 */
function table(lines: Line[], request: SampleRequest): LoftTableAnswer {
  const { keyword } = request.form
  const isFound = ({ entry: { entrant, ring } }: Line) => matches(keyword, entrant.name, entrant.number, ring)
  return {
    race_name: loftRaceOf(request).name,
    list: rowsOf(keyword ? lines.filter(isFound) : lines, request),
  }
}

/**
 * `user_list` keeps all the user's names for choosing, while `names` holds the chosen one, or all
 * if none is asked for. A name outside `user_list` leaves no rows. `member` decides under which
 * property the rows are sent.
 */
function mine(member: 'collect_list' | 'homing_list', lines: Line[], request: SampleRequest): MyRowsAnswer {
  const user_list = namesOf(request, loftRaceOf(request))
  const names = user_list.filter((name) => !request.form.name || name === request.form.name)
  const own = lines.filter(({ entry }) => names.includes(entry.entrant.name))
  return { invalid: invalidOf(request), user_list, [member]: rowsOf(own, request) }
}

const clearingOf = (request: SampleRequest) => loftRaceOf(request).clearing!
/**
 * Searched within the race of the request, so a stage key from another race isn't found.
 */
const stageOf = (request: SampleRequest) =>
  found(loftRaceOf(request).stages.find(({ key }) => key === request.keys.stage))

export default {
  routes: {
    'GET match-result-collect-{key}.html': (request) => table(handedIn(loftRaceOf(request)), request),
    'GET match-result-clear-get-{key}.html': (request) =>
      table(basketed(clearingOf(request), request), request),
    'GET match-result-clear-homing-{key}.html': (request) =>
      table(homed(clearingOf(request), request), request),
    'GET match-result-race-get-{key}-{stage}.html': (request) =>
      table(basketed(stageOf(request), request), request),
    'GET match-result-race-homing-{key}-{stage}.html': (request) =>
      table(homed(stageOf(request), request), request),
    'GET match-result-my-collect-{key}.html': (request) =>
      mine('collect_list', handedIn(loftRaceOf(request)), request),
    'GET match-result-my-clear-homing-{key}.html': (request) =>
      mine('homing_list', homed(clearingOf(request), request), request),
  },
} satisfies Feature
