/** The users' goods and auction orders: placed, paid through the wallet's order book, and delivered. */
import type { ActivityReward } from '../../../src/mall/orders/paid/activity_reward'
import type { User } from '../../account/users'
import { giveRaffleTicket } from '../../activities/raffles/tickets'
import { leadingBid, listeners, priceOf } from '../../auction/house'
import { winsOf } from '../../auction/offers'
import { Failure, keptForUser } from '../../feature'
import { bookPoints, CENTS_A_POINT } from '../../points/ledger'
import type { Sample } from '../../sample'
import { couponsOf, giveCoupon, shownHeldCoupon } from '../../wallet/coupons'
import { book, holdProceeds } from '../../wallet/ledger'
import { placeOrder, refundMoney, refundOrder, type PayOrder } from '../../wallet/order_book'
import { GOODS_TYPES } from '../catalogue'
import { boughtOf } from '../terms'
import { basketOf, billOf, couponsUsedBy, lotLine, PLATFORM, sum, type Basket, type Bill } from './baskets'
import { complete, refuse, refuses, ship, SHIPS_AFTER, Stage, type Delivery } from './delivery'

export interface Order extends Delivery {
  /** 1 goods, 4 a won lot, 5 a lot bought at its fixed price. */
  kind: 1 | 4 | 5
  basket: Basket
  bill: Bill
  payment: PayOrder
  /** A won lot whose transport is still to be chosen. */
  isOpen?: boolean
  pickup?: { user_name: string; user_tel: string; captcha: string; at: number; receive_time?: number }
  /** What its receipt has earned. */
  rewards?: ActivityReward[]
}

/** The latest first. `myOrders` of `past.ts` has the older ones too. */
export const placedOrdersOf = keptForUser((): Order[] => [])

const couponReward = (sample: Sample, user: User): ActivityReward => ({
  type: 2,
  coupon: shownHeldCoupon(giveCoupon(sample, user, couponsOf(sample)[0]!)),
})

function ticketReward(sample: Sample, user: User, raffle: string): ActivityReward {
  const { id, end_time } = giveRaffleTicket(sample, user, raffle)
  return { type: 1, id, unique_key: raffle, end_time }
}

/** The payment of an order from 100 yuan earns a raffle ticket and a coupon. */
const rewardsOf = (sample: Sample, { bill, basket: { user } }: Order) =>
  bill.cents < 10000 ? [] : [ticketReward(sample, user, 'wheel'), couponReward(sample, user)]

/** Its receipt earns another coupon from 200 yuan, and from 1000 a ticket in its place. */
export function receiptRewardsOf(sample: Sample, order: Order) {
  const { cents } = order.bill
  const { user } = order.basket
  if (cents < 20000) return []
  return (order.rewards ??= [
    cents < 100000 ? couponReward(sample, user) : ticketReward(sample, user, 'tiger'),
  ])
}

/** Takes the stock and the coupons, or with -1 gives them back. */
export function hold({ basket, bill, payment }: Order, sign: 1 | -1) {
  const bought = boughtOf(basket.user)
  for (const { article, count, gifts = [] } of basket.lines) {
    if (!article) continue
    article.sold += sign * count
    bought.set(article.key, (bought.get(article.key) ?? 0) + sign * count)
    for (const gift of gifts) gift.article.sold += sign * gift.count
  }
  for (const held of couponsUsedBy(bill)) held.usedBy = sign > 0 ? payment.key : undefined
}

export const canBePickedUp = ({ kind, basket }: Order) =>
  kind !== 1 && basket.lines[0]!.type === GOODS_TYPES.pigeon

export const pointsFor = ({ bill, basket }: Order) =>
  Math.floor((bill.cents + basket.deposit) / CENTS_A_POINT)

export function awaitSeller(sample: Sample, order: Order) {
  sample.clock.after(SHIPS_AFTER, () => {
    if (order.stage !== Stage.paid) return
    if (order.bill.groups.some(({ seller }) => refuses(seller))) return refuse(order)
    if (!order.pickup) return ship(sample, order)
    order.pickup.receive_time = sample.clock.now()
    refundMoney(
      sample,
      order.payment,
      sum(order.bill.groups, ({ postage }) => postage),
    )
    complete(order)
  })
}

/** Makes an order of the mall of one in the order book. */
export function enterOrder(
  sample: Sample,
  terms: Pick<Order, 'kind' | 'basket' | 'bill' | 'payment' | 'isOpen'>,
) {
  const { payment } = terms
  const { user, name, out_trade_no } = payment
  const order: Order = {
    ...terms,
    stage: Stage.paid,
    onRefused() {
      hold(order, -1)
      refundOrder(sample, payment)
      book(sample, user, order.basket.deposit, `退还竞拍保证金：${name}`, out_trade_no)
    },
    onCompleted() {
      bookPoints(sample, user, pointsFor(order), '购物赠送')
      for (const { seller, cents, lines } of order.bill.groups)
        if (lines.some(({ article, lot }) => article ?? lot))
          holdProceeds(
            sample,
            sample.findUser(seller.owner)!,
            cents + order.basket.deposit,
            `出售${lines[0]!.name}`,
            out_trade_no,
          )
    },
  }
  payment.onClosed = () => hold(order, -1)
  payment.beforePayment = () => {
    if (order.isOpen) throw new Failure(403)
  }
  payment.onPaid = () => {
    order.isOpen = false
    awaitSeller(sample, order)
    return rewardsOf(sample, order)
  }
  placedOrdersOf(user).unshift(order)
  return order
}

export function placeMallOrder(sample: Sample, basket: Basket, bill: Bill, seconds?: number) {
  const { name, saleType } = basket.lines[0]!
  const coinLimit = saleType === 1 ? Math.min(500, Math.floor(bill.cents / 20)) : 0
  const payment = placeOrder(sample, basket.user, {
    name: `购买${name}`,
    cents: bill.cents,
    coinLimit,
    seconds,
  })
  const order = enterOrder(sample, { kind: saleType === 1 ? 1 : 5, basket, bill, payment })
  hold(order, 1)
  return order
}

// After the listener of `offers.ts`, which has made the win.
listeners.close.push((sample, lot) => {
  const user: User | undefined = sample.findUser(leadingBid(lot)?.account)
  const win = user && winsOf(user).find((win) => win.lot === lot)
  if (!user || !win) return
  const basket = basketOf(user, [{ ...lotLine(lot, priceOf(lot)), lot }], win.deposit)
  basket.coupons = { [PLATFORM]: '0', [lot.seller.key]: '0' }
  const isPaid = Boolean(win.order.pay_time)
  const order = enterOrder(sample, {
    kind: 4,
    basket,
    bill: billOf(sample, basket),
    payment: win.order,
    isOpen: !isPaid,
  })
  if (isPaid) awaitSeller(sample, order)
})
