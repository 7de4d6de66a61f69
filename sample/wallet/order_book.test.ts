/*
 * Pays orders through the routes and reads the ledger afterwards, so routes, order book and
 * deposit are tested together. Each test starts with a new `Sample` whose first user holds 268050
 * cents and 1200 coins. `advance` moves the sample's clock to reach time-outs, payment notices and
 * the end of a lock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import account from '../account/account'
import type { Form } from '../feature'
import { DAY } from '../kit'
import { Sample, type Session } from '../sample'
import credit, { lend, takeCreditTip } from './credit'
import deposit from './deposit'
import { balanceOf, book, coinsOf } from './ledger'
import { placeOrder } from './order_book'
import payments from './payments'

let sample: Sample
let session: Session
/**
 * Looked up on each call, because `beforeEach` replaces the sample.
 */
const user = () => sample.users[0]!
const post = (path: string, form: Form = {}) =>
  sample.handle('POST', path, form, session) as { code: number; data: any }
const password = '135790'

beforeEach(() => {
  sample = new Sample([account, credit, deposit, payments])
  session = Object.assign(sample.session(), { account: user().data.account })
})
afterEach(() => sample.close())

test('part payments stay booked while the order waits, and go back when it times out', () => {
  const order = placeOrder(sample, user(), { name: '鸽粮', cents: 300000, coinLimit: 500 })
  const { data } = post(`payment-${order.key}.html`, { channel: '2', bDcoin: '1', password })
  // 500 coins and the whole deposit of 268050 cents leave 31450 of 300000 cents.
  expect(data.result).toEqual({ surplus_amount: 314.5, dcoin_discount: 5 })
  expect([balanceOf(user()), coinsOf(user())]).toEqual([0, 700])
  sample.clock.advance(DAY)
  expect([balanceOf(user()), coinsOf(user()), post(`payment-${order.key}.html`).code]).toEqual([
    268050, 1200, 406,
  ])
})

test('an order is paid once, after the payer has paid; a second payment goes into the deposit', () => {
  const onPaid = vi.fn<() => void>()
  const { key } = placeOrder(sample, user(), { name: '鸽粮', cents: 1000, onPaid })
  for (const channel of ['3', '4']) post(`payment-${key}.html`, { channel })
  sample.clock.advance(5)
  expect(onPaid).not.toHaveBeenCalled()
  // Charge 0 is reported twice but counts once; charge 1 finds the order paid, so its 1000 cents
  // stay in the deposit.
  for (const charge of ['0', '0', '1']) post('outside-payment.html', { charge })
  sample.clock.advance(5)
  expect([onPaid.mock.calls.length, balanceOf(user())]).toEqual([1, 269050])
})

test('five wrong pay passwords lock the right one out for a while', () => {
  const { key } = placeOrder(sample, user(), { name: '鸽粮', cents: 1000 })
  const pay = (password: string) => post(`payment-${key}.html`, { channel: '2', password }).code
  // The fifth wrong password already answers 227, and so does the right one after it.
  expect([...'12345', password].map(pay)).toEqual([228, 228, 228, 228, 227, 227])
  // The lock lasts 600 seconds.
  sample.clock.advance(601)
  expect(pay(password)).toBe(0)
})

test('credit that falls due takes what the deposit has, and the rest on a later day', () => {
  lend(sample, user())
  book(sample, user(), -668050, '出价保证金')
  sample.play('credit-due', user().data.account)
  // Amounts are in yuan: the 100000 cents left are taken, and 4000 yuan stay owed.
  expect(takeCreditTip(user())).toEqual({ repayment: 1000, lack: 4000 })
  expect(post('withdrawals-start.html')).toEqual({ code: 5203, data: { balance: '4000.00' } })
  book(sample, user(), 450000, '交纳保证金')
  sample.clock.advance(DAY)
  // 450000 cents less the remaining 400000.
  expect([takeCreditTip(user()), balanceOf(user())]).toEqual([{ repayment: 4000, lack: 0 }, 50000])
})
