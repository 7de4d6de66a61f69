/*
 * Checks `offer` from the outside: by the code it ends with, the price of the lot, its leader, and
 * the money taken from each user. Every test starts with a new `Sample`, a lot emptied of bids
 * that starts at 1000, and two users who bid against each other. `codeOf` turns both outcomes of a
 * bid into a number, so that a row of bids can be compared with a row of codes. Balances are in
 * cents while prices are not, hence a deposit of a fifth of the price appears as price * 20.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { User } from '../account/users'
import type { Failure } from '../feature'
import { DAY } from '../kit'
import { Sample } from '../sample'
import { balanceOf } from '../wallet/ledger'
import { isWaiting } from '../wallet/order_book'
import { leadingBid, lotOf, priceOf, rivalBids, type Lot } from './house'
import { offer, proxyPriceOf, winsOf } from './offers'
import { lotKey, named } from './sessions'

let sample: Sample, lot: Lot, one: User, other: User
/**
 * Changes the sample's own lot and returns that same object, so `offer` and the listeners see the
 * emptied bids too.
 */
const freshLot = (index: number, session = named.pigeons) =>
  Object.assign(lotOf(sample, lotKey(session, index))!, { bids: [], rivalTimes: [], startPrice: 1000 })

beforeEach(() => {
  sample = new Sample([])
  lot = freshLot(0)
  one = sample.findUser('10026001')!
  other = sample.findUser('10026002')!
})
afterEach(() => sample.close())

/**
 * The default for `on` is read at each call, so it is the lot of the running test. An error
 * without a code gives undefined, which matches none of the expected numbers.
 */
function codeOf(user: User, amount: number | string, isProxy = false, on = lot) {
  try {
    offer(sample, user, on, amount, isProxy)
    return 0
  } catch (failure) {
    return (failure as Failure).code
  }
}

test('refuses what breaks a rule, and takes nothing for it', () => {
  const before = balanceOf(one)
  expect(codeOf(other, 1000)).toBe(0)
  // With 1000 bid and a step of 200, the next price is 1200, so 1100 is too small a step. 99000
  // passes the price rules and fails at the deposit, which is judged last.
  expect([1000, 1100, 1200.5, '', 99000].map((amount) => codeOf(one, amount))).toEqual([
    1104, 1109, 1111, 1108, 359,
  ])
  expect(codeOf(other, 1200)).toBe(1112)
  expect(codeOf(sample.findUser(lot.seller.owner)!, 1200)).toBe(1129)
  expect(codeOf(sample.findUser('vexa010000')!, 1200)).toBe(1117)
  // 1250 leaves 50 over a full hundred, which gives 1110 on the lot with `stepType` 2, and it is a
  // rung of neither ladder.
  expect([1, 2, 3].map((index) => codeOf(one, 1250, false, freshLot(index)))).toEqual([1110, 1109, 1109])
  expect(
    [named.coming, named.ended].map((session) => codeOf(one, 1000, false, freshLot(0, session))),
  ).toEqual([1121, 1122])
  expect(balanceOf(one)).toBe(before)
})

test.each([
  [1400, false, 1138, 1600],
  [2000, false, 1136, 2000],
  [1400, true, 1134, 1600],
  [2000, true, 1135, 2000],
  [3000, false, 0, 3000],
  [3000, true, 0, 2200],
])('against a proxy of 2000, %i (proxy: %s) gets code %i at %i', (amount, isProxy, code, price) => {
  const before = [one, other].map(balanceOf)
  codeOf(other, 2000, true)
  // The bid has to come first in the array, since the price beside it is read after it. A bid of
  // 1400 is recorded, then answered with 1600; a proxy of 3000 first drives the old one to 2000
  // and then leads at 2200.
  expect([codeOf(one, amount, isProxy), priceOf(lot)]).toEqual([code, price])
  expect(leadingBid(lot)!.account).toBe((code ? other : one).data.account)
  // Only the leader's deposit stays held: 2200 costs the winner 44000 cents, and the other is back
  // at the old balance.
  expect([one, other].map((user, index) => before[index]! - balanceOf(user))).toEqual(
    code ? [0, price * 20] : [price * 20, 0],
  )
  expect(proxyPriceOf(sample, lot, other.data.account)).toBe(code ? 2000 : undefined)
})

test('a proxy answers strangers, and the won lot becomes an order for the rest of its price', () => {
  const before = balanceOf(one)
  // Repeating 3000 is refused because a new proxy must exceed the old one. Raising it to 4000 adds
  // no bid, so the price is still 1000 when the rival comes.
  expect([3000, 3000, 4000].map((amount) => codeOf(one, amount, true))).toEqual([0, 1133, 0])
  rivalBids(sample, lot)
  sample.clock.advance(7 * DAY)
  const [win] = winsOf(one)
  expect([priceOf(lot), win!.deposit, before - balanceOf(one)]).toEqual([1400, 28000, 28000])
  // 140000 cents for the price less the 28000 held.
  expect([win!.order.cents, isWaiting(win!.order)]).toEqual([112000, true])
})

test('the fixed price is the most that is paid, and ends the lot', () => {
  lot.fixedPrice = 5000
  // 6000 is cut to 5000, which closes the lot, so the next bid meets 1122. The order below is
  // 500000 cents less the deposit of 100000.
  expect([codeOf(one, 6000), priceOf(lot), codeOf(other, 7000)]).toEqual([0, 5000, 1122])
  expect(winsOf(one)[0]!.order.cents).toBe(400000)
})
