import type { Phone } from '../../src/runtime/browser/phone'
import type { PhoneFeature } from '../phone/panel'

/** "lng,lat" in GPS coordinates, "refused", or "browser" for the real position. */
export const POSITION = 'sample:position'
const BEIJING = '116.4372,39.9201'

const moveTo = (position: string) => (phone: Phone) => {
  localStorage.setItem(POSITION, position)
  // The app would keep the old one until its next start.
  phone.storage.removeItem('LocationInfo')
}

export default {
  outside: {
    async satellites() {
      const position = localStorage.getItem(POSITION) ?? BEIJING
      if (position === 'refused') throw Object.assign(new Error('User denied Geolocation'), { code: 1 })
      const [lng, lat] = position.split(',').map(Number) as [number, number]
      return position === 'browser' ? undefined : { lng, lat }
    },
  },
  scenes: {
    位置与地图: {
      手机在北京: moveTo(BEIJING),
      手机在上海: moveTo('121.4692,31.2323'),
      手机在成都: moveTo('104.0633,30.6599'),
      使用浏览器的位置: moveTo('browser'),
      拒绝定位: moveTo('refused'),
    },
  },
} satisfies PhoneFeature
