/** What associations, lofts and clubs publish: their managers' requests, and the feeds of their portals. */
import type { Unit, UnitKind } from '../../src/associations/units/unit'
import type { NewsItem } from '../../src/news/vexa_common_news_item'
import { Failure, kept, type Feature, type Routes, type SampleRequest } from '../feature'
import { cycle, DAY, found, pageOf, seeded, times } from '../kit'
import { livesOf } from '../live/lives'
import { articlePage } from '../news/article_pages'
import { detail, type Article } from '../news/web_news'
import { escapeText } from '../pictures/kit'
import type { Sample } from '../sample'
import { picture, releasePlaces } from '../world'
import { managedBy } from './units'

const PAGE = 20
/** The association that has nothing yet: no news, no members, no applications. */
export const EMPTY_ASSOCIATION = '050000'

export interface UnitArticle {
  /** The tab that shows it: notice, rule, score, policy, album or video. */
  tab: string
  item: NewsItem
  /** Markup; albums and videos have none. */
  text?: string
}

const tabOfColumn: Record<number, string> = { 1: 'notice', 32: 'rule', 64: 'score' }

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
const newKey = (sample: Sample) => `dw${++shelvesOf(sample).made}`

function firstArticles(sample: Sample, { number, name }: Unit): UnitArticle[] {
  const random = seeded(number)
  const places = random.shuffled(Object.keys(releasePlaces))
  const made = (tab: string, title: string, days: number, own: NewsItem, text?: string): UnitArticle => ({
    tab,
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
  const replays = livesOf(sample).filter(({ status, isLocked }) => status === 5 && !isLocked)
  return [
    ...times(24, (index) => {
      const [column, title, text] = cycle(subjects, index)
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
    ...replays.slice(0, 3).map(({ key, cover }, index) =>
      made('video', `${places[index]}站归巢回放`, 8 + index * 13, {
        type: 20,
        unique_key: key,
        column: 16,
        style: 4,
        video: 1,
        live_status: 5,
        manual_cover: 1,
        image: [cover],
      }),
    ),
  ]
}

export function articlesOf(sample: Sample, unit: Unit): UnitArticle[] {
  const { byUnit } = shelvesOf(sample)
  if (!byUnit.has(unit.number))
    byUnit.set(unit.number, unit.number === EMPTY_ASSOCIATION ? [] : firstArticles(sample, unit))
  return byUnit.get(unit.number)!
}

const newestFirst = (articles: UnitArticle[]) =>
  articles.map(({ item }) => item).sort((one, other) => Number(other.add_time) - Number(one.add_time))

/** What these units show in a tab, or in "all", the newest first. */
export const unitNews = (sample: Sample, units: Unit[], tab = 'all') =>
  newestFirst(
    units
      .flatMap((unit) => articlesOf(sample, unit))
      .filter((article) => (tab === 'all' ? article.tab !== 'video' : article.tab === tab)),
  )

/** The feeds of a kind's portals and centre. `around` adds the head to a first page; "home" lists every tab. */
export function unitFeedRoutes(
  kind: UnitKind,
  unitsOf: (request: SampleRequest) => Unit[],
  around: (request: SampleRequest) => object,
): Routes {
  const feed = (request: SampleRequest) =>
    unitNews(request.sample, unitsOf(request), request.keys.tab === 'home' ? 'all' : request.keys.tab)
  return {
    [`POST ${kind}-{tab:home|notice|rule|score|policy|album|video}.html`]: (request: SampleRequest) => ({
      ...around(request),
      news: pageOf(feed(request), 1, PAGE),
    }),
    [`POST ${kind}-next-{tab}-{page}.html`]: (request: SampleRequest) => ({
      news: pageOf(feed(request), request.keys.page, PAGE),
    }),
    [`POST ${kind}-prev-{tab}-{time}.html`]: (request: SampleRequest) => ({
      news: feed(request).filter(({ add_time }) => Number(add_time) > Number(request.keys.time)),
    }),
  }
}

const ownUnit = ({ user, keys }: SampleRequest) =>
  managedBy(user, keys.kind === 'ass' ? 'association' : (keys.kind as UnitKind))

function readable(sample: Sample, key?: string): Article {
  const all = [...shelvesOf(sample).byUnit.values()].flat()
  const { item, text = '' } = found(all.find(({ item }) => item.unique_key === key))
  return {
    site: 'news-detail-',
    key: key!,
    title: item.title!,
    column: item.column!,
    source: item.source!,
    time: Number(item.add_time),
    browse: seeded(key!).whole(20, 900),
    picture: Number(key!.slice(2)),
    text: [text],
  }
}

export default {
  routes: {
    'GET {kind:ass|gp|club}-manager-news-{page}.html': (request) => {
      const written = articlesOf(request.sample, ownUnit(request)).filter(({ text }) => text)
      return pageOf(newestFirst(written), request.keys.page)
    },
    'POST {kind:ass|gp|club}-manager-news-del-{key}.html': (request) => {
      const articles = articlesOf(request.sample, ownUnit(request))
      const article = found(articles.find(({ item }) => item.unique_key === request.keys.key))
      articles.splice(articles.indexOf(article), 1)
    },
    'POST {kind:ass|gp|club}-manager-image.html': (request) =>
      ownUnit(request) && { icon: { url: `/static${request.form.myfile}` } },
    'POST {kind:ass|gp|club}-manager-article.html': (request) => {
      const unit = ownUnit(request)
      const { sample, form } = request
      const { title, content } = form as Record<string, string | undefined>
      if (!title) throw new Failure(201)
      if (title.length > 50) throw new Failure(202)
      if (!content) throw new Failure(203)
      const column = Number(form.column)
      const image = [...content.matchAll(/src="\/static([^"]+)"/g)].map(([, path]) => path!)
      articlesOf(sample, unit).unshift({
        tab: found(tabOfColumn[column], 205),
        text: content,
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
    'GET news-detail-{key:dw\\d+}.html': ({ sample, keys }) => detail(readable(sample, keys.key)),
  },
  web: {
    'news-detail-{key:dw\\d+}.html': ({ sample, keys }) => {
      const article = readable(sample, keys.key)
      return articlePage({ ...article, title: escapeText(article.title) })
    },
  },
} satisfies Feature
