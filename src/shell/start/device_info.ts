import { runtime } from '@/runtime'

/** The distribution channel whose builds describe the device in full. */
const DeviceDetailChannel = 'vexa-lab'

/** The device description that every request carries. */
export function buildDeviceInfo(): string {
  const { model, systemVersion, system, id } = runtime.device
  const platform = runtime.plugin.getPlatformType() || 'vexa'
  if (platform === DeviceDetailChannel) return [model, systemVersion, system, id, platform].join('&')
  return ['undefine', systemVersion, system === 'ios' ? 'ios' : 'android', 'undefine', platform].join('&')
}
