/** The articles, albums and videos of the five series. */
import { cups, rankedSeries } from '../../src/cups/series'
import type { NewsItem } from '../../src/news/vexa_common_news_item'
import type { Feature, SampleRequest } from '../feature'
import { cycle, times } from '../kit'
import { articlePage } from '../news/article_pages'
import { portalRoutes, publish } from '../news/portals/portal_feeds'
import { searchNews } from '../news/search/news_search'
import { articleOf } from '../news/web_news'
import { daysFromNow, lofts, picture } from '../world'

/**
 * The position of a key in this merged object goes into article keys and picture seeds, so a
 * series inserted before others shifts theirs.
 */
const allSeries = { ...cups, ...rankedSeries }
type Series = keyof typeof allSeries
type Draft = [column: number, title: string, ...text: string[]]

/**
 * By the ranked text, place 5 among 1,000 birds over 400 km gives 5 × 1000 / (1000 × 400) =
 * 0.0125, and less is better.
 */
const explanation = (isCup: boolean) =>
  isCup
    ? [
        '参赛者在一个赛站的积分，等于该站的基本分、归巢分与其全部获奖鸽的名次分之和。基本分和归巢分每站只计一次。',
        '每个年度取积分最高的三个赛站计入年度积分，各年度积分相加即为联赛总积分。',
        '名次分由参赛羽数和名次决定：羽数越多、名次越靠前，名次分越高。',
      ]
    : [
        '单关积分=单关名次×1000/(单关参赛羽数×实际空距)，结果截取小数点后4位。',
        '最后三关的单关积分之和为总积分。总积分越低，名次越靠前。',
      ]

function newsOf(series: Series): NewsItem[] {
  const order = Object.keys(allSeries).indexOf(series)
  const { title } = allSeries[series]
  // Undefined for a ranked series, which then gets the other explanation, a numeric key for it and
  // no media.
  const cup = series in cups ? cups[series as keyof typeof cups] : undefined
  const drafts: Draft[] = [
    [cup ? 1 : 32, `${title}积分说明`, ...explanation(Boolean(cup))],
    ...lofts.flatMap(({ name, introduction }, index): Draft[] => [
      [
        64,
        `${title}${name}决赛成绩公布`,
        `${name}的决赛已经结束，获奖鸽均已通过验鸽。`,
        '成绩公示三天，之后计入积分榜。',
      ],
      index % 2
        ? [2, `走进${title}赛站：${name}`, introduction, '赛季期间每周六为开放日，鸽友可预约探视。']
        : [32, `${title}${name}竞赛规程`, introduction, '参赛鸽须为当年幼鸽，佩戴统一足环；名次以分速排定。'],
    ]),
    [
      1,
      `${title}申诉与仲裁规则`,
      '对成绩有异议的，应在公布后48小时内书面提出，仲裁委员会在五个工作日内答复。',
    ],
  ]
  // The first draft of a cup takes its key from the detail link in the cup's own explanation, so
  // that link opens this article. Other keys leave 100 numbers per series: order 2, index 5 gives
  // 81205. The first draft is dated 60 days back and the others 1.7 days per index, so index 10
  // lies 17 days back.
  const articles = publish(
    drafts.map(([column, title, ...text], index) => ({
      key: (!index && cup?.explanation.match(/detail-(\w+)/)?.[1]) || `${81000 + order * 100 + index}`,
      title,
      column,
      text,
      source: '赛事组委会',
      time: daysFromNow(index ? -index * 1.7 : -60),
      browse: 1800 + index * 233,
      picture: picture('news', 100 + order * 30 + index),
    })),
  )
  // The item is spread last, so its fields win over these defaults. The length of the kind shifts
  // the time a little: at index 0, a race lies 5.33 days back and a video 5.67.
  const shown = (index: number, kind: string, item: NewsItem): NewsItem => ({
    style: 4,
    source: '赛事组委会',
    image: [picture(kind, order * 9 + index * 3)],
    add_time: daysFromNow(-4 - index * 9 - kind.length / 3),
    ...item,
  })
  const media = [
    ...['集鸽现场', '开笼瞬间', '颁奖典礼'].map((scene, index) =>
      shown(index, 'race', {
        type: 18,
        unique_key: `${series}${index}`,
        title: `${title}${scene}`,
        number: 6,
      }),
    ),
    ...times(3, (index) =>
      shown(index, 'video', {
        type: 20,
        unique_key: `${series}v${index}`,
        title: `${title}第${index + 1}站归巢回放`,
        column: 16,
        video: 1,
        live_status: 5,
        manual_cover: 1,
      }),
    ),
  ]
  return [...articles, ...(cup ? media : [])].sort(
    (one, other) => Number(other.add_time) - Number(one.add_time),
  )
}

/**
 * Built once when the module loads. The routes below and the pigeon-king hall read these same
 * arrays, so they must not be changed in place.
 */
export const seriesNews = Object.fromEntries(
  Object.keys(allSeries).map((series) => [series, newsOf(series as Series)]),
) as Record<Series, NewsItem[]>

/** A series' feeds and their search; `sections` adds to its home. */
export function feedRoutes(series: Series, sections: (request: SampleRequest) => object) {
  const news = seriesNews[series]
  const order = Object.keys(allSeries).indexOf(series)
  const carousel = times(3, (index) => ({
    ...news[index],
    image: picture(
      series in cups ? 'banner' : 'carousel',
      91 + order * 4 + index,
      allSeries[series].title,
      cycle(['最新成绩公布', '名棚云集 同场竞翔', '积分榜持续更新'], index),
    ),
  }))
  // The list runs from new to old, so the last item has the earliest time. It is copied, which
  // keeps the `top` mark out of the shared news.
  const top = [{ ...news.at(-1), top: 1 }]
  return {
    ...portalRoutes(series, news, (request) => ({ carousel, top, ...sections(request) })),
    // Only the series is filled in here; `{page}` has no dollar sign and stays a placeholder of
    // the route.
    [`POST ${series}-search-{page}.html`]: (request: SampleRequest) => searchNews(news, request),
  }
}

export default {
  web: {
    '{cup:chinacup|worldcup}/news-detail-{key}.html': ({ keys }) =>
      articlePage(articleOf(keys.key!, 'news-detail-')),
  },
} satisfies Feature
