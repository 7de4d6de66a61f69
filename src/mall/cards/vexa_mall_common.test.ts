/*
 * Checks the helpers that turn raw goods into badges, activity states, tags and cards. Figures
 * come both as numbers and as text, and the cases hold both to the same result.
 */
import { expect, test } from 'vitest'
import {
  activityOf,
  cardsBySaleType,
  GetGoodsPriceScale,
  isOutOfStock,
  onGetMallGoodsCouponsPostage,
  type MallGoods,
} from './vexa_mall_common'

const goods = (fields: Partial<MallGoods>): MallGoods => ({ unique_key: 'a', ...fields })

// 57 of 100 yuan is 57 percent, shown as 5.7. Anything above 99 percent gets no badge, so 990 of
// 1000 gives 9.9 but 991 gives 0. A price of 0 is raised to 0.1, since 0 means no badge.
test.each([
  [85, 100, 8.5],
  [57, 100, 5.7],
  ['0.57', '1.00', 5.7],
  [0, 100, 0.1],
  [990, 1000, 9.9],
  [991, 1000, 0],
  [100, 100, 0],
  [50, 0, 0],
  [undefined, 100, 0],
])('%s of %s yuan is the discount %s', (sale_price, sale_init_price, figure) => {
  expect(GetGoodsPriceScale(goods({ sale_price, sale_init_price }))).toBe(figure)
})

// Without `bActivity`, or without an initial price above 0, there is no activity, whatever the
// interval says.
test.each([
  [{ bActivity: true, activity_interval: 5 }, 'running'],
  [{ bActivity: false, activity_interval: '5' }, 'coming'],
  [{ bActivity: false, activity_interval: '0' }, undefined],
  [{ activity_interval: 5 }, undefined],
  [{ bActivity: true, sale_init_price: '0.00' }, undefined],
])('the activity of %o is %s', (fields, activity) => {
  expect(activityOf(goods({ sale_init_price: 100, ...fields }))).toBe(activity)
})

test('stock and tags are read by value', () => {
  // A missing status counts as in stock, while 0 does not.
  const masked = ['2', 1, undefined, 5, '3', 0].map((status) => isOutOfStock(goods({ status })))
  expect(masked).toEqual([false, false, false, true, true, true])
  const tags = (fields: Partial<MallGoods>) =>
    onGetMallGoodsCouponsPostage(goods(fields)).map(({ text }) => text)
  // A coupon without an amount gets no tag.
  expect(tags({ coupon: {}, postage_type: 1 })).toEqual([])
  expect(tags({ coupon: { use_limit: '0', amount: 5 } })).toEqual(['领券减5'])
  expect(tags({ coupon: { use_limit: 99, amount: 10 }, postage_type: '2', g_point: '1' })).toEqual([
    '领券99减10',
    '免运费',
    '送积分',
  ])
})

// The unknown 9 is dropped and the other four keep their order.
test('each record gets the card of its own kind, and an unknown one takes no other with it', () => {
  const cards = cardsBySaleType([2, '1', 9, 1, '2'].map((sale_type) => goods({ sale_type })))
  expect(cards.map(({ kind }) => kind)).toEqual(['lot', 'goods', 'goods', 'lot'])
})
