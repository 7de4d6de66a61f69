import { runtime, type AddressComponent, type ForecastDay, type MapPoint } from '@/runtime'
import { distanceKm, isAbroad, placeName } from '../map/geography'
import type { TrackLocation } from '../picker/track_location'

export interface PassPoint {
  adcode: string
  cityname: string
  /** The place whose forecast counts; without one, the region code's does. */
  weatherCity?: string
  weather?: ForecastDay[]
}

export interface PassCity extends PassPoint {
  /** In km from the release point. */
  distance: number
  lonLat: MapPoint
}

export const positionOf = ({ LocLng, LocLat }: TrackLocation): MapPoint => ({
  lng: Number(LocLng),
  lat: Number(LocLat),
})

/** About one every 100 km, in even steps of longitude and latitude; the two ends aren't among them. */
export function passPositions(start: MapPoint, end: MapPoint): MapPoint[] {
  const distance = distanceKm(start, end)
  const count = distance > 100 && distance < 200 ? 2 : Math.floor(distance / 100)
  return Array.from({ length: count - 1 }, (_, index) => ({
    lng: start.lng - ((index + 1) * (start.lng - end.lng)) / count,
    lat: start.lat - ((index + 1) * (start.lat - end.lat)) / count,
  }))
}

const passPointAt = (address: AddressComponent): PassPoint => ({
  adcode: address.adcode,
  cityname: placeName(address),
  weatherCity: address.city || address.province,
})

const forecastOf = ({ weatherCity, adcode }: PassPoint) => runtime.location.forecast(weatherCity || adcode)

/** The rows of the query's table. Rejects when any answer fails; asks no more once it is overtaken. */
export async function onQueryWeather(start: TrackLocation, end: TrackLocation, isOvertaken: () => boolean) {
  const positions = passPositions(positionOf(start), positionOf(end))
  const addresses = positions.length ? await runtime.location.addressesOf(positions) : []
  const endPoint = ({ LocAdcode, LocCityName }: TrackLocation) => ({
    adcode: LocAdcode,
    cityname: LocCityName,
  })
  const points: PassPoint[] = [
    endPoint(start),
    ...addresses.filter((address) => !isAbroad(address)).map(passPointAt),
    endPoint(end),
  ]
  for (const point of points) if (!isOvertaken()) point.weather = await forecastOf(point)
  return points
}

/** The points of the line map, ends included, but none abroad. */
export async function onComputePassData(start: MapPoint, end: MapPoint): Promise<PassCity[]> {
  const positions = [start, ...passPositions(start, end), end]
  const addresses = await runtime.location.addressesOf(positions)
  let last = { distance: 0, lonLat: start }
  return addresses.flatMap((address, index) => {
    if (isAbroad(address)) return []
    const lonLat = positions[index]!
    last = { distance: last.distance + distanceKm(last.lonLat, lonLat), lonLat }
    return { ...passPointAt(address), ...last }
  })
}

/** One request for each region, after the other; a region whose request fails has no forecast. */
export async function onQueryCityWeather(cities: PassCity[], cityWeatherData: Record<string, ForecastDay[]>) {
  for (const city of cities) cityWeatherData[city.adcode] ??= await forecastOf(city).catch(() => [])
}

const weights = [
  ['雪', 10],
  ['雨', 20],
  ['多云', 1000],
  ['云', 2000],
  ['晴', 3000],
] as const

export const getWeatherRights = (weather: string) =>
  weights.find(([word]) => weather.includes(word))?.[1] ?? 30

/** The earliest of the three days with the best weather along the line. */
export function getReconmmendDate(points: PassPoint[]): number {
  const scores = [0, 1, 2].map((day) =>
    points.reduce(
      (sum, { weather }) => sum + (weather?.[day] ? getWeatherRights(weather[day].dayWeather) : 0),
      0,
    ),
  )
  return scores.indexOf(Math.max(...scores))
}
