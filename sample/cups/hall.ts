/** The pigeon-king hall: the best birds of the autumn series (type 1) and the spring series (2), and their owners. */
import {
  placeTitleOf,
  type KingHallList,
  type KingHallPerson,
  type KingHallPigeon,
  type KingPersonDetail,
  type KingPigeonDetail,
} from '../../src/cups/hall/king_hall'
import { hallNames } from '../../src/cups/series'
import type { Feature } from '../feature'
import { cycle, DAY, found } from '../kit'
import { clip } from '../live/clips'
import { people, picture, pigeons } from '../world'
import { seriesNews } from './feeds'
import { birdsOf, YEARS } from './ranked_results'

const seasonName = (year: number, type: number) => `${year}年${type === 1 ? '秋赛' : '春赛'}`
/**
 * Latest year first, and autumn before spring within a year. Both the list of seasons to choose
 * from and a person's results follow this order.
 */
const seasons = YEARS.flatMap((year) => [1, 2].map((type) => ({ year, type })))

/**
 * `birdsOf` is sorted by rank, so the slices are the places 1 to 100 in autumn and 1 to 50 in
 * spring.
 */
const bestOf = (year: number, type: number) =>
  type === 1 ? birdsOf('league', year).slice(0, 100) : birdsOf('springleague', year).slice(0, 50)

/**
 * The picture is drawn from the bird's own `look`, as on its detail page, so both show the same
 * one.
 */
export const hallPigeons = (year: number, type: number): KingHallPigeon[] =>
  bestOf(year, type).map(({ ring, look, rank, loft, owner }) => ({
    foot_ring: ring,
    image: picture('pigeon', look),
    rank,
    company: loft.name,
    people_name: owner.name,
    people_address: owner.province,
    people_image: owner.portrait,
  }))

/**
 * A Set keeps the order of first appearance, so people stand in the order of their best bird. If
 * places 1 and 3 belong to one owner and 2 to another, the first gets [1, 3] and comes before the
 * second with [2]. Owners are compared as objects, not by name.
 */
export function hallPeople(year: number, type: number): KingHallPerson[] {
  const best = bestOf(year, type)
  return [...new Set(best.map(({ owner }) => owner))].map((person) => ({
    key: person.account,
    name: person.name,
    image: person.portrait,
    rank: best.filter(({ owner }) => owner === person).map(({ rank }) => rank),
  }))
}

/** The latest autumn, unless another is asked for. */
function seasonOf(askedYear?: string, askedType?: string) {
  // Year and type fall back separately: type 2 without a year means the latest spring, and 2025
  // without a type means autumn 2025. A year or type that is a number but not among the seasons
  // matches nothing and ends in 2800.
  const isAsked = ({ year, type }: (typeof seasons)[0]) =>
    year === (Number(askedYear) || YEARS[0]) && type === (Number(askedType) || 1)
  const { year, type } = found(seasons.find(isAsked), 2800)
  const share_url = `https://m.vexa.example/league/hall-${year}_${type}.html`
  return { year, type, share_url, share_image: picture('trophy', year) }
}

export default {
  routes: {
    'POST league-hall-{tab:pigeon|people}.html': ({ keys, form }): KingHallList => {
      // The list receives its season in one field, as `year_list` offers it: "2025_2" splits into
      // year 2025 and type 2. The detail routes get the two as separate fields.
      const season = seasonOf(...(`${form.year ?? ''}`.split('_') as [string, string?]))
      const { year, type } = season
      return {
        ...season,
        year_list: seasons.map((each) => ({
          year: `${each.year}_${each.type}`,
          show: seasonName(each.year, each.type),
        })),
        // This seed draws the red and golden one.
        image: picture('carousel', 0, hallNames.hall, `${seasonName(year, type)} 荣耀加冕`),
        list: keys.tab === 'pigeon' ? hallPigeons(year, type) : hallPeople(year, type),
      }
    },

    'POST league-hall-pigeon-detail.html': ({ form, origins }): KingPigeonDetail => {
      const season = seasonOf(form.year, form.type)
      // Searched among the best of the season only, so a bird that the scoreboard ranks below the
      // hall's limit ends in 2801 here.
      const bird = bestOf(season.year, season.type).find(({ ring }) => ring === form.keyword)
      const { ring, rank, look, owner, loft, results } = found(bird, 2801)
      // The stages run from the earliest, so this is the day of the first one, 20 days before the
      // final. For spring 2026 that is 20 April, which puts the training flight on 31 March and
      // the arrival at the loft on 21 November 2025.
      const start = results[0]!.time
      // Places up to 30 show three pictures, later ones just the bird, and places up to 10 have a
      // video as well. An odd `look` makes the bird a cock, an even one a hen. Where province and
      // city have the same name, the address gives it once.
      return {
        ...season,
        rank,
        image: ['pigeon', 'eye', 'wing'].slice(0, rank <= 30 ? 3 : 1).map((kind) => picture(kind, look)),
        video_url: rank <= 10 ? `${origins.app}/static${clip('pigeon')}` : '',
        people_key: owner.account,
        people_name: owner.name,
        people_image: owner.portrait,
        people_address: owner.province === owner.city ? owner.city : owner.province + owner.city,
        company_name: loft.name,
        foot_ring: ring,
        base: `${look % 2 ? '雄' : '雌'}，${cycle(pigeons, look).bloodline}，${owner.loftName}作出`,
        integral: results.map(({ game, distance, rank }) => ({ race: game, distance, rank })),
        course: [
          { time: start - 150 * DAY, event: '幼鸽入棚', result: '体检合格' },
          { time: start - 20 * DAY, event: '两百公里训放', result: '当日归巢' },
          ...results.map(({ time, game, rank, entries }) => ({
            time,
            event: game,
            result: `${entries}羽 第${rank}名`,
          })),
        ],
        station_title: loft.name,
        station_desc: `<p>${loft.introduction}</p><p><img src="${origins.app}/static${loft.cover}" alt=""></p>`,
      }
    },

    'POST league-hall-people-detail.html': ({ form }): KingPersonDetail => {
      const season = seasonOf(form.year, form.type)
      // Looked up among all people, not just the winners, so somebody without a place in this
      // season gets a page with empty lists.
      const person = found(
        people.find(({ account }) => account === form.keyword),
        2802,
      )
      // Used for the season asked for and again for every season in the summary of results.
      const wonIn = (year: number, type: number) => bestOf(year, type).filter(({ owner }) => owner === person)
      const won = wonIn(season.year, season.type)
      const results = seasons.flatMap(({ year, type }) => {
        const places = wonIn(year, type).map(({ rank }) => placeTitleOf(rank))
        // The empty array makes `flatMap` drop a season without a place, so no bare heading
        // appears.
        return places.length ? `<p><b>${seasonName(year, type)}</b><br>${places.join('、')}</p>` : []
      })
      // The news are those of column 64, where `newsOf` puts the results of a final, whose title
      // contains the name of a loft in which this person's birds won a place.
      return {
        ...season,
        name: person.name,
        image: person.portrait,
        rank: won.map(({ rank }) => rank),
        desc: `<p>${person.name}，${person.birthday.slice(0, 4)}年生，${person.province}人，${person.loftName}主人。</p><p>多年坚持自育自赛，重视种鸽的健康与稳定，所育赛鸽在各地公棚屡获佳绩。</p>`,
        result: results.join(''),
        rank_list: won.map(({ ring, look, loft, rank, total, results }) => ({
          foot_ring: ring,
          image: picture('pigeon', look),
          company: loft.name,
          rank,
          total: total.toFixed(4),
          list: results.map(({ game, rank }) => ({ game, rank })),
        })),
        fitment: {
          news: seriesNews[season.type === 1 ? 'league' : 'springleague'].filter(
            ({ title, column }) => column === 64 && won.some(({ loft }) => title!.includes(loft.name)),
          ),
        },
      }
    },
  },
} satisfies Feature
