/*
 * Covers the tip that names what a payment takes, and the reuse of a waiting order, where a single
 * stubbed fetch plays the server and `status` sets what it says of the last order.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { phone } from '../../../tests/phone'
import { endOrder } from '../payment/last_orders'
import { checkOut, payAmountTip, type PaymentData } from './checkout_records'

afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

test.each([
  [{ dcoin_can_discount: 5 }, 1, false, '当前正在使用【鸽币 】抵扣支付￥5,'],
  [
    { dcoin_can_discount: 12.34 },
    1,
    true,
    '当前正在使用【鸽币 】抵扣支付￥12.34,【账户余额 】抵扣支付￥87.66,',
  ],
  [{ dcoin_can_discount: 5, dcoin_discount: '40.00' }, 0, true, '当前正在使用【账户余额 】抵扣支付￥60,'],
  [{ dcoin_discount: 100 }, 0, true, ''],
])('the tip names what leaves the account: %j', (coins, PigeonCoinPay, AccounPay, tip) => {
  // The balance of 300 exceeds each rest, so the tip shows the rest: 100 less 12.34 is 87.66.
  const PayData = { unique_key: 'k', pay_amount: 100, left_amount: 300, ...coins }
  expect(payAmountTip({ PayData, PigeonCoinPay, AccounPay })).toBe(tip)
})

test('buying the same again leads to the last order while that waits, and to a new one once it is over, reported or an hour old', async () => {
  phone.reset()
  let status: number | undefined = 1
  vi.stubGlobal('fetch', async (address: string) => {
    // Rejects as fetch does without a network. Buying 'c' then leaves no entry: an unknown state
    // neither pays nor places an order.
    if (status === undefined) throw new TypeError('Failed to fetch')
    const data = address.includes('channel') ? { pay_amount: 45, surplus_amount: 25 } : { status }
    return Response.json({ code: 0, data })
  })
  const heard: string[] = []
  async function buy(unique_key: string) {
    await checkOut('texts', {
      place: async () => ({ unique_key, pay_amount: 45 }),
      pay: (order: PaymentData) => heard.push(`${order.unique_key} ${order.pay_amount}`),
      onPaid(key) {
        endOrder(key)
        heard.push(`${key} is paid`)
      },
    })
  }
  await buy('a')
  await buy('b')
  status = undefined
  await buy('c')
  status = 4
  await buy('d')
  status = 3
  await buy('e')
  await buy('f')
  status = 1
  // The argument is evaluated through the fresh spy, which still calls the real clock, so time
  // stands 61 minutes ahead from here.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 61 * 60 * 1000)
  await buy('g')
  expect(heard).toEqual(['a 45', 'a 25.00', 'd 45', 'd is paid', 'f 45', 'g 45'])
})
