/*
 * Holds one socket for the current alias and turns its messages into notices, with a number in the
 * page title until the badge is cleared.
 */
import type { Outside } from '../../src/runtime/browser/outside'
import type { Phone } from '../../src/runtime/browser/phone'
import type { PushNotice } from '../shell/push'

let service: WebSocket | undefined

/** The push service: the browser's tab carries the number that an app's icon would. */
export const push: Outside['push'] = {
  setTagsWithAlias(tags, alias) {
    document.documentElement.dataset.push = JSON.stringify({ tags, alias })
    // Closed before the alias is looked at, so an empty alias ends the service and a new one never
    // leaves two sockets open.
    service?.close()
    if (!alias) return
    service = new WebSocket(
      `${location.origin.replace('http', 'ws')}/push?alias=${encodeURIComponent(alias)}`,
    )
    service.addEventListener('message', ({ data }) => void showPush(JSON.parse(data)))
  },
  clearBadge() {
    document.title = document.title.replace(/^\(\d+\) /, '')
  },
}

export async function showPush({ title, content, target }: PushNotice) {
  const { phone } = window as unknown as { phone: Phone }
  const { plugin } = phone.windows.list[0]!.frame.runtime!
  if (!plugin.checkNoticePermission()) return
  // An earlier number is stripped first, so the title never collects several.
  document.title = `(1) ${document.title.replace(/^\(\d+\) /, '')}`
  // Goes on when the notice is opened; only then is the target passed to the index window.
  await plugin.displayNotification({ title, content, time: '现在', icon: '/icon.svg' })
  phone.windows.find('vexa_index')?.fire('NotificationOpened', target)
}
