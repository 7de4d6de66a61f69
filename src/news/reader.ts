import { runtime } from '@/runtime'
import { useEventListener } from '@vueuse/core'
import type { ShallowRef } from 'vue'

/** Players of other sites only stop when their frames are loaded anew. */
export function stopPlayers(page: Element) {
  page.querySelectorAll('video').forEach((video) => video.pause())
  page.querySelectorAll('iframe').forEach((frame) => frame.replaceWith(frame.cloneNode()))
}

/** A swipe to the right leaves, unless it scrolls or marks words, or the article has a table, which scrolls that way. */
export function useSwipeToLeave(page: Readonly<ShallowRef<HTMLElement | null>>) {
  let touched: Touch | undefined
  let marked = ''

  function onTouchStart({ touches, changedTouches, target }: TouchEvent) {
    const isSwipe =
      touches.length < 2 &&
      !runtime.device.isEnlarged &&
      !(target as Element).closest('video') &&
      !scrollsSideways(target as Element)
    touched = isSwipe ? changedTouches[0] : undefined
    marked = `${getSelection()}`
  }

  function onTouchEnd({ changedTouches: [end] }: TouchEvent) {
    if (!touched || `${getSelection()}` !== marked) return
    const right = end!.clientX - touched.clientX
    const down = Math.abs(end!.clientY - touched.clientY)
    if (right > 80 && down <= right * Math.tan(Math.PI / 6) && !page.value!.querySelector('table'))
      runtime.back()
  }

  useEventListener(page, 'touchstart', onTouchStart, { passive: true })
  useEventListener(page, 'touchend', onTouchEnd, { passive: true })
}

function scrollsSideways(touched: Element) {
  for (let area: Element | null = touched; area; area = area.parentElement)
    if (area.scrollWidth > area.clientWidth && /auto|scroll/.test(getComputedStyle(area).overflowX))
      return true
  return false
}
