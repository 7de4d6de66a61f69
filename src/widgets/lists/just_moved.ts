import { watch } from 'vue'
import type { PagedList } from './paged_list'

/**
 * Tells whether rows have come to other places within half a second: nobody means what is under his finger since then.
 * Who has tapped in vain taps there once more.
 */
export function useJustMoved<Item>(list: PagedList<Item>) {
  let heldUntil = -Infinity
  let hasTapped = false
  const order = () => list.items.value.map(list.keyOf).join()
  watch(order, (now, before) => {
    if (!now || now.startsWith(before)) return
    heldUntil = performance.now() + 500
    hasTapped = false
  })
  return () => {
    const now = performance.now()
    const isHeld = now < heldUntil
    if (isHeld && !hasTapped) heldUntil = now + 1200
    hasTapped = true
    return isHeld
  }
}
