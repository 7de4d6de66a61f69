/*
 * Keeps one decision per permission in localStorage, written by the settings sheet and read by the
 * check.
 */
import type { Outside } from '../../src/runtime/browser/outside'
import { ask } from './sheet'

const names: Record<string, string> = {
  CAMERA: '相机',
  WRITE_EXTERNAL_STORAGE: '照片和文件',
  READ_MEDIA_IMAGES: '照片',
  READ_MEDIA_AUDIO: '音频',
  ACCESS_COARSE_LOCATION: '位置信息',
  CALL_PHONE: '电话',
  POST_NOTIFICATIONS: '通知',
}
/**
 * Only the last part of the name counts: `android.permission.CAMERA` becomes `sample:CAMERA`, the
 * key that the played camera looks up too.
 */
const keyOf = (permission: string) => `sample:${permission.split('.').at(-1)}`
const nameOf = (permission: string) => names[permission.split('.').at(-1)!] ?? permission

/** The phone's settings: what has not been decided there is allowed. */
export const permission: Outside['permission'] = {
  check(permissions) {
    // One denied permission is enough to deny the whole request.
    const denied = permissions.some((permission) => localStorage.getItem(keyOf(permission)) === 'denied')
    return denied ? 'permanentdenied' : 'granted'
  },
  async openSettings(permissions) {
    const answer = await ask(
      'permission',
      `<div class="outside-panel">
        <h2>允许“Vexa协会”使用${permissions.map(nameOf).join('、')}？</h2>
        <button class="outside-lead" value="granted">允许</button>
        <button class="outside-plain" value="denied">不允许</button>
      </div>`,
    )
    // The single answer is stored for every permission asked about, so a group is allowed or
    // refused together.
    for (const permission of permissions) localStorage.setItem(keyOf(permission), answer)
    return answer
  },
}
