/*
 * Checks how the postage kind and the first transport entry together give the postage line,
 * including kind 3 without an entry, which gives undefined.
 */
import { expect, test } from 'vitest'
import { postageOf } from './postage'

test.each([
  [2, [], { text: '免运费' }],
  [4, [], { text: '' }],
  ['5', [], { text: '上门自取', pickUp: { tel: '1', address: '店' } }],
  [3, [{ type: 1, price: 20 }], { text: '汽运：￥20元' }],
  [3, [{ type: 4, tel: '2', address: '棚' }], { text: '上门自取', pickUp: { tel: '2', address: '棚' } }],
  [3, [{ type: 5, price: 20 }], { text: '多件优惠' }],
  [3, [], undefined],
])('postage of kind %s with %o', (postage_type, entries, postage) => {
  const goods = { unique_key: 'a', name: '', postage_type, extraction_tel: '1', extraction_address: '店' }
  // `toEqual` ignores keys that are undefined, so rows without a pick-up place can leave out
  // `pickUp`.
  expect(postageOf(goods, entries)).toEqual(postage)
})
