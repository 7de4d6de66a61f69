import { onScopeDispose, readonly, ref, watch } from 'vue'
import { oncePerPage, useInSight } from './in_sight'

/** Takes the time in ms, and gives the length of its next step. */
export type Hand = (now: number) => number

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
