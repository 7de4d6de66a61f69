import { VEXA_NETWORK_ERROR } from '@/core/settings'
import { plusStorageGetItem, plusStorageSetItem } from '@/core/storage'
import { VexaPlugin } from '@/navigation/plugin_vexa'
import { runtime, type AddressComponent, type Fix, type FixOptions } from '@/runtime'

/** Where the phone is; found once in a run of the app, unless that is a rough place. */
export interface LocationInfo extends AddressComponent, Fix {}
export interface LocationError {
  msg: string
  /** Only its address is missing. */
  position?: Fix
}
type CompleteCall = (error: LocationError | null, info: LocationInfo | null) => void

/** Why there is no position: whoever has refused it finds none by trying again. */
export const locationFailure = (
  error?: Error & { code?: unknown },
  text = '定位失败，请到空旷的地方重试！',
) => (error?.code === 1 ? '没有定位权限，请在手机或浏览器的设置中允许定位' : text)

/** For what needs the exact place. */
export const ROUGH_PLACE = '定位误差超过1公里，请在手机设置的定位权限中打开“精确位置”'

let locating: Promise<LocationInfo> | undefined

const service = {
  /** The handler runs at once when the location is known already, unless a `fresh` one is wanted. */
  getLocationInfo(completeCall: CompleteCall, { fresh, isExact }: FixOptions & { fresh?: boolean } = {}) {
    if (VexaPlugin.CheckAndroidPermission('LOCATION') === 'permanentdenied') {
      VexaPlugin.OpenAndroidSystemPermission('LOCATION')
    }
    const stored = plusStorageGetItem('LocationInfo')
    if (stored && !fresh) return completeCall(null, JSON.parse(stored))
    locating ??= onGeolocation({ isExact }).finally(() => (locating = undefined))
    locating.then(
      (info) => completeCall(null, info),
      ({ message, position }: Failure) => completeCall({ msg: message, position }, null),
    )
  },
}
export const VexaMapLocationInstance = () => service

type Failure = Error & { position?: Fix }

async function onGeolocation(options: FixOptions): Promise<LocationInfo> {
  try {
    const { isConverted, position, addressComponent } = await runtime.location.locate(options)
    if (!isConverted || !addressComponent)
      throw Object.assign(new Error('未获取到位置信息'), { position: isConverted ? position : undefined })
    const { citycode, adcode, province, city, district, street, streetNumber } = addressComponent
    const { lng, lat, isRough } = position
    const info = { citycode, adcode, province, city, district, street, streetNumber, lng, lat }
    if (!isRough) plusStorageSetItem('LocationInfo', JSON.stringify(info))
    return { ...info, isRough }
  } catch (error) {
    const { position } = error as Failure
    runtime.dialogs.toast(locationFailure(error as Failure, position && VEXA_NETWORK_ERROR))
    throw error
  }
}
