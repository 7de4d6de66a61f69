import type { LiveResultRow } from '../../src/live/live_data'
import { kept, type Feature, type SampleRequest } from '../feature'
import { cycle, matches, MINUTE, momentText, pageOf, seeded, times } from '../kit'
import { people } from '../world'
import { livesOf } from './lives'

const GUESTS = [
  ['BE', 'Luc Verhaegen'],
  ['NL', 'Daan Hoekstra'],
  ['DE', 'Jonas Reuter'],
  ['PT', 'Rui Salgado'],
  ['PL', 'Marek Wolny'],
  ['JP', 'Kenji Morita'],
  ['GB', 'Owen Hartley'],
] as const

const METRES = 420000
const BIRDS = 600
/** Seconds from one arrival to the next. */
const GAP = 8

/** The winner has come home eight minutes before the results are first asked for. */
const firstArrivalOf = kept((sample) => sample.clock.now() - 8 * MINUTE)

/** The birds of the championship that are home by now. */
function arrivals({ sample, keys }: SampleRequest): LiveResultRow[] {
  if (!livesOf(sample).some(({ race, isChampionship }) => isChampionship && race === keys.race)) return []
  const first = firstArrivalOf(sample)
  const chance = seeded(keys.race)
  return times(Math.min(BIRDS, Math.floor((sample.clock.now() - first) / GAP) + 1), (index) => {
    const [country, user_name] = chance.chance(0.45) ? ['CN', chance.pick(people).name] : cycle(GUESTS, index)
    const behind = index * GAP
    return {
      rank: index + 1,
      country,
      user_name,
      format_ring: `${country}26-${1000003 + ((index * 7368787 + 412345) % 8999993)}`,
      speed: (METRES / (305 + behind / MINUTE)).toFixed(4),
      come_time: momentText(first + behind),
    }
  })
}

export default {
  routes: {
    'POST live-matches-zhibo-top-{race:\\w*}.html': (request) => ({ list: arrivals(request).slice(0, 10) }),
    'POST live-matches-zhibo-data-{race:\\w*}.html': (request) => {
      const { keywords, page } = request.form
      const rows = arrivals(request).filter((row) => matches(keywords, row.user_name, row.format_ring))
      return { list: pageOf(rows, page, 20) }
    },
  },
} satisfies Feature
