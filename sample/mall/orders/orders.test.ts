/*
 * Tests the orders from purchase to receipt, refusal or time-out, mostly through the same requests
 * that the app sends. Each test calls `start` first, which puts a new sample into the shared
 * variable and returns helpers bound to one signed-in user; the sample is closed after each test.
 * Orders are made with `buy` and then `place`, paid directly through the wallet's order book, and
 * moved on by advancing the sample's clock. Results are checked both in the answers and in the
 * stock, coupons, coins, points and balance behind them.
 */
import { afterEach, expect, test } from 'vitest'
import { addressesOf } from '../../account/personal'
import { allLots, statusOf } from '../../auction/house'
import type { Form } from '../../feature'
import { DAY, HOUR } from '../../kit'
import { bookPoints, pointsOf } from '../../points/ledger'
import { Sample } from '../../sample'
import { usableCouponsOf } from '../../wallet/coupons'
import { balanceOf, bookCoins, coinsOf } from '../../wallet/ledger'
import { payByBalance, payByCoins, receivePayment, restOf } from '../../wallet/order_book'
import { people } from '../../world'
import { articleOf, articlesOf, stockOf } from '../catalogue'
import { woxGetStateID } from '../../../src/widgets/places/region_tables'
import checkout from './checkout'
import { RECEIVED_AFTER, Stage } from './delivery'
import orderRoutes from './order_routes'
import type { Order } from './orders'
import { myOrders } from './past'
import { placePointsOrder } from './points_orders'

let sample: Sample
afterEach(() => sample.close())

/**
 * Only the checkout and the order routes are loaded, so requests to other features cannot be used
 * in these tests.
 */
function start(person = people[3]!) {
  sample = new Sample([checkout, orderRoutes])
  const user = sample.findUser(person.account)!
  const session = Object.assign(sample.session(), { account: user.data.account })
  const ask = (path: string, form: Form = {}) =>
    sample.handle('POST', path, form, session) as { code: number; data: any }
  const buy = (key: string, count = 1) => ask('buy.html', { product: [key], count })
  // Relies on `myOrders` having the newest order first. The answer to the trade is dropped, so
  // tests that expect a refusal ask for `trade.html` themselves.
  const place = () => (ask('trade.html'), myOrders(sample, user)[0]!)
  return { user, ask, buy, place }
}

/**
 * Looks for a lot with more than an hour left, so that its own end does not interfere with the
 * purchase.
 */
function openLot(sample: Sample) {
  const now = sample.clock.now()
  return allLots(sample).find(
    (lot) => lot.fixedPrice && lot.bird && statusOf(lot, now) === 2 && lot.end > now + HOUR,
  )!
}

test('an order takes stock and coupons, which a cancel, a time-out and a refusal give back', () => {
  const { user, ask, buy, place } = start()
  const article = articlesOf(sample).find(({ key, postage }) => /[3-9]$/.test(key) && postage === 2)!
  // Read again at each check, since all three values change while the test runs.
  const holdings = () => [
    stockOf(article),
    usableCouponsOf(sample, user).filter(({ record_key }) => record_key.startsWith('owngift')).length,
    balanceOf(user),
  ]
  const before = holdings()
  // Each ending starts from the holdings that the one before has restored, so a leak in one of
  // them would show in the next round too.
  const endings = [
    (key: string) => ask(`order-cancel-${key}.html`),
    () => sample.clock.advance(HOUR),
    (key: string) => {
      // The last ending needs a paid order, because only such an order can be refused. It also
      // shows that a paid order can no longer be cancelled.
      payByBalance(sample, myOrders(sample, user)[0]!.payment)
      expect(ask(`order-cancel-${key}.html`).code).toBe(108)
      sample.play('sellerRefuses', user.data.account)
    },
  ]
  for (const end of endings) {
    buy(article.key, 2)
    const { payment } = place()
    // Placing takes two pieces and one gift coupon but no money, as the payment comes later.
    expect(holdings()).toEqual([before[0]! - 2, before[1]! - 1, before[2]])
    end(payment.key)
    expect(holdings()).toEqual(before)
  }
})

test('a coupon that another order has used is refused', () => {
  const { ask, buy, place } = start(people[0])
  const { seller } = ask('order-wait-dd9002.html').data
  const transport = { [seller[0].product[0].unique_key]: '1' }
  const form = { transport, coupon: { 0: 'giftshop' } }
  // The new order is placed first and so holds the coupon by the time the waiting order asks for
  // it.
  buy('sp4003')
  ask('order-confirm-take-sp4003.html', { coupon: { 0: 'giftshop' } })
  place()
  expect(ask('order-pay-dd9002.html', form).code).toBe(2600)
  // The same request without a coupon succeeds, which shows that the refusal came from the coupon
  // and not from the transport.
  expect(ask('order-pay-dd9002.html', { transport, coupon: { 0: '0' } }).code).toBe(0)
})

test('a paid order is shipped and received by the clock, and can be deleted only then', () => {
  const { ask, buy, place } = start()
  buy('sp4005')
  const order = place()
  payByBalance(sample, order.payment)
  sample.clock.advance(DAY)
  // After a day the seller has shipped, but a shipped order is not over, so deleting it fails with
  // 108.
  expect([order.stage, ask(`order-succDel-${order.payment.key}.html`).code]).toEqual([Stage.shipped, 108])
  sample.clock.advance(RECEIVED_AFTER)
  expect([order.stage, ask(`order-succDel-${order.payment.key}.html`).code]).toEqual([Stage.completed, 0])
})

test('what the buyer fetches is sent by nobody and costs no postage', () => {
  const { user, ask, buy, place } = start()
  // Pays whatever is left and returns a function, so that the record is fetched when the function
  // is called, after the clock has moved on.
  const paid = ({ payment }: Order) => {
    receivePayment(sample, payment, 3, restOf(payment))
    return () => ask(`order-payed-${payment.key}.html`).data
  }
  buy('sp4501')
  ask('order-confirm-take-sp4501.html', { transport: { sp4501: '4' } })
  const fetched = paid(place())

  const lot = openLot(sample)
  buy(lot.key)
  ask(`order-confirm-take-${lot.key}.html`, { transport: { [lot.key]: '1' } })
  const order = place()
  const registered = paid(order)
  // Read after the payment, so that any later difference comes from the refund.
  const before = balanceOf(user)
  const picker = { user_name: '林远翔', user_tel: '13800001001' }
  expect(ask(`receive-${order.payment.key}.html`, picker).code).toBe(0)
  sample.clock.advance(DAY)
  // Both goods are fetched or collected, but only the registered order skips shipping.
  // `awaitSeller` completes it after a day and returns its postage, 60 yuan, which appears in the
  // balance as 6000 cents. The other order has no registration and is shipped as usual.
  expect(fetched()).toMatchObject({ status: Stage.shipped, postage_type: 5, refund_amount: 0 })
  expect(registered()).toMatchObject({ status: Stage.completed, refund_amount: 60 })
  expect(balanceOf(user)).toBe(before + 6000)
})

test('a refused order gives its coins back as coins, and no more money than was paid', () => {
  const { user, ask, buy, place } = start()
  buy('sp4005', 8)
  const { payment } = place()
  // Books the difference, so the user has exactly 1000 coins whatever the sample began with.
  bookCoins(sample, user, 1000 - coinsOf(user), '鸽币充值')
  payByCoins(sample, payment)
  // The rest has to be read after the coins are spent and before the money arrives: it is the
  // money part alone, which the refund must match.
  const money = restOf(payment)
  receivePayment(sample, payment, 3, money)
  sample.play('sellerRefuses', user.data.account)
  // The coins are back at 1000, and the part they covered is the price less the money, so neither
  // part is refunded as the other.
  expect([coinsOf(user), payment.coins]).toEqual([1000, payment.cents - money])
  expect(payment.coins).toBeGreaterThan(0)
  expect(ask(`order-payed-${payment.key}.html`).data.refund_amount).toBe(money / 100)
})

test('limits, transport and remote provinces are enforced', () => {
  const { user, ask, buy } = start()
  buy('sp4003', 2)
  expect(ask('order-confirm-take-sp4003.html', { count: '1' }).code).toBe(1118)
  // The buyer's own address is moved to a remote province, which affects the goods that are sent
  // there.
  addressesOf(user)[0]!.state = woxGetStateID('拉萨')
  buy('sp4501')
  expect(ask('trade.html').code).toBe(403)
  // The record already marks the line as undeliverable when the transport is chosen, before the
  // trade itself is refused with 407.
  expect(
    ask('order-confirm-take-sp4501.html', { transport: { sp4501: '3' } }).data.product[0].freight_unable,
  ).toBe(true)
  expect(ask('trade.html').code).toBe(407)
  ask('order-confirm-take-sp4501.html', { transport: { sp4501: '4' } })
  articleOf(sample, 'sp4501')!.sold++
  expect(ask('trade.html').data).toEqual({})
})

test('a lot that is bought at its fixed price closes and makes one order of what was shown', () => {
  const { user, ask, buy, place } = start()
  const lot = openLot(sample)
  const balance = balanceOf(user)
  buy(lot.key)
  const { total } = ask(`order-confirm-take-${lot.key}.html`, { transport: { [lot.key]: '1' } }).data
  const { payment, kind } = place()
  // Kind 5 is a lot bought at its fixed price. The amount still to pay equals the total shown
  // before, in cents, and the balance is unchanged because placing the order does not pay it.
  expect([kind, lot.closed, restOf(payment), balanceOf(user)]).toEqual([5, true, total * 100, balance])
  // The lot made a single order, and a second attempt to buy it is refused since it is closed.
  expect([myOrders(sample, user).length, buy(lot.key).code]).toEqual([1, 1122])
})

test('a points order takes its points', () => {
  const { user } = start()
  const { key, name, pictures, seller } = articlesOf(sample)[0]!
  const terms = { goods: { key, name, icon: pictures[0]!, seller }, points: 500, count: 2 }
  // Brings the points to exactly 1200. Two pieces at 500 take 1000 and leave 200, too few for a
  // second order, which must fail without taking any points.
  bookPoints(sample, user, 1200 - pointsOf(user), '会员积分结转')
  placePointsOrder(sample, user, terms)
  expect(() => placePointsOrder(sample, user, terms)).toThrow('4805')
  expect(pointsOf(user)).toBe(200)
})
