/*
 * Keeps the orders that are paid with points, places new ones and answers the requests to list,
 * show, confirm and delete them. All of them lie in one list for each sample, which starts with a
 * made-up history for the first fancier. A new order takes the points first, then joins the front
 * of the list, and the sample's clock ships it later. The routes reach the list through a filter
 * on the user, so nobody sees another's orders or deleted ones. The list and the detail page share
 * one conversion, so their sums and numbers agree.
 */
import type { ExpressAddress } from '../../../src/account/addresses/address_book'
import type { OrderGoods, PointsOrder } from '../../../src/mall/orders/records/mall_order'
import type { User } from '../../account/users'
import { Failure, kept, type Feature, type SampleRequest } from '../../feature'
import { DAY, found, pageOf } from '../../kit'
import { bookPastPoints, bookPoints } from '../../points/ledger'
import type { Sample } from '../../sample'
import { goods, sellerOf, type Seller } from '../../world'
import { basketOf } from './baskets'
import {
  confirmReceipt,
  isCalledOff,
  isOver,
  ship,
  shippingOf,
  SHIPS_AFTER,
  Stage,
  type Delivery,
} from './delivery'
import { addressFields } from './order_records'
import { regularBuyer } from './past'

export interface PointsTerms {
  goods: { key: string; name: string; icon: string; seller: Seller }
  /** For one. */
  points: number
  /**
   * The order costs `points` times this.
   */
  count: number
  address?: ExpressAddress
}

/**
 * The object in the list is the one that shipping and confirmation are given, so what they change
 * in it shows in the next answer.
 */
interface Exchange extends PointsTerms, Delivery {
  key: string
  user: User
  create_time: number
}

/**
 * Counts on the list never getting shorter: five orders give `jf8006` next. Deleting therefore
 * only marks an order; removing it would make a key appear twice.
 */
const nextKey = ({ length }: Exchange[]) => `jf${8001 + length}`

/** The latest first; the first fancier has one in each state. */
const exchangesOf = kept((sample) => {
  // The basket is empty because only the user's address is wanted from it.
  const user = sample.findUser(regularBuyer.account)!
  const { address } = basketOf(user, [])
  const made: Exchange[] = []
  for (const [index, stage] of [
    Stage.unhandled,
    Stage.refused,
    Stage.completed,
    Stage.shipped,
    Stage.paid,
  ].entries()) {
    const { key, name, picture, price } = goods[index * 2]!
    // The stages run from the oldest to the latest, three days apart: the first order is 12 days
    // and 5000 seconds old, the last just 5000 seconds. `unshift` then puts the latest in front.
    const create_time = sample.clock.now() - (4 - index) * 3 * DAY - 5000
    const terms = {
      goods: { key, name, icon: picture, seller: sellerOf('dp301') },
      points: Math.round(price) * 10,
      count: 1 + (index % 2),
      address,
    }
    // Starts as paid whatever its final stage. The stage is set at the end of the loop, so it has
    // the last word over what `ship` did just before.
    const order: Exchange = { ...terms, key: nextKey(made), user, create_time, stage: Stage.paid }
    if (stage === Stage.paid) sample.clock.after(SHIPS_AFTER, () => ship(sample, order))
    if (stage === Stage.shipped) ship(sample, order, create_time + DAY)
    if (stage === Stage.completed) order.shippedAt = create_time + DAY
    const spent = terms.points * terms.count
    bookPastPoints(user, create_time, -spent, `兑换${name}`)
    // Returns exactly what was spent, so an exchange that was called off leaves the balance as it
    // was.
    if (isCalledOff(stage)) bookPastPoints(user, create_time + DAY, spent, `退还积分：${name}`)
    made.unshift(Object.assign(order, { stage }))
  }
  return made
})

/** Takes the user's points, or ends the request when there are too few. Stock and limits are the caller's. */
export function placePointsOrder(sample: Sample, user: User, terms: PointsTerms) {
  // Comes first, so that a request that ends here leaves neither an order nor a planned shipment.
  bookPoints(sample, user, -terms.points * terms.count, `兑换${terms.goods.name}`)
  const all = exchangesOf(sample)
  const order: Exchange = {
    ...terms,
    key: nextKey(all),
    user,
    create_time: sample.clock.now(),
    stage: Stage.paid,
  }
  all.unshift(order)
  sample.clock.after(SHIPS_AFTER, () => ship(sample, order))
  return order
}

const own = ({ sample, user }: SampleRequest) =>
  exchangesOf(sample).filter((order) => order.user === user && !order.isDeleted)
/**
 * An unknown key, another user's order and a deleted order all count as not found.
 */
const asked = (request: SampleRequest) =>
  found(
    own(request).find(({ key }) => key === request.keys.key),
    373,
  )

/**
 * Leaves out the `jf` of the key: `jf8006` made at 1790000000 gives `17900000008006`.
 */
export const tradeNumberOf = ({ key, create_time }: Exchange) => `${create_time}${key.slice(2)}`

/**
 * The row carries the points for one, `integral` those for the whole order: 300 points and a count
 * of 2 give 600.
 */
function listed(order: Exchange) {
  const { key, stage, goods, points, count } = order
  const row: OrderGoods = {
    unique_key: goods.key,
    name: goods.name,
    icon: goods.icon,
    sale_integral: points,
    buy_count: count,
    status: 1,
    postage_type: 2,
  }
  return {
    unique_key: key,
    out_trade_no: tradeNumberOf(order),
    pay: 2,
    status: stage,
    product: [row],
    integral: points * count,
    postage: 0,
  }
}

export default {
  past: exchangesOf,
  routes: {
    'POST order-point-{tab:all|payed|send}-{page}.html': (request) => {
      const all = own(request)
      // Both totals cover all the user's orders, whichever tab and page were asked for.
      const [payed, send] = [Stage.paid, Stage.shipped].map((wanted) =>
        all.filter(({ stage }) => stage === wanted),
      )
      const orders = { all, payed, send }[request.keys.tab!]!
      return {
        list: pageOf(orders, request.keys.page, 20).map(listed),
        payedTotal: payed!.length,
        sendTotal: send!.length,
      }
    },

    'POST order-point-{key}.html': (request): PointsOrder => {
      const order = asked(request)
      // These three are taken out of the head because the detail page carries them under the
      // seller.
      const { product, integral, postage, ...head } = listed(order)
      const { name, key } = order.goods.seller
      return {
        ...head,
        ...addressFields(order),
        ...shippingOf(request.sample, order),
        create_time: order.create_time,
        postage_type: product[0]!.postage_type,
        seller: [{ name, seller_key: key, integral, postage, product }],
      }
    },

    'POST order-point-success-{key}.html': (request) => confirmReceipt(asked(request)),

    'POST order-point-succDel-{key}.html': (request) => {
      const order = asked(request)
      // An order that is still under way can't be deleted.
      if (!isOver(order)) throw new Failure(108)
      order.isDeleted = true
    },
  },
} satisfies Feature
