/*
 * Turns points into addresses and names into points. Both directions rest on the atlas:
 * `addressAt` takes the region from the nearest town and the street from the road grid, while
 * names are looked up in a gazetteer of towns and lofts. The order of that gazetteer matters, as
 * lookups take the first entry that fits.
 */
import { areaList } from '@vant/area-data'
import type { AddressComponent, MapPoint, Place } from '../../src/runtime/types'
import { lofts } from '../world'
import { atlas, flat, isInChina, nameOf, nearestTown, noise, once, pointOf, provinceOf } from './atlas'
import type { Town } from './atlas'
import { streetAt } from './roads'

const NOWHERE = { citycode: '', adcode: '900000', province: '', city: '', district: '' }

function regionOf(town: Town) {
  const { names } = atlas()
  const province = provinceOf(town)
  return {
    citycode: town.city.slice(0, 4),
    adcode: town.county || town.city,
    province,
    city: names[town.city] === province ? '' : names[town.city]!,
    district: names[town.county] ?? '',
  }
}

export function addressAt(point: MapPoint): AddressComponent {
  const spot = flat(point)
  if (!isInChina(spot)) return { ...NOWHERE, street: '', streetNumber: '' }
  const street = streetAt(spot)
  const number = 1 + Math.floor(noise(Math.round(spot[0] * 2000), Math.round(spot[1] * 2000)) * 260)
  return { ...regionOf(nearestTown(spot)), street, streetNumber: street && `${number}号` }
}

/** People leave these out when they name a place. */
const bare = (text: string) => text.replace(/\s|省|市|(壮族|回族|维吾尔)?自治区/g, '')

/** The cities, their counties, and the lofts; capitals first. */
const gazetteer = once(() => {
  // `filter` makes a new array, so the sort below leaves the atlas in its own order.
  const seats = atlas().towns.filter(({ rank }) => rank < 2)
  const entry = (name: string, town: Town, position: MapPoint, isLoft = false) => {
    const { province, city } = regionOf(town)
    const region = province + (city === name ? '' : city)
    return { name, town, position, isLoft, region, texts: [region + name, province + name].map(bare) }
  }
  return [
    ...seats
      .sort((one, other) => one.rank - other.rank || one.city.slice(2).localeCompare(other.city.slice(2)))
      .map((town) => entry(nameOf(town), town, pointOf(town.at))),
    ...lofts.map(({ name, position: [lng, lat] }) =>
      entry(name, nearestTown(flat({ lng, lat })), { lng, lat }, true),
    ),
  ]
})

export function findPlaces(keyword: string) {
  const word = bare(keyword)
  // Each string starts with the empty one, so without this an empty keyword would match the whole
  // gazetteer.
  if (!word) return []
  const tests: ((entry: ReturnType<typeof gazetteer>[0]) => boolean)[] = [
    ({ name }) => bare(name).startsWith(word),
    ({ name }) => bare(name).includes(word),
    ({ texts }) => texts.some((text) => text.includes(word)),
  ]
  // Names that start with the word come first, then those that contain it, then matches by region.
  // The set drops repeats and keeps the earlier, better place.
  return [...new Set(tests.flatMap((test) => gazetteer().filter(test)))]
}

export const search = (keyword: string): Place[] =>
  findPlaces(keyword)
    .slice(0, 5)
    .map(({ name, town, position, isLoft }) => {
      const { street, streetNumber } = addressAt(position)
      return {
        ...regionOf(town),
        name: isLoft ? name : `${name}中心`,
        address: street + streetNumber,
        position,
      }
    })

/** Of a name or a region code. A county whose seat isn't known lies at its city's. */
export function positionOf(place: string): MapPoint | undefined {
  // Tries ever shorter codes: 330106, then 3301, then 33. Seats of rank 0 come first in the
  // gazetteer, so the four digits find the city before one of its counties.
  const ofCode = (code: string) =>
    [6, 4, 2]
      .map((digits) =>
        gazetteer().find(({ town }) =>
          (town.rank ? town.county : town.city).startsWith(code.slice(0, digits)),
        ),
      )
      .find(Boolean)
  if (/^\d{6}$/.test(place)) return ofCode(place)?.position
  const [county] =
    Object.entries(areaList.county_list).find(([, name]) => place && name.startsWith(place)) ?? []
  return (findPlaces(place)[0] ?? (county ? ofCode(county) : undefined))?.position
}
