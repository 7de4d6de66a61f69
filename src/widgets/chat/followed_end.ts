import { useEventListener, useResizeObserver } from '@vueuse/core'
import type { Ref } from 'vue'

/** Keeps a list of lines at its end, also when it gets lower, until the user scrolls up. */
export function useFollowedEnd(area: Readonly<Ref<HTMLElement | null>>) {
  const end = { isInSight: true, show }

  function show() {
    area.value?.scrollTo({ top: area.value.scrollHeight })
  }

  useEventListener(
    area,
    'scroll',
    () => {
      const { scrollHeight, clientHeight, scrollTop } = area.value!
      end.isInSight = scrollHeight - clientHeight - scrollTop <= 20
    },
    { passive: true },
  )
  useResizeObserver(area, () => end.isInSight && show())
  return end
}
