/*
 * Holds the geographic basics that the map code shares: distances, checked coordinates, and names
 * built from an address.
 */
import { runtime, type AddressComponent, type MapPoint } from '@/runtime'

/** Where a map stands until it knows better. */
export const DEFAULT_CENTRE: MapPoint = { lng: 116.397428, lat: 39.90923 }

const EARTH_RADIUS = 6371.004
const RADIANS = Math.PI / 180

/**
 * Haversine formula for the great circle, in km; the order of the points doesn't matter.
 */
export function distanceKm(from: MapPoint, to: MapPoint): number {
  const north = Math.sin(((to.lat - from.lat) * RADIANS) / 2) ** 2
  const east = Math.sin(((to.lng - from.lng) * RADIANS) / 2) ** 2
  const arc = north + Math.cos(from.lat * RADIANS) * Math.cos(to.lat * RADIANS) * east
  // Rounding can push the root slightly above 1 for opposite points, where asin would give NaN.
  return 2 * EARTH_RADIUS * Math.asin(Math.min(1, Math.sqrt(arc)))
}

type Degrees = number | string | null | undefined

/** Nothing unless both are numbers other than 0. */
export function pointOf(longitude: Degrees, latitude: Degrees): MapPoint | undefined {
  const [lng, lat] = [Number(longitude), Number(latitude)]
  // Null turns into 0 and undefined or unreadable text into NaN, so all of them fail here; a point
  // exactly on the equator or the prime meridian fails too.
  return lng && lat && Number.isFinite(lng + lat) ? { lng, lat } : undefined
}

type Region = Pick<AddressComponent, 'province' | 'city' | 'district'>

/**
 * The narrowest part that isn't empty.
 */
export const placeName = ({ district, city, province }: Region) => district || city || province

export const fullAddress = ({ province, city, district, street, streetNumber }: AddressComponent) =>
  [province, city, district, street, streetNumber].join('')

/**
 * A code that isn't a number compares as false and so counts as not abroad.
 */
export const isAbroad = ({ adcode }: AddressComponent) => Number(adcode) >= 900000

/** Nothing when the map service fails. */
export const addressOf = (point: MapPoint): Promise<AddressComponent | undefined> =>
  runtime.location.addressesOf([point]).then(
    ([address]) => address,
    () => undefined,
  )
