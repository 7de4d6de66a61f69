/*
 * Checks which blocks and search types a shop shows, and that a newer record can't take them away.
 */
import { expect, test } from 'vitest'
import { blocksOf, renewed, searchTypesOf } from './store'

test("the home tab follows the seller's order, without unknown and empty blocks", () => {
  const some = [{ unique_key: 'a' }]
  // 'dove' stands for 'exhibition', and a repeated name stays repeated. 'info' and 'toString'
  // aren't block titles, 'auction' is empty and 'discount' is missing.
  const sort = ['purchase', 'dove', 'auction', 'info', 'toString', 'discount', 'purchase']
  const home = { info: { sort }, purchase: some, exhibition: some, recommend: some, auction: [] }
  expect(blocksOf(home)).toEqual(['purchase', 'exhibition', 'purchase'])
})

test('what a shop has offered stays offered', () => {
  expect(Object.keys(searchTypesOf())).toEqual(['product'])
  // The known `sale_dove` outlasts the newer false, and `sale_qualification` is added.
  const info = renewed({ sale_dove: true }, { sale_dove: false, sale_qualification: true })
  expect(Object.keys(searchTypesOf(info))).toEqual(['product', 'subject', 'auction', 'exhibition'])
})
