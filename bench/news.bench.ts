/*
 * Scrolls a feed of 1,000 news and times how articles open from a feed. The feed's request paths
 * are handed over as the page opens, so the long answer is set for the very path that HomeReqUrl
 * names.
 */
import { test } from 'vitest'
import { newsArticles } from '../sample/news/articles'
import { sampleNews } from '../sample/news/news'
import { opensQuickly, scrollsWithoutDroppedFrames } from './measure'
import { startPhoneWithPhotos } from './photos'

test('a long feed scrolls', async () => {
  const phone = await startPhoneWithPhotos()
  // The modulo starts the sample over whenever it runs out.
  const news = Array.from({ length: 1000 }, (_, index) => sampleNews[index % sampleNews.length])
  phone.sample.answer('home-red.html', { code: 0, data: { news } })
  const feed = await phone.open('tabbar_home_news_common', {
    HomeReqUrl: 'home-red.html',
    PrevReqUrl: 'home-prev-red-@PAGE.html',
    NextReqUrl: 'home-next-red-@PAGE.html',
    NewsDataType: 'red',
  })
  await feed.locator('.news-cell').nth(999).waitFor()
  await scrollsWithoutDroppedFrames('feed of 1,000 news', feed.locator('.news-cell').first())
})

test('articles open one after another', async () => {
  const phone = await startPhoneWithPhotos()
  const feed = await phone.open('tabbar_home_news_common', {
    HomeReqUrl: 'home-home.html',
    PrevReqUrl: 'home-prev-all-@PAGE.html',
    NextReqUrl: 'home-next-all-@PAGE.html',
    NewsDataType: 'recommend',
  })
  // The two titles are tapped in turn, the first in even rounds and the second in odd ones. The
  // empty frame asks for the first article in both cases.
  const [first, second] = newsArticles.filter(({ writer, style }) => writer && style)
  await opensQuickly(phone, {
    kind: 'next one',
    tap: [first!, second!].map(({ title }) => feed.locator('.news-cell', { hasText: title })),
    request: `news-detail-${first!.key}.html`,
    shows: ['read_news', '.reader h1'],
  })
})
