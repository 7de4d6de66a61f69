import type { DecorationItem } from '@/navigation/jump'
import { runtime } from '@/runtime'
import { DOUBLE_TAP } from '@/runtime/taps'
import { ref } from 'vue'

/** An advert's picture, from its appearance on. `open` gives false for a tap that opens nothing. */
export function useAdvert(ad: DecorationItem | undefined) {
  const loaded = ref(false)
  let shownAt = 0

  function appear() {
    loaded.value = true
    shownAt = performance.now()
  }

  function open({ timeStamp }: Event) {
    // So early, it may have been meant for what the advert has just covered.
    if (!Number(ad?.type) || timeStamp - shownAt < DOUBLE_TAP) return false
    // The home page outlives the advert: a slow answer, or a login that the target asks for, still leads there.
    runtime.windows.find('vexa_home')?.fire('AdvertTapped', ad!)
    return true
  }
  return { loaded, appear, open }
}
