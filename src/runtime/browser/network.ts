import type { ConnectionType } from '../types'

/** In ms: when the phone looks for the server, at first and at the most, and how long it waits for an answer. */
const FIRST_LOOK = 3000
const LAST_LOOK = 20000
const PATIENCE = 10000
/** What is lost again so soon after an answer isn't the line's fault. */
const SOON = 60000

/**
 * Tells when the network is back. Of a line that has only stalled, no browser tells: `lost` says that something was, and
 * the phone looks for the server, ever more rarely, until it answers. `wasThere`: it does so at once.
 */
export function watchLine(server: string, onBack: (wasThere: boolean) => void) {
  let wait = FIRST_LOOK
  let foundAt = -Infinity
  /** For what is asked for again, and for the rest. */
  const looks = new Set<boolean>()
  addEventListener('online', () => onBack(false))

  async function look(ms: number): Promise<boolean> {
    await new Promise((resolve) => setTimeout(resolve, ms))
    const start = Date.now()
    const signal = AbortSignal.timeout(PATIENCE)
    const sent = { method: 'HEAD', mode: 'no-cors', cache: 'no-store', signal } as const
    const isThere = await fetch(server, sent).catch(() => false)
    if (!isThere) return look(Math.min(2 * ms, LAST_LOOK)).then(() => false)
    foundAt = Date.now()
    return foundAt - start < FIRST_LOOK
  }

  return async function lost(isAskedAgain = false) {
    if (looks.has(isAskedAgain)) return
    looks.add(isAskedAgain)
    if (isAskedAgain) wait = Date.now() - foundAt > SOON ? FIRST_LOOK : Math.min(2 * wait, SOON)
    const wasThere = await look(isAskedAgain ? wait : FIRST_LOOK)
    looks.delete(isAskedAgain)
    onBack(wasThere)
  }
}

export function connection(): ConnectionType {
  if (!navigator.onLine) return 'none'
  const { type, effectiveType } =
    (navigator as { connection?: { type?: string; effectiveType?: string } }).connection ?? {}
  if (type === 'wifi' || type === 'ethernet') return type
  if (type === 'cellular')
    return effectiveType === 'slow-2g' || effectiveType === '2g' ? '2g' : (effectiveType as '3g' | '4g')
  return 'unknown'
}
