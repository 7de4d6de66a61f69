/** What the mall sells at fixed prices and the pigeons that it shows, made from the world's rows by rule. */
import type { CornerIcon } from '../../src/auction/lots/auction_goods'
import type { Coupon } from '../../src/wallet/coupons/coupons_common_data'
import { lotsOf } from '../auction/house'
import { named, singleLots } from '../auction/sessions'
import { kept, keptForUser } from '../feature'
import { cycle, DAY, HOUR, seeded, times } from '../kit'
import type { Sample } from '../sample'
import { daysFromNow, goods, picture, pigeons, sellerOf, type Pigeon, type Seller } from '../world'

export const GOODS_TYPES = { feed: 2, health: 3, tools: 4, other: 6, pigeon: 7, rings: 9 }

export interface Article {
  key: string
  name: string
  /** Of `GOODS_TYPES`. */
  type: number
  /** Finer than the type, as in "饮水器". */
  category: string
  seller: Seller
  pictures: string[]
  /** Yuan, outside its activity; `priceNow` gives what holds. */
  price: number
  activity?: { price: number; start: number; end: number }
  /** Offered and sold; orders change `sold`. */
  total: number
  sold: number
  /** For each user; 0 for none. */
  limit: number
  /** 1 not yet on sale, 2 on sale, 3 ended, 4 closed; `statusOfArticle` adds 5, sold out. */
  status: 1 | 2 | 3 | 4
  /** 1 on delivery, 2 free, 3 the seller's rate, 4 from the factory, 5 picked up, 6 collected by the seller. */
  postage: 1 | 2 | 3 | 4 | 5 | 6
  earnsPoints: boolean
  /** Rings that are sold in groups of so many. */
  groupOf?: number
  ringRange?: { start_value: string; end_value: string }
  corners: CornerIcon
  hasRedPacket: boolean
  views: number
  bird?: Pigeon
}

export interface ShowPigeon {
  key: string
  name: string
  seller: Seller
  bird: Pigeon
  views: number
}

const TYPE_OF: Record<string, number> = {
  鸽粮: GOODS_TYPES.feed,
  足环: GOODS_TYPES.rings,
  营养品: GOODS_TYPES.health,
  保健砂: GOODS_TYPES.health,
  图书: GOODS_TYPES.other,
  DNA检测: GOODS_TYPES.other,
  消毒清洁: GOODS_TYPES.other,
}

/** Every row of the world's goods comes in each. Two in three are the association's own, whose shop has over 200. */
const EDITIONS: [words: string, factor: number][] = [
  ['', 1],
  ['协会监制', 1.1],
  ['会员专享', 0.95],
  ['两件装', 1.9],
  ['公棚同款', 1.2],
  ['新手入门', 0.8],
  ['升级款', 1.3],
  ['赛季特供', 1.15],
  ['礼盒装', 1.6],
  ['经典款', 0.9],
  ['俱乐部团购', 4.5],
  ['冠军之选', 1.5],
  ['三件装', 2.7],
  ['周年纪念', 1.4],
  ['实惠装', 0.85],
]

const OWN_SHOP = sellerOf('dp301')
export const pigeonSellers = ['dp306', 'dp307', 'dp310'].map(sellerOf)
/** Shops with a partner's icon before their names. */
export const partnerIcon = ({ key }: Seller) =>
  ['dp301', 'dp306'].includes(key) ? picture('menu', 'verify') : undefined

const NOW = daysFromNow(0)

/** Of ten articles two are in an activity, one awaits its own and one has had it. */
function activityOf(index: number, price: number): Article['activity'] {
  const running = [-DAY, 2 * HOUR + index * 997]
  const coming = [3 * HOUR + index * 600, 5 * DAY]
  const [start, end] = { 1: running, 3: coming, 6: running, 8: [-3 * DAY, -DAY] }[index % 10] ?? []
  if (!start || !end) return
  return { price: Math.round(price * cycle([8.5, 7, 5.7], index)) / 10, start: NOW + start, end: NOW + end }
}

/** The first article has the plainest terms. */
function termsOf(index: number, price: number, total: number, sold: number) {
  return {
    price,
    activity: activityOf(index, price),
    total,
    sold: index % 23 === 12 ? total : sold,
    limit: index % 7 === 2 ? 2 : 0,
    status: ({ 25: 1, 33: 3, 47: 4 } as const)[index % 53] ?? 2,
    postage: cycle([2, 3, 2, 1, 2, 6, 5, 3, 4] as const, index),
    earnsPoints: index % 3 === 0,
    corners: {
      right_top: index % 9 === 4 ? picture('menu', 'verify') : undefined,
      left: index % 11 === 6 ? picture('menu', 'gift') : undefined,
      right: index % 17 === 10 ? picture('menu', 'cup') : undefined,
    },
    hasRedPacket: index % 19 === 7,
    views: index % 29 === 15 ? 0 : seeded(index + 1).whole(120, 9800),
  } satisfies Partial<Article>
}

function supply(index: number): Article {
  const edition = Math.floor(index / goods.length)
  // Each edition starts at another row, so that a row meets all terms.
  const row = cycle(goods, index + edition * 7)
  const [words, factor] = EDITIONS[edition]!
  const type = TYPE_OF[row.category] ?? GOODS_TYPES.tools
  const inGroups = row.name.includes('10枚')
  const ring = (offset: number) => `2027-01-${`${100001 + index * 100 + offset}`.padStart(7, '0')}`
  const variant = (step: number) => row.picture.replace(/\d+/, (seed) => `${Number(seed) + 240 * step}`)
  const sold = Math.round(row.sold / (edition + 1))
  return {
    key: `sp${4001 + index}`,
    name: `${words} ${row.name}`.trim(),
    type,
    category: row.category,
    seller: edition % 3 ? OWN_SHOP : sellerOf(row.seller),
    pictures: times(3, (view) => variant(edition + view * EDITIONS.length)),
    ...termsOf(index, Math.round(row.price * factor * 10) / 10, row.stock + sold, sold),
    ...(inGroups && { groupOf: 10, ringRange: { start_value: ring(0), end_value: ring(99) } }),
  }
}

function youngBird(index: number): Article {
  const parent = cycle(pigeons, index)
  const ring = `2026-${parent.ring.slice(5, 7)}-${3_100_000 + index * 37}`
  return {
    key: `sp${4501 + index}`,
    name: `“${parent.name}”${parent.sex === 1 ? '直女' : '直子'} ${ring} ${parent.plumage}`,
    type: GOODS_TYPES.pigeon,
    category: '信鸽',
    seller: cycle(pigeonSellers, index),
    pictures: [parent.picture, parent.eyePicture, parent.wingPicture],
    ...termsOf(index, 600 + ((index * 7) % 23) * 200, 1, 0),
    limit: 0,
    postage: cycle([3, 1, 5] as const, index),
    bird: { ...parent, ring },
  }
}

/** 300 supplies, of which the first are the world's `goods`, then 36 pigeons. */
export const articlesOf = kept(() => [
  ...times(goods.length * EDITIONS.length, supply),
  ...times(36, youngBird),
])

export const articleOf = (sample: Sample, key?: string) => articlesOf(sample).find((one) => one.key === key)

export const showPigeons: ShowPigeon[] = times(40, (index) => {
  const bird = cycle(pigeons, index + 11)
  return {
    key: `zs${7001 + index}`,
    name: `“${bird.name}” ${bird.ring} ${bird.bloodline}`,
    seller: cycle(pigeonSellers, index),
    bird,
    views: seeded(index + 1).whole(800, 26000),
  }
})

/** A pigeon with an odd number has all papers, another only its pedigree. */
export const hasAllPapers = (key: string) => Number(key.slice(2)) % 2 === 1

export const stockOf = ({ total, sold }: Article) => total - sold
export const statusOfArticle = (article: Article) =>
  article.status === 2 && stockOf(article) <= 0 ? 5 : article.status

export function activityState({ activity }: Article, now: number) {
  if (activity && now < activity.end) return now < activity.start ? 'coming' : 'running'
}

export const priceNow = (sample: Sample, article: Article) =>
  activityState(article, sample.clock.now()) === 'running' ? article.activity!.price : article.price

/** The lots that the mall lists beside its articles: the single ones, and those of the smaller sessions. */
export function mallLots(sample: Sample) {
  const { rolling, rings, pigeons, onSiteLater, coming, endPending, startPending, ended } = named
  return [singleLots, rolling, rings, pigeons, onSiteLater, coming, endPending, startPending, ended].flatMap(
    (session) => lotsOf(sample, session),
  )
}

/** Whether a coupon is for such wares, whatever their price. `saleType` is 1 for an article, 2 for a lot. */
export const couponCovers = (
  coupon: Coupon,
  { type, seller }: Pick<Article, 'type' | 'seller'>,
  saleType = 1,
) =>
  [0, saleType].includes(Number(coupon.product_sale_type)) &&
  [0, type].includes(Number(coupon.product_type)) &&
  (!coupon.seller_key || coupon.seller_key === seller.key)

/** The count of each article, by its key. */
export const cartOf = keptForUser(() => new Map<string, number>())
