import gcoord from 'gcoord'
import type { AddressComponent, LocationService, MapPoint, Settings } from '@/runtime/types'
import type { Outside } from '../outside'

const TIMEOUT = 10000

export function locationFor(settings: Settings, outside: () => Outside): LocationService {
  async function ask<Answer>(name: string, fields: Record<string, string>, fits: (answer: any) => boolean) {
    const response = await fetch(settings.MAP_SERVICE_URL + name, {
      method: 'POST',
      body: new URLSearchParams({ key: settings.MAP_SERVICE_KEY, ...fields }),
      signal: AbortSignal.timeout(TIMEOUT),
    })
    if (!response.ok) throw new Error(`status ${response.status}`)
    const answer = await response.json()
    if (!fits(answer)) throw new Error(`unusable ${name}`)
    return answer as Answer
  }

  const position = async () => fromGps((await outside().satellites?.()) ?? (await browserFix()))
  const addressesOf = (points: MapPoint[]) =>
    ask<AddressComponent[]>(
      'addresses',
      { points: points.map(({ lng, lat }) => `${lng},${lat}`).join(';') },
      (answer) => Array.isArray(answer) && answer.length === points.length,
    )

  return {
    position,
    fromGps,
    addressesOf,
    async locate() {
      const point = await position()
      return { isConverted: true, position: point, addressComponent: (await addressesOf([point]))[0] }
    },
    search: (keyword) => ask('search', { keyword }, Array.isArray),
    suggest: (keyword) => ask('suggestions', { keyword }, Array.isArray),
    cityPosition: (name) => ask('city', { name }, (answer) => Number.isFinite(answer?.lng)),
    forecast: (place) => ask('forecast', { place }, Array.isArray),
    correctTrack: (track) =>
      ask(
        'track',
        { points: track.map(({ lng, lat, apart }) => `${lng},${lat},${apart}`).join(';') },
        Array.isArray,
      ),
  }
}

function fromGps(point: MapPoint): MapPoint {
  const [lng, lat] = gcoord.transform([point.lng, point.lat], gcoord.WGS84, gcoord.GCJ02)
  return { lng: Number(lng.toFixed(6)), lat: Number(lat.toFixed(6)) }
}

const browserFix = () =>
  new Promise<MapPoint>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ lng: coords.longitude, lat: coords.latitude }),
      reject,
      { enableHighAccuracy: true, timeout: TIMEOUT, maximumAge: 100 },
    ),
  )
