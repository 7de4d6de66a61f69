import { expect, test } from 'vitest'
import { payAmountTip } from './checkout_records'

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
  const PayData = { unique_key: 'k', pay_amount: 100, left_amount: 300, ...coins }
  expect(payAmountTip({ PayData, PigeonCoinPay, AccounPay })).toBe(tip)
})
