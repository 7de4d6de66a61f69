import { designUnits } from '@/core/design_units'
import { runtime } from '@/runtime'
import { useEventListener } from '@vueuse/core'
import type { Ref } from 'vue'

/** In design units below the top: where a tab brings its group, and from where a group counts as being read. */
const ANCHOR_PLACE = 160
const READING_LINE = 180
const SCROLL_TIME = 200

/** Ties the content to the tabs of the page above it: tab 0 is the top, and every `[data-anchor]` has the next. */
export function useAnchors(content: Readonly<Ref<HTMLElement | null>>) {
  const anchors = () => [...content.value!.querySelectorAll<HTMLElement>('[data-anchor]')]
  let active = 0
  let handled = 0
  let animation = 0

  runtime.on('ClickTable', ({ ActiveIndex }) => {
    const scroller = content.value!
    const anchor = anchors()[ActiveIndex - 1]
    const from = scroller.scrollTop
    const start = performance.now()
    active = ActiveIndex
    cancelAnimationFrame(animation)
    animation = requestAnimationFrame(function move() {
      const share = Math.min(1, (performance.now() - start) / SCROLL_TIME)
      // Sections on the way get their true height only as they come into view.
      const to = anchor ? anchor.offsetTop - designUnits(ANCHOR_PLACE) : 0
      scroller.scrollTop = from + (to - from) * share
      handled = scroller.scrollTop
      animation = share < 1 ? requestAnimationFrame(move) : 0
    })
  })

  function onScroll() {
    const { scrollTop } = content.value!
    if (animation || scrollTop === handled) return
    handled = scrollTop
    const line = scrollTop + designUnits(READING_LINE)
    const ActiveIndex = anchors().findLastIndex(({ offsetTop }) => offsetTop <= line) + 1
    if (ActiveIndex !== active) runtime.window.parent?.fire('UpdateTableActive', { ActiveIndex })
    active = ActiveIndex
  }
  useEventListener(content, 'scroll', onScroll, { passive: true })
}
