/*
 * Hands tour a table of race pages: the list, the details of various races, live matches, a user's
 * page, content and standings search. Most rows open one details page and differ in the race and
 * in what is tapped. Two rows run a step first that loads a race.
 */
import { racePlans } from '../../../sample/races/plans'
import { people } from '../../../sample/world'
import type { TestPhone } from '../phone'
import { enter, tour } from '../tour'

const as = people[0]!.account
/**
 * Returns the extras for opening a race, not the race itself, so the result goes straight into a
 * row.
 */
const raceNamed = (name: string) => ({ unique_key: racePlans.find((race) => race.name.includes(name))!.key })
const page = 'match_detail/match_details_main'
const loft = raceNamed('燕赵长风秋季大奖赛')
/**
 * The base for four rows, with one person viewing another's page; the const assertion keeps the
 * page name a literal type.
 */
const owner = { page: 'pigeon_user_details', as, extras: { AccountId: people[3]!.account } } as const

/**
 * Waits until the introduction has appeared, because the two rows using this step pass no race of
 * their own.
 */
async function openRace(phone: TestPhone) {
  await phone.open(page, loft)
  await phone.screen('match_detail/match_introduce_main').getByText('比赛章程').waitFor()
}

tour([
  { page: 'vexa_match_list_main' },
  { page: 'vexa_match_list_main', as, taps: ['我的'] },
  { page, extras: loft },
  { page, extras: raceNamed('云栖杯'), name: 'entered', as },
  { page, extras: loft, taps: ['综合评分：'] },
  { page, extras: loft, taps: ['单羽期望回报率：'] },
  { page, extras: loft, taps: ['奖金分配方式'] },
  { page, extras: loft, taps: ['综合成绩计算方式'] },
  { page, extras: loft, taps: ['比赛章程'] },
  { page, extras: raceNamed('珠江杯'), taps: ['补充说明2'] },
  { page, extras: raceNamed('珠江杯'), taps: ['赛事直播'] },
  { page, extras: loft, taps: ['报名信息'] },
  { page, extras: raceNamed('沪苏浙'), taps: ['集鸽信息'] },
  { page, extras: raceNamed('珠江杯'), taps: ['比赛结果'] },
  { page, extras: raceNamed('全省会员'), name: 'no stages', taps: ['比赛结果'] },
  { page, extras: raceNamed('京津冀'), as, taps: ['我的成绩'] },

  { page: 'vexa_live_matches_main' },
  { page: 'vexa_live_matches_main', taps: ['天翔鸽钟'] },

  owner,
  { ...owner, taps: ['比赛信息'] },
  { ...owner, taps: ['荣誉统计'] },
  { ...owner, taps: ['信鸽信息'] },

  { page: 'vexa_match_content_main' },
  { page: 'vexa_match_content_main', as, taps: ['请输入要查找的内容'] },
  { page: 'match_standings_search_main', taps: [enter('林')] },
  { page: 'match_detail/match_rule_detail', before: openRace },
  { page: 'match_detail/match_introduce_base_info', before: openRace },
])
