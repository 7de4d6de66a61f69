/*
 * Lists the loft race, table and grading pages for `tour`, each with the extras it opens with and,
 * where needed, the account that is logged in and the taps that follow. The sample world supplies
 * the keys and names, so the entries stay in step with its data. Entries share the constants above
 * the list by spreading them, and a later property replaces an earlier one whole.
 */
import {
  fancierWithLostNames,
  largestRace,
  loftRaces,
  matchedFancier,
} from '../../../sample/loft_races/model'
import { pigeonsIn } from '../../../sample/races/entries'
import { people } from '../../../sample/world'
import { tour } from '../tour'

const as = matchedFancier
const extras = { unique_key: largestRace.key, LoftName: largestRace.name }
/**
 * An entry that sets its own extras after spreading this loses both of these: 'flown today' opens
 * with a key alone and no LoftName.
 */
const race = { page: 'match_detail_loft/loft_match_detail_main', extras } as const
/**
 * A pigeon of the logged-in fancier that flew in this race. If there were none, the destructuring
 * would throw while the module loads, before `tour` is called.
 */
const { ring } = pigeonsIn(largestRace).find(({ owner }) => owner === as.account)!
/**
 * The key here is the organiser's, unlike in `extras`, where the same property holds the key of
 * the race.
 */
const LoftMatchData = {
  level: 4,
  name: largestRace.name,
  company: largestRace.organiserName,
  reason: ['已成功办赛三年以上', '足额缴纳办赛保证金'],
  type: 19,
  unique_key: largestRace.organiser,
}

// A tap is either a text or a function that gets the phone, needed where the target is on a
// particular screen or is one of several matches. `shows` names the page expected after the taps,
// when that is not the one opened. For the full-screen table each body row needs as many cells as
// there are heads, four in this case.
tour([
  { page: 'match_detail_loft/new_loft_match_list_main' },
  { ...race, as },
  { ...race, name: 'flown today', extras: { unique_key: loftRaces[1]!.key } },
  { ...race, taps: ['赛事规程'] },
  { ...race, taps: ['获奖照片'] },
  { ...race, taps: ['成绩单'], as },
  { ...race, taps: ['成绩单', '匹配我的比赛'], as: people[0] },
  {
    ...race,
    taps: [
      '成绩单',
      (phone) => phone.screen('match_detail_loft/loft_match_report_sub').getByText('本场最高排名').click(),
    ],
    as,
    shows: 'match_detail_loft/my_report_statis_main',
  },
  { page: 'match_detail_loft/flight_data_analysis_main', extras: { ...extras, Footring: ring } },
  { page: 'match_detail_loft/loft_history_match_main', extras },
  { page: 'match_statis/collect_data_table_main', extras },
  { page: 'match_statis/clearing_data_table_main', extras },
  {
    page: 'match_statis/clearing_data_table_main',
    extras: { ...extras, Cate: 'race', pass_key: largestRace.stages[0]!.key },
    taps: ['归巢数据'],
  },
  { page: 'match_statis/my_collect_data_statis_main', extras, as },
  { page: 'match_statis/my_homing_data_statis_main', extras, as },
  { page: 'match_statis/matching_search_result_main', extras: { Keyword: '远翔' } },
  {
    page: 'match_statis/matching_confirm_main',
    extras: { ...extras, MatchName: largestRace.name, Year: 2026, Keyword: '建军' },
  },
  { page: 'match_statis/my_join_match_main', as },
  { page: 'match_statis/my_join_match_main', as: fancierWithLostNames, name: 'names that are gone' },
  { page: 'match_statis/relieve_matching_list_main', extras: { SelectYear: 2026 }, as },
  {
    page: 'match_statis/relieve_matching_list_main',
    extras: { SelectYear: 2026 },
    as,
    name: 'names of a race',
    taps: [
      (phone) => phone.screen('match_statis/relieve_matching_list_sub').getByText('解除匹配').first().click(),
    ],
  },

  { page: 'match_detail_loft/loft_match_data_live_sub', extras },
  {
    page: 'match_detail_loft/my_report_full_screen',
    extras: {
      ...extras,
      resultTableHeadData: ['足环号', '羽色', '300公里', '500公里'],
      resultTableBodyData: [[ring, '黑', '12名', '--']],
    },
  },
  { page: 'tabbar_sub_loft_grade' },
  { page: 'loft_match_grade_intro' },
  { page: 'loft_match_grade_main', extras: { LoftMatchData } },
  { page: 'loft_match_grade_main', extras: { LoftMatchData }, taps: ['赛事评级'] },
  { page: 'loft_match_grade_write_comment' },
  { page: 'loft_match_grade_comment_detail' },
])
