import { useEventListener, useTimeoutFn } from '@vueuse/core'
import type { MaybeRefOrGetter } from 'vue'

/** A finger that has moved further drags, in px. */
export const SLACK = 5
const DOUBLE_TAP = 300
const LONG_PRESS = 500

export interface Gestures {
  onTouch(): void
  /** In px, downwards; 0 for a drag that began sideways. */
  onDrag(down: number): void
  /** 0 also for a touch that the phone has cancelled. */
  onRelease(down: number): void
  onDoubleTap(): void
  onLongPress(): void
  /** A second finger has come down. */
  onPinch(target: Element): void
}

/** Tells what fingers or the mouse mean; the swipers only move what is under them. */
export function useGestures(wrapper: MaybeRefOrGetter<HTMLElement | null>, gestures: Gestures) {
  const fingers = new Set<number>()
  let touch: { x: number; y: number; is: 'tap' | 'press' | 'vertical' | 'sideways' | 'pinch' } | undefined
  let lastTap = -Infinity

  const press = useTimeoutFn(
    () => {
      if (touch?.is !== 'tap') return
      touch.is = 'press'
      gestures.onLongPress()
    },
    LONG_PRESS,
    { immediate: false },
  )

  function onDown({ button, isPrimary, pointerId, clientX: x, clientY: y, target }: PointerEvent) {
    if (button) return
    if (isPrimary) fingers.clear()
    fingers.add(pointerId)
    if (touch && fingers.size > 1) {
      touch.is = 'pinch'
      return gestures.onPinch(target as Element)
    }
    touch = { x, y, is: 'tap' }
    press.start()
    gestures.onTouch()
  }

  function onMove({ pointerId, clientX, clientY }: PointerEvent) {
    if (!touch || !fingers.has(pointerId) || touch.is === 'pinch') return
    const [right, down] = [clientX - touch.x, clientY - touch.y]
    if (touch.is === 'tap' || touch.is === 'press') {
      if (Math.hypot(right, down) < SLACK) return
      touch.is = Math.abs(down) >= Math.abs(right) ? 'vertical' : 'sideways'
    }
    gestures.onDrag(touch.is === 'vertical' ? down : 0)
  }

  function onUp({ type, pointerId, clientY, timeStamp, target }: PointerEvent) {
    if (!touch || !fingers.delete(pointerId) || fingers.size) return
    const is = type === 'pointerup' && touch.is
    gestures.onRelease(is === 'vertical' ? clientY - touch.y : 0)
    touch = undefined
    const isTap = is === 'tap' && !(target as Element).closest('button')
    if (isTap && timeStamp - lastTap <= DOUBLE_TAP) gestures.onDoubleTap()
    lastTap = isTap ? timeStamp : -Infinity
  }

  const first = { capture: true, passive: true }
  useEventListener(wrapper, 'pointerdown', onDown, first)
  useEventListener('pointermove', onMove, first)
  useEventListener(['pointerup', 'pointercancel'], onUp, first)
}
