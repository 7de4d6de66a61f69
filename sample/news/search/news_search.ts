import type { Feature, SampleRequest } from '../../feature'
import { matches, pageOf } from '../../kit'
import { sampleNews } from '../news'

const series = ['home', 'chinacup', 'worldcup', 'intercontinentalcup', 'league', 'springleague']

function search({ form, keys }: SampleRequest) {
  const hits = sampleNews.filter(({ title }) => matches(form.keyword, title))
  return { news: pageOf(hits, keys.page, 20) }
}

export default {
  routes: Object.fromEntries(series.map((name) => [`POST ${name}-search-{page}.html`, search])),
} satisfies Feature
