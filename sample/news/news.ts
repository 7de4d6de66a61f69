import type { NewsFeedAnswer } from '../../src/news/news_feed'
import type { NewsItem } from '../../src/news/vexa_common_news_item'
import { likesOf, newsArticles, readersOf, type NewsArticle } from './articles'
import { decoration } from '../shell/home'
import { kept, type Feature, type SampleRequest } from '../feature'
import { pageOf } from '../kit'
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

const feedPage = (kind: string, page = '1'): NewsFeedAnswer => ({ news: pageOf(newsOf(kind), page, PAGE) })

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
/** `<account> <key of what is liked>` */
export const praisesOf = kept(() => new Set<string>())

function writerOf(article: NewsArticle, { sample, session: { account } }: SampleRequest) {
  const { name, real_icon, intro, culture } = listed(article)
  const liked = praisesOf(sample).has(`${account} ${article.key}`)
  return {
    source: '',
    name,
    real_icon,
    intro,
    culture,
    account: article.writer,
    follow: authorFollowsOf(sample).has(`${account} ${article.writer}`),
    self_praise: liked,
    praise: likesOf(article) + Number(liked),
  }
}

export default {
  routes: {
    'POST home-home.html': ({ sample }) => ({
      ...decoration(sample),
      ...feedPage('all'),
      recommend: pinned(),
    }),
    'POST home-prev-{kind}-{time}.html': ({ keys }) => ({
      news: newsOf(keys.kind).filter(({ add_time }) => Number(add_time) > Number(keys.time)),
    }),
    'POST home-next-{kind}-{page}.html': ({ keys }) => feedPage(keys.kind, keys.page),
    'POST home-{kind}.html': ({ keys }) => feedPage(keys.kind),

    'GET news-detail-{key}.html': (request) => {
      const { keys } = request
      const article = newsArticles.find(({ key }) => key === keys.key)
      return {
        ...detail(articleOf(keys.key!, 'news-detail-')),
        ...(article?.writer && writerOf(article, request)),
      }
    },
    'POST data-praise.html': ({ sample, form, user }) => {
      praisesOf(sample).add(`${user.data.account} ${form.type_id}`)
    },
    'POST follow-author-{account}-{action}.html': ({ sample, keys, user }) => {
      const follow = `${user.data.account} ${keys.account}`
      if (keys.action === 'follow') authorFollowsOf(sample).add(follow)
      else authorFollowsOf(sample).delete(follow)
    },
  },
} satisfies Feature
