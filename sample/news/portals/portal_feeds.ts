import type { NewsItem } from '../../../src/news/vexa_common_news_item'
import type { Routes, SampleRequest } from '../../feature'
import { pageOf } from '../../kit'
import { articles, type Article } from '../web_news'

const PAGE = 20
const columns: Record<string, number> = { notice: 2, rule: 32, score: 64, video: 16, other: 1 }

/** Puts a portal's articles on the association's web site, and gives them as lists show them, the newest first. */
export function publish(given: Omit<Article, 'site'>[]): NewsItem[] {
  articles.push(...given.map((article) => ({ ...article, site: 'news-detail-' as const })))
  return given
    .toSorted((one, other) => other.time - one.time)
    .map(({ key, title, column, source, time, picture }) => ({
      type: 1,
      unique_key: key,
      title,
      column,
      source,
      add_time: time,
      style: column === 32 ? 0 : 1,
      image: picture ? [picture] : [],
    }))
}

/** The feeds of a portal: "all" on its home, where `around` adds carousel, menu and the like, and one for each column. */
export function portalRoutes(
  portal: string,
  news: NewsItem[],
  around: (request: SampleRequest) => object,
): Record<string, Routes[keyof Routes]> {
  const feedOf = (kind?: string) =>
    news.filter(
      ({ type, column }) => kind === 'all' || (kind === 'album' ? type === 18 : column === columns[kind!]),
    )
  return {
    [`POST ${portal}-home.html`]: (request) => ({ ...around(request), news: pageOf(news, 1, PAGE) }),
    [`POST ${portal}-{kind:notice|rule|score|album|video|other}.html`]: ({ keys }) => ({
      news: pageOf(feedOf(keys.kind), 1, PAGE),
    }),
    [`POST ${portal}-next-{kind}-{page}.html`]: ({ keys }) => ({
      news: pageOf(feedOf(keys.kind), keys.page, PAGE),
    }),
    [`POST ${portal}-prev-{kind}-{time}.html`]: (request) => ({
      ...(request.keys.kind === 'all' && around(request)),
      news: feedOf(request.keys.kind).filter(({ add_time }) => Number(add_time) > Number(request.keys.time)),
    }),
  }
}
