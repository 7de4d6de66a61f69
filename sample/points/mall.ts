/** The points mall and its exchanges. */
import type { ExpressAddress } from '../../src/account/addresses/address_book'
import type { PendingPointsExchange, PointsExchangeResult } from '../../src/mall/integral/exchange'
import type { PointsGoodsDetail, PointsMallPage } from '../../src/mall/integral/points_goods'
import { addressesOf } from '../account/personal'
import type { User } from '../account/users'
import { rafflePlanOf } from '../activities/raffles/plans'
import { giveRaffleTicket } from '../activities/raffles/tickets'
import { Failure, keptForUser, type Feature, type SampleRequest } from '../feature'
import { found, pageOf } from '../kit'
import { clip, CLIP_SECONDS } from '../live/clips'
import { giveTicket } from '../lofts/tickets'
import { basketOf } from '../mall/orders/baskets'
import { complete } from '../mall/orders/delivery'
import { addressFields } from '../mall/orders/order_records'
import { placePointsOrder, tradeNumberOf } from '../mall/orders/points_orders'
import { PAGE_SIZE } from '../mall/records'
import type { Sample } from '../sample'
import { checkClaim, giveCoupon, pointsCoupons } from '../wallet/coupons'
import { ticketLofts } from './entry_tickets'
import {
  exchangedBy,
  exchangedOf,
  listedPointsGoods,
  pointsGoodsOf,
  statusOfItem,
  type PointsItem,
} from './goods'
import { pointsOf } from './ledger'

/**
 * Count and address may change until `result` is set; from then on the exchange stays as it is.
 */
interface Exchange {
  item: PointsItem
  count: number
  address?: ExpressAddress
  /** Once it is made; whoever confirms it again gets the same answer. */
  result?: PointsExchangeResult
}

const MOST_AT_ONCE = 10
const TICKET_TIPS = '<p>参赛券只限整张使用，不支持提现、找零。</p><p>兑换后一年内有效。</p>'
const DESCRIPTIONS = {
  1: '<p>协会自营店包邮发货。积分兑换的商品不支持退换。</p>',
  2: '<p>兑换后可在“我的优惠券”查看，下单时抵扣。</p>',
  3: '<p>兑换后可在“我的抽奖券”查看，每张可抽奖一次。</p>',
  4: TICKET_TIPS,
}

const pendingOf = keptForUser(() => new Map<string, Exchange>())

const itemIn = ({ sample, keys }: SampleRequest) =>
  found(
    pointsGoodsOf(sample).find(({ key }) => key === keys.key),
    4800,
  )

/** `overLimit` is the code for more than the user may have. */
function checkCount(sample: Sample, user: User, item: PointsItem, count: number, overLimit = 4804) {
  // Sold-out items pass here on purpose of the codes: they then fail the stock check with 4803,
  // while 4800 is left for items not yet or no longer on sale.
  if (![2, 5].includes(statusOfItem(sample, item))) throw new Failure(4800)
  // The count comes from a form by way of Number, so NaN, fractions, zero and negative numbers all
  // end here.
  if (!Number.isInteger(count) || count < 1) throw new Failure(4806)
  if (count > item.total - item.sold) throw new Failure(4803)
  // Counts earlier exchanges too: with a limit of 3 and 3 already taken, one more makes 4 and is
  // refused. A limit of 0 skips the check.
  if (item.limit && exchangedBy(user, item) + count > item.limit) throw new Failure(overLimit)
  if (count > (item.type === 1 ? MOST_AT_ONCE : 1)) throw new Failure(4810)
}

/** The pending exchange of a request, with the address that it names. */
function pendingIn({ user, keys, form }: SampleRequest) {
  const exchange = found(pendingOf(user).get(keys.key!), 4806)
  // Once the exchange is made, a named address is ignored. The entry is copied, so replacing a
  // field in the address book later does not alter the exchange.
  if (form.address && !exchange.result)
    exchange.address = {
      ...found(
        addressesOf(user).find(({ id }) => `${id}` === form.address),
        4808,
      ),
    }
  return exchange
}

/** Ends the request unless the item can be handed over; gives what does so at once, unless it is shipped. */
function handOver(sample: Sample, user: User, { item, address }: Exchange) {
  const now = sample.clock.now()
  if (item.type === 1) return void found(address, 4808)
  if (item.type === 4) return () => giveTicket(sample, user.data.account, item.price)
  if (item.type === 3) {
    if (rafflePlanOf(item.gives)!.end < now) throw new Failure(4802)
    return () => giveRaffleTicket(sample, user, item.gives)
  }
  const offer = found(
    pointsCoupons.find(({ unique_key, end_time }) => unique_key === item.gives && end_time >= now),
    4801,
  )
  // Has to run before the order is placed; a claim refused afterwards would already have cost the
  // points.
  checkClaim(sample, user, offer)
  return () => giveCoupon(sample, user, offer)
}

/**
 * All checks come first, then the order, then the counters, then the handing over. A refusal by
 * the checks or by the order, as for too few points, leaves stock and limits untouched.
 */
function make({ sample, user }: SampleRequest, exchange: Exchange): PointsExchangeResult {
  const { item, count, address } = exchange
  const { key, name, pictures, seller, points } = item
  checkCount(sample, user, item, count)
  const give = handOver(sample, user, exchange)
  const order = placePointsOrder(sample, user, {
    goods: { key, name, icon: pictures[0]!, seller },
    points,
    count,
    address,
  })
  item.sold += count
  exchangedOf(user).set(key, exchangedBy(user, item) + count)
  // What is handed over at once completes its order here; an order for goods stays open for
  // delivery.
  if (give) {
    give()
    complete(order)
  }
  // Read after the order, so these are the points that remain.
  return { point: pointsOf(user), order_no: tradeNumberOf(order), pay_time: order.create_time }
}

function detailOf(request: SampleRequest): PointsGoodsDetail {
  const { sample, session } = request
  // Looks the user up instead of requiring one, so a visitor can open the page and sees 0 points
  // and 0 exchanged.
  const user = sample.findUser(session.account)
  const item = itemIn(request)
  const { key, type, pictures, seller } = item
  const image = pictures.length > 1 ? pictures : pictures[0]
  return {
    goods: {
      unique_key: key,
      name: item.name,
      image,
      original: image,
      sale_integral: item.points,
      sale_init_price: item.price,
      status: statusOfItem(sample, item),
      sale_total: item.total,
      saled_total: item.sold,
      buy_limit: item.limit,
      buy_num: exchangedBy(user, item),
      end_time: item.end,
      desc: DESCRIPTIONS[type],
      postage_type: 2,
      video:
        pictures.length > 2 ? [{ url: clip('pigeon'), width: 640, height: 360, duration: CLIP_SECONDS }] : [],
      ...(type === 4 && { company_num: ticketLofts.length }),
    },
    goods_type: type,
    point: user ? pointsOf(user) : 0,
    share: `https://m.vexa.example/point-market-${key}.html`,
    image: pictures[0],
    seller: { name: seller.name, unique_key: seller.key },
    bCanBuy: !user?.data.ass_manager,
  }
}

export default {
  routes: {
    'POST point-market-{page}.html': ({ sample, keys, form }): PointsMallPage => {
      // The filter makes a new array, so the sort below does not reorder the kept list. Only ended
      // items are left out; those not yet on sale still show.
      const items = pointsGoodsOf(sample).filter((item) => statusOfItem(sample, item) !== 3)
      const direction = form.order_direction === 'desc' ? -1 : 1
      if (form.order_field === 'point') items.sort((one, other) => direction * (one.points - other.points))
      return {
        point: pageOf(items, keys.page, PAGE_SIZE).map(listedPointsGoods),
        share_url: 'https://m.vexa.example/point-market.html',
        share_title: 'Vexa协会积分商城',
        share_desc: '购物积分换好礼',
        share_image: items[0]?.pictures[0],
      }
    },

    'POST point-market-{key}.html': detailOf,

    'POST point-market-goods-{key}.html': (request) => {
      const { sample, user, form } = request
      const item = itemIn(request)
      const count = Number(form.count)
      checkCount(sample, user, item, count)
      // No code here removes a pending exchange, so the size only grows and a key does not come
      // twice.
      const key = `dh${pendingOf(user).size + 1}`
      pendingOf(user).set(key, {
        item,
        count,
        address: item.type === 1 ? basketOf(user, []).address : undefined,
      })
      return { key }
    },

    'POST point-market-build-{key}.html': (request): PendingPointsExchange => {
      const { sample, user, form } = request
      const exchange = pendingIn(request)
      // The count in the form is a change, not the new total: 1 pending and `5` sent make 6. It is
      // checked before it is added, so a refusal leaves the old count.
      if (form.count) {
        if (exchange.result) throw new Failure(4806)
        checkCount(sample, user, exchange.item, exchange.count + Number(form.count), 4807)
        exchange.count += Number(form.count)
      }
      const { item, count, address } = exchange
      const row = {
        icon: item.pictures[0],
        name: item.name,
        point: item.points,
        buy_count: count,
        limit: Number(item.type !== 1),
        tips: item.type === 4 ? TICKET_TIPS : '',
      }
      return {
        address: address && { id: address.id, ...addressFields(exchange) },
        seller: [{ name: item.seller.name, product: [row] }],
        c_point: item.points * count,
        u_point: pointsOf(user),
      }
    },

    'POST point-market-order-{key}.html': (request) => {
      if (request.keys.key!.startsWith('dh')) {
        const exchange = pendingIn(request)
        // Confirming again returns the stored result without paying twice. If `make` throws,
        // nothing is stored and the user can try again.
        return (exchange.result ??= make(request, exchange))
      }
      // Orders the item directly, and each call is a new exchange. No address is passed, so goods
      // end in 4808 on this path.
      return make(request, { item: itemIn(request), count: Number(request.form.count) })
    },
  },
} satisfies Feature
