/*
 * Answers searches by ring, by owner and by past sale, and draws the two web pages to which the
 * results link. Rings and names are gathered from the race plans through once, whereas placings
 * are looked up at the sample's current time. An owner is addressed by a key made from the name;
 * the search hands it out, and the result route and the web page turn it back.
 */
import type {
  Found,
  OwnerRace,
  OwnerRecord,
  OwnerResults,
  RingRecord,
  TradeRecord,
} from '../../src/pigeons/queries/queries'
import { priceOf, soldLots, type Lot } from '../auction/house'
import type { Feature, Origins } from '../feature'
import { htmlPage } from '../html'
import { found, matches, menuItem, momentText, pageOf } from '../kit'
import { entrantsOf, entriesOf, once } from '../races/entries'
import { racePlans, type RacePlan, type Stage } from '../races/plans'
import { placingsOfRing, resultsOf } from '../races/results'
import { organisers, picture } from '../world'

/**
 * Every race must name a known organiser, otherwise this throws.
 */
const companyOf = (race: RacePlan) => organisers.find(({ key }) => key === race.organiser)!.name
/**
 * A race with a single stage goes by its own name; with several, the stage's name is appended.
 */
const titleOf = ({ race, name }: Stage) => (race.stages.length > 1 ? `${race.name}${name}` : race.name)
const pageOfStage = ({ web }: Origins, { key }: Stage) => `${web}/wap/stage-results/${key}.html`

/** Every ring with its entrant's name, the pigeons of the world first. */
const ringsOf = once((races: RacePlan[]) => {
  // A Map keeps a ring where it was first inserted but with the name inserted last. Putting the
  // entries with a pigeon in front therefore fixes the order, and the full list after them adds
  // the rest without duplicates.
  const entries = races.flatMap(entriesOf)
  return [
    ...new Map(
      [...entries.filter(({ pigeon }) => pigeon), ...entries].map(({ ring, entrant }) => [
        ring,
        entrant.name,
      ]),
    ),
  ]
})
const namesOf = once((races: RacePlan[]) => [...new Set(races.flatMap(entrantsOf).map(({ name }) => name))])

/**
 * Hex digits can stand in a path whatever the name contains: 云 becomes e4ba91.
 */
const keyOf = (name: string) => Buffer.from(name).toString('hex')
/**
 * Compares keys instead of decoding, so only the name of a real entrant can result.
 */
const nameOf = (key: string) => found(namesOf(racePlans).find((name) => keyOf(name) === key))

function resultsOfEntrant(name: string, now: number, origins: Origins): OwnerResults['list'] {
  const entered = racePlans.filter((race) => entrantsOf(race).some((entrant) => entrant.name === name))
  // Each of these years is returned, newest first, with an empty list if there is nothing to show.
  // A new season has to be added here.
  return [2026, 2025, 2024, 2023].map((year) => {
    const byCompany = new Map<string, OwnerRace[]>()
    for (const stage of entered.filter((race) => race.year === year).flatMap(({ stages }) => stages)) {
      // One entrant can have several pigeons in a stage, hence a list of ranks.
      const rank = resultsOf(stage, now)
        .filter(({ entry }) => entry.entrant.name === name)
        .map(({ rank }) => rank)
      // Skips stages in which the entrant has no result at this time.
      if (!rank.length) continue
      const company = companyOf(stage.race)
      const date = momentText(stage.release).slice(0, 16)
      const row = {
        name: titleOf(stage),
        date,
        rank,
        rank_num: rank.length,
        company,
        url: pageOfStage(origins, stage),
      }
      // Companies stay in the order in which they first appear within the year.
      byCompany.set(company, [...(byCompany.get(company) ?? []), row])
    }
    return { year, list: [...byCompany].map(([name, list]) => ({ name, list })) }
  })
}

/**
 * Expects a lot with a bird; the search route filters out the others beforehand.
 */
const tradeOf = (lot: Lot): TradeRecord => ({
  img: lot.pictures[0] ?? '',
  original: lot.pictures[0] ?? '',
  name: lot.name,
  user_name: lot.bird!.owner,
  price: priceOf(lot).toFixed(2),
  offer_num: lot.bids.length,
  seller: lot.seller.name,
})

export default {
  home: {
    nav: [
      menuItem('足环查询', 'search', 74),
      menuItem('鸽主查询', 'pigeon', 141),
      menuItem('历史交易', 'order', 151),
    ],
  },

  routes: {
    'POST footring-search.html': ({ sample, form, origins }): Found<RingRecord> => {
      const keyword = (form.keyword ?? '').trim()
      // Every string includes the empty one, so without this check a blank search would list all
      // rings.
      const hits = keyword ? ringsOf(racePlans).filter(([ring]) => ring.includes(keyword)) : []
      // Marks the first occurrence of the keyword, where $& stands for the matched text. Placings
      // without a stage are dropped, which is what makes the later uses of stage! valid.
      const list = pageOf(hits, form.page).map(([ring, user_name]) => ({
        user_name,
        foot_ring: ring.replace(keyword, '<span class="highlight">$&</span>'),
        list: placingsOfRing(ring, sample.clock.now())
          .filter(({ stage }) => stage)
          .map(({ race, stage, rank }) => ({
            name: titleOf(stage!),
            company: companyOf(race),
            rank,
            url: pageOfStage(origins, stage!),
          })),
      }))
      return { total: hits.length, list }
    },

    'POST dove-user-search.html': ({ form }): Found<OwnerRecord> => {
      // Searches distinct names, so an owner appears once however many races were entered.
      const hits = namesOf(racePlans).filter((name) => matches(form.keyword, name))
      return { list: pageOf(hits, form.page, 20).map((name) => ({ name, key: keyOf(name) })) }
    },

    'POST dove-user-result-{key}.html': ({ sample, keys, origins }): OwnerResults => {
      const user_name = nameOf(keys.key)
      return {
        user_name,
        share_title: `${user_name}的参赛成绩`,
        share_desc: '历年参赛成绩，数据来源为网络公开数据',
        share_url: `${origins.web}/wap/entrant-results/${keys.key}.html`,
        share_image: picture('trophy', 1),
        list: resultsOfEntrant(user_name, sample.clock.now(), origins),
      }
    },

    'POST match-statistical-search-product.html': ({ sample, form }): Found<TradeRecord> => {
      const sold = soldLots(sample).filter(({ bird }) => bird && matches(form.keyword, bird.owner))
      // The count is of all sales found, the list only of the page asked for.
      return { count: sold.length, list: pageOf(sold, form.page).map(tradeOf) }
    },
  },

  web: {
    'stage-results/{key}.html': ({ sample, keys }) => {
      // Takes the same stage key that pageOfStage puts into its links.
      const stage = found(racePlans.flatMap(({ stages }) => stages).find(({ key }) => key === keys.key))
      const rows = resultsOf(stage, sample.clock.now()).map(({ rank, entry, speed }) => [
        rank,
        entry.entrant.name,
        entry.ring,
        speed.toFixed(2),
      ])
      return tablePage(titleOf(stage), [['名次', '鸽主', '足环号', '分速'], ...rows])
    },
    'entrant-results/{key}.html': ({ sample, keys, origins }) => {
      const name = nameOf(keys.key)
      // Flattens years, then companies, into one list of races, so the newest year stays on top.
      const races = resultsOfEntrant(name, sample.clock.now(), origins)!
        .flatMap(({ list }) => list!)
        .flatMap(({ list }) => list!)
      return tablePage(`${name}的参赛成绩`, [
        ['赛事', '名次'],
        ...races.map((race) => [race.name, race.rank!.join('、')]),
      ])
    },
  },
} satisfies Feature

/**
 * The first row serves as the heading and is drawn like the others.
 */
function tablePage(title: string, rows: (string | number)[][]) {
  const lines = rows.map((cells) => `<tr>${cells.map((cell) => `<td>${cell}</td>`).join('')}</tr>`)
  return htmlPage(title, `<h1>${title}</h1><table width="100%">${lines.join('')}</table>`)
}
