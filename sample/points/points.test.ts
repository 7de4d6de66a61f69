/*
 * Plays through exchanges, sign-ins, coupons and entry tickets with all features loaded and one
 * account signed in. Each test calls `start` first, which fills the shared `sample` so that it can
 * be closed afterwards. Time passes only where a test advances the clock by hand.
 */
import { afterEach, expect, test } from 'vitest'
import type { Form } from '../feature'
import { features } from '../find_features'
import { DAY, times } from '../kit'
import { Sample } from '../sample'
import { giftCoupons, giveCoupon } from '../wallet/coupons'
import { people } from '../world'
import { pointsLedgerOf, pointsOf } from './ledger'

let sample: Sample
afterEach(() => sample.close())

function start() {
  sample = new Sample(features)
  const session = Object.assign(sample.session(), { account: people[0]!.account })
  const ask = (path: string, form: Form = {}, method = 'POST') =>
    sample.handle(method, `${path}.html`, form, session) as { code: number; data: any }
  return { ask, user: sample.userOf(session) }
}

test('a refused exchange takes no points', () => {
  const { ask, user } = start()
  const order = (key: string, count = '1') => ask(`point-market-order-${key}`, { count }).code
  const pending = (key: string) => ask(`point-market-goods-${key}`, { count: '1' }).data.key
  const build = (key: string, form: Form) => ask(`point-market-build-${pending(key)}`, form).code

  // In turn: an unknown key, a sale that opens in a week, an item sold out, a pending exchange
  // that was never made, and a ticket for 1500 points, more than the account holds.
  expect([order('none'), order('jf4011'), order('jf4012'), order('dh9'), order(pending('jf7002'))]).toEqual([
    4800, 4800, 4803, 4806, 4805,
  ])
  // Each build starts from one pending piece: 1 + 2 exceeds the two in stock, 1 + 5 the limit of
  // five, and 1 + 10 the ten allowed at once.
  expect([
    build('jf4016', { count: '2' }),
    build('jf4005', { count: '5' }),
    build('jf4005', { address: '0815' }),
    build('jf4010', { count: '10' }),
  ]).toEqual([4803, 4807, 4808, 4810])
  expect(times(4, () => order('jf5001'))).toEqual([0, 0, 0, 4804])
  times(44, () => giveCoupon(sample, user, giftCoupons[0]!))
  expect(order('jf5002')).toBe(2605)
  // The mall sells its items for 90 days, so after 70 it is the coupon and the raffle behind them
  // that have run out, hence 4801 and 4802 instead of 4800.
  sample.clock.advance(70 * DAY)
  expect([order('jf5002'), order('jf6001')]).toEqual([4801, 4802])

  const spent = pointsLedgerOf(user).filter(({ name }) => name.startsWith('兑换满'))
  // Only the three coupons were paid for, at 50 points each: 860 - 150 = 710.
  expect([spent.length, pointsOf(user)]).toEqual([3, 710])
  expect(pointsLedgerOf(user).reduce((sum, { amount }) => sum + amount, 0)).toBe(710)
})

test('one sign-in a day; a run earns more, and a day left out ends it', () => {
  const { ask } = start()
  const state = () => ask('user-sync', {}, 'GET').data.user
  for (let day = 0; day < 3; day++) {
    expect([ask('day-sign').code, ask('day-sign').code]).toEqual([0, 108])
    expect(state()).toMatchObject({ bSignin: true, signin_days: day })
    sample.clock.advance(DAY)
  }
  // The third day in a row adds 20 to its 5, which makes 895. Today's sign-in is still open, so
  // all three days count as before today.
  expect(state()).toMatchObject({ bSignin: false, signin_days: 3, integral: 860 + 3 * 5 + 20 })
  sample.clock.advance(DAY)
  expect(state().signin_days).toBe(0)
})

test('a deleted coupon still counts against its limit; coupons and tickets expire by the clock', () => {
  const { ask } = start()
  ask('coupon-receive-all10')
  const mine = () => ask('my-coupon-allow-1', {}, 'GET').data
  ask('coupon-del', { key: [mine().list[0].record_key] })
  // Deleting takes the coupon off the list but not out of the count for its limit, so receiving it
  // again is refused.
  expect([mine().info.allow, ask('coupon-receive-all10').code]).toEqual([3, 2602])
  const tickets = () => ask('my-entry-ticket-available', {}, 'GET').data.info
  expect(tickets()).toMatchObject({ available: 2, invalid: 1 })
  sample.clock.advance(340 * DAY)
  expect([mine().info, tickets()]).toMatchObject([
    { allow: 0, invalid: 3 },
    { available: 1, invalid: 2 },
  ])
})
