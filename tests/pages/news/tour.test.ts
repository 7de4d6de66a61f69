/*
 * Lists pages for `tour` to visit, each with the extras, account or taps that it needs to show its
 * content. The last three entries come from one array, as they differ only in the tab of
 * `vexa_home`.
 */
import { newsArticles } from '../../../sample/news/articles'
import { enter, tour } from '../tour'

tour([
  { page: 'read_news', extras: { unique_key: newsArticles[0]!.key } },
  {
    page: 'tabbar_home_news_common',
    // A function, because the address belongs to a running association and isn't known when this
    // list is built.
    extras: ({ address }) => ({
      HomeReqUrl: `${address}/api/home-culture.html`,
      PrevReqUrl: `${address}/api/home-prev-culture-@PAGE.html`,
      NextReqUrl: `${address}/api/home-next-culture-@PAGE.html`,
    }),
  },
  { page: 'news_search_main', taps: [enter('鸽')] },
  { page: 'news_history' },
  { page: 'tabbar_home_info' },
  { page: 'tabbar_home_notice' },
  { page: 'vexa_home', taps: ['专题', '冠军之路：秋季赛事成绩全记录'], shows: 'news_topic_list' },
  { page: 'complain_write_main', as: '10026001' },
  { page: 'complain_detail_main', extras: { ComplainKey: 'ts123' } },
  ...['专题', '活动', '投诉'].map((tab) => ({ page: 'vexa_home' as const, taps: [tab] })),
])
