/*
 * Checks the table built from the compact province text: its size, grouping and order, the rows
 * without a city id, and a few rows in full. Comparing with the region tables catches ids that
 * have shifted, since most ids are counted and not written out.
 */
import { woxGetCityName, woxGetStateData } from '@/widgets/places/region_tables'
import { expect, test } from 'vitest'
import { addressData } from './city_table'

const rows = Object.values(addressData).flat()

test('358 rows stand in 22 alphabetical groups, by province and city', () => {
  expect(Object.keys(addressData).join('')).toBe('ABCDEFGHJKLMNPQRSTWXYZ')
  expect(rows).toHaveLength(358)
  for (const [letter, group] of Object.entries(addressData)) {
    expect(group.length).toBeGreaterThan(0)
    expect(group.every((row) => row.py_all[0].toUpperCase() === letter)).toBe(true)
    // City ids stay below 1000, so the state id decides first. A row without a city id counts as 0
    // and comes before its province's numbered ones: 重庆 gives 22000, the next row of that province
    // 22333.
    const order = group.map((row) => Number(row.stateId) * 1000 + Number(row.cityId ?? 0))
    expect(order).toEqual(order.toSorted((a, b) => a - b))
  }
})

test('only the municipalities lack a city id, and every character has its initial', () => {
  expect(rows.filter((row) => !('cityId' in row)).map((row) => row.name)).toEqual([
    '北京',
    '上海',
    '天津',
    '重庆',
  ])
  // One initial per character, so a syllable missing from a reading shows up here.
  for (const row of rows) expect(row.py_head, row.name).toHaveLength(row.name.length)
})

test('the table and the region tables mean the same places by their ids', () => {
  for (const { name, stateId, cityId } of rows) {
    const regionName = cityId ? woxGetCityName(stateId, cityId) : woxGetStateData()[stateId]
    // The region tables' names may end in 市 or 盟, which the rows leave out.
    expect(regionName.replace(/[市盟]$/, '')).toBe(name)
  }
})

test.each([
  ['石家庄', '3', '33', '130000', 'sjz', 'shijiazhuang'],
  ['吕梁', '4', '54', '140000', 'll', 'lvliang'],
  ['重庆', '22', undefined, '500000', 'zq', 'zhongqing'],
  ['彭水苗族土家族自治县', '22', '336', '500000', 'psmztjzzzx', 'pengshuimiaozutujiazuzizhixian'],
  ['阿坝藏族羌族自治州', '23', '355', '510000', 'abczqzzzz', 'abacangzuqiangzuzizhizhou'],
  ['成都', '23', '337', '510000', 'cd', 'chengdu'],
  ['西安', '27', '390', '610000', 'xa', 'xian'],
  ['昆玉', '31', '449', '650000', 'ky', 'kunyu'],
])('row of %s', (name, stateId, cityId, adcode, py_head, py_all) => {
  // toEqual ignores undefined properties, so the expected cityId of 重庆 matches a row that has no
  // such key.
  expect(rows.find((row) => row.name === name)).toEqual({
    name,
    countryId: '1',
    stateId,
    cityId,
    adcode,
    py_head,
    py_all,
  })
})
