import { useEventListener } from '@vueuse/core'
import type { MaybeRefOrGetter } from 'vue'

export interface Point {
  x: number
  y: number
}

export interface Size {
  width: number
  height: number
}

/** A finger that has moved less has tapped, in px. */
const SLACK = 6

/**
 * Lets a finger or a mouse carry an element that has `touch-action: none`. `onMove` gets the place of its corner with
 * its middle below the finger. A drag is no tap.
 */
export function useDragging(
  element: MaybeRefOrGetter<HTMLElement | null>,
  { onMove, onEnd }: { onMove(corner: Point): unknown; onEnd?(): unknown },
) {
  let pressed: (Point & Size) | undefined
  let hasDragged = false

  useEventListener(element, 'pointerdown', ({ clientX: x, clientY: y, currentTarget }: PointerEvent) => {
    const { offsetWidth: width, offsetHeight: height } = currentTarget as HTMLElement
    pressed = { x, y, width, height }
    hasDragged = false
  })
  // A mouse would carry off the picture below it instead.
  useEventListener(element, 'dragstart', (event: DragEvent) => event.preventDefault())
  useEventListener('pointermove', ({ clientX: x, clientY: y }) => {
    if (!pressed) return
    hasDragged ||= Math.hypot(x - pressed.x, y - pressed.y) > SLACK
    if (hasDragged) onMove({ x: x - pressed.width / 2, y: y - pressed.height / 2 })
  })
  useEventListener(['pointerup', 'pointercancel'], () => {
    if (pressed) onEnd?.()
    pressed = undefined
  })
  useEventListener(
    element,
    'click',
    (event: MouseEvent) => hasDragged && event.detail && event.stopImmediatePropagation(),
    {
      capture: true,
    },
  )
}

export const isOnLeft = ({ x }: Point, page: Size) => x < page.width / 2

/** At the nearer side, and clear of the top and the bottom. */
export function snapped(corner: Point, button: Size, page: Size): Point {
  const margin = (50 * Math.min(page.width, page.height)) / 750
  return {
    x: isOnLeft(corner, page) ? 0 : page.width - button.width,
    y: Math.max(margin, Math.min(corner.y, page.height - button.height - margin)),
  }
}
