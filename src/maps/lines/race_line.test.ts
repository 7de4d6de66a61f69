/*
 * Checks how a race line is cut into pass points, how their weather is asked for and weighed, and
 * how a line is saved. Addresses and forecasts come from spies on the runtime, so the recorded
 * calls show which places were asked for and in what order. The points lie on one meridian, where
 * a distance in km turns straight into a latitude.
 */
import { runtime, type AddressComponent, type ForecastDay } from '@/runtime'
import { beforeEach, expect, test, vi } from 'vitest'
import { phone } from '../../../tests/phone'
import type { TrackLocation } from '../picker/track_location'
import {
  getReconmmendDate,
  getWeatherRights,
  onComputePassData,
  onQueryCityWeather,
  onQueryWeather,
  passPositions,
} from './race_line'
import { onSaveTrackHistory, trackHistory } from './track_history'

/**
 * One degree of latitude is 111.195 km on the sphere that distanceKm uses, so this point lies the
 * given km from north(0).
 */
const north = (km: number) => ({ lng: 110, lat: 30 + km / 111.195 })
const days = (...texts: string[]) => texts.map((dayWeather) => ({ dayWeather }) as ForecastDay)
const region = (adcode: string, city = '', district = '') =>
  ({ adcode, province: '某省', city, district }) as AddressComponent
const location = (km: number, LocAdcode: string) =>
  ({ LocLng: 110, LocLat: north(km).lat, LocAdcode, LocCityName: LocAdcode }) as TrackLocation

const addressesOf = vi.spyOn(runtime.location, 'addressesOf')
const forecast = vi.spyOn(runtime.location, 'forecast')
beforeEach(() => {
  phone.reset()
  // Every request gets this answer unless a test queues another one first.
  forecast.mockReset().mockResolvedValue(days('晴'))
})

// 101 km counts as 2 parts, so one point halves the line; 298 km also gives 2 parts and 303 km
// gives 3. Below 100 km the count is 0, and the list length of -1 yields an empty array.
test.each([
  [0, []],
  [99.9, []],
  [101, [50.5]],
  [298, [149]],
  [303, [101, 202]],
])('a line of %s km has pass points at %s', (km, passes) => {
  const expected = passes.map((pass) => ({ lng: 110, lat: expect.closeTo(north(pass).lat, 6) }))
  expect(passPositions(north(0), north(km))).toEqual(expected)
})

// The first matching word decides: 晴转多云 holds both 多云 and 晴 and gets 1000, 雨夹雪 gets the 10 of 雪,
// and 阴 matches no word and falls back to 30.
test('weights', () => {
  const texts = ['晴转多云', '多云转晴', '少云', '雨夹雪', '小雨', '阴', '晴']
  expect(texts.map(getWeatherRights)).toEqual([1000, 1000, 2000, 10, 20, 30, 3000])
})

// The third row adds up to 3010, 1020 and 4000, so day 2 wins. In the second row days 1 and 2 tie
// at 3000 and the earlier one is taken.
test.each([
  [[days('晴', '晴', '晴')], 0],
  [[days('阴', '晴', '晴')], 1],
  [[days('晴', '雨', '多云'), days('雪', '多云', '晴')], 2],
  [[days('雪'), []], 0],
])('the best day is the earliest of the best (%#)', (forecasts, day) => {
  expect(getReconmmendDate(forecasts.map((weather) => ({ adcode: '', cityname: '', weather })))).toBe(day)
})

test('the query leaves out pass points abroad, and asks for the weather of every other point', async () => {
  addressesOf.mockResolvedValue([region('1', '甲市', '乙县'), region('900000'), region('2')])
  // 404 km makes four parts and so three pass points, one for each address above. 乙县 is the name
  // shown, while its city 甲市 is what the forecast is asked for.
  const points = await onQueryWeather(location(0, '100'), location(404, '200'), () => false)
  expect(points.map(({ cityname }) => cityname)).toEqual(['100', '乙县', '某省', '200'])
  expect(forecast.mock.calls.flat()).toEqual(['100', '甲市', '某省', '200'])
})

test('the line map counts from a release point abroad, asks once for a region, and goes on after a failure', async () => {
  addressesOf.mockResolvedValue([
    region('900000'),
    region('1', '甲市'),
    region('1', '甲市'),
    region('2', '乙市'),
  ])
  // The failed first request leaves an empty list under code 1, which keeps the second point of
  // that region from asking again.
  forecast.mockRejectedValueOnce(new Error())
  const cities = await onComputePassData(north(0), north(331.5))
  // The start is dropped but stays the origin, so the first distance is 110.5 and not 0. Rounding
  // to half a km absorbs floating-point error.
  expect(cities.map(({ distance }) => Math.round(distance * 2) / 2)).toEqual([110.5, 221, 331.5])
  const weather = {}
  await onQueryCityWeather(cities, weather)
  expect(weather).toEqual({ 1: [], 2: days('晴') })
  expect(forecast.mock.calls.flat()).toEqual(['甲市', '乙市'])
})

test.each(['', '{"a":1}', '[null,3]', '[{'])(
  'a line is saved once in each direction, also over %j',
  (stored) => {
    runtime.storage.setItem('ToolsTrackHistory', stored)
    const [start, end] = [location(0, '1'), location(150, '2')]
    onSaveTrackHistory(150.9, start, end)
    // Coordinates are compared as text, so 110 and '110' make the same line; the swapped ends
    // below make another.
    onSaveTrackHistory(150.9, { ...start, LocLng: '110' }, end)
    onSaveTrackHistory(150.9, end, start)
    expect(trackHistory.read()).toMatchObject([
      { name: '150公里赛线', start: { bStart: true, LocLng: '110', LocLat: '30' } },
      { end: { bStart: false, LocLat: '30' } },
    ])
  },
)
