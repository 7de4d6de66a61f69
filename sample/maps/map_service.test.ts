/*
 * Tests the map service by calling its functions directly: places, weather, roads and tiles. Where
 * many places are checked at once, the failing ones are gathered and compared with an empty list,
 * so that a failure names them.
 */
import { expect, test } from 'vitest'
import { addressData } from '../../src/maps/picker/city_table'
import { lofts, releasePlaces, timeOf } from '../world'
import { apart, flat, nearestTown, pointOf } from './atlas'
import { addressAt, positionOf, search } from './places'
import { highways, snapToRoads } from './roads'
import { drawTile } from './tiles'
import { forecastAt } from './weather'

test('the lofts and release places of the world lie in their provinces', () => {
  const places = [
    ...lofts.map(({ name, position }) => [name, position] as const),
    ...Object.entries(releasePlaces),
  ]
  // Relies on the names beginning with the first two characters of their province.
  const astray = places.filter(
    ([name, [lng, lat]]) => !addressAt({ lng, lat }).province.startsWith(name.slice(0, 2)),
  )
  expect(astray).toEqual([])
  expect(addressAt({ lng: 114.0913, lat: 32.1469 }).city).toBe('信阳市')
})

// Latitude 91 is beyond the pole; `flat` holds it to 85, so it still gives a place on the map.
test.each([
  ['the Yellow Sea', 123, 35],
  ['Mongolia', 106.9, 47.9],
  ['the pole', 180, 91],
])('%s has no region', (_name, lng, lat) => expect(addressAt({ lng, lat }).adcode).toBe('900000'))

test('every city of the city picker is found in its province', () => {
  const astray = Object.values(addressData)
    .flat()
    .filter(({ name, adcode }) => {
      // A city without a position counts as astray too. The first two digits of a region code
      // stand for the province.
      const position = positionOf(name)
      return !position || nearestTown(flat(position)).city.slice(0, 2) !== adcode.slice(0, 2)
    })
  expect(astray.map(({ name }) => name)).toEqual([])
})

test('a search finds cities before counties, and nothing for nonsense', () => {
  // Beijing has a district of the same name, which must not come first.
  expect(search('朝阳')[0]).toMatchObject({ province: '辽宁省', name: '朝阳市中心' })
  expect([search(' '), search('没有这个地方')]).toEqual([[], []])
})

test('the weather moves on, and tomorrow is as it was forecast', () => {
  const [place, now] = [positionOf('110113')!, timeOf('2026-10-01')]
  const days = forecastAt(place, now)
  expect(days[0]!.date).toBe('2026-10-01')
  expect(new Set(days.map(({ dayWeather }) => dayWeather)).size).toBeGreaterThan(1)
  // One day later, today's second day has become the first, so a forecast may depend on the date
  // but not on when it was asked for.
  expect(forecastAt(place, now + 86400)[0]).toEqual(days[1])
})

test('a track is snapped to the road beside it, but not from afar', () => {
  const [east, north] = highways()[0]!.path[10]!
  // The offset is about 0.00042 degrees in all, so the limit of 0.0005 below holds if the point
  // moves to the nearby road.
  const [beside, atSea] = [pointOf([east + 0.0003, north + 0.0003]), { lng: 123, lat: 35 }]
  const [snapped, left] = snapToRoads([beside, atSea])
  expect(snapped).not.toEqual(beside)
  expect(apart(flat(snapped!), flat(beside))).toBeLessThan(0.0005)
  expect(left).toEqual(atSea)
})

test.each([3, 6, 9, 12, 15, 18])('the tile of Beijing at zoom %i is drawn, and stays small', (zoom) => {
  const [east, north] = flat(positionOf('北京')!)
  // Columns count from the west and rows from the north, on a map 360 flat degrees wide and high.
  // At zoom 3, Beijing's 116.4 east gives column 6.
  const tile = drawTile(
    zoom,
    Math.floor(((east + 180) / 360) * 2 ** zoom),
    Math.floor(((180 - north) / 360) * 2 ** zoom),
  )
  expect(tile).toContain('>北京<')
  expect(tile).not.toMatch(/NaN|undefined/)
  expect(tile.length).toBeLessThan(300000)
})
