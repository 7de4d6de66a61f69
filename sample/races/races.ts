/*
 * Answers requests for race lists, a race's details, follows and race news. A list starts from
 * usualOrder or racesOfUser; listAnswer then filters, sorts and pages it, and listedRace shapes
 * each row. Details are worked out per request from the plan and the sample's clock, so stage
 * states and live links change as time passes. The follows are the state that requests change
 * here: the follow route writes them, and racesOfUser and detailOf read them.
 */
import type { MatchDetailsJson } from '../../src/races/detail/match_details'
import type { RaceHomeAnswer, RaceListAnswer } from '../../src/races/list/race_list'
import type { RaceListItem } from '../../src/races/match_common'
import { woxGetStateID } from '../../src/widgets/places/region_tables'
import type { User } from '../account/users'
import { keptForUser, type Feature, type SampleRequest } from '../feature'
import { DAY, found, menuItem, pageOf, times } from '../kit'
import { sampleNews } from '../news/news'
import { associations, clubs, lofts, picture } from '../world'
import { hasEntered } from './entries'
import { livePageOf, platformOf, platformTiles } from './live_data'
import { planOf, racePlans, stageStatus, type RacePlan } from './plans'
import { weightsOf } from './results'
import { prizesOf, refereeUnitOf, rulesOf, SUPPLEMENTS } from './rules'

const PAGE = 20

/** Keys of races, the latest follow last. */
export const raceFollowsOf = keptForUser(() => new Set<string>())

/** Only lofts' races are rated. */
function scoresOf({ category, organiser, index }: RacePlan) {
  // The empty object spreads to nothing in detailOf, so other races carry no score fields at all.
  if (category !== 2) return {}
  const security_score = lofts.find(({ key }) => key === organiser)!.stars - 0.2
  const cost_performance_score = (38 + ((index * 3) % 12)) / 10
  // The mean of both scores, rounded to one decimal: times 5 and over 10 is half the sum. With 5
  // stars and index 2, 4.8 and 4.4 give 46 / 10 = 4.6.
  const total_score = Math.round((security_score + cost_performance_score) * 5) / 10
  return { total_score, security_score, cost_performance_score }
}

/**
 * The money of the last prize row is in yuan; the division turns it into units of ten thousand.
 */
const finalOf = (race: RacePlan) => ({
  final_admission: race.admitted,
  final_tail_price: prizesOf(race).at(-1)!.money / 10000,
})

/** A race as lists show it. */
export const listedRace = (race: RacePlan): RaceListItem => ({
  unique_key: race.key,
  name: race.name,
  status: race.status,
  category: race.category,
  signup_price: race.fee,
  price: race.prize,
  game_start_time: race.stages[0]?.release ?? race.start,
  game_end_time: Math.max(race.end, race.stages.at(-1)?.release ?? 0),
  signup_start: race.signupStart,
  signup_end: race.signupEnd,
  contractor: race.organiserName,
  ...(race.category === 2 &&
    race.status === 3 && { ...finalOf(race), total_score: scoresOf(race).total_score }),
})

/** Under way, then to come, then over. */
const usualOrder = racePlans.toSorted((one, other) => {
  // The position in this array is the sort key, so a status missing from it would get -1 and come
  // first. toSorted leaves racePlans as it is, whose order each plan's `index` records.
  const urgency = ({ status }: RacePlan) => [4, 2, 1, 3].indexOf(status)
  // The start decides only between equal statuses, so looking at one race's status is enough:
  // races to come run soonest first, the others latest first.
  return urgency(one) - urgency(other) || (one.start - other.start) * (one.status === 1 ? 1 : -1)
})

function racesOfUser(user: User) {
  // A Set keeps the order of insertion, so reversing puts the latest follow first. The `!` holds
  // because the follow route stores only keys of plans it has found.
  const followed = [...raceFollowsOf(user)].reverse().map((key) => planOf(key)!)
  // A race both followed and entered appears once, at its place among the follows. This works by
  // identity: planOf and usualOrder hand out the same plan objects.
  return [...new Set([...followed, ...usualOrder.filter((race) => hasEntered(race, user.data.account))])]
}

/**
 * The route's pattern allows just these words, which is why its lookup needs no fallback. `multi`
 * goes by method and so cuts across the categories.
 */
const kinds: Record<string, (race: RacePlan) => boolean> = {
  all: () => true,
  association: ({ category }) => category === 1,
  gp: ({ category }) => category === 2,
  club: ({ category }) => category === 3,
  multi: ({ method }) => method > 0,
}

function listAnswer(races: RacePlan[], { keys, form }: SampleRequest): RaceListAnswer {
  // A state that is absent, empty or zero turns its filter off, as Number gives NaN or 0. The
  // filter also makes a new array, without which the sort below would reorder the shared
  // usualOrder.
  const chosen = races.filter(
    ({ province, organiser }) =>
      (!Number(form.state) || woxGetStateID(province) === form.state) &&
      (!form.number || organiser === form.number),
  )
  // A field other than `price` sorts by fee, and a direction other than `asc` descends. Without a
  // field the incoming order stays.
  const field = form.order_field === 'price' ? 'prize' : 'fee'
  if (form.order_field)
    chosen.sort((one, other) => (one[field] - other[field]) * (form.order_direction === 'asc' ? 1 : -1))
  return {
    race: pageOf(chosen, keys.page, PAGE).map(listedRace),
    listmodule: [{ url: 'multi', title: '多关赛' }],
    share_url: 'https://m.vexa.example/race.html',
    image: picture('menu', 'race'),
  }
}

function detailOf(race: RacePlan, { sample, session, origins }: SampleRequest): MatchDetailsJson {
  const now = sample.clock.now()
  // May be missing, as when nobody is logged in; the page still answers, with status 1 at the end.
  const user = sample.findUser(session.account)
  // Associations are in neither list, so for their races `unit` is undefined: run_exp is then left
  // undefined and the image falls back to the emblem.
  const unit = [...lofts, ...clubs].find(({ key }) => key === race.organiser)
  const inLoft = race.category === 2
  // From a prize of 500 a loft's race shows a bond of a tenth, 50 for 500, and ten expected
  // returns instead of five.
  const hasBond = inLoft && race.prize >= 500
  // A fresh array, so the reverse() further down, which puts the latest stage first, does not turn
  // race.stages around.
  const released = race.stages.filter((stage) => stageStatus(stage, now) === 2)
  // The divisor runs from 6000 to 10000 over five indexes, then repeats with 1.15 on top. A prize
  // of 600 and a fee of 1000 give 6e8 / 4.5e6 = 133.3 at index 0 and 153.3 at index 5.
  const expectedReturn = (index: number) =>
    ((race.prize * 1e6 * (index < 5 ? 1 : 1.15)) / ((6000 + (index % 5) * 1000) * 0.75 * race.fee)).toFixed(1)
  return {
    detail: {
      name: race.name,
      type: race.type,
      format: race.method ? '2' : '1',
      category: race.category,
      signup_price: race.fee.toFixed(2),
      raise_price: inLoft ? '200.00' : '',
      price: race.prize,
      ...finalOf(race),
      ...scoresOf(race),
      expected_return: inLoft ? times(hasBond ? 10 : 5, expectedReturn) : [],
      allocation: [
        {
          title: '决赛奖金（每羽）',
          list: prizesOf(race).map(({ rank, money }) => ({ rank, money: `${money}元` })),
        },
      ],
      arithmetic: race.method,
      ratio: race.method === 3 ? weightsOf(race).join(' : ') : '',
      rules: rulesOf(race),
      run_exp: unit && `连续办赛${race.year - unit.founded}年`,
      run_bond: hasBond ? race.prize / 10 : '',
      signup_end: race.signupEnd,
      create_time: race.signupStart - 10 * DAY,
    },
    game: race.stages.map((stage) => ({ stage: stage.code, status: stageStatus(stage, now) })),
    company: {
      1: [{ name: `${race.province}信鸽协会` }],
      2: [{ name: race.organiserName }],
      3: [{ name: refereeUnitOf(race) }],
    },
    category_info: {
      name: race.organiserName,
      image: unit?.logo ?? associations.find(({ number }) => number === race.organiser)!.emblem,
    },
    supply: SUPPLEMENTS.slice(0, 2 - (race.index % 3)).map((supply, index) => ({
      supply,
      create_time: race.signupStart + (index + 1) * 20 * DAY,
    })),
    live: Number(released.length > 0),
    live_list: released.reverse().map((stage) => ({
      url: livePageOf(stage, origins),
      channel: platformOf(race).channel,
      stage: stage.code,
    })),
    status: hasEntered(race, session.account) && user ? 3 : user && raceFollowsOf(user).has(race.key) ? 2 : 1,
  }
}

const newsColumns: Record<string, number[]> = { all: [32, 64], rule: [32], score: [64] }
/**
 * An unknown word finds no columns, and the optional call then yields undefined, so the answer is
 * an empty list rather than an error.
 */
const newsOf = (word = 'all') =>
  sampleNews.filter(({ column }) => newsColumns[word]?.includes(Number(column)))

const home = (): RaceHomeAnswer => ({
  menu: [
    menuItem('赛事规程', 'race', 110),
    menuItem('赛事直播', 'live', 50),
    menuItem('赛线查询', 'map', 38),
    menuItem('足环查询', 'search', 74),
  ].map((item) => ({ ...item, width: 88 })),
  live: platformTiles,
  middle: racePlans.slice(4, 8).map(({ key, name, organiserName, index }) => ({
    image: picture('banner', 33 + index, name, organiserName),
    width: 480,
    height: 160,
    type: 2,
    unique_key: key,
  })),
  race: usualOrder.slice(0, 3).map(listedRace),
  hotmodule: [
    { url: 'rule', title: '规程', show: '1' },
    { url: 'score', title: '成绩', show: '1' },
  ],
})

export default {
  routes: {
    'POST race-{kind:all|association|gp|club|multi}-{page}.html': (request) =>
      listAnswer(usualOrder.filter(kinds[request.keys.kind!]!), request),
    'POST race-my-{page}.html': (request) => listAnswer(racesOfUser(request.user), request),
    'GET race-follow.html': ({ user }): RaceListAnswer => ({
      race: racesOfUser(user).slice(0, 6).map(listedRace),
    }),
    'GET race-detail-{key}.html': (request) => detailOf(found(planOf(request.keys.key)), request),
    'POST follow-race-{key}-{action:follow|cancel}.html': ({ keys, user }) => {
      // Taking the key from the found plan keeps unknown keys out of the set. Following twice
      // leaves the first position; cancelling and following again moves the race to the front of
      // the user's list.
      const { key } = found(planOf(keys.key))
      if (keys.action === 'follow') raceFollowsOf(user).add(key)
      else raceFollowsOf(user).delete(key)
    },

    'POST race-home.html': () => ({ ...home(), news: pageOf(newsOf(), 1, PAGE) }),
    'POST race-{word:rule|score}.html': ({ keys }) => ({ news: pageOf(newsOf(keys.word), 1, PAGE) }),
    'POST race-next-{word}-{page}.html': ({ keys }) => ({ news: pageOf(newsOf(keys.word), keys.page, PAGE) }),
    'POST race-prev-{word}-{time}.html': ({ keys }) => ({
      news: newsOf(keys.word).filter(({ add_time }) => Number(add_time) > Number(keys.time)),
    }),
  },
} satisfies Feature
