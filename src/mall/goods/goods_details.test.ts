/*
 * Checks the helpers that turn goods' fields into texts and states. Rows mix numbers with numeric
 * strings, since both must give the same result.
 */
import { expect, test } from 'vitest'
import { priceActivityOf, refusalText, stockText, unavailableMark, unitsOf } from './goods_details'

/**
 * 30 in total less 12 sold leaves the 18 in the stock texts below.
 */
const goods = { unique_key: 'a', name: '', sale_total: '30', saled_total: 12 }

test.each([
  [{ type: 1, sale_unit: '1' }, '元/个', '18个'],
  [{ type: '1', sale_unit: 2, unit_count: 10 }, '元/组（1组10个）', '18组'],
  [{ type: 9, sale_unit: 2, unit_count: 10 }, '元', '18'],
])('the units of %o', (fields, price, stock) => {
  expect([unitsOf({ ...goods, ...fields }).price, stockText({ ...goods, ...fields })]).toEqual([price, stock])
})

// A price of 0 rules out an activity even when `bActivity` is true, and a negative interval
// doesn't count as coming.
test.each([
  [{ sale_init_price: 0, bActivity: true, activity_interval: 9 }, undefined],
  [{ sale_init_price: '9', bActivity: true }, 'running'],
  [{ sale_init_price: 9, activity_interval: '9' }, 'coming'],
  [{ sale_init_price: 9, bActivity: false, activity_interval: -9 }, undefined],
])('the activity of %o', (fields, activity) => {
  expect(priceActivityOf({ ...goods, ...fields })).toBe(activity)
})

// A 5 means sold out as a goods status, but over the purchase limit as a refusal.
test('only goods on sale, and only those that the server calls orderable, are bought', () => {
  const marks = ['2', 5, 1, undefined].map((status) => unavailableMark({ ...goods, status }))
  expect(marks).toEqual(['', '无货', '无效', '无效'])
  const unknown = '系统错误，请稍后重试'
  expect(['0', 5, 9, null].map(refusalText)).toEqual(['', '超过限购数量', unknown, unknown])
})
