/** What associations, lofts and clubs publish: their managers' requests, and the feeds of their portals. */
import type { Unit, UnitKind } from '../../src/associations/units/unit'
import type { NewsItem } from '../../src/news/vexa_common_news_item'
import { Failure, kept, type Feature, type Routes, type SampleRequest } from '../feature'
import { cycle, DAY, found, pageOf, seeded, times } from '../kit'
import { liveNews } from '../live/lives'
import { articlePage } from '../news/article_pages'
import { detail, picturesIn, type Article } from '../news/web_news'
import { escapeText } from '../pictures/kit'
import type { Sample } from '../sample'
import { picture, releasePlaces } from '../world'
import { EMPTY_ASSOCIATION, managedBy } from './units'

const PAGE = 20

/**
 * `tab`, `text` and `readers` stand beside `item` because the feeds send only `item`. What a
 * portal needs in its lists belongs inside it, the rest out here.
 */
export interface UnitArticle {
  /** The tab that shows it: notice, rule, score, policy or album. */
  tab: string
  item: NewsItem & { image?: string[] }
  /** Markup; albums have none. */
  text?: string
  /**
   * Made articles start from 20 to 900, a published one from 0. Only the web page of an article
   * raises it.
   */
  readers: number
}

/**
 * Both the made articles and the managers' form go through this table. A column added here can at
 * once be published in; policies and albums have no entry, so the form can't make them.
 */
const tabOfColumn: Record<number, string> = { 1: 'notice', 32: 'rule', 64: 'score' }

/**
 * Each column must be a key of `tabOfColumn`, since `firstArticles` looks it up with a `!`.
 * Notices come twice in a round of four, so 24 articles are 12 notices, 6 rules and 6 scores.
 */
const subjects: [column: number, title: (place: string) => string, text: string][] = [
  [1, (place) => `关于${place}站集鸽时间的通知`, '集鸽于放飞前一日14时至19时进行，请携带参赛卡，逾时不候。'],
  [32, (place) => `${place}站竞赛规程`, '参赛鸽须佩戴统一足环和电子环，按分速排定名次，录取前百分之十。'],
  [64, (place) => `${place}站成绩公示`, '成绩已经裁判组核对，公示三天。如有异议，请在公示期内书面提出。'],
  [
    1,
    (place) => `${place}训放安排及天气提示`,
    '放飞车清晨五时出发。如遇大雾或降水，开笼时间顺延，另行通知。',
  ],
]
const policies = ['会员管理办法', '足环发放与管理规定', '文明养鸽公约', '赛事申诉处理办法', '鸽舍防疫规范']
const albums = ['集鸽现场', '开笼瞬间', '年度颁奖会', '会员品鸽会']

const shelvesOf = kept(() => ({ byUnit: new Map<string, UnitArticle[]>(), made: 0 }))
/**
 * One counter serves all units of a sample, so a key names a single article, but which one depends
 * on the order in which the units were first asked for. The `dw` is what the detail routes match.
 */
const newKey = (sample: Sample) => `dw${++shelvesOf(sample).made}`

function firstArticles(sample: Sample, { number, name }: Unit): UnitArticle[] {
  // Seeded by the unit's number, so a unit gets the same texts, pictures and reader counts in
  // every sample. Each draw moves the sequence on: adding or reordering draws changes all that
  // come after.
  const random = seeded(number)
  const places = random.shuffled(Object.keys(releasePlaces))
  // `own` is spread last, so it replaces the defaults: policies lose their picture and albums get
  // another type and style. The time lies `days` and a random part of a day before the sample's
  // clock.
  const made = (
    tab: string,
    title: string,
    days: number,
    own: UnitArticle['item'],
    text?: string,
  ): UnitArticle => ({
    tab,
    readers: random.whole(20, 900),
    text: text && `<p>${text}</p>`,
    item: {
      type: 1,
      unique_key: newKey(sample),
      title: name + title,
      source: name,
      area: name,
      style: 1,
      image: [picture('news', random.whole(0, 60))],
      add_time: Math.round(sample.clock.now() - (days + random.next()) * DAY),
      ...own,
    },
  })
  return [
    ...times(24, (index) => {
      const [column, title, text] = cycle(subjects, index)
      // `index >> 2` keeps a place for four articles, one round of `subjects`. Index 9 takes the
      // second subject (9 % 4 = 1) and the third place, and is some 18 days old.
      return made(tabOfColumn[column]!, title(cycle(places, index >> 2)), index * 2, { column }, text)
    }),
    ...policies.map((title, index) =>
      made(
        'policy',
        title,
        60 + index * 30,
        { column: 2, style: 0, image: [] },
        '经理事会审议通过，自公布之日起施行。',
      ),
    ),
    ...albums.map((title, index) =>
      made('album', title, 5 + index * 11, {
        type: 18,
        style: 4,
        number: 6,
        image: [picture('race', random.whole(0, 60))],
      }),
    ),
  ]
}

/**
 * Makes a unit's articles on the first call and then returns the same array, not a copy.
 * Publishing and deleting change it in place, which is how they reach the feeds; whoever only
 * reads must not sort or cut it.
 */
export function articlesOf(sample: Sample, unit: Unit): UnitArticle[] {
  const { byUnit } = shelvesOf(sample)
  if (!byUnit.has(unit.number))
    byUnit.set(unit.number, unit.number === EMPTY_ASSOCIATION ? [] : firstArticles(sample, unit))
  return byUnit.get(unit.number)!
}

/**
 * `toSorted` leaves the given list alone. Articles of the same second keep their order.
 */
const newestFirst = (news: NewsItem[]) =>
  news.toSorted((one, other) => Number(other.add_time) - Number(one.add_time))

/** What these units show in a tab, or in "all", the newest first. */
export const unitNews = (sample: Sample, units: Unit[], tab = 'all') =>
  newestFirst(
    tab === 'video'
      ? liveNews(sample, ({ company, status }) => status !== 3 && units.some(({ name }) => name === company))
      : units
          .flatMap((unit) => articlesOf(sample, unit))
          .filter((article) => tab === 'all' || article.tab === tab)
          .map(({ item }) => item),
  )

/** The feeds of a kind's portals and centre. `around` adds the head to a first page; "home" lists every tab. */
export function unitFeedRoutes(
  kind: UnitKind,
  unitsOf: (request: SampleRequest) => Unit[],
  around: (request: SampleRequest) => object,
): Routes {
  // The portals' "home" is the "all" of `unitNews`. A tab that no article has gives an empty feed.
  const feed = (request: SampleRequest) =>
    unitNews(request.sample, unitsOf(request), request.keys.tab === 'home' ? 'all' : request.keys.tab)
  return {
    [`POST ${kind}-{tab:home|notice|rule|score|policy|album|video}.html`]: (request: SampleRequest) => ({
      ...around(request),
      news: pageOf(feed(request), 1, PAGE),
    }),
    // Must cut by the same `PAGE` as the first page above: page 2 then goes on with the 21st item,
    // with no gap or repeat.
    [`POST ${kind}-next-{tab}-{page}.html`]: (request: SampleRequest) => ({
      news: pageOf(feed(request), request.keys.page, PAGE),
    }),
    // Everything newer than the given time, without pages. The comparison is strict, so the item
    // that the time was taken from doesn't come again.
    [`POST ${kind}-prev-{tab}-{time}.html`]: (request: SampleRequest) => ({
      news: feed(request).filter(({ add_time }) => Number(add_time) > Number(request.keys.time)),
    }),
  }
}

/**
 * The unit comes from the account and never from the request, so managers reach only their own. Of
 * the three kinds in the paths only `ass` differs from its `UnitKind`.
 */
const ownUnit = ({ user, keys }: SampleRequest) =>
  managedBy(user, keys.kind === 'ass' ? 'association' : (keys.kind as UnitKind))

/**
 * Looks only through units whose articles have been made. A key that a feed has handed out is
 * among them until its article is deleted.
 */
const articleOf = (sample: Sample, key?: string) =>
  found([...shelvesOf(sample).byUnit.values()].flat().find(({ item }) => item.unique_key === key))

function readable({ item, text = '', readers }: UnitArticle): Article {
  return {
    site: 'news-detail-',
    key: item.unique_key!,
    title: item.title!,
    column: item.column!,
    source: item.source!,
    time: Number(item.add_time),
    browse: readers,
    picture: item.image?.[0],
    text: [text],
  }
}

export default {
  routes: {
    'GET {kind:ass|gp|club}-manager-news-{page}.html': (request) => {
      // Albums have no text and so stay out of the manager's list.
      const written = articlesOf(request.sample, ownUnit(request)).filter(({ text }) => text)
      return pageOf(newestFirst(written.map(({ item }) => item)), request.keys.page)
    },
    'POST {kind:ass|gp|club}-manager-news-del-{key}.html': (request) => {
      const articles = articlesOf(request.sample, ownUnit(request))
      // Searched among the manager's own articles, so another unit's key is not found. `found` has
      // to come before the `splice`: for a missing article `indexOf` gives -1, which would remove
      // the last one.
      const article = found(articles.find(({ item }) => item.unique_key === request.keys.key))
      articles.splice(articles.indexOf(article), 1)
    },
    'POST {kind:ass|gp|club}-manager-image.html': (request) =>
      ownUnit(request) && { icon: { url: `/static${request.form.myfile}` } },
    'POST {kind:ass|gp|club}-manager-article.html': (request) => {
      const unit = ownUnit(request)
      const { sample, form } = request
      const { title, content } = form as Record<string, string | undefined>
      // The checks run in the order of the form, and the first that fails decides the code. A
      // title of exactly 50 passes.
      if (!title) throw new Failure(201)
      if (title.length > 50) throw new Failure(202)
      if (!content) throw new Failure(203)
      const column = Number(form.column)
      const image = picturesIn(content)
      // The tab is looked up before anything is stored, so an unknown or missing column (`NaN`)
      // fails with 205 and adds nothing. `style` is 0 without pictures and 1 with any number of
      // them.
      articlesOf(sample, unit).unshift({
        tab: found(tabOfColumn[column], 205),
        text: content,
        readers: 0,
        item: {
          type: 1,
          unique_key: newKey(sample),
          title,
          column,
          source: unit.name,
          area: unit.name,
          style: Math.min(image.length, 1),
          image,
          add_time: sample.clock.now(),
        },
      })
    },
    'GET news-detail-{key:dw\\d+}.html': ({ sample, keys }) => detail(readable(articleOf(sample, keys.key))),
  },
  web: {
    'news-detail-{key:dw\\d+}.html': ({ sample, keys }) => {
      const article = articleOf(sample, keys.key)
      // Counted before `readable` copies the number, so the page includes this visit: a new
      // article's first reader sees 1.
      article.readers++
      return articlePage({ ...readable(article), title: escapeText(article.item.title!) })
    },
  },
} satisfies Feature
