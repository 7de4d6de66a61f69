import { newsArticles } from '../../../sample/news/articles'
import { enter, tour } from '../tour'

tour([
  { page: 'read_news', extras: { unique_key: newsArticles[0]!.key } },
  {
    page: 'tabbar_home_news_common',
    extras: ({ address }) => ({
      HomeReqUrl: `${address}/api/home-culture.html`,
      PrevReqUrl: `${address}/api/home-prev-culture-@PAGE.html`,
      NextReqUrl: `${address}/api/home-next-culture-@PAGE.html`,
    }),
  },
  { page: 'news_search_main', taps: [enter('鸽')] },
])
