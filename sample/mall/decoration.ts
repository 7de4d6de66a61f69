/** The pieces of which the association decorates the mall's pages. */
import type {
  MallActivityModule,
  PigeonItem,
  SessionItem,
} from '../../src/mall/browsing/modules/activity_module'
import type { DecorationItem } from '../../src/navigation/jump'
import { statusOf } from '../auction/house'
import { topicInfo, type Viewer } from '../auction/records'
import type { AuctionSession } from '../auction/sessions'
import type { Sample } from '../sample'
import { couponsOf, shownCoupon } from '../wallet/coupons'
import { picture } from '../world'
import {
  activityState,
  articlesOf,
  mallLots,
  partnerIcon,
  showPigeons,
  statusOfArticle,
  type Article,
} from './catalogue'
import { listedArticle, listedMallLot, type Ware } from './records'

/**
 * Where a tap leads. Callers give these as trailing arguments and may leave them all out, for a
 * piece that leads nowhere.
 */
type Target = [type?: number, unique_key?: string, second_key?: string]
const target = (title: string, [type, unique_key, second_key]: Target) => ({
  title,
  type,
  unique_key,
  second_key,
})

export const advert = (title: string, subtitle: string, seed: number, ...to: Target): DecorationItem => ({
  ...target(title, to),
  image: picture('banner', seed, title, subtitle),
  width: 750,
  height: 300,
})

/**
 * Half an `advert` in width and height, so two side by side take the width of one.
 */
export const halfAdvert: typeof advert = (title, subtitle, seed, ...to) => ({
  ...target(title, to),
  image: picture('tile', seed, title, subtitle),
  width: 375,
  height: 150,
})

export const slide = (title: string, subtitle: string, seed: number, ...to: Target): DecorationItem => ({
  ...target(title, to),
  image: picture('carousel', seed, title, subtitle),
})

/** The `top` of a module, for a light or a dark page. */
export const headingOn =
  (ground: 'light' | 'dark') =>
  (title: string, subtitle: string, ...to: Target): DecorationItem[] => [
    { ...target(title, to), image: picture('heading', ground, title, subtitle), width: 750, height: 76 },
  ]

/**
 * Goes by the status that counts stock, so sold-out articles are left out along with those not yet
 * on sale, ended or closed.
 */
export const onSale = (sample: Sample, test: (article: Article) => boolean) =>
  articlesOf(sample).filter((article) => statusOfArticle(article) === 2 && test(article))

export const ofType = (sample: Sample, ...types: number[]) =>
  onSale(sample, ({ type }) => types.includes(type))
/**
 * Includes articles whose activity is still to come, which sell at the full price until then;
 * those whose activity has ended are out.
 */
export const discounted = (sample: Sample) =>
  onSale(sample, (article) => Boolean(activityState(article, sample.clock.now())))
/** Small cards don't say when a sale begins, and so would promise its price. */
export const forSmallCards = (sample: Sample, articles: Article[]) =>
  articles.filter((article) => activityState(article, sample.clock.now()) !== 'coming')
/**
 * Depends on the clock, so the same call can give other lots later.
 */
export const openLots = (sample: Sample) =>
  mallLots(sample).filter((lot) => statusOf(lot, sample.clock.now()) === 2)
export const openPigeonLots = (sample: Sample) => openLots(sample).filter(({ bird }) => bird)

/** One of the second after every three of the first, as long as both last. */
export const mixed = (articles: Ware[], lots: Ware[]) => [
  ...articles.flatMap((article, index) => [
    article,
    ...(index % 3 === 2 ? lots.slice((index - 2) / 3, (index + 1) / 3) : []),
  ]),
  ...lots.slice(Math.floor(articles.length / 3)),
]

/**
 * `number` is the cards in a row: 3 with the usual two rows gives up to 6 articles. From three in
 * a row on, the cards are small, and coming activities are filtered out before the cut, so that
 * other articles fill their places.
 */
export const goodsRows = (
  sample: Sample,
  articles: Article[],
  number: number,
  rows = 2,
): MallActivityModule => ({
  info: { number: `${number}` },
  product: (number > 2 ? forSmallCards(sample, articles) : articles)
    .slice(0, number * rows)
    .map((article) => listedArticle(sample, article)),
})

/**
 * `from` counts lots, not rows: 4 with two in a row gives the fifth and sixth. A block that
 * follows another must start after its `number * rows` lots, or lots appear twice; past the end
 * the block is empty.
 */
export const lotRows = (sample: Sample, from: number, number: number, rows = 1): MallActivityModule => ({
  info: { number: `${number}` },
  auction: openPigeonLots(sample)
    .slice(from, from + number * rows)
    .map((lot) => listedMallLot(sample, lot)),
})

/**
 * The coupons come in the order of `couponsOf`, whatever the order of `keys`, and a key without a
 * coupon is passed over.
 */
export const couponBlock = ({ sample, session }: Viewer, ...keys: string[]) =>
  couponsOf(sample)
    .filter(({ unique_key }) => keys.includes(unique_key))
    .map((offer) => shownCoupon(offer, sample.findUser(session.account)))

/**
 * Keeps the order in which the sessions are given.
 */
export const sessionBlock = (viewer: Viewer, ...sessions: AuctionSession[]): SessionItem[] =>
  sessions.map((session) => {
    // Picks single fields, so that whatever else `topicInfo` returns stays out of the block. The
    // title, seller and count come from the session itself.
    const { unique_key, type, image, start_time, end_time, interval_times, auction_type, status } = topicInfo(
      viewer,
      session,
    )
    const names = { title: session.name, entity_name: session.seller.name, product_number: session.count }
    return { unique_key, type, image, start_time, end_time, interval_times, auction_type, status, ...names }
  })

/**
 * Cuts from a fixed list, so the same arguments give the same pigeons. `support` is always there,
 * but its image is undefined for sellers without a partner's icon.
 */
export const pigeonBlock = (from: number, count: number): PigeonItem[] =>
  showPigeons.slice(from, from + count).map(({ key, name, bird, seller }) => ({
    unique_key: key,
    title: name,
    image: bird.picture,
    entity_name: seller.name,
    support: { image: partnerIcon(seller) },
  }))
