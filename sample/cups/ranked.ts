/*
 * Answers the requests for the three ranked series: their news feeds, participating lofts,
 * scoreboard and the score of a single bird. The scoreboard and the detail both start in
 * `seasonOf`, which turns the request into a series, a year and the ranked birds, and both shape a
 * bird with `rowOf`, so its place and total agree on the two pages. The birds come from a
 * remembered list that is shared between requests; the handlers filter and search it but leave it
 * unchanged. Menus and news routes are made by `feedRoutes` for each series.
 */
import type {
  IntercontinentalLoftLists,
  SeriesLoftItem,
  SeriesLoftList,
} from '../../src/cups/ranked/lofts/series_lofts'
import type {
  SeriesScoreboardPage,
  SeriesScoreboardRow,
  SeriesScoreDetail,
} from '../../src/cups/ranked/scoreboard/series_scoreboard'
import type { SeriesKey } from '../../src/cups/series'
import type { Feature, SampleRequest } from '../feature'
import { DAY, found, matches, menuItem, momentText, pageOf } from '../kit'
import { listedUnit, type Registered } from '../lofts/register'
import { lofts, morning, picture } from '../world'
import { feedRoutes } from './feeds'
import { birdsOf, finalDayOf, rankedLofts, YEARS, type RankedBird } from './ranked_results'

const PAGE = 20
/**
 * Lists the three keys of `rankedLofts` literally, which is what makes the casts of `keys.series`
 * to `SeriesKey` hold.
 */
const SERIES = '{series:league|springleague|intercontinentalcup}'

const buttons = { 竞赛规程: 'news', 成绩公布: 'race', 参赛公棚: 'loft', 积分榜: 'rank', 积分模拟: 'tools' }
/**
 * The numbers are matched to `buttons` by position, so each call must pass five in that order:
 * `menu(93, 92, 91, 94, 95)` gives 竞赛规程 93 and 参赛公棚 91. It returns a function because `feedRoutes`
 * takes its sections as one.
 */
const menu =
  (...jumps: number[]) =>
  () => ({
    menu: Object.entries(buttons).map(([title, icon], index) => menuItem(title, icon, jumps[index]!)),
  })

const loftItem = ({ number, name, cover, province, city }: Registered): SeriesLoftItem => ({
  type: 19,
  unique_key: number,
  title: name,
  image: cover,
  company: `${province}信鸽协会`,
  area: province === city ? city : province + city,
})

function seasonOf({ keys, form }: SampleRequest) {
  const series = keys.series as SeriesKey
  // No year means the latest season. A year that was sent must be one of `YEARS`; text that is no
  // number matches none and ends in 2800 instead of falling back.
  const year = form.year
    ? found(
        YEARS.find((each) => each === Number(form.year)),
        2800,
      )
    : YEARS[0]
  const shared = {
    share_url: `https://m.vexa.example/${series}/integral-${year}.html`,
    share_image: picture('trophy', year),
  }
  return { series, year, shared, birds: birdsOf(series, year) }
}

const rowOf = ({ rank, owner, loft, ring, total }: RankedBird): SeriesScoreboardRow => ({
  t_rank: rank,
  name: owner.name,
  race: loft.name,
  foot_ring: ring,
  total_integral: total.toFixed(4),
})

/**
 * The intercontinental cup has its own company route because it answers with two lists. Lofts at
 * odd positions go to spring and those at even positions, starting from 0, to autumn.
 */
export default {
  home: { nav: [menuItem('洲际杯', 'cup', 103), menuItem('春季排位', 'rank', 113)] },
  routes: {
    ...feedRoutes('league', menu(93, 92, 91, 94, 95)),
    ...feedRoutes('springleague', menu(119, 118, 117, 120, 121)),
    ...feedRoutes('intercontinentalcup', menu(105, 106, 104, 107, 108)),

    'GET {series:league|springleague}-company.html': ({ keys }): SeriesLoftList => ({
      shack_list: rankedLofts[keys.series as SeriesKey].map(loftItem),
    }),
    'POST intercontinentalcup-company.html': (): IntercontinentalLoftLists => ({
      spring: `${YEARS[0]}春棚`,
      autumn: `${YEARS[0]}秋棚`,
      default: 2,
      spring_list: rankedLofts.intercontinentalcup.filter((_loft, index) => index % 2).map(loftItem),
      autumn_list: rankedLofts.intercontinentalcup.filter((_loft, index) => !(index % 2)).map(loftItem),
    }),
    [`POST ${SERIES}-gp-{page}.html`]: ({ keys, form }) => {
      const hits = rankedLofts[keys.series as SeriesKey].filter(({ name }) => matches(form.keyword, name))
      return pageOf(hits, keys.page, PAGE).map(listedUnit)
    },

    [`POST ${SERIES}-integral-{page}.html`]: (request): SeriesScoreboardPage => {
      const { series, year, shared, birds } = seasonOf(request)
      // Places were given before this filter, so a bird found by owner or ring keeps its place in
      // the whole series.
      const hits = birds.filter(({ owner, ring }) => matches(request.form.keyword, owner.name, ring))
      // Earlier seasons count the lofts of the world and are therefore over. The latest one counts
      // the registered lofts and is over only if both numbers are equal.
      const company = year === YEARS[0] ? rankedLofts[series].length : lofts.length
      const isOver = company === lofts.length
      // Until then the news of the series bring results.
      const updated = isOver ? finalDayOf(series, year) + 3 * DAY : morning(0)
      // The intercontinental cup names a season by two years, so 2026 is shown as 2025-2026; the
      // other series send plain years.
      return {
        ...shared,
        year,
        ...(series === 'intercontinentalcup'
          ? { type: 2, year_list: YEARS.map((each) => ({ year: each, show: `${each - 1}-${each}` })) }
          : { year_list: [...YEARS] }),
        list: pageOf(hits, request.keys.page, PAGE).map(rowOf),
        info: {
          time: momentText(updated).slice(0, 16),
          top: lofts.length,
          company,
          info: isOver ? '本赛季各公棚比赛均已结束，此排名为最终排名。' : '',
        },
      }
    },
    [`POST ${SERIES}-integral-detail.html`]: (request): SeriesScoreDetail => {
      const { shared, birds } = seasonOf(request)
      const bird = found(
        birds.find(({ ring }) => ring === request.form.foot_ring),
        2801,
      )
      // Only the best have had their picture taken; for the others it shows their loft.
      const portrait =
        bird.rank <= 100
          ? { image: picture('pigeon', bird.look), jump_type: null }
          : { image: bird.loft.cover, jump_type: 19, jump_key: bird.loft.key }
      return {
        ...shared,
        info: { ...rowOf(bird), ...portrait },
        list: bird.results.map(({ game, distance, entries, rank, points }) => ({
          game,
          distance,
          number: entries,
          rank,
          integral: points.toFixed(4),
        })),
      }
    },
  },
} satisfies Feature
