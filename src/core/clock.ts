import { onScopeDispose, readonly, ref, watch, watchEffect } from 'vue'
import { oncePerPage, useInSight } from './in_sight'

/** Takes the time in ms, and gives the length of its next step. */
type Hand = (now: number) => number

/** One timer moves all the hands of a page, at the same moments. It rests while the page is out of sight. */
export const usePageClock = oncePerPage(() => {
  const { inSight } = useInSight()
  const hands = new Set<Hand>()
  let origin = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  function tick() {
    clearTimeout(timer)
    if (!inSight.value) return
    const now = Date.now()
    let step = Infinity
    for (const hand of hands) step = Math.min(step, hand(now))
    if (hands.size) timer = setTimeout(tick, step - ((now - origin) % step))
  }
  watch(inSight, tick, { flush: 'sync' })

  return {
    /** When the running second began, in ms. Reckon from it: timers come late, and not always by the same. */
    second() {
      const now = Date.now()
      if (!hands.size) origin = now
      return now - ((now - origin) % 1000)
    },
    add(hand: Hand) {
      hands.add(hand)
      clearTimeout(timer)
      timer = setTimeout(tick)
    },
    remove: (hand: Hand) => void hands.delete(hand),
  }
})

/** The phone's time in Unix seconds. */
export function useNow() {
  const clock = usePageClock()
  const seconds = ref(0)
  const hand = () => {
    seconds.value = Math.floor(clock.second() / 1000)
    return 1000
  }
  hand()
  clock.add(hand)
  onScopeDispose(() => clock.remove(hand), true)
  return readonly(seconds)
}

export interface CountDownOptions {
  /** Waits while the page is out of sight. With no time left from the start it runs after a second. */
  onEnd?(): void
  /** Below so many seconds it counts in tenths. */
  tenthsBelow?: number
}

/**
 * The seconds that are left, never below 0: `useCountDown(() => lot.data?.interval_times, { onEnd: lot.load })`.
 * It starts anew whenever something that `seconds` reads is replaced, as with each answer; nothing means no count-down.
 */
export function useCountDown(
  seconds: () => number | string | false | null | undefined,
  { onEnd, tenthsBelow = 0 }: CountDownOptions = {},
) {
  const clock = usePageClock()
  const left = ref(0)

  watchEffect((onCleanup) => {
    const given = Math.ceil(parseFloat(`${seconds()}`))
    left.value = given > 0 ? given : 0
    if (Number.isNaN(given) || (given <= 0 && !onEnd)) return

    const end = clock.second() + Math.max(given, 1) * 1000
    const hand: Hand = (now) => {
      const step = end - now <= tenthsBelow * 1000 ? 100 : 1000
      if (given > 0) left.value = Math.max(0, Math.ceil((end - now) / step) * step) / 1000
      if (now < end) return step
      clock.remove(hand)
      // After the tick: a fault in it must not stop the other hands.
      if (onEnd) queueMicrotask(onEnd)
      return Infinity
    }
    clock.add(hand)
    onCleanup(() => clock.remove(hand))
  })
  return readonly(left)
}
