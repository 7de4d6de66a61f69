/*
 * Serves the pages of the two cups: a home page, the race schedule, the table of points and one
 * entrant's record. The schedule is worked out from the race plans and the sample's clock at each
 * request, while points come from the remembered standings and awards. Both cups share the routes,
 * and the cup named in the path decides which season is ranked and how some figures are given.
 * Points stay whole hundredths until they are written out as text.
 */
import type { CupHomeAnswer, CupIntegralRow, CupScoreboardAnswer } from '../../src/cups/cup/cup_points'
import type { CupScheduleItem } from '../../src/cups/cup/cup_race'
import type { CupScoreRecordAnswer } from '../../src/cups/cup/score_record'
import type { CupKey } from '../../src/cups/series'
import type { Feature, SampleRequest } from '../feature'
import { htmlPage } from '../html'
import { found, matches, menuItem, momentText, pageOf } from '../kit'
import { clip, type Clip } from '../live/clips'
import { livePageOf } from '../races/live_data'
import { championship, racePlans } from '../races/plans'
import { homedCount } from '../races/results'
import { timeOf } from '../world'
import { awardsOf, entrants, standingsOf, stations } from './cup_results'
import { feedRoutes } from './feeds'
import { YEARS } from './ranked_results'

const PAGE = 20
const CUP = '{cup:chinacup|worldcup}'

/**
 * 5150 becomes '51.50'.
 */
const pointsText = (hundredths: number) => (hundredths / 100).toFixed(2)

/** Without a year the China Cup ranks all seasons, the World Cup the current one. */
const tableOf = (cup: CupKey, year?: string) =>
  standingsOf(cup, Number(year) || (cup === 'worldcup' ? YEARS[0] : undefined))

/**
 * Entrant numbers start at 1, hence the step back by one to find the name. A station without
 * points gives the number 0, not the text '0.00'.
 */
const rowOf = ({ entrant, rank, total, stationPoints }: ReturnType<typeof tableOf>[0]): CupIntegralRow => ({
  id: entrant,
  rank,
  name: entrants[entrant - 1]!,
  integral: pointsText(total),
  ...Object.fromEntries(
    stations.map(({ key }) => [key, stationPoints(key) && pointsText(stationPoints(key))]),
  ),
})

/** The lofts' last stages: those under way, two to come, and those that are over. Every other one is filmed. */
function scheduleOf({ sample, origins }: SampleRequest): CupScheduleItem[] {
  const now = sample.clock.now()
  const flown = (status: number) =>
    racePlans.filter((race) => race.category === 2 && race.status === status && race !== championship)
  // Two finished races stand before the two to come, and the other finished ones follow, so that
  // none is listed twice. The home page cuts this order after six.
  return [...flown(4), ...flown(3).slice(0, 2), ...flown(1).slice(0, 2), ...flown(3).slice(2)].flatMap(
    (race, index) => {
      // The latest stage already released or, before the first release, the last one planned. A
      // race without stages is left out, though it still uses up an index.
      const stage = race.stages.findLast(({ release }) => release <= now) ?? race.stages.at(-1)
      if (!stage) return []
      // Odd places get an empty address. The clip's name must be one that the outside route below
      // accepts.
      const film = (name: Clip) => (index % 2 ? '' : `${origins.outside}/cup-video-${name}.html`)
      return {
        name: race.name,
        status: race.status,
        collect_time: momentText(stage.collectedAt).slice(0, 16),
        release_time: momentText(stage.release).slice(0, 16),
        collect_number: race.status === 1 ? 0 : stage.collected,
        homing_number: homedCount(stage, now),
        ...(race.status !== 1 && {
          url: livePageOf(stage, origins),
          ...(race.status === 3 ? { vod_url: film('release') } : { video_url: film('homing') }),
        }),
      }
    },
  )
}

/**
 * Renames the schedule's fields to those of the home page. Called without a year, the table gives
 * the top five of all seasons for the China Cup and of the current one for the World Cup.
 */
const home =
  (cup: CupKey) =>
  (request: SampleRequest): CupHomeAnswer => ({
    race: scheduleOf(request)
      .slice(0, 6)
      .map(({ name, status, collect_time, release_time, video_url, vod_url, url }) => ({
        title: name,
        raceStatus: status,
        open_time: collect_time,
        end_time: release_time,
        live_url: video_url,
        btn_url: vod_url,
        url,
      })),
    shack: stations.map(({ key, title, logo }) => ({ type: 19, unique_key: key, title, image: [logo] })),
    integral: tableOf(cup).slice(0, 5).map(rowOf),
  })

export default {
  home: { nav: [menuItem('中国杯', 'cup', 32)] },
  routes: {
    ...feedRoutes('chinacup', home('chinacup')),
    ...feedRoutes('worldcup', home('worldcup')),
    [`GET ${CUP}-schedule-{page}.html`]: (request) => pageOf(scheduleOf(request), request.keys.page),

    // The route's pattern admits only the two cup keys, which is what allows the cast.
    [`POST ${CUP}-integral-{page}.html`]: ({ keys, form }): CupScoreboardAnswer => {
      // An empty or unreadable year counts as none and falls back to the cup's default.
      const table = tableOf(keys.cup as CupKey, form.year)
      // Filtered after ranking, so a hit keeps its rank in the whole table.
      const hits = table.filter(({ entrant }) => matches(form.keyword, entrants[entrant - 1]))
      // The total counts pages, not rows: 45 hits make 3 pages, none make 0.
      return {
        total: Math.ceil(hits.length / PAGE),
        year: YEARS.map((year) => timeOf(`${year}-01-01 12:00`)),
        field: Object.fromEntries(stations.map(({ key, title }) => [key, title])),
        list: pageOf(hits, keys.page, PAGE).map(rowOf),
      }
    },

    [`GET ${CUP}-integral-record-{id}.html`]: ({ keys }): CupScoreRecordAnswer => {
      const cup = keys.cup as CupKey
      // Fits standings and awards alike, as both carry the entrant. An id that isn't a number
      // becomes NaN, which equals nothing, and so ends in 2800.
      const isOwn = ({ entrant }: { entrant: number }) => entrant === Number(keys.id)
      const overall = found(standingsOf(cup, undefined).find(isOwn), 2800)
      // A year in which the entrant has no points gets no row, not a zero.
      const years = YEARS.flatMap((year) =>
        standingsOf(cup, year)
          .filter(isOwn)
          .map(({ total }) => ({ year, integral: pointsText(total) })),
      )
      // The rank comes from the cup's default table, so for the World Cup it is this season's, or
      // the overall one if the entrant has no points yet this season. The points are those of all
      // years in both cups. The World Cup gets a single year's row, or undefined, where the China
      // Cup gets the list.
      return {
        info: {
          name: entrants[overall.entrant - 1]!,
          rank: (tableOf(cup).find(isOwn) ?? overall).rank,
          integral: pointsText(overall.total),
          year: cup === 'chinacup' ? years : years.find(({ year }) => year === YEARS[0]),
        },
        list: awardsOf(cup)
          .filter(isOwn)
          .map(({ race, rank, ring, points }) => ({
            year: race.year,
            station: race.station.title,
            base: pointsText(race.base),
            homing_base: pointsText(race.homing),
            number: race.number,
            homing_number: cup === 'chinacup' ? race.homed : (race.number / 1000).toFixed(2),
            finish_number: (race.homed / race.number).toFixed(2),
            rank,
            foot_ring: ring,
            integral: pointsText(points),
          })),
      }
    },
  },
  outside: {
    'cup-video-{name:homing|release}.html': ({ keys, origins }) =>
      htmlPage(
        '赛事视频',
        `<h1>${keys.name === 'homing' ? '归巢现场直播' : '司放现场回放'}</h1>
        <video src="${origins.app}/static${clip(keys.name as Clip)}" width="100%" controls loop playsinline></video>`,
      ),
  },
} satisfies Feature
