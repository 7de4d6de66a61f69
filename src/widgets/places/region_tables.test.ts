/*
 * Checks that the region tables fit together, that callers can't change the shared ones, and that
 * ids lead to names and names back to a state.
 */
import { expect, test } from 'vitest'
import {
  woxGetAddressData,
  woxGetAddressText,
  woxGetCityData,
  woxGetStateData,
  woxGetStateID,
} from './region_tables'

test('every state has cities, and city ids are unique over all states', () => {
  const { state, city, region } = woxGetAddressData()
  expect(Object.keys(city)).toEqual(Object.keys(state[1]))
  const cityIds = Object.values(city).flatMap((cities) => Object.keys(cities))
  // Districts are stored by city id alone, so an id used in two states would mix up their
  // districts.
  expect(new Set(cityIds).size).toBe(cityIds.length)
  expect(cityIds.toSorted()).toEqual(Object.keys(region).toSorted())
  expect(Object.values(city).every((cities) => Object.keys(cities).length > 0)).toBe(true)
})

test('entries added by a caller stay in its own copy', () => {
  const { state } = woxGetAddressData()
  state[1]['0'] = '全部'
  // Whole-number keys are listed in ascending order, so the entry added last comes first.
  expect(Object.values(state[1])[0]).toBe('全部')
  woxGetStateData()['0'] = '全部'
  woxGetCityData(19)['0'] = '全部'
  expect(woxGetAddressData().state[1]['0']).toBeUndefined()
  expect(woxGetStateData()['0']).toBeUndefined()
  expect(woxGetCityData('19')['0']).toBeUndefined()
  expect(woxGetCityData(0)).toEqual({})
})

// An id that doesn't belong to its parent ends the text there: 130102 is no district of city 245.
test.each([
  [[null, 19, 245, 440106], '广东省广州市天河区'],
  [[1, '19', '245', 0], '广东省广州市'],
  [[0, '01', 3], '北京市朝阳区'],
  [[undefined, 19], '广东省'],
  [[1, 19, 33, 130102], '广东省'],
  [[1, 19, 245, 130102], '广东省广州市'],
  [[1, 0, 245], ''],
  [[1, '', ''], ''],
] as const)('address text of %j', ([country, state, city, region], text) => {
  expect(woxGetAddressText(country, state, city, region)).toBe(text)
})

// 吉林市 matches the province 吉林省 once the suffixes are cut, before any city is looked at.
test.each([
  ['广东省', '19'],
  ['广东', '19'],
  ['重庆市', '22'],
  ['内蒙古自治区', '5'],
  ['吉林市', '7'],
  ['深圳市', '19'],
  ['天河区', '19'],
  ['朝阳区', '0'],
  ['东京都', '0'],
  ['', '0'],
])('state of %s', (name, id) => {
  expect(woxGetStateID(name)).toBe(id)
})
