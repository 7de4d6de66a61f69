import type { Located, LocationService, Settings } from '../types'

export const locationFor = (settings: Settings): LocationService => ({
  async locate() {
    const { coords } = await new Promise<GeolocationPosition>((resolve, reject) =>
      navigator.geolocation.getCurrentPosition(resolve, reject, { enableHighAccuracy: true, timeout: 10000 }),
    )
    const query = new URLSearchParams({
      key: settings.MAP_SERVICE_KEY,
      gps: `${coords.longitude},${coords.latitude}`,
    })
    const answer = await fetch(`${settings.MAP_SERVICE_URL}?${query}`, { signal: AbortSignal.timeout(10000) })
    if (!answer.ok) throw new Error(`status ${answer.status}`)
    return (await answer.json()) as Located
  },
})
