/*
 * Tracks the point under the map's pin and turns its coordinates into an address. Each lookup
 * registers itself as the current one, and its answer counts only if it still is; setting a known
 * point directly discards any lookup under way.
 */
import type { MapPoint, Place } from '@/runtime'
import { shallowRef } from 'vue'
import { addressOf, placeName } from '../map/geography'
import { onSaveHistory, type PickedPoint } from './histories'

/** The point under the pin. Of several lookups only the newest counts. */
export function useCurrentPoint() {
  const point = shallowRef<PickedPoint>()
  let lookup: Promise<void> | undefined

  function onUpdateCurPosText(known: PickedPoint) {
    // Must be cleared here, or a late answer would overwrite the known point and settled() would
    // go on waiting.
    lookup = undefined
    point.value = known
  }

  function updateCurPosText({ lng, lat }: MapPoint, isRecorded = false) {
    const own: Promise<void> = addressOf({ lng, lat }).then((address) => {
      if (lookup !== own) return
      // A failed lookup still sets a point, without an adcode, and never reaches the history.
      if (!address) return onUpdateCurPosText({ posText: '定位失败', cityName: '', lng, lat })
      const { province, city, township, district, street, streetNumber, citycode, adcode } = address
      // The sea has a code, but no address.
      const posText = [province, city, township || district, street, streetNumber].join('') || '未知地点'
      onUpdateCurPosText({ posText, cityName: placeName(address), cityCode: citycode, adcode, lng, lat })
      if (isRecorded) onSaveHistory(point.value!)
    })
    lookup = own
  }

  /** The point once no lookup is under way. */
  async function settled() {
    // A loop, because a newer lookup may have taken over during the wait.
    while (lookup) await lookup
    return point.value
  }

  return { point, onUpdateCurPosText, updateCurPosText, settled }
}

export const pointOfPlace = (place: Place): PickedPoint => ({
  posText: [place.district, place.address, place.name].join(''),
  cityName: placeName(place),
  cityCode: place.citycode,
  adcode: place.adcode,
  ...place.position,
})
