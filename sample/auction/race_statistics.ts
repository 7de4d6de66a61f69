/** The figures of the race whose birds a session sells. */
import type {
  MatchOwnerStatisData,
  MatchScoreRow,
  MatchStatisData,
} from '../../src/auction/sessions/statistics/match_statis'
import { woxGetStateID } from '../../src/widgets/places/region_tables'
import type { Feature } from '../feature'
import { found, matches, momentText, pageOf } from '../kit'
import { entrantsOf, entriesOf, once, type Entrant, type Entry } from '../races/entries'
import type { RacePlan } from '../races/plans'
import { collectedOf, resultsOf } from '../races/results'
import type { Sample } from '../sample'
import { daysFromNow } from '../world'
import { lotsOf } from './house'
import { percent, stagesOfOwner } from './owners'
import { sessions, type AuctionSession } from './sessions'

/** Birds are sold when their race is over, so its figures never change. */
const OVER = daysFromNow(365)

/** How many items have each key, in the order in which the keys first come. */
export function tally<Item>(items: readonly Item[], keyOf: (item: Item) => string) {
  // A `Map` keeps its keys in the order of their first insertion, and raising a count does not
  // move a key.
  const counts = new Map<string, number>()
  for (const key of items.map(keyOf)) counts.set(key, (counts.get(key) ?? 0) + 1)
  return counts
}

/**
 * Sorts a copy of the entries. Equal counts stay in the order in which their keys first came.
 */
const mostFirst = (counts: Map<string, number>) => [...counts].sort((one, other) => other[1] - one[1])
/**
 * The set makes each entrant count once, however many birds they have in the list. Plumage below
 * is counted by bird.
 */
const byProvince = (entrants: Entrant[]) =>
  mostFirst(tally([...new Set(entrants)], ({ association }) => association.province)).map(([name, num]) => ({
    state: woxGetStateID(name),
    num,
  }))
const byPlumage = (entries: Entry[]) =>
  mostFirst(tally(entries, ({ plumage }) => plumage)).map(([feather, num]) => ({ feather, num }))

/** Every bird with its flights. Those that came home from all are ranked by the sums of their places and speeds. */
const scoresOf = once((race: RacePlan) => {
  // One map for each stage, from entry to result. The lookup works by identity, so results must
  // refer to the same entry objects that `entriesOf` gives.
  const stages = race.stages.map(
    (stage) => new Map(resultsOf(stage, OVER).map((result) => [result.entry, result])),
  )
  const birds = entriesOf(race).map((entry) => {
    // Stages without a result are dropped, not left as gaps. The routes below take a flight's
    // position as the index of its stage, which is right only as long as a bird that misses a
    // stage has no result in a later one.
    const flights = stages.flatMap((results) => results.get(entry) ?? [])
    const total = (figure: 'rank' | 'speed') => flights.reduce((sum, flight) => sum + flight[figure], 0)
    // Places 3, 10 and 7 give a sum of 20, and the lowest sum ranks first. The speeds are rounded
    // to two decimals to remove the tail of floating-point addition.
    return { entry, flights, sum: total('rank'), speed: +total('speed').toFixed(2) }
  })
  const complete = birds.filter(({ flights }) => flights.length === stages.length)
  // Compared only between birds with equally many flights, so the 0 of a bird without any meets
  // just other zeros.
  const lastPlace = ({ flights }: (typeof birds)[number]) => flights.at(-1)?.rank ?? 0
  // `overview` holds every bird, those with the most flights first and then by their last place;
  // the other two lists hold only birds with a result in all stages. All three share the same bird
  // objects, which the entrant's route needs to find a bird's places.
  return {
    overview: birds.sort(
      (one, other) => other.flights.length - one.flights.length || lastPlace(one) - lastPlace(other),
    ),
    rank: complete.toSorted((one, other) => one.sum - other.sum),
    speed: complete.toSorted((one, other) => other.speed - one.speed),
  }
})

/**
 * The keys are those used in each row's `rank_list`, which ties a column to its figures.
 */
const columnsOf = ({ stages }: RacePlan) =>
  stages.map(({ key, name, collected }) => ({ key, title: name, per: collected }))
/**
 * Several sessions can sell birds of one race; the one without a parent stands for it.
 */
const sessionOfRace = (key?: string) =>
  found(sessions.find(({ race, parent }) => !parent && race?.key === key))

function summaryOf(sample: Sample, session: AuctionSession): MatchStatisData {
  const race = session.race!
  const final = race.stages.at(-1)!
  // Takes the first results of the last stage, as many as the race admits, and so relies on
  // `resultsOf` giving them in order of place.
  const prized = resultsOf(final, OVER)
    .slice(0, race.admitted)
    .map(({ entry }) => entry)
  // `type` is 1 for a race that starts from January to June and 2 for a later one. Without
  // clearing figures, `clear_num` is the number of birds collected for the first stage.
  return {
    subject_key: session.key,
    race_name: race.name,
    year: race.year,
    type: Number(momentText(race.start).slice(5, 7)) < 7 ? 1 : 2,
    num: race.stages.length,
    join_num: entrantsOf(race).length,
    get_num: race.entries,
    clear_num: race.clearing?.homed ?? race.stages[0]!.collected,
    info_list: race.stages.map((stage) => ({
      name: stage.name,
      type: stage === final ? '决赛' : '',
      distance: +stage.distance.toFixed(1),
      num_get: collectedOf(stage, OVER).length,
      num_homing: stage.homed,
      rate: percent(stage.homed, stage.collected),
    })),
    address: byProvince(entrantsOf(race)),
    feather: byPlumage(entriesOf(race)),
    address_level: byProvince(prized.map(({ entrant }) => entrant)),
    feather_level: byPlumage(prized),
    award_img: lotsOf(sample, session)
      .slice(0, 6)
      .map(({ key, name, pictures }) => ({ type: 16, key, link: '', icon: pictures[0], name })),
    has_rank: true,
    has_speed: true,
    column: columnsOf(race),
  }
}

export default {
  routes: {
    'POST match-statistical-{race}.html': ({ sample, keys, form }): MatchStatisData => {
      const session = sessionOfRace(keys.race)
      const race = session.race!
      const isRanked = form.type === 'rank' || form.type === 'speed'
      // Places are given before the search filters the rows, so a bird in place 37 still shows 37
      // when it is the only hit.
      const rows = scoresOf(race)
        [isRanked ? (form.type as 'rank' | 'speed') : 'overview'].map((bird, index) => ({
          bird,
          rank: index + 1,
        }))
        .filter(({ bird: { entry } }) => matches(form.keyword, entry.entrant.name, entry.ring))
      // `user_key` is the entrant's position in the race counted from 1; the other route takes it
      // as `entrant`.
      const list = pageOf(rows, form.page, 50).map(
        ({ bird: { entry, flights, sum, speed }, rank }): MatchScoreRow => ({
          user_key: `${entrantsOf(race).indexOf(entry.entrant) + 1}`,
          name: entry.entrant.name,
          ring: entry.ring,
          ...(isRanked && { rank, sum, speed }),
          rank_list: Object.fromEntries(
            flights.map(({ rank }, stage) => [race.stages[stage]!.key, `${rank}名`]),
          ),
        }),
      )
      // The summary goes only with the first page, and also when no page is given, as NaN is not
      // above 1.
      return Number(form.page) > 1 ? { list } : { ...summaryOf(sample, session), list }
    },

    'POST match-statistical-user-{race}-{entrant:number}.html': ({ keys }): MatchOwnerStatisData => {
      const race = sessionOfRace(keys.race).race!
      // Turns the number back into an index. 0 or a number past the last entrant finds nothing and
      // ends the request.
      const entrant = found(entrantsOf(race)[Number(keys.entrant) - 1])
      const scores = scoresOf(race)
      const birds = scores.overview.filter(({ entry }) => entry.entrant === entrant)
      // Total places and speeds are added only for a bird that completed all stages, each being
      // its index in the sorted list plus 1. Its flights are listed in either case.
      return {
        name: entrant.name,
        address: entrant.association.province,
        give_num: birds.length,
        level_list: stagesOfOwner(race, entrant.name, OVER).map(({ enter, award, deposit, ...stage }) => ({
          ...stage,
          join_num: enter,
          awards: award,
          homing_num: deposit,
        })),
        column: columnsOf(race),
        list: birds.map((bird) => ({
          ring: bird.entry.ring,
          ...(scores.rank.includes(bird) && {
            rank: { rank: scores.rank.indexOf(bird) + 1, point: bird.sum },
            speed: { rank: scores.speed.indexOf(bird) + 1, speed: bird.speed },
          }),
          rank_list: Object.fromEntries(
            bird.flights.map(({ rank, speed }, stage) => [
              race.stages[stage]!.key,
              { rank, speed: speed.toFixed(2) },
            ]),
          ),
        })),
      }
    },
  },
} satisfies Feature
