/*
 * Lists the states of the search pages that the tour visits. An entry gives the page, its opening
 * parameters, what the phone has stored, and the taps that follow; a name tells it from other
 * entries of the same page.
 */
import { lofts } from '../../../sample/world'
import { enter, tour } from '../tour'
import { hall, mall } from './scopes'

const global = 'vexa_search_global_main'
const classify = 'vexa_search_classify_main'
const v2 = 'classify_search_main_v2'
const king = 'vexa_king_dove_search_main'

// The pairs in the middle become entries of the classified search: news with its keyword turns
// into an entry named news that has this SearchType and Keyword and leaves the keyboard closed.
// The map returns its objects as const, so that page keeps its literal type. The hall's entry sets
// SearchType after the spread, which replaces the hall's record of kinds by one kind.
tour([
  { page: global },
  { page: global, name: 'everywhere', taps: [enter('北京')] },
  { page: global, name: 'in the mall', extras: mall, taps: [enter('鸽')] },
  { page: king, extras: hall },
  { page: king, name: 'a name', extras: hall, taps: [enter('林')] },
  { page: classify, name: 'before a search', extras: { SearchType: 'auction' } },
  { page: classify, name: 'nothing found', extras: { SearchType: 'club', Keyword: '没有' } },
  ...Object.entries({
    news: '决赛',
    association: '省',
    gp: '河',
    product: '粮',
    auction: '2026',
    subject: '鸽',
    seller: '鸽',
    exhibition: '直',
  }).map(
    ([SearchType, Keyword]) =>
      ({ page: classify, name: SearchType, extras: { SearchType, Keyword, OpenKeyboard: false } }) as const,
  ),
  {
    page: classify,
    name: 'races of a loft',
    extras: { CateType: 'gp', unique_key: lofts[0]!.key, SearchType: 'race', Keyword: '赛' },
  },
  { page: classify, name: 'hall pigeons', extras: { ...hall, SearchType: 'pigeon', Keyword: '20' } },
  { page: classify, name: 'lofts of a series', extras: { CateType: 'league-gp', Keyword: '公棚' } },
  {
    page: v2,
    extras: { SearchType: 'goldDna', OpenKeyboard: false },
    optional: true,
    storage: { SearchHistory_goldDna: '["白帆","2025-15"]' },
  },
  { page: v2, extras: { SearchType: 'goldDna' }, taps: ['亲子检测'] },
  { page: v2, extras: { SearchType: 'goldNews' }, taps: ['认证鸽'] },
  { page: v2, extras: { SearchType: 'goldSubject' }, taps: ['名鸽'] },
  { page: v2, extras: { SearchType: 'helperHot' }, taps: ['2026'] },
  { page: 'vexa_gpword_search_main', taps: [enter('赛')] },
  { page: 'vexa_gpwordson_search_main', extras: { SearchType: 'rule', SearchKey: '办法' } },
])
