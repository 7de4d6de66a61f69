import type { NewsItem } from '../../../src/news/vexa_common_news_item'
import type { Feature, SampleRequest } from '../../feature'
import { matches, pageOf } from '../../kit'
import { newsOf } from '../news'

export function searchNews(news: NewsItem[], { form, keys }: SampleRequest) {
  const hits = news.filter(({ title }) => matches(form.keyword, title))
  return { news: pageOf(hits, keys.page, 20) }
}

export default {
  routes: { 'POST home-search-{page}.html': (request) => searchNews(newsOf(request.sample), request) },
} satisfies Feature
