import { DOUBLE_TAP } from '@/runtime/taps'
import { watch } from 'vue'
import type { PagedList } from './paged_list'

/** Tells whether rows have come to other places within half a second: nobody means what is under his finger since then. */
export function useJustMoved<Item>(list: PagedList<Item>) {
  let movedAt = -Infinity
  const order = () => list.items.value.map(list.keyOf).join()
  watch(order, (now, before) => {
    if (now && !now.startsWith(before)) movedAt = performance.now()
  })
  return () => performance.now() < movedAt + DOUBLE_TAP
}
