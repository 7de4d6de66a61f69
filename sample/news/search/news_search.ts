import type { Feature, SampleRequest } from '../../feature'
import { matches, pageOf } from '../../kit'
import { newsOf } from '../news'

const series = ['home', 'chinacup', 'worldcup', 'intercontinentalcup', 'league', 'springleague']

function search({ sample, form, keys }: SampleRequest) {
  const hits = newsOf(sample).filter(({ title }) => matches(form.keyword, title))
  return { news: pageOf(hits, keys.page, 20) }
}

export default {
  routes: Object.fromEntries(series.map((name) => [`POST ${name}-search-{page}.html`, search])),
} satisfies Feature
