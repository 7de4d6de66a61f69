/*
 * Lists the pages of the cups and ranked matches for the shared tour, which opens them as data
 * describes. An entry gives a page, what it is opened with, the texts to tap in turn and, where
 * the taps lead elsewhere, the page that then shows. Rings, names and accounts come from the
 * sample, so they follow it when it changes.
 */
import { birdsOf } from '../../../sample/cups/ranked_results'
import { people } from '../../../sample/world'
import { tour } from '../tour'
import { IPHONE } from './steps'

const portal = 'china_cup_index_main'
const hall = 'vexa_king_dove_main'
/**
 * Shared by three entries, two of which add taps. It needs at least one league bird in the sample
 * for 2026, whose owner is the person shown.
 */
const person = {
  page: 'vexa_king_people_main',
  extras: { Key: birdsOf('league', 2026)[0]!.owner.account },
} as const
/**
 * The same tap leads to a page of its own by default, but with the user agent of an iPhone the
 * entry names no other page.
 */
const live = '珠江杯三关鸽王赛决赛'

// Where a page occurs twice with different extras or another user agent, a name tells the entries
// apart.
tour([
  { page: portal },
  { page: portal, taps: [live], shows: 'china_cup_match_live_select' },
  { page: portal, name: 'the chooser of iOS', userAgent: IPHONE, taps: [live] },
  { page: portal, taps: ['完整积分榜'], shows: 'china_cup_scoreboard' },
  { page: portal, taps: ['相册'] },
  { page: 'vexa_world_cup_main' },
  { page: 'china_cup_scoreboard', extras: { Cate: 'worldcup' }, taps: ['2025年'] },
  { page: 'china_cup_score_detail', extras: { IntegralId: 1, Name: people[0]!.name } },
  { page: 'vexa_world_cup_score_detail', extras: { IntegralId: 30 }, taps: ['获奖鸽信息'] },
  { page: 'china_cup_day' },

  { page: 'loft_ranked_match_index_main', extras: { Cate: 'league' } },
  { page: 'loft_ranked_match_index_header', blank: true },
  { page: 'loft_ranked_match_news_main', extras: { Cate: 'springleague', Type: 'score' } },
  { page: 'loft_ranked_match_news_main', name: 'lofts', extras: { Cate: 'league', Type: 'loft' } },
  { page: 'loft_ranked_match_loft_list_main', extras: { LoftType: 'springleague' } },
  { page: 'loft_ranked_match_scoreboard_main' },
  { page: 'loft_ranked_match_scoreboard_main', taps: ['选择年份'] },
  {
    page: 'loft_ranked_match_scoreboard_detail',
    extras: { Cate: 'league', Year: 2025, Footring: birdsOf('league', 2025)[0]!.ring },
  },
  { page: 'loft_ranked_match_simulation_main' },

  { page: 'intercontinental/intercontinental_cup_main', extras: { Cate: 'intercontinentalcup' } },
  { page: 'intercontinental/intercontinental_match_news_main', extras: { Type: 'rule' } },
  { page: 'intercontinental/intercontinental_loft_main' },
  {
    page: 'intercontinental/intercontinental_scoreboard_main',
    taps: [birdsOf('intercontinentalcup', 2026)[4]!.ring],
    shows: 'intercontinental/intercontinental_scoreboard_detail',
  },

  { page: hall },
  { page: hall, taps: ['名人堂'] },
  { page: hall, taps: ['第4名'], shows: 'vexa_king_dove_detail_main' },
  person,
  { ...person, taps: ['个人资料'] },
  { ...person, taps: ['主要成绩'] },
])
