/*
 * Counts seconds in sight and shows one of two swipe hints until the user has learnt that swipe,
 * which storage remembers. The caller arms the count for a lot with its number of photos and
 * clears it when the lot changes. Arming and sight together run the ticks.
 */
import { useInSight } from '@/core/in_sight'
import { plusStorageGetItem, plusStorageSetItem } from '@/core/storage'
import { useIntervalFn } from '@vueuse/core'
import { ref, shallowReactive, watchEffect } from 'vue'

const HORIZONTAL = 'QuickBrowseGuideHorizontal'
const VERTICAL = 'QuickBrowseGuideVertical'
const TICK = 1000
const HORIZONTAL_WAIT = 10000
const VERTICAL_WAIT = 30000

/** The hints for who hasn't swiped yet: first sideways, then up. Only time in sight counts. */
export function useGuides() {
  let guideHorizontal = plusStorageGetItem(HORIZONTAL) === '1'
  let guideVertical = plusStorageGetItem(VERTICAL) === '1'
  /** On the lot in view; none for one with nothing to swipe to. */
  let horizontalWaitTime: number | undefined
  /** Over all lots. */
  let verticalWaitTime = 0
  const isArmed = ref(false)

  const guides = shallowReactive({
    shown: undefined as 'horizontal' | 'vertical' | undefined,
    onClearGuide() {
      isArmed.value = false
      guides.shown = undefined
    },
    onCheckGuideStatus(photoCount = 0) {
      guides.shown = undefined
      // 0 starts the count afresh for this lot; undefined keeps it from running.
      horizontalWaitTime = !guideHorizontal && photoCount > 1 ? 0 : undefined
      isArmed.value = horizontalWaitTime !== undefined || !guideVertical
    },
    // Counts as learnt only while the hint is up. Checking again without photos then leaves just
    // the vertical hint to wait for.
    onFingerLifted() {
      if (guides.shown !== 'horizontal') return
      guideHorizontal = true
      plusStorageSetItem(HORIZONTAL, '1')
      guides.onCheckGuideStatus()
    },
    onTurnedUp() {
      if (!guideVertical) plusStorageSetItem(VERTICAL, '1')
      guideVertical = true
    },
  })

  function tick() {
    if (horizontalWaitTime !== undefined && (horizontalWaitTime += TICK) >= HORIZONTAL_WAIT)
      guides.shown = 'horizontal'
    // Held back until the sideways swipe is learnt, however long the wait. The time is not reset,
    // so after the next arming the hint returns at the first tick.
    if (!guideVertical && guideHorizontal && verticalWaitTime >= VERTICAL_WAIT) {
      guides.shown = 'vertical'
      isArmed.value = false
    }
    verticalWaitTime += TICK
  }

  const { inSight } = useInSight()
  const { pause, resume } = useIntervalFn(tick, TICK, { immediate: false })
  watchEffect(() => (isArmed.value && inSight.value ? resume() : pause()))
  return guides
}
