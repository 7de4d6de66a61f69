import gcoord from 'gcoord'
import type { AddressComponent, Fix, LocationService, MapPoint, Settings } from '@/runtime/types'
import type { Outside } from '../outside'

const TIMEOUT = 10000
/** In metres. */
const MOST_UNCERTAIN = 1000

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

  const position: LocationService['position'] = async ({ isExact } = {}) => {
    const fix: Fix = (await outside().satellites?.()) ?? (await browserFix(isExact))
    return { ...fromGps(fix), isRough: fix.isRough }
  }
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
    async locate(options) {
      const point = await position(options)
      const [addressComponent] = await addressesOf([point]).catch(() => [])
      return { isConverted: true, position: point, addressComponent }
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

/** Indoors, the satellites of many phones find nothing, and only who doesn't ask for them learns of a place. */
async function browserFix(isExact?: boolean): Promise<Fix> {
  if (isExact) return askBrowser(true, TIMEOUT, isExact)
  try {
    return await askBrowser(true, 7000)
  } catch (error) {
    if ((error as GeolocationPositionError).code === 1) throw error
    return { ...(await askBrowser(false, 3000)), isRough: true }
  }
}

/** Many phones begin with a guess, for which an exact search doesn't settle. While any is open, they don't tell it again. */
let guess: Fix | undefined
let searches = 0

/**
 * The browser's own time-out would begin only once the user has agreed. And while one question for the satellites is
 * open, Chromium asks them for all others, too: so it is a watch, which can be ended.
 */
function askBrowser(enableHighAccuracy: boolean, timeout: number, isExact?: boolean) {
  let watch: number
  searches++
  return new Promise<Fix>((resolve, reject) => {
    watch = navigator.geolocation.watchPosition(
      ({ coords: { longitude: lng, latitude: lat, accuracy } }) => {
        const fix = { lng, lat, isRough: accuracy > MOST_UNCERTAIN }
        if (isExact && fix.isRough) guess = fix
        else resolve(fix)
      },
      reject,
      { enableHighAccuracy, maximumAge: 100 },
    )
    setTimeout(() => (guess ? resolve(guess) : reject(new Error('timeout'))), timeout)
  }).finally(() => {
    navigator.geolocation.clearWatch(watch)
    if (!--searches) guess = undefined
  })
}
