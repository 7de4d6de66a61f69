import { promiseTimeout } from '@vueuse/core'
import { openTarget, type DecorationItem } from '@/navigation/jump'
import { DOUBLE_TAP } from '@/runtime/taps'
import { ref } from 'vue'

/** An advert's picture, from its appearance on. `open` gives false for a tap that opens nothing. */
export function useAdvert(ad: DecorationItem | undefined) {
  const loaded = ref(false)
  const opening = ref(false)
  let shownAt = 0

  function appear() {
    loaded.value = true
    shownAt = performance.now()
  }

  async function open({ timeStamp }: Event) {
    // So early, it may have been meant for what the advert has just covered.
    if (!Number(ad?.type) || opening.value || timeStamp - shownAt < DOUBLE_TAP) return false
    opening.value = true
    // No longer than the server is waited for: a file can take for ever.
    await Promise.race([openTarget(ad!), promiseTimeout(20000)]).finally(() => (opening.value = false))
    return true
  }
  return { loaded, opening, appear, open }
}
