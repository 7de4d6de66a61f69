import type { ConnectionType } from '../types'

/** In ms: when the phone looks for the server, at first and at the most, and how long it waits for an answer. */
const FIRST_LOOK = 3000
const LAST_LOOK = 20000
const PATIENCE = 10000
/** What is lost again so soon after an answer isn't the line's fault. */
const SOON = 60000

/** Behind a VPN or a firewall, some browsers say that they are offline. */
let isLineTold = true

/**
 * Of a line that has only stalled, no browser tells: once something is lost, the phone looks for the server until it answers.
 * The end of an outage concerns all pages. A page that loses things although the server is there asks again by itself, ever
 * more rarely: no other waits for it.
 */
export function watchLine(server: string, onOutageOver: () => void) {
  let looking: Promise<boolean> | undefined
  addEventListener('online', onOutageOver)

  /** Gives whether the server didn't answer at first. */
  async function look(ms: number): Promise<boolean> {
    await new Promise((resolve) => setTimeout(resolve, ms))
    const signal = AbortSignal.timeout(PATIENCE)
    const sent = { method: 'HEAD', mode: 'no-cors', cache: 'no-store', signal } as const
    const isOnline = navigator.onLine
    if (await fetch(server, sent).catch(() => false)) {
      isLineTold &&= isOnline
      return false
    }
    return look(Math.min(2 * ms, LAST_LOOK)).then(() => true)
  }

  async function lookForAll() {
    const wasOut = await look(FIRST_LOOK)
    looking = undefined
    if (wasOut) onOutageOver()
    return wasOut
  }

  return function lineOf(onFound: () => void) {
    let isLooking = false
    let wait = 0
    /** When the page asks again for what it has lost without an outage, or last did. */
    let dueAt = -Infinity

    return async function onLost() {
      if (isLooking) return
      isLooking = true
      const wasOut = await (looking ??= lookForAll())
      isLooking = false
      const sinceDue = performance.now() - dueAt
      if (wasOut || sinceDue < 0) return
      wait = sinceDue < SOON ? Math.min(2 * wait + FIRST_LOOK, SOON) : 0
      dueAt = performance.now() + wait
      setTimeout(onFound, wait)
    }
  }
}

export function connection(): ConnectionType {
  if (isLineTold && !navigator.onLine) return 'none'
  const { type, effectiveType } =
    (navigator as { connection?: { type?: string; effectiveType?: string } }).connection ?? {}
  if (type === 'wifi' || type === 'ethernet') return type
  if (type === 'cellular')
    return effectiveType === 'slow-2g' || effectiveType === '2g' ? '2g' : (effectiveType as '3g' | '4g')
  return 'unknown'
}
