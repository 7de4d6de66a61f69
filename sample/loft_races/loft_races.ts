/** The one-loft races as everybody sees them. */
import type {
  AwardDoveItem,
  LoftHistoryItem,
  LoftMatchInfo,
  LoftMatchLiveAnswer,
} from '../../src/loft_races/detail/race_detail'
import type { LoftMatchData } from '../../src/loft_races/grading/grading'
import type { LoftMatchListAnswer } from '../../src/loft_races/list/loft_match'
import { woxGetStateID } from '../../src/widgets/places/region_tables'
import type { Feature } from '../feature'
import { cycle, matches, momentText, pageOf } from '../kit'
import type { Entry } from '../races/entries'
import { livePageOf } from '../races/live_data'
import { stageStatus, type RacePlan, type Stage } from '../races/plans'
import { homedCount, resultsOf } from '../races/results'
import { prizesOf, refereeUnitOf, rulesOf } from '../races/rules'
import { lofts, pigeons } from '../world'
import { birdsOf, brandsOf, listedRace, loftRaceOf, loftRaces, namesOf, percent } from './model'

/**
 * A stage with status 0 counts no birds, so the figure in `stage.collected` stays hidden until the
 * status changes.
 */
const basketed = (stage: Stage, now: number) => (stageStatus(stage, now) ? stage.collected : 0)

/**
 * Converted to a number because the race list compares it by `===` with `Number(form.state)`; a
 * text ID would never match.
 */
const stateOf = ({ province }: { province: string }) => Number(woxGetStateID(province))

/**
 * The last stage is tested first, so it is tagged 决赛 whatever its status. For the others the tag
 * goes away only at status 2; status 1 still reads 未司放.
 */
function tagOf(stage: Stage, now: number) {
  if (stage === stage.race.stages.at(-1)) return '决赛'
  return stageStatus(stage, now) === 2 ? '' : '未司放'
}

/**
 * An entry without a pigeon of its own borrows the picture of one with the same plumage. The
 * choice goes by `serial`, so the bird doesn't change its picture between requests.
 */
function photoOf({ pigeon, plumage, serial }: Entry) {
  const alike = pigeons.filter((other) => other.plumage === plumage)
  return (pigeon ?? cycle(alike, serial)).picture
}

/**
 * 9500 gives "9500元" and 12500 gives "1.25万". The unary plus drops the zeros that `toFixed`
 * leaves, so 30000 gives "3万" and not "3.00万".
 */
const moneyOf = (yuan: number) => (yuan < 10000 ? `${yuan}元` : `${+(yuan / 10000).toFixed(2)}万`)

const REASONS = [
  '赛事信息由指定团队全程公开',
  '经省级协会批准并选派裁判员执裁',
  '已成功办赛三年以上',
  '足额缴纳办赛保证金',
]

/**
 * Each star above the first earns one more reason, in the order of `REASONS`: one star gives none,
 * three give the first two, five give all four. `organiser` must be the key of a loft, or the
 * destructuring throws.
 */
const gradedOf = (race: RacePlan): LoftMatchData => {
  const { key, name, stars, cover } = lofts.find(({ key }) => key === race.organiser)!
  const reason = REASONS.slice(0, stars - 1)
  return { level: stars, name: race.name, company: name, icon: cover, reason, type: 19, unique_key: key }
}

export default {
  routes: {
    'GET match-index.html': ({ form }): LoftMatchListAnswer => {
      // A missing state becomes NaN and an empty one 0; both are falsy, so the filter below then
      // accepts every state.
      const state = Number(form.state)
      const found = loftRaces.filter(
        (race) => matches(form.keyword, race.name, race.organiserName) && (!state || stateOf(race) === state),
      )
      // The addresses come from all lofts and not from `found`, so the choice of states doesn't
      // shrink when a search narrows the list.
      return { list: pageOf(found, form.page, 20).map(listedRace), address: [...new Set(lofts.map(stateOf))] }
    },

    'GET match-live-{key}.html': (request): LoftMatchLiveAnswer => {
      const race = loftRaceOf(request)
      // Read once, so that the counts and tags of one answer all refer to the same moment.
      const now = request.sample.clock.now()
      // `num_char` is picked by position: two stages give 两, three give 三. The string ends at
      // seven, so a race with more stages would get undefined. `clearing` must be set, and
      // `my_num` is 0 for a visitor, who has no names.
      return {
        race_name: race.name,
        year: race.year,
        type_char: race.type === 4 ? '国际公棚' : '公棚',
        num_char: '零一两三四五六七'[race.stages.length]!,
        reg_fee: race.fee.toFixed(2),
        get_num: race.entries,
        clear_num: basketed(race.clearing!, now),
        my_num: birdsOf(race, namesOf(request, race)).length,
        list: pageOf(race.stages, request.form.page).map((stage) => ({
          unique_key: stage.key,
          url: livePageOf(stage, request.origins),
          name: stage.name,
          type: tagOf(stage, now),
          time: momentText(stage.release).slice(0, 10),
          homing_num: homedCount(stage, now),
          distance: stage.distance.toFixed(1),
          address: stage.releasePlace,
          company: race.organiserName,
        })),
      }
    },

    'GET match-info-{key}.html': (request): { race: LoftMatchInfo } => {
      const race = loftRaceOf(request)
      const prizes = prizesOf(race)
      // `race.prize` is already in units of 万, while the prizes are in yuan and go through
      // `moneyOf`. Taking the first as the maximum and the last as the minimum needs a list that
      // isn't empty and runs from high to low.
      return {
        race: {
          name: race.name,
          reg_fee: race.fee.toFixed(2),
          year: race.year,
          bonus: `${race.prize}万`,
          admit_num: race.admitted,
          max_bonus: moneyOf(prizes[0]!.money),
          min_bonus: moneyOf(prizes.at(-1)!.money),
          host_list: [{ name: race.organiserName }],
          judge_list: [{ name: refereeUnitOf(race) }],
          level_list: race.stages.map(({ name, releasePosition: [level_lon, level_lat] }) => ({
            name,
            level_lon,
            level_lat,
          })),
          homing_lon: race.position[0],
          homing_lat: race.position[1],
          rule: rulesOf(race),
        },
      }
    },

    'GET match-dove-{key}.html': (request): { list: AwardDoveItem[] } => {
      const { stages, admitted } = loftRaceOf(request)
      // Winners are decided by the last stage alone. The cut at `admitted` comes before paging, so
      // later pages can't run on into birds without a prize.
      const winners = resultsOf(stages.at(-1)!, request.sample.clock.now()).slice(0, admitted)
      // For ranks 7, 14 and so on the spread gets `false`, which adds no keys: the picture and its
      // two sizes are left out together.
      return {
        list: pageOf(winners, request.form.page, 20).map(({ entry, rank }) => ({
          // Now and then a winner hasn't been photographed.
          ...(rank % 7 !== 0 && { images_url: photoOf(entry), width: 800, height: 600 }),
          foot_ring: entry.ring,
          user_name: entry.entrant.name,
          number: rank,
        })),
      }
    },

    'GET match-history-{key}.html': (request): { list: LoftHistoryItem[] } => {
      const { organiser } = loftRaceOf(request)
      const now = request.sample.clock.now()
      const seasons = loftRaces.filter((race) => race.organiser === organiser)
      // The race asked for is among its organiser's seasons too. Here `reg_fee` and `min_bonus`
      // stay plain numbers, unlike the formatted texts of the other answers, and stages of status
      // 0 are left out of `result_list`.
      return {
        list: pageOf(seasons, request.form.page).map((race) => ({
          unique_key: race.key,
          name: race.name,
          year: race.year,
          judge_list: [refereeUnitOf(race)],
          brand_list: brandsOf(race),
          reg_fee: race.fee,
          admit_num: race.admitted,
          collect_num: race.entries,
          clear_num: basketed(race.clearing!, now),
          min_bonus: prizesOf(race).at(-1)!.money,
          result_list: race.stages
            .filter((stage) => stageStatus(stage, now))
            .map((stage) => {
              const num_homing = homedCount(stage, now)
              // With 5000 birds collected and 1250 home this is 25; with none collected it is 0.
              const prop = percent(num_homing, stage.collected)
              return { name: stage.name, num_get: stage.collected, num_homing, prop }
            }),
        })),
      }
    },

    'POST grade-{page}.html': ({ keys }) => {
      const graded = loftRaces.filter(({ year }) => year === 2026).map(gradedOf)
      // `sort` works in place, but on the new array made by `map`, so the shared order of
      // `loftRaces` is kept. Races of equal level stay in that order, as the sort is stable.
      return pageOf(
        graded.sort((one, other) => Number(other.level) - Number(one.level)),
        keys.page,
      )
    },
  },
} satisfies Feature
