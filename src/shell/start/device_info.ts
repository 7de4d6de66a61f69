import { runtime } from '@/runtime'

/** The distribution channel whose builds describe the device in full. */
const DeviceDetailChannel = 'vexa-lab'

/** The device description that every request carries. */
export function buildDeviceInfo(): string {
  const { device } = runtime
  const { model, systemVersion, system } = device
  const platform = runtime.plugin.getPlatformType() || 'vexa'
  // The first who reads the number of a device gives it one for good.
  if (platform === DeviceDetailChannel) return [model, systemVersion, system, device.id, platform].join('&')
  return ['undefine', systemVersion, system === 'ios' ? 'ios' : 'android', 'undefine', platform].join('&')
}
