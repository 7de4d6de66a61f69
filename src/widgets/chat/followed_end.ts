import { useEventListener, useResizeObserver } from '@vueuse/core'
import type { Ref } from 'vue'

/** Keeps a list of lines at its end, also when it gets lower, until the user scrolls up by more than `slack` px. */
export function useFollowedEnd(area: Readonly<Ref<HTMLElement | null>>, slack = 20) {
  const end = { isInSight: true, show }

  function show() {
    area.value?.scrollTo({ top: area.value.scrollHeight })
  }

  useEventListener(
    area,
    'scroll',
    () => {
      const { scrollHeight, clientHeight, scrollTop } = area.value!
      end.isInSight = scrollHeight - clientHeight - scrollTop <= slack
    },
    { passive: true },
  )
  useResizeObserver(area, () => end.isInSight && show())
  return end
}
