import { oncePerPage } from '@/core/in_sight'
import { computed, shallowReactive, type Ref } from 'vue'

const useSkipped = oncePerPage(() => {
  const skipped = shallowReactive(new WeakSet<EventTarget>())
  document.addEventListener(
    'contentvisibilityautostatechange',
    (event) => {
      if ((event as ContentVisibilityAutoStateChangeEvent).skipped) skipped.add(event.target!)
      else skipped.delete(event.target!)
    },
    { capture: true },
  )
  return skipped
})

/** Whether the browser skips an element, or the part of a list around it, as far out of view. */
export function useRests(element: Readonly<Ref<Element | null>>) {
  const skipped = useSkipped()
  return computed(() => {
    for (let part = element.value; part; part = part.parentElement) if (skipped.has(part)) return true
    return false
  })
}
