/*
 * Checks the bill amounts, state lookups and tips of orders against fixed cases. Most cases start
 * from `order`, a paid and completed order, and change only the fields that matter. Numbers are
 * often given as text, because the code has to take both.
 */
import { expect, test } from 'vitest'
import { groupAmount, postageText } from './bills'
import { paidPartText, pickupOf, type MallOrder } from './mall_order'
import { receiptTip, refundTip, stateOf, timeToPay } from './order_states'

/**
 * Each entry of `statuses` makes a seller group of its own with one item, so two statuses also
 * mean two sellers. `fields` comes last and may replace anything.
 */
const order = (fields: Partial<MallOrder>, statuses = [1]): MallOrder => ({
  unique_key: 'a',
  out_trade_no: '1',
  pay: '2',
  status: '5',
  seller: statuses.map((status) => ({
    name: '',
    seller_key: '',
    total: '3.10',
    product: [{ unique_key: '', name: '', buy_count: 1, status }],
  })),
  ...fields,
})

// The cases cover differing free types, a seller's price beside another type, a type without
// words, and an unknown type beside a known one.
test.each([
  [[2, 1], '￥0.00'],
  [[2, '3'], '￥12.50'],
  [[4], '--'],
  [[4, 6, 6], '运费由卖家收取'],
])('the postage of goods of the types %j reads %s', (types, text) => {
  expect(
    postageText(
      types.map((postage_type) => ({ postage_type })),
      12.5,
    ),
  ).toBe(text)
})

test('states outside the table, and the unknown channel and the empty pickup', () => {
  // Status 9 lies past the end of the paid names, and status 4 past the three unpaid ones.
  expect(stateOf({ pay: 2, status: 9 })).toEqual({ list: '交易成功', actions: [] })
  expect(stateOf({ pay: '1', status: '4' })).toEqual({ list: '支付超时', actions: ['delete'] })
  // A known channel wins over the name sent with it; 99 is in no list, so the sent name shows.
  expect(
    [{ channel: '13' }, { channel: 99 }].map((part) =>
      paidPartText({ ...part, amount: 5, channel_name: '云闪付' }),
    ),
  ).toEqual(['微信支付：￥5', '云闪付：￥5'])
  // No record may come as an empty list, an empty object or null.
  expect([[] as [], {}, null].map((receive) => pickupOf(order({ receive })))).toEqual([
    undefined,
    undefined,
    undefined,
  ])
})

test('coins, the postage discount and the platform coupon lower the amount of a single seller only', () => {
  const amounts = (made: MallOrder) => made.seller.map((group) => groupAmount(made, group))
  const lowered = { dcoin_discount: 2, discount_amount: '1' }
  // The order has no total here, so the group's 3.10 is used: 3.10 − 1 − 2 = 0.1.
  expect(amounts(order(lowered))).toEqual([0.1])
  // The order's own 2.60 goes before the group's 3.10, and the missing postage discount takes
  // nothing off.
  expect(amounts(order({ total: '2.60', dcoin_discount: 2 }))).toEqual([0.6])
  // With two sellers, each keeps its own total and the reductions are ignored.
  expect(amounts(order({ ...lowered, total: '5.70' }, [1, 1]))).toEqual(['3.10', '3.10'])
  expect(amounts(order({ ...lowered, pay: 1 }))).toEqual(['3.10'])
})

// The patterns are anchored at the start, as the tips differ mainly in their opening: whether the
// discount is named, and whether the money waits for the receipt.
test.each([
  [{ status: 3 }, [1], /^货款将在7/],
  [{ status: 1, discount_amount: 2 }, [2], /^$/],
  [{ discount_amount: '0' }, [1], /^$/],
  [{ discount_amount: 2 }, [1], /^商家运费优惠款项将在确认收货后/],
  [{}, [1, 2], /^无货商品款项将在确认收货后/],
  [{ discount_amount: 2 }, [1, 3], /^无货商品款项、商家运费优惠款项将在确认收货后/],
  [{}, [2], /^货款将在7/],
  [{ discount_amount: 2 }, [2], /^无货商品款项、商家运费优惠款项将在7/],
])('the refund tip of %j with goods in the states %j', (fields, statuses, tip) => {
  expect(refundTip(order(fields, statuses))).toMatch(tip)
})

test('the times that are left', () => {
  expect([86707, 9].map(receiptTip)).toEqual(['还剩01天00时05分07秒自动确认收货', '还剩09秒自动确认收货'])
  // One second above a day brings in the day pattern; exactly a day or an hour stays in the
  // smaller one.
  expect([86401, 86400, 3600].map((given) => timeToPay(given, given))).toEqual([
    '01 天 00：00：01',
    '24：00：00',
    '60：00',
  ])
})
