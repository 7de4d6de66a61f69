/** The windows that keep the screen on. */
const holders = new Set<object>()
let lock: Promise<WakeLockSentinel | undefined> | undefined

export function keepScreenOn(holder: object, on: boolean) {
  if (on) holders.add(holder)
  else holders.delete(holder)
  follow()
}

function follow() {
  if (holders.size && !document.hidden) {
    // Older browsers have no such lock, and a phone that saves power refuses it.
    lock ??= navigator.wakeLock?.request('screen').catch(() => undefined)
  } else {
    void lock?.then((held) => held?.release())
    lock = undefined
  }
}

// The browser takes the lock away from a hidden tab.
document.addEventListener('visibilitychange', follow)
