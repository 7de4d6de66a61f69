/** The longest time between the two taps of a double tap, in ms. */
export const DOUBLE_TAP = 500
/** So long after a tap, in ms, many tap again because they have seen nothing come of it. */
const LATE = 1200
/** How far apart they may lie, in px. */
const SLACK = 20
/** In ms: so long after a tap the user may still tap again, since he waits for an answer and the wheel that it turns. */
const PATIENCE = 20000

/** What lies at a spot, and how it is: its words, whether it is on, and a button's value, which is what it acts on. */
interface Met {
  control: Element | null
  state: string
}

const CONTROL =
  'button, a, label, summary, [role=button], [role=link], [role=tab], [role=checkbox], [role=radio], [role=switch]'
/** They stay what they are while their content moves: drums and maps. */
const MOVING = '.van-picker-column, .leaflet-container'
/** What a press works by itself, such as a keypad: no click follows that could be dropped. */
const ACTS_ON_PRESS = '[data-acts-on-press]'

interface Tap extends Met {
  view: Window
  /** In its page, and on the phone. */
  x: number
  y: number
  left: number
  top: number
  time: number
}

let pressed: Tap | undefined
/** The last tap that counted, and what lies at its spot since. Until then, the next one there must meet the same. */
let last: (Tap & { seen: Met; until: number }) | undefined
let goesAstray = false

/** Also for an event made now, which tells the time. */
const timeOf = ({ timeStamp }: Event, view: Window) => view.performance.timeOrigin + timeStamp

/** Of the phone's own document: in whatever window lies on top. */
function meet(within: Document, x: number, y: number): Met {
  const met = within.elementFromPoint(x, y)
  const page = (met as HTMLIFrameElement | null)?.contentDocument
  if (page) {
    const { left, top } = met!.getBoundingClientRect()
    return meet(page, x - left, y - top)
  }
  const moving = met?.closest(MOVING)
  if (moving) return { control: moving, state: '' }
  const control = met?.closest(CONTROL) ?? met
  const { ariaLabel, ariaChecked, ariaPressed, ariaExpanded, value, textContent } = (control ??
    {}) as Partial<HTMLButtonElement>
  const isUnfolded = control?.closest('details')?.open
  const state = [ariaLabel, ariaChecked, ariaPressed, ariaExpanded, isUnfolded, value, textContent].join('')
  return { control, state }
}

/** A keypad may have given way to the next one. */
const isSame = (one: Met, other: Met) =>
  one.state === other.state && (one.control === other.control || /^\d$/.test(one.state))

function placeOf({ x, y }: MouseEvent, view: Window) {
  const frame = view.frameElement?.getBoundingClientRect()
  return { left: x + (frame?.left ?? 0), top: y + (frame?.top ?? 0) }
}

/**
 * For whatever changes the phone without a tap: an answer that has come, a window that has arrived, a dialog. What has come
 * under the finger with it must lie there for a while before a tap counts.
 */
export function lookUnderFinger() {
  const now = timeOf(new Event('look'), window)
  if (!last || now - last.time > PATIENCE) return
  const met = meet(document, last.left, last.top)
  // Until a list that has grown is painted again, it is met in place of its rows.
  const isUnpainted = met.control?.contains(last.seen.control?.parentNode ?? null)
  if (isUnpainted || isSame(met, last.seen)) return
  last.seen = met
  // Who goes back page by page, or deletes row by row, is quicker.
  const isNew = met.state !== last.state
  last.until = Math.max(now + DOUBLE_TAP, isNew ? last.time + LATE : 0)
}

/** Whether a tap follows the last one at the same spot, where something else lies since a moment, or is about to. */
function isAstray(event: MouseEvent, view: Window, isChanging: () => boolean) {
  if (!last || (timeOf(event, view) > last.until && !isChanging())) return false
  const { left, top } = placeOf(event, view)
  if (Math.hypot(left - last.left, top - last.top) > SLACK) return false
  const { x, y } = view === last.view ? last : event
  return isChanging() || !isSame(meet(view.document, x, y), last)
}

/**
 * Many people tap everything twice, and tap again when they wait. The phone changes in between: such a tap counts only where
 * it meets what the last one has met. `isChanging`: another page is about to appear, or slides in.
 */
export function stopSecondTaps(view: Window, isChanging: () => boolean) {
  function judge(event: MouseEvent) {
    const { type, x, y, detail } = event
    const time = timeOf(event, view)
    if (type === 'pointerdown') {
      goesAstray = isAstray(event, view, isChanging)
      pressed = { ...meet(view.document, x, y), view, x, y, ...placeOf(event, view), time }
    } else if (type === 'click' && detail && pressed) {
      // The change may have come under the finger.
      goesAstray ||= isAstray(event, view, isChanging)
      // The end of a long press is no tap.
      if (!goesAstray && time - pressed.time < DOUBLE_TAP) {
        last = { ...pressed, seen: pressed, until: time + DOUBLE_TAP }
        // What the tap itself changes is not what an answer brings.
        setTimeout(() => last && (last.seen = meet(document, last.left, last.top)))
      }
      pressed = undefined
    }
    if (!goesAstray || (type === 'click' && !detail)) return
    // A drag begins like a tap.
    if (type === 'pointerdown' && !(event.target as Element).closest(ACTS_ON_PRESS)) return
    // The browser would give a field its keyboard.
    event.preventDefault()
    if (type !== 'mousedown') event.stopImmediatePropagation()
  }
  for (const type of ['pointerdown', 'mousedown', 'click', 'dblclick'] as const)
    view.addEventListener(type, judge, true)
}
