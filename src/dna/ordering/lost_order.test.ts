/*
 * Checks when an unpaid order counts as the one that a form has lost. Each case changes one thing
 * in a request that otherwise matches the order.
 */
import { expect, test } from 'vitest'
import type { DnaOrderDetail } from '../orders/dna_order'
import { isOrderOf } from './lost_order'
import type { DnaBuyRequest } from './rings'

/**
 * Mail and notes are absent here but empty in the request; both compare as empty text. 母鸽 is read
 * as relation 2.
 */
const order = {
  product_key: 'family',
  buyer_name: '张三',
  coupon_discount: '10.00',
  flag_info: [{ flag: 'A', is_testing: true, compare: [{ flag: 'B', relation_name: '母鸽' }] }],
} as DnaOrderDetail
const group = (flag: string, relation: number) => [{ flag: 'A', compare: [{ flag, relation }] }]
const request: DnaBuyRequest = { name: '张三 ', mail: '', remarks: '', coupon: 'c', data: group('B', 2) }

// Without a coupon in the request, the order's discount isn't looked at, so the last case still
// matches.
test.each<[string, boolean, Partial<DnaBuyRequest>, string?]>([
  ['the same form', true, {}],
  ['another test', false, {}, 'identity'],
  ['another ring', false, { data: group('C', 2) }],
  ['the other parent', false, { data: group('B', 1) }],
  ['another name on the report', false, { name: '李四' }],
  ['a form to which the coupon is no longer offered', true, { coupon: undefined }],
])('an unpaid order is taken for the lost one of %s: %s', (_name, isTaken, change, product = 'family') => {
  expect(isOrderOf(order, product, { ...request, ...change })).toBe(isTaken)
})
