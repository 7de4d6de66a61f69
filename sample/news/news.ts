/*
 * Serves the news feeds and single articles, and records likes and follows. Lists are built on
 * each request from the published posts and the common news, so a changed name or a new like shows
 * at once. An article is first sought among the columns; if it isn't there, articleOf takes over.
 * Likes and follows are sets of strings beginning with the reader's account, and every place that
 * reads them must build the string in the same order.
 */
import type { NewsFeedAnswer } from '../../src/news/news_feed'
import type { NewsItem } from '../../src/news/vexa_common_news_item'
import { newsArticles, type NewsArticle } from './articles'
import {
  columnOf,
  countsOf,
  findColumnArticle,
  firstColumnOf,
  isPublished,
  postsOf,
  praisesOf,
} from './columns/writers'
import { decoration } from '../shell/home'
import { Failure, kept, type Feature, type SampleRequest } from '../feature'
import { pageOf } from '../kit'
import { escapeText } from '../pictures/kit'
import { articlePage } from './article_pages'
import { articleOf, detail, type Article } from './web_news'
import type { Sample } from '../sample'

const PAGE = 20

/** An article as lists show it. */
export function listed(
  article: NewsArticle,
  column = firstColumnOf(article.writer),
  sample?: Sample,
): NewsItem {
  // With a column the item is of type 14 and shows its author and counts; otherwise it is of type
  // 1 and shows its source. The article's own item comes last, so its fields win over those set
  // here. Without a sample, likes made in the app are not counted.
  const { key, title, source, time, style, pictures, item } = article
  return {
    type: column ? 14 : 1,
    unique_key: key,
    title,
    column: article.column,
    style,
    image: pictures,
    add_time: time,
    share_url: `https://m.vexa.example/news-detail-${key}.html`,
    share_image: pictures[0],
    ...(column
      ? {
          show_author: 1,
          name: column.name,
          intro: column.intro,
          real_icon: column.real_icon,
          culture: column.culture,
          ...countsOf(article, sample),
        }
      : { source }),
    ...item,
  }
}

/** Every article as lists show it at the start, the newest first. */
export const sampleNews = newsArticles.map((article) => listed(article))

/**
 * A kind that isn't listed gives an empty feed, not an error. Posts from the app have column 4, so
 * they appear under all and culture.
 */
const feeds: Record<string, (item: NewsItem) => boolean> = {
  all: () => true,
  red: ({ column }) => column === 1,
  culture: ({ column }) => column === 4 || column === 8,
  video: ({ column }) => column === 16,
}

/** With what the fanciers have published since. */
export const newsOf = (sample: Sample, kind = 'all') =>
  [...postsOf(sample).filter(isPublished), ...newsArticles]
    .map((article) => listed(article, columnOf(sample, article.writer), sample))
    .filter(feeds[kind] ?? (() => false))

/**
 * The page falls back to the first, for the route that names only a kind.
 */
const feedPage = (sample: Sample, kind: string, page = '1'): NewsFeedAnswer => ({
  news: pageOf(newsOf(sample, kind), page, PAGE),
})

const pinned = (): NewsItem[] => [
  {
    type: 1,
    unique_key: '6701',
    title: '关于做好秋季赛事集鸽与放飞安全工作的通知',
    column: 1,
    style: 0,
    source: 'Vexa协会竞赛部',
    top: 1,
    fixed: 1,
    position: 1,
  },
]

/** `<account> <author's account>` */
export const authorFollowsOf = kept(() => new Set<string>())

/** A column's article as the web site has it. */
function readable(sample: Sample, article: NewsArticle): Article {
  // Needs an article whose writer has a column, as those from findColumnArticle are expected to.
  // The source must follow the spread, since a column's article has an empty one of its own.
  const source = columnOf(sample, article.writer)!.name
  const { browse } = countsOf(article, sample)
  return { ...article, site: 'news-detail-', source, browse, picture: article.pictures[0] }
}

function writerOf(article: NewsArticle, { sample, session: { account } }: SampleRequest) {
  // Taken from the sample's column and not from firstColumnOf, so an edited profile shows. The
  // result is spread over the article's details, where its empty source replaces the name that
  // readable put there.
  const { name, real_icon, intro, culture } = columnOf(sample, article.writer)!
  const { praise } = countsOf(article, sample)
  return {
    source: '',
    name,
    real_icon,
    intro,
    culture,
    account: article.writer,
    follow: authorFollowsOf(sample).has(`${account} ${article.writer}`),
    self_praise: praisesOf(sample).has(`${account} ${article.key}`),
    praise: `${praise}`,
    apply_status: article.item?.apply_status,
  }
}

export default {
  routes: {
    'POST home-home.html': ({ sample }) => ({
      ...decoration(sample),
      ...feedPage(sample, 'all'),
      recommend: pinned(),
    }),
    'POST home-prev-{kind}-{time}.html': ({ sample, keys }) => ({
      news: newsOf(sample, keys.kind).filter(({ add_time }) => Number(add_time) > Number(keys.time)),
    }),
    'POST home-next-{kind}-{page}.html': ({ sample, keys }) => feedPage(sample, keys.kind, keys.page),
    'POST home-{kind}.html': ({ sample, keys }) => feedPage(sample, keys.kind),

    'GET news-detail-{key}.html': (request) => {
      const { sample, keys, session } = request
      const article = findColumnArticle(sample, keys.key!)
      if (!article) return detail(articleOf(keys.key!, 'news-detail-'))
      // Until publication only the writer can open his post; others get 200.
      if (!isPublished(article) && article.writer !== session.account) throw new Failure(200)
      // Raised before the answer is built, so the reader's own visit is included. Articles without
      // this number keep their computed count.
      if (article.readers !== undefined) article.readers++
      return {
        ...detail(readable(sample, article)),
        ...writerOf(article, request),
      }
    },
    'POST data-praise.html': ({ sample, form, user }) => {
      // Adding to a set makes a repeated like harmless.
      praisesOf(sample).add(`${user.data.account} ${form.type_id}`)
    },
    'POST follow-author-{account}-{action}.html': ({ sample, keys, user }) => {
      const follow = `${user.data.account} ${keys.account}`
      // Any action other than follow ends the following; ending one that doesn't exist changes
      // nothing.
      if (keys.action === 'follow') authorFollowsOf(sample).add(follow)
      else authorFollowsOf(sample).delete(follow)
    },
  },
  web: {
    // A column's article bears the name that its writer has today.
    'news-detail-{key:[789]\\d+}.html': ({ sample, keys }) => {
      const article = findColumnArticle(sample, keys.key!)
      if (!article) return articlePage(articleOf(keys.key!, 'news-detail-'))
      // No account is looked at here, so an unpublished post is refused even to its writer.
      // Reading on the web doesn't raise the readers either.
      if (!isPublished(article)) throw new Failure(200)
      // The title is typed by a member and goes into a page, so its escaped form must come after
      // the spread to replace the raw one.
      return articlePage({ ...readable(sample, article), title: escapeText(article.title) })
    },
  },
} satisfies Feature
