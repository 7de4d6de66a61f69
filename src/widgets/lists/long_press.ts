import { oncePerPage } from '@/core/in_sight'
import { shallowRef } from 'vue'

const PRESS_TIME = 500
const DRIFT = 10

/**
 * A long press on a card opens its mask, of which a page has one. The next touch anywhere but on the mask's button
 * (`data-mask-action`) closes it and does nothing else.
 */
export const useLongPress = oncePerPage(() => {
  const openCard = shallowRef<object>()
  let press: { x: number; y: number; timer: number } | undefined
  /** The touch under way has opened or closed a mask, and is no tap. */
  let isSpent = false

  function cancel() {
    clearTimeout(press?.timer)
    press = undefined
  }

  function onCellTouchStart(card: object, { button, clientX: x, clientY: y }: PointerEvent) {
    if (button || isSpent || openCard.value || press) return
    const timer = window.setTimeout(() => {
      press = undefined
      isSpent = true
      openCard.value = card
    }, PRESS_TIME)
    press = { x, y, timer }
  }

  /** A press under way ends too. */
  function closeMask() {
    cancel()
    openCard.value = undefined
  }

  function onBodyTouchStart({ target }: PointerEvent) {
    isSpent = Boolean(openCard.value) && !(target as Element).closest('[data-mask-action]')
    if (isSpent) openCard.value = undefined
  }

  function onCellTouchMove({ clientX, clientY }: PointerEvent) {
    if (press && Math.max(Math.abs(clientX - press.x), Math.abs(clientY - press.y)) > DRIFT) cancel()
  }

  function onClick(event: MouseEvent) {
    if (isSpent) event.stopPropagation()
    isSpent = false
  }

  const first = { capture: true, passive: true }
  addEventListener('pointerdown', onBodyTouchStart, first)
  addEventListener('pointermove', onCellTouchMove, first)
  addEventListener('pointerup', cancel, first)
  addEventListener('pointercancel', cancel, first)
  addEventListener('click', onClick, first)

  return { openCard, onCellTouchStart, closeMask }
})
