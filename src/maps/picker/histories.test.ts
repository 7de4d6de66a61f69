/*
 * Checks the two histories of the picker against the storage of the test phone, which is reset
 * before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { phone } from '../../../tests/phone'
import { onDeleteHistory, onInitAreaHistory, onSaveHistory, saveArea, searchedPlaces } from './histories'

beforeEach(phone.reset)

// 丙 has the coordinates of 甲 and so isn't added; the place is known by its position, not its text.
test('a searched place keeps its first entry, and is deleted alone', () => {
  const place = (posText: string, lat: number) => ({ posText, cityName: '', lng: 110, lat })
  for (const point of [place('甲', 30), place('乙', 31), place('丙', 30)]) onSaveHistory(point)
  expect(searchedPlaces()).toEqual([place('乙', 31), place('甲', 30)])
  onDeleteHistory({ lng: 110, lat: 30 })
  expect(searchedPlaces()).toEqual([place('乙', 31)])
})

// Eight names are stored, as 一 and 五 come twice; 五 keeps its old place between 六 and 四.
test('the last six cities show, and one chosen again stays in its place', () => {
  for (const Name of '一二三四五六七八一五') saveArea({ CountryId: '1', StateId: '1', CityId: '0', Name })
  expect(onInitAreaHistory().map(({ Name }) => Name)).toEqual([...'八七六五四三'])
})
