/*
 * Answers two requests about a live race: the first ten arrivals, and a searchable list in pages
 * of twenty. Both take their rows from `arrivals`, which reads the results of the race's last
 * stage at the sample's present time.
 */
import type { LiveResultRow } from '../../src/live/live_data'
import type { Feature, SampleRequest } from '../feature'
import { matches, momentText, pageOf } from '../kit'
import { planOf } from '../races/plans'
import { resultsOf } from '../races/results'

/** The birds that are home from the race's final by now. */
function arrivals({ sample, keys }: SampleRequest): LiveResultRow[] {
  // A race without a plan or stages gives an empty list, not an error.
  const final = planOf(keys.race)?.stages.at(-1)
  if (!final) return []
  return resultsOf(final, sample.clock.now()).map(({ rank, entry: { entrant, ring }, speed, time }) => ({
    rank,
    country: entrant.country ?? 'CN',
    user_name: entrant.name,
    format_ring: ring,
    speed: speed.toFixed(4),
    come_time: momentText(time),
  }))
}

export default {
  routes: {
    'POST live-matches-zhibo-top-{race:\\w*}.html': (request) => ({ list: arrivals(request).slice(0, 10) }),
    'POST live-matches-zhibo-data-{race:\\w*}.html': (request) => {
      const { keywords, page } = request.form
      // Filtering comes before paging, so pages count matches; each row keeps its rank in the full
      // result.
      const rows = arrivals(request).filter((row) => matches(keywords, row.user_name, row.format_ring))
      return { list: pageOf(rows, page, 20) }
    },
  },
} satisfies Feature
