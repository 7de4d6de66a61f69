/*
 * Answers the app's map requests from made-up data. A request is noted in `sample.requests`, then
 * waits on `sample.travel`, and only after that does the entry of `questions` named in its path
 * compute an answer. The down flag, which the two scenes set, is shared by all those questions,
 * while tiles are drawn without looking at it.
 */
import { kept, type Feature, type Form } from '../feature'
import { json } from '../files'
import type { Sample } from '../sample'
import { addressAt, findPlaces, positionOf, search } from './places'
import { snapToRoads } from './roads'
import { drawTile } from './tiles'
import { forecastAt } from './weather'

const serviceOf = kept(() => ({ isDown: false }))

const pointsOf = ({ points = '' }: Form) =>
  (points as string).split(';').flatMap((point) => {
    // A missing half becomes NaN, and one NaN spoils the sum, so a single test covers both. Empty
    // `points` splits into one empty part, giving lng 0 and lat NaN, and so no point.
    const [lng = NaN, lat = NaN] = point.split(',').map(Number)
    return Number.isFinite(lng + lat) ? { lng, lat } : []
  })

/** What gives nothing isn't found. */
const questions: Record<string, (form: Form, sample: Sample) => unknown> = {
  addresses: (form) => pointsOf(form).map(addressAt),
  search: ({ keyword = '' }) => search(keyword),
  suggestions: ({ keyword = '' }) =>
    findPlaces(keyword)
      .slice(0, 10)
      .map(({ name, region, position }) => ({ name, region, position })),
  city: ({ name = '' }) => positionOf(name),
  forecast({ place = '' }, { clock }) {
    const position = positionOf(place)
    return position && forecastAt(position, clock.now())
  },
  track: (form) => snapToRoads(pointsOf(form)),
}

const setDown = (isDown: boolean) => (sample: Sample) => void (serviceOf(sample).isDown = isDown)

/** Plays the map service. Tests read, delay and lose its requests as `map/<question>`. */
export default {
  raw: {
    async [`map/{question:${Object.keys(questions).join('|')}}`]({ sample, path, keys, form, response }) {
      sample.requests.push({ method: 'POST', path, form })
      if (!(await sample.travel(path)) || serviceOf(sample).isDown) return void response.writeHead(503).end()
      const answer = questions[keys.question!]!(form, sample)
      // An empty list is truthy and still goes out as JSON, so a search without matches answers
      // [].
      return answer ? json(answer) : undefined
    },
    'tiles/{z:1?\\d}/{x:number}/{y:number}.svg': ({ keys }) => ({
      type: 'image/svg+xml',
      body: drawTile(Number(keys.z), Number(keys.x), Number(keys.y)),
      maxAge: 3600,
    }),
  },
  scenes: {
    位置与地图: {
      'map-service-down': { label: '地图服务故障', play: setDown(true) },
      'map-service-up': { label: '地图服务恢复', play: setDown(false) },
    },
  },
  settings: ({ app }) => ({
    MAP_SERVICE_URL: `${app}/map/`,
    MAP_TILE_URL: `${app}/tiles/{z}/{x}/{y}.svg`,
    MAP_ATTRIBUTION: '样例地图，道路为虚构 © GeoNames · Natural Earth',
  }),
} satisfies Feature
