/*
 * Pins the codes to an unbroken count and checks how a code finds its name.
 */
import { expect, test } from 'vitest'
import { onGetAssocName, wox_AssociationNameDatas } from './association_table'

test('codes count up from 010000 to 330000', () => {
  const codes = Array.from({ length: 33 }, (_, index) => `${String(index + 1).padStart(2, '0')}0000`)
  expect(wox_AssociationNameDatas.map((row) => row.value)).toEqual(codes)
})

// 10000 must find '010000', although it has no leading zero.
test.each([
  ['010000', '北京市信鸽协会'],
  [10000, '北京市信鸽协会'],
  [310000, '重庆市信鸽协会'],
  ['340000', ''],
  ['', ''],
])('name of association %j', (code, name) => {
  expect(onGetAssocName(code)).toBe(name)
})
