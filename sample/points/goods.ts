/** What the points mall offers. */
import type { PointsGoodsSummary } from '../../src/mall/integral/points_goods'
import type { User } from '../account/users'
import { kept, keptForUser } from '../feature'
import type { Sample } from '../sample'
import { pointsCoupons } from '../wallet/coupons'
import { daysFromNow, goods, picture, sellers, type Seller } from '../world'

export interface PointsItem {
  key: string
  /** 1 goods, 2 a coupon, 3 a raffle ticket, 4 an entry ticket. */
  type: 1 | 2 | 3 | 4
  name: string
  pictures: string[]
  seller: Seller
  points: number
  /** Its worth in yuan. */
  price: number
  total: number
  /**
   * Grows with each exchange, so an item is live state and not just a description; what is left is
   * `total - sold`.
   */
  sold: number
  /** For each user; 0 for none. */
  limit: number
  start: number
  end: number
  /** The key of its coupon or its raffle. */
  gives?: string
}

type Terms = Pick<PointsItem, 'key' | 'type' | 'name' | 'points' | 'price' | 'pictures'> & Partial<PointsItem>

/**
 * The terms are spread last and so override the defaults. An item that names neither has 200 - 36
 * = 164 pieces left.
 */
const item = (terms: Terms): PointsItem => ({
  seller: sellers[0]!,
  total: 200,
  sold: 36,
  limit: 0,
  start: daysFromNow(-30),
  end: daysFromNow(90),
  ...terms,
})

const voucher = (seed: number, title: string, subtitle: string) => [picture('voucher', seed, title, subtitle)]

/**
 * Three points for a yuan: the ticket for 100 yuan costs 300 points, the one for 500 costs 1500.
 */
const entryTicket = (key: string, price: number) =>
  item({
    key,
    type: 4,
    name: `${price}元公棚参赛券`,
    points: price * 3,
    price,
    limit: 2,
    pictures: voucher(0, `${price}元`, '参赛券'),
  })

const raffleTicket = (key: string, gives: string, name: string) =>
  item({
    key,
    type: 3,
    name: `${name}抽奖券`,
    points: 20,
    price: 0,
    gives,
    pictures: voucher(2, '抽奖券', name),
  })

/**
 * Exceptions by key, applied to goods only: a limit of five, a sale that opens in a week, one sold
 * out, and one with two pieces left.
 */
const PARTICULAR: Record<string, Partial<PointsItem>> = {
  jf4005: { limit: 5 },
  jf4011: { start: daysFromNow(7) },
  jf4012: { sold: 200 },
  jf4016: { sold: 198 },
}

/**
 * Kept for the sample, so pieces sold in one request are missing in the next. The order here is
 * the order of the mall when no sorting is asked for.
 */
export const pointsGoodsOf = kept((): PointsItem[] => [
  entryTicket('jf7001', 100),
  ...pointsCoupons.map(({ unique_key: gives, amount, use_limit }, index) =>
    item({
      key: `jf${5001 + index}`,
      type: 2,
      name: `满${use_limit}减${amount}元${index ? '鸽粮' : '通用'}优惠券`,
      points: amount * 10,
      price: amount,
      limit: 3,
      gives,
      pictures: voucher(1, `${amount}元`, '优惠券'),
    }),
  ),
  raffleTicket('jf6001', 'wheel', '幸运大转盘'),
  ...goods
    .toSorted((one, other) => one.price - other.price)
    .map(({ key: own, name, price, picture: cover }, index) => {
      const key = own.replace('sp', 'jf')
      // The goods take turns with three, two and one picture, as 3 - 0, 3 - 1 and 3 - 2. The
      // detail page depends on the number: it shows a video only with three and a single image
      // with one.
      const pictures = [cover, picture('loft', index), picture('pigeon', index)].slice(0, 3 - (index % 3))
      // Rounds before multiplying, so the points are whole tens: 45.6 yuan makes 460. The
      // exceptions come last to win over the rest.
      return item({ key, type: 1, name, points: Math.round(price) * 10, price, pictures, ...PARTICULAR[key] })
    }),
  raffleTicket('jf6002', 'tiger', '好运摇摇乐'),
  entryTicket('jf7002', 500),
])

/** Pieces, by the goods' keys. */
export const exchangedOf = keptForUser(() => new Map<string, number>())
/**
 * A visitor without an account has exchanged nothing and gets 0.
 */
export const exchangedBy = (user: User | undefined, { key }: PointsItem) =>
  (user && exchangedOf(user).get(key)) ?? 0

/** 1 not yet on sale, 2 on sale, 3 ended, 5 sold out. */
export function statusOfItem({ clock }: Sample, { start, end, total, sold }: PointsItem) {
  // The time of sale is judged before the stock, so a sold-out item reads 3 once its sale is over.
  // Both `start` and `end` still belong to the sale.
  if (clock.now() < start) return 1
  if (clock.now() > end) return 3
  return sold < total ? 2 : 5
}

export const listedPointsGoods = ({
  key,
  name,
  pictures,
  points,
  price,
}: PointsItem): PointsGoodsSummary => ({
  unique_key: key,
  goods_name: name,
  goods_cover: pictures[0],
  goods_point: points,
  init_price: price,
})
