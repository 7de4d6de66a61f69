import type { HttpOptions } from '@/core/http_handlers'
import type { RequestOptions } from '@/core/server'
import {
  REQ_TYPE_HOME,
  REQ_TYPE_NEXT,
  REQ_TYPE_PREV,
  usePagedList,
  type ReqType,
} from '@/widgets/lists/paged_list'
import { membersOf, type Collection, type NewsItem } from './vexa_common_news_item'

/** An answer of a decorated feed; the decorated items lie under a key that the feed names. */
export interface NewsFeedAnswer {
  news?: Collection<NewsItem | null> | null
  /** For the page around the feed. */
  info?: unknown
  [key: string]: unknown
}

const nameOf = ({ type, unique_key, url, title }: NewsItem) => `${type} ${unique_key || url || title}`

/**
 * Puts the association's decorated items among the news: a fixed one is the so many-th cell of the whole list, a
 * floating one the so many-th of the news proper. Each shows once the list reaches its place.
 */
export class DecoratedNews {
  /** Of the newest item. */
  time = 0
  pages = 1
  /** The server had nothing more for a page. */
  ended = false
  private cells: NewsItem[] = []
  private news: NewsItem[] = []
  private fixed = new Map<number, NewsItem>()
  private floating = new Map<number, NewsItem>()

  constructor(private decorationKey?: string) {}

  /** Fixed items alone are no news. */
  get isEmpty() {
    return !this.news.length
  }

  /** The cells that an answer adds at the end; all cells when newer items have come in front. */
  take(answer: NewsFeedAnswer, kind: ReqType): NewsItem[] {
    const decoration = this.decorationKey ? (answer[this.decorationKey] as NewsFeedAnswer['news']) : undefined
    for (const item of membersOf(decoration))
      if (item) (Number(item.fixed) === 1 ? this.fixed : this.floating).set(Number(item.position), item)

    // News that came in since the first page push items that the list has onto the server's next one.
    const known = new Set(this.news.map(nameOf))
    const sent = membersOf(answer.news)
      .filter((item) => item !== null)
      // The portals send their decorated items among the news.
      .filter((item) => this.decorationKey !== 'news' || !Number(item.position))
    const added = sent.filter((item) => !known.has(nameOf(item)))
    if (kind !== REQ_TYPE_PREV) this.ended = !membersOf(answer.news).length
    if (kind === REQ_TYPE_NEXT && !this.ended) this.pages++
    if (kind !== REQ_TYPE_HOME && !added.length) return kind === REQ_TYPE_PREV ? [...this.cells] : []

    const shown = this.news.length
    const newer: NewsItem[] = []
    this.float()
    for (const item of added) {
      this.time = Math.max(this.time, Number(item.add_time) || 0)
      if (kind === REQ_TYPE_PREV) newer.push(item)
      else this.news.push(item)
      this.float(newer.length)
    }
    if (kind !== REQ_TYPE_PREV) return this.draw(this.news.slice(shown))
    this.news.unshift(...newer)
    this.cells = []
    return this.draw(this.news)
  }

  private float(newer = 0) {
    for (;;) {
      const place = this.news.length + newer + 1
      const item = this.floating.get(place)
      if (!item) return
      this.floating.delete(place)
      this.news.push(item)
    }
  }

  private draw(news: NewsItem[]): NewsItem[] {
    const start = this.cells.length
    const placeFixed = () => {
      for (let item; (item = this.fixed.get(this.cells.length + 1));) this.cells.push(item)
    }
    placeFixed()
    for (const item of news) {
      placeFixed()
      this.cells.push(item)
    }
    return this.cells.slice(start)
  }
}

export interface NewsFeedOptions {
  /** Paths under the association's server; "{TIME}" is that of the newest item, "{PAGE}" the next page. */
  RequestUrl: string
  PrevRequestUrl: string
  NextRequestUrl: string
  RequestBody?: string
  /** Where the decorated items lie in an answer. */
  DecDataType?: string
  AjaxOptions?: HttpOptions
  /** A pull-down loads the feed anew, in place of asking for newer items. */
  reloads?: boolean
}

/** A decorated feed as a paged list. */
export function useNewsFeed(
  options: NewsFeedOptions & Pick<RequestOptions, 'onFail'>,
  onAnswer?: (answer: NewsFeedAnswer, kind: ReqType) => void,
) {
  let feed = new DecoratedNews(options.DecDataType)

  /** There is nothing newer than nothing: a pull-down in an empty feed is a first load. */
  const kindOf = (kind: ReqType) =>
    kind === REQ_TYPE_PREV && (options.reloads || !feed.time) ? REQ_TYPE_HOME : kind

  function pathOf(kind: ReqType): string {
    if (kind === REQ_TYPE_PREV) return options.PrevRequestUrl.replace('{TIME}', `${feed.time}`)
    if (kind === REQ_TYPE_NEXT) return options.NextRequestUrl.replace('{PAGE}', `${feed.pages + 1}`)
    return options.RequestUrl
  }

  const list = usePagedList<NewsItem, NewsFeedAnswer>({
    method: 'POST',
    path: ({ kind }) => pathOf(kindOf(kind)),
    body: () => options.RequestBody,
    onFail: options.onFail,
    timeout: options.AjaxOptions?.timeout_time,
    onAnswer: (answer, kind) => onAnswer?.(answer, kindOf(kind)),
    items(answer, kind) {
      const asked = kindOf(kind)
      if (asked === REQ_TYPE_HOME) feed = new DecoratedNews(options.DecDataType)
      return feed.take(answer, asked)
    },
    isLast: () => feed.ended,
  })
  return { ...list, hasNews: () => !feed.isEmpty }
}
