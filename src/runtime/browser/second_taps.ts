/** The longest time between the two taps of a double tap, in ms. */
export const DOUBLE_TAP = 500
/** How far apart they may lie, in px. */
const SLACK = 20
/** In ms: so long after a tap the user may still tap again, since he waits for an answer and the wheel that it turns. */
const PATIENCE = 20000

/** What lies at a spot, and how it is: its words, whether it is on, and a button's value, which is what it acts on. */
interface Met {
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
  'button, a, label, summary, [role=button], [role=link], [role=tab], [role=checkbox], [role=radio], [role=switch]'
/** They stay what they are while their content moves: drums and maps. */
const MOVING = '.van-picker-column, .leaflet-container'
/** What a press works by itself, such as a keypad: no click follows that could be dropped. */
const ACTS_ON_PRESS = '[data-acts-on-press]'

interface Tap extends Met {
  view: Window
  x: number
  y: number
  time: number
}

let pressed: Tap | undefined
/** The last tap that counted, and what has been seen at its spot since. */
let last:
  | {
      tap: Tap
      place: ReturnType<typeof placeOf>
      screenX: number
      screenY: number
      seen: Met
      changed: number
    }
  | undefined
let goesAstray = false

/** Also for an event made now, which tells the time. */
const timeOf = ({ timeStamp }: Event, view: Window) => view.performance.timeOrigin + timeStamp

function meet(met: Element | null | undefined): Met {
  const moving = met?.closest(MOVING)
  if (moving) return { control: moving, state: '' }
  const control = met?.closest(CONTROL) ?? met ?? null
  const { ariaLabel, ariaChecked, ariaPressed, ariaExpanded, value, textContent } = (control ??
    {}) as Partial<HTMLButtonElement>
  const state = [ariaLabel, ariaChecked, ariaPressed, ariaExpanded, value, textContent].join('')
  return { control, state }
}

const meetIn = (view: Window, x: number, y: number) => meet(view.document.elementFromPoint(x, y))

/** A keypad may have given way to the next one. */
const isSame = (one: Met, other: Met) =>
  one.state === other.state && (one.control === other.control || /^\d$/.test(one.state))

/** Where a page's spot lies on the phone. */
function placeOf({ view, x, y }: Tap) {
  const frame = view.frameElement?.getBoundingClientRect()
  return { left: x + (frame?.left ?? 0), top: y + (frame?.top ?? 0) }
}

/** What a finger would meet there, in whatever window lies on top. */
function meetOnPhone({ left, top }: ReturnType<typeof placeOf>): Met {
  const met = document.elementFromPoint(left, top)
  const view = met instanceof HTMLIFrameElement ? met.contentDocument?.defaultView : undefined
  if (!view) return meet(met)
  const frame = met!.getBoundingClientRect()
  return meetIn(view, left - frame.left, top - frame.top)
}

/**
 * For whatever changes the phone without a tap: an answer that has come, a window that has arrived, a dialog. What has come
 * under the finger with it must lie there for a while before a tap counts.
 */
export function lookUnderFinger() {
  const now = timeOf(new Event('look'), window)
  if (!last || now - last.tap.time > PATIENCE) return
  const met = meetOnPhone(last.place)
  if (isSame(met, last.seen)) return
  last.seen = met
  last.changed = now
}

/** Whether a tap follows the last one at the same spot, where something else lies since a moment, or is about to. */
function isAstray(event: MouseEvent, view: Window, isChanging: () => boolean) {
  if (!last || timeOf(event, view) - last.changed > DOUBLE_TAP) return false
  if (Math.hypot(event.screenX - last.screenX, event.screenY - last.screenY) > SLACK) return false
  if (isChanging()) return true
  const { tap } = last
  const now = view === tap.view ? meetIn(view, tap.x, tap.y) : meetIn(view, event.clientX, event.clientY)
  return !isSame(now, tap)
}

/**
 * Many people tap everything twice, and tap again when they wait. The phone changes in between: such a tap counts only where
 * it meets what the last one has met. `isChanging`: another page is about to appear.
 */
export function stopSecondTaps(view: Window, isChanging: () => boolean) {
  function judge(event: MouseEvent) {
    const { type, clientX: x, clientY: y, screenX, screenY } = event
    const time = timeOf(event, view)
    if (type === 'pointerdown') {
      goesAstray = isAstray(event, view, isChanging)
      pressed = { ...meetIn(view, x, y), view, x, y, time }
    } else if (type === 'click' && event.detail && last?.tap !== pressed) {
      // The change may have come under the finger.
      goesAstray ||= isAstray(event, view, isChanging)
      // The end of a long press is no tap.
      if (!goesAstray && pressed && time - pressed.time < DOUBLE_TAP) {
        last = { tap: pressed, place: placeOf(pressed), screenX, screenY, seen: pressed, changed: time }
        // What the tap itself changes is not what an answer brings.
        setTimeout(lookUnderFinger)
      }
    }
    if (!goesAstray || (type === 'click' && !event.detail)) return
    // A drag begins like a tap, but the browser would give a field its keyboard.
    const isDropped = type.endsWith('click') || (event.target as Element).closest(ACTS_ON_PRESS)
    if (isDropped) event.stopImmediatePropagation()
    if (type === 'mousedown' || (isDropped && !type.startsWith('touch'))) event.preventDefault()
  }
  for (const type of PRESS)
    view.addEventListener(type as 'click', judge, { capture: true, passive: type.startsWith('touch') })
}
