/** What a search finds in the records that the other features keep. */
import type { Unit, UnitKind } from '../../src/associations/units/unit'
import type { NewsItem } from '../../src/news/vexa_common_news_item'
import type { SearchResultItem } from '../../src/search/hits/vexa_search_result'
import { woxGetStateID } from '../../src/widgets/places/region_tables'
import { unitNews } from '../associations/unit_news'
import { allLots } from '../auction/house'
import { listedLot, topicInfo } from '../auction/records'
import { findSessions } from '../auction/session_lists'
import type { AuctionSession } from '../auction/sessions'
import { hallPeople, hallPigeons } from '../cups/hall'
import { YEARS } from '../cups/ranked_results'
import type { SampleRequest } from '../feature'
import { matches } from '../kit'
import { liveNews } from '../live/lives'
import { listedUnit, registerOf } from '../lofts/register'
import { articlesOf, showPigeons } from '../mall/catalogue'
import { certifiedNews, certifiedReports, certifiedSessions } from '../mall/certified'
import { listedArticle, listedSeller, listedShowPigeon } from '../mall/records'
import { newsOf } from '../news/news'
import { championshipNews } from '../news/portals/championship'
import { racePlans } from '../races/plans'
import { listedRace } from '../races/races'
import { associations, daysFromNow, sellers, type Seller } from '../world'

/** `keys.scope` is where it looks; the form has `keyword` or `state`, and the scope's `key`, `number` or `year`. */
type Finder = (request: SampleRequest) => SearchResultItem[]

/**
 * The number is written after the spread, so it replaces a `type` that the record already had: a
 * news item from the red list leaves here as 159, whatever it was before.
 */
const typed = <Hit extends object>(type: number, records: Hit[]) =>
  records.map((record) => ({ ...record, type }))
const titled = ({ form }: SampleRequest, news: NewsItem[]) =>
  news.filter(({ title }) => matches(form.keyword, title))
/**
 * Without a `key` in the form each seller passes; with one, just the seller who has that key.
 */
const isSoldBy = ({ form }: SampleRequest, seller: Seller) => !form.key || form.key === seller.key
/** In a shop's own search, its name finds nothing. */
const isWare = (request: SampleRequest, { name, seller }: { name: string; seller: Seller }, owner?: string) =>
  isSoldBy(request, seller) && matches(request.form.keyword, name, owner, request.form.key ? '' : seller.name)
/**
 * `Number` turns a missing state into NaN and '' or '0' into 0, and all three let any province
 * through. Any other state is compared strictly with the ID of the province, so it has to stay the
 * string that the form sent.
 */
const isWanted = ({ form }: SampleRequest, { name, province }: { name: string; province: string }) =>
  matches(form.keyword, name) && (!Number(form.state) || woxGetStateID(province) === form.state)

/**
 * The order matters: a race's `category` less one is the index here, so category 1 is an
 * association, 2 a gp and 3 a club.
 */
const organiserKinds: UnitKind[] = ['association', 'gp', 'club']

const units = (): Unit[] => [
  ...associations.map(({ number, name }): Unit => ({ kind: 'association', number, name })),
  ...registerOf.gp,
  ...registerOf.club,
]

/**
 * Scope and number narrow independently, and an absent one narrows nothing. An undefined kind,
 * from a race category outside 1 to 3, passes only where the path has no scope.
 */
const isInScope = ({ keys, form }: SampleRequest, kind: UnitKind | undefined, number: string) =>
  (!keys.scope || keys.scope === kind) && (!form.number || form.number === number)

const outsideLinks = ({ origins }: SampleRequest): NewsItem[] => [
  {
    type: 13,
    url: `${origins.outside}/weather.html`,
    title: '本周赛线天气预报',
    source: '气象服务',
    add_time: daysFromNow(-1),
  },
]

/**
 * Takes one of three ways: the championship's own news, the news of the units in scope, or
 * everything together. The keyword is matched against titles in each of them.
 */
function news(request: SampleRequest) {
  const { sample, keys } = request
  // The portal's own list calls its news information; its search, notices.
  if (keys.scope === 'worldchampionship')
    return titled(request, championshipNews).map((item) =>
      item.column === 2 ? { ...item, column: 3 } : item,
    )
  // Units are narrowed before their news is gathered, so a `number` in the form leaves the news of
  // that one loft or club, even in a search without a scope.
  const ofUnits = unitNews(
    sample,
    units().filter(({ kind, number }) => isInScope(request, kind, number)),
  )
  if (keys.scope) return titled(request, ofUnits)
  // This compares the whole column, not a bit of it: an item with column 1 is dropped, one with
  // column 3 stays.
  const own = newsOf(sample).filter(({ type, column }) => column !== 1 && type !== 2 && type !== 96)
  return titled(request, [
    ...own,
    ...outsideLinks(request),
    ...championshipNews,
    ...liveNews(sample),
    ...ofUnits,
  ])
}

/**
 * Columns are sums of bits, so one item can stand in several lists: 33 is 32 + 1 and is found by
 * both `rule` and `notice`. This is also why `news` turns the championship's 2 into 3: 2 & 1 is 0,
 * but 3 & 1 is 1. An item without a column is in none of these lists.
 */
const column = (bit: number) => (request: SampleRequest) =>
  news(request).filter(({ column = 0 }) => column & bit)

/**
 * The keyword is left to `findSessions`; what remains is cut down by the given test and by the
 * shop in the form.
 */
const sessions =
  (isListed: (session: AuctionSession) => boolean): Finder =>
  (request) =>
    findSessions(request.sample, { keyword: request.form.keyword })
      .filter((session) => isListed(session) && isSoldBy(request, session.seller))
      .map((session) => ({ ...topicInfo(request, session), type: 53 }))

/**
 * A missing, empty or unreadable year, and '0' too, falls back to the first of `YEARS`.
 */
const yearOf = ({ form }: SampleRequest) => Number(form.year) || YEARS[0]

/**
 * The names are the kinds that a path or a form's `category` asks for. Since these come from
 * outside, a lookup may give undefined, and the caller has to deal with it.
 */
export const finders: Record<string, Finder | undefined> = {
  red: (request) => typed(159, titled(request, newsOf(request.sample, 'red'))),
  news,
  notice: column(1),
  rule: column(32),
  score: column(64),
  race: (request) =>
    racePlans
      .filter(({ category, organiser }) => isInScope(request, organiserKinds[category - 1], organiser))
      .filter(({ name, organiserName }) => matches(request.form.keyword, name, organiserName))
      .map((race) => ({ ...listedRace(race), type: 2 })),
  association: (request) =>
    associations
      .filter((one) => isWanted(request, one))
      .map(({ number, name }) => ({ type: 9, number, name })),
  gp: (request) => registerOf.gp.filter((unit) => isWanted(request, unit)).map(listedUnit),
  club: (request) => registerOf.club.filter((unit) => isWanted(request, unit)).map(listedUnit),

  product: (request) =>
    articlesOf(request.sample)
      .filter((article) => isWare(request, article))
      .map((article) => ({ ...listedArticle(request.sample, article), type: 15 })),
  // The owner of the lot's bird is searched as well; a lot without a bird passes undefined in that
  // place.
  auction: (request) =>
    allLots(request.sample)
      .filter((lot) => isWare(request, lot, lot.bird?.owner))
      .map((lot) => ({ ...listedLot(request.sample, lot), type: 16 })),
  subject: sessions(() => true),
  fameSubject: sessions(({ wares }) => wares === 'winners' || wares === 'pigeons'),
  seller: (request) => typed(54, sellers.filter((seller) => isWanted(request, seller)).map(listedSeller)),
  exhibition: (request) =>
    showPigeons
      .filter((pigeon) => isWare(request, pigeon))
      .map((pigeon) => ({ ...listedShowPigeon(pigeon), type: 80 })),

  // Both types of the hall are joined for one year before the keyword is applied, so hits of type
  // 1 come ahead of those of type 2.
  pigeon: (request) =>
    typed(
      89,
      [1, 2].flatMap((type) => hallPigeons(yearOf(request), type)),
    ).filter(({ foot_ring, people_name, company }) =>
      matches(request.form.keyword, foot_ring, people_name, company),
    ),
  people: (request) =>
    typed(90, hallPeople(yearOf(request), 1)).filter(({ name }) => matches(request.form.keyword, name)),

  goldSubject: sessions((session) => certifiedSessions.includes(session)),
  goldNews: (request) => titled(request, certifiedNews()),
  // The report stays whole under `data`, where the finders above spread the record beside its
  // type.
  goldDna: ({ sample, form }) =>
    certifiedReports(sample)
      .filter(({ name, flag, compare_flag }) => matches(form.keyword, name, flag, compare_flag))
      .map((data) => ({ type: 155, data })),
}
