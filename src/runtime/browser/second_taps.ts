/** The longest time between the two taps of a double tap, in ms. */
export const DOUBLE_TAP = 500
/** How far apart they may lie, in px. */
const SLACK = 20

interface Tap {
  view: Window
  x: number
  y: number
  /** What was tapped, and how it was before: its words, whether it was on, and a button's value, which is what it acts on. */
  control: Element | null
  state: string
}

const PRESS = [
  'pointerdown',
  'touchstart',
  'mousedown',
  'pointerup',
  'touchend',
  'mouseup',
  'click',
  'dblclick',
]
const CONTROL =
  'button, a, label, [role=button], [role=link], [role=tab], [role=checkbox], [role=radio], [role=switch]'

let pressed: Tap | undefined
/** The last tap that counted, and its place and time on the phone. */
let last: { tap: Tap; x: number; y: number; time: number } | undefined
let goesAstray = false

const timeOf = ({ timeStamp }: Event, view: Window) => view.performance.timeOrigin + timeStamp

function tapAt(view: Window, x: number, y: number): Tap {
  const met = view.document.elementFromPoint(x, y)
  const control = met?.closest(CONTROL) ?? met
  const { ariaLabel, ariaChecked, ariaPressed, ariaExpanded, value, textContent } = (control ??
    {}) as Partial<HTMLButtonElement>
  const state = [ariaLabel, ariaChecked, ariaPressed, ariaExpanded, value, textContent].join('')
  return { view, x, y, control, state }
}

/** Whether a tap follows the last one at once, at the same spot, where something else lies by now, or is about to. */
function isAstray(event: MouseEvent, view: Window, isChanging: () => boolean) {
  if (!last || timeOf(event, view) - last.time > DOUBLE_TAP) return false
  if (Math.hypot(event.screenX - last.x, event.screenY - last.y) > SLACK) return false
  if (isChanging()) return true
  const { tap } = last
  const now = view === tap.view ? tapAt(view, tap.x, tap.y) : tapAt(view, event.clientX, event.clientY)
  // A keypad may have given way to the next one.
  return now.state !== tap.state || (now.control !== tap.control && !/^\d$/.test(now.state))
}

/**
 * Many people tap everything twice, and the phone changes in between: the second tap counts only where it meets what
 * the first one has met. `isChanging`: another page is about to appear.
 */
export function stopSecondTaps(view: Window, isChanging: () => boolean) {
  function judge(event: MouseEvent) {
    if (event.type === 'pointerdown') {
      goesAstray = isAstray(event, view, isChanging)
      pressed = tapAt(view, event.clientX, event.clientY)
    } else if (event.type === 'click' && event.detail && last?.tap !== pressed) {
      // The change may have come under the finger.
      goesAstray ||= isAstray(event, view, isChanging)
      if (!goesAstray && pressed)
        last = { tap: pressed, x: event.screenX, y: event.screenY, time: timeOf(event, view) }
    }
    if (!goesAstray || (event.type === 'click' && !event.detail)) return
    event.stopImmediatePropagation()
    // The browser would follow a link, or give a field its keyboard.
    if (!event.type.startsWith('touch')) event.preventDefault()
  }
  for (const type of PRESS)
    view.addEventListener(type as 'click', judge, { capture: true, passive: type.startsWith('touch') })
}
