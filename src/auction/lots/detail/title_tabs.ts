import { designUnits } from '@/core/design_units'
import { useEventListener, useResizeObserver } from '@vueuse/core'
import { ref, type Ref } from 'vue'

export const TITLE_TABS = ['商品', '出价', '详情', '同场']

const MOVE_MS = 200
/** In design units below the top: where a tapped block comes to lie, and where the page is read. */
const LANDING = 160
const READING_LINE = 180

/** Tabs that lead to the blocks marked `data-tab="<index>"`, and follow the scrolling. */
export function useTitleTabs(
  content: Readonly<Ref<HTMLElement | null>>,
  lines = () => ({ landing: designUnits(LANDING), readingLine: designUnits(READING_LINE) }),
) {
  const active = ref(0)
  let isMoving = false
  let frame = 0
  /** Until the user moves on, the block keeps its place against pictures and texts that come late. */
  let hold: (() => void) | undefined
  useResizeObserver(
    () => [...(content.value?.children ?? [])] as HTMLElement[],
    () => hold?.(),
  )
  useEventListener(document, ['pointerdown', 'wheel', 'keydown'], () => (hold = undefined), { passive: true })

  const topOf = (index: number) =>
    content.value!.querySelector(`[data-tab="${index}"]`)?.getBoundingClientRect().top

  function onClickTitleItem(index: number) {
    const scroller = content.value!
    const from = scroller.scrollTop
    const start = performance.now()
    active.value = index
    const step = () => {
      isMoving = true
      cancelAnimationFrame(frame)
      // Pictures that come meanwhile move the block.
      const place = scroller.scrollTop + (topOf(index) ?? Infinity) - lines().landing
      const to = Math.max(0, Math.min(place, scroller.scrollHeight - scroller.clientHeight))
      const share = Math.min(1, (performance.now() - start) / MOVE_MS)
      scroller.scrollTop = from + (to - from) * (1 - (1 - share) ** 2)
      // The last step's scroll event comes a frame later.
      frame = requestAnimationFrame(share < 1 ? step : () => (isMoving = false))
    }
    hold = step
    step()
  }

  function onViewScrollEvent() {
    if (isMoving) return
    const passed = TITLE_TABS.findLastIndex((_, index) => (topOf(index) ?? Infinity) <= lines().readingLine)
    active.value = Math.max(0, passed)
  }

  return { active, onClickTitleItem, onViewScrollEvent }
}
