/*
 * Serves the feeds of association news and notices for a region: the first page, further pages of
 * 20, and unpaged whatever is newer than a given time.
 */
import type { Feature, SampleRequest } from '../../feature'
import { pageOf } from '../../kit'
import { associations } from '../../world'
import { newsOf } from '../news'

/** A state is named by its region code; 0 is the whole country. */
function feedOf({ sample, keys, form }: SampleRequest) {
  // A code that no association has leaves home undefined, and the filter then lets all sources
  // through.
  const home = associations.find(({ regionCode }) => regionCode === form.state)
  return newsOf(sample).filter(
    ({ column, source }) => column === (keys.kind === 'notice' ? 1 : 2) && (!home || source === home.name),
  )
}

export default {
  routes: {
    'POST news-home-{kind:association|notice}.html': (request) => ({ news: pageOf(feedOf(request), 1, 20) }),
    'POST news-next-{kind:association|notice}-{page}.html': (request) => ({
      news: pageOf(feedOf(request), request.keys.page, 20),
    }),
    'POST news-prev-{kind:association|notice}-{time}.html': (request) => ({
      news: feedOf(request).filter(({ add_time }) => Number(add_time) > Number(request.keys.time)),
    }),
  },
} satisfies Feature
