import { plusStorageGetItem, plusStorageSetItem } from '@/core/storage'
import { VexaPlugin } from '@/navigation/plugin_vexa'
import { runtime, type AddressComponent } from '@/runtime'

/** Where the phone is; found once in a run of the app. */
export interface LocationInfo extends AddressComponent {
  /** Degrees in the map service's own coordinate system. */
  lng: number
  lat: number
}
export interface LocationError {
  msg: string
}
type CompleteCall = (error: LocationError | null, info: LocationInfo | null) => void

/** Why there is no position: whoever has refused it finds none by trying again. */
export const locationFailure = (
  error?: Error & { code?: unknown },
  text = '定位失败，请到空旷的地方重试！',
) => (error?.code === 1 ? '没有定位权限，请在手机或浏览器的设置中允许定位' : text)

let locating: Promise<LocationInfo> | undefined

const service = {
  /** The handler runs at once when the location is known already, unless a `fresh` one is wanted. */
  getLocationInfo(completeCall: CompleteCall, { fresh = false } = {}) {
    if (VexaPlugin.CheckAndroidPermission('LOCATION') === 'permanentdenied') {
      VexaPlugin.OpenAndroidSystemPermission('LOCATION')
    }
    const stored = plusStorageGetItem('LocationInfo')
    if (stored && !fresh) return completeCall(null, JSON.parse(stored))
    locating ??= onGeolocation().finally(() => (locating = undefined))
    locating.then(
      (info) => completeCall(null, info),
      (error: Error) => completeCall({ msg: error.message }, null),
    )
  },
}
export const VexaMapLocationInstance = () => service

async function onGeolocation(): Promise<LocationInfo> {
  try {
    const { isConverted, position, addressComponent } = await runtime.location.locate()
    if (!isConverted || !addressComponent) throw new Error('未获取到位置信息')
    const { citycode, adcode, province, city, district, street, streetNumber } = addressComponent
    const { lng, lat } = position
    const info = { citycode, adcode, province, city, district, street, streetNumber, lng, lat }
    plusStorageSetItem('LocationInfo', JSON.stringify(info))
    return info
  } catch (error) {
    runtime.dialogs.toast(locationFailure(error as Error))
    throw error
  }
}
