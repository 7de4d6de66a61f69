/** The windows that keep the screen on. */
const holders = new Set<object>()
let lock: Promise<WakeLockSentinel | undefined> | undefined

/** Tells whether the screen now stays on. */
export async function keepScreenOn(holder: object, on: boolean) {
  if (on) holders.add(holder)
  else holders.delete(holder)
  follow()
  return Boolean(await lock) && !isIgnored()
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

/** Before iOS 18.4 an installed app gets the lock, and the screen locks all the same. */
function isIgnored() {
  const [, major, minor] = /iPhone OS (\d+)_(\d+)/.exec(navigator.userAgent) ?? []
  return matchMedia('(display-mode: standalone)').matches && Number(major) + Number(minor) / 100 < 18.04
}

// The browser takes the lock away from a hidden tab.
document.addEventListener('visibilitychange', follow)
