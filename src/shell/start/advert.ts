import { openTarget, type DecorationItem } from '@/navigation/jump'
import { ref } from 'vue'

/** For so long, in ms, a tap may have been meant for what the advert has just covered. */
const SURPRISE = 500

/** An advert's picture, from its appearance on. `open` gives false for a tap that opens nothing. */
export function useAdvert(ad: DecorationItem | undefined) {
  const loaded = ref(false)
  let shownAt = 0

  function appear() {
    loaded.value = true
    shownAt = performance.now()
  }

  async function open({ timeStamp }: Event) {
    if (!Number(ad?.type) || timeStamp - shownAt < SURPRISE) return false
    await openTarget(ad!)
    return true
  }
  return { loaded, appear, open }
}
