import type { NewsFeedAnswer } from '../../src/news/news_feed'
import type { NewsItem } from '../../src/news/vexa_common_news_item'
import { likesOf, newsArticles, readersOf, type NewsArticle } from './articles'
import { decoration } from '../shell/home'
import type { Routes, Sample, Session } from '../sample'
import { articleOf, detail } from './web_news'
import { personOf } from '../world'

const PAGE = 20

/** An article as lists show it. */
function listed(article: NewsArticle): NewsItem {
  const { key, title, column, source, writer, time, style, pictures, item } = article
  const person = writer ? personOf(writer) : undefined
  return {
    type: person ? 14 : 1,
    unique_key: key,
    title,
    column,
    style,
    image: pictures,
    add_time: time,
    share_url: `https://m.vexa.example/news-detail-${key}.html`,
    share_image: pictures[0],
    ...(person
      ? {
          show_author: 1,
          name: person.nickname,
          intro: `${person.loftName} · ${person.city}`,
          real_icon: person.portrait,
          culture: 1 + (Number(key) % 3),
          browse: readersOf(article),
          praise: likesOf(article),
        }
      : { source }),
    ...item,
  }
}

/** Every article as lists show it, the newest first. */
export const sampleNews = newsArticles.map(listed)

const feeds: Record<string, (item: NewsItem) => boolean> = {
  all: () => true,
  red: ({ column }) => column === 1,
  culture: ({ column }) => column === 4 || column === 8,
  video: ({ column }) => column === 16,
}

const newsOf = (kind = 'all') => sampleNews.filter(feeds[kind] ?? (() => false))

/** A page of a feed; pages count from 1. */
const pageOf = (kind: string | undefined, page: number): NewsFeedAnswer => ({
  news: newsOf(kind).slice((page - 1) * PAGE, page * PAGE),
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

export function news(sample: Sample): Routes {
  const follows = new Set<string>()
  const praises = new Set<string>()

  const writerOf = (article: NewsArticle, { account }: Session) => {
    const { name, real_icon, intro, culture } = listed(article)
    const liked = praises.has(`${account} ${article.key}`)
    return {
      source: '',
      name,
      real_icon,
      intro,
      culture,
      account: article.writer,
      follow: follows.has(`${account} ${article.writer}`),
      self_praise: liked,
      praise: likesOf(article) + Number(liked),
    }
  }

  return {
    'POST home-home.html': () => ({ ...decoration(), ...pageOf('all', 1), recommend: pinned() }),
    'POST home-prev-{kind}-{time}.html': ({ keys }) => ({
      news: newsOf(keys.kind).filter(({ add_time }) => Number(add_time) > Number(keys.time)),
    }),
    'POST home-next-{kind}-{page}.html': ({ keys }) => pageOf(keys.kind, Number(keys.page)),
    'POST home-{kind}.html': ({ keys }) => pageOf(keys.kind, 1),

    'GET news-detail-{key}.html': ({ keys, session }) => {
      const article = newsArticles.find(({ key }) => key === keys.key)
      return {
        ...detail(articleOf(keys.key!, 'news-detail-')),
        ...(article?.writer && writerOf(article, session)),
      }
    },
    'POST data-praise.html': ({ form, session }) => {
      praises.add(`${sample.userOf(session).data.account} ${form.type_id}`)
    },
    'POST follow-author-{account}-{action}.html': ({ keys, session }) => {
      const follow = `${sample.userOf(session).data.account} ${keys.account}`
      if (keys.action === 'follow') follows.add(follow)
      else follows.delete(follow)
    },
  }
}
