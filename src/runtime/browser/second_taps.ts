import { DOUBLE_TAP } from '../taps'

/** How far apart they may lie, in px. */
const SLACK = 20
/** How far a finger may stray in a tap, in px. */
const DRIFT = 10

/** What lies at a spot, and how it is: its words, whether it is on, and a button's value, which is what it acts on. */
interface Met {
  control: Element | null
  state: string
}

export const CONTROL =
  'button, a, label, summary, [role=button], [role=link], [role=tab], [role=checkbox], [role=radio], [role=switch]'
/** They stay what they are while their content moves: drums and maps. */
const MOVING = '.van-picker-column, .leaflet-container'
/** What a press works by itself, such as a keypad: no click follows that could be dropped. */
const ACTS_ON_PRESS = '[data-acts-on-press]'

interface Tap extends Met {
  /** Its place on the phone, whatever window it was in. */
  left: number
  top: number
  time: number
  /** The browser's own event for it, once it has become long. */
  long?: MouseEvent
}

let pressed: Tap | undefined
/** The last tap that counted, and what lies at its spot since. Until then, the next one there must meet the same. */
let last: (Tap & { seen: Met; until: number }) | undefined
let goesAstray = false
let isLookDue = false

/**
 * On the clock of the host page: those of two frames differ by minutes once the phone has slept. Also for an event made now,
 * which tells the time.
 */
const timeOf = ({ timeStamp }: Event, view: Window) =>
  performance.now() - (view.performance.now() - timeStamp)

/** A window that lies on its side. */
const isTurned = (frame: Element | null) => Boolean((frame as HTMLElement | null)?.style.transform)

/** What a finger meets there, in whatever window lies on top. */
function meet(left: number, top: number, within = document): Met {
  const met = within.elementFromPoint(left, top)
  const page = (met as HTMLIFrameElement | null)?.contentDocument
  if (page) {
    const frame = met!.getBoundingClientRect()
    const [x, y] = [left - frame.left, top - frame.top]
    return isTurned(met) ? meet(y, frame.width - x, page) : meet(x, y, page)
  }
  const moving = met?.closest(MOVING)
  if (moving) return { control: moving, state: '' }
  const control = met?.closest(CONTROL) ?? met
  const { ariaLabel, ariaChecked, ariaPressed, ariaExpanded, disabled, value, textContent } = (control ??
    {}) as Partial<HTMLButtonElement>
  const isOn = [ariaChecked, ariaPressed, ariaExpanded, control?.closest('details')?.open]
  const state = [ariaLabel, ...isOn, disabled || '', value, textContent].join('')
  return { control, state }
}

/** A keypad may have given way to the next one. */
const isSame = (one: Met, other: Met) =>
  one.state === other.state && (one.control === other.control || /^\d$/.test(one.state))

/** Whether a long press still meets what it has begun on. A card may count down, but a button's words say what it does. */
function isStillOn(tap: Tap) {
  const met = meet(tap.left, tap.top)
  return isSame(met, tap) || (met.control === tap.control && !met.control?.matches(CONTROL))
}

/**
 * For whatever changes the phone without a tap: an answer that has come, a window that has arrived, a dialog. What has come
 * under the finger with it must lie there for a while before a tap counts.
 */
export function lookUnderFinger() {
  if (!last) return
  const met = meet(last.left, last.top)
  // Until a list that has grown is painted again, it is met in place of its rows.
  const isUnpainted = met.control?.contains(last.seen.control?.parentNode ?? null)
  if (isUnpainted || isSame(met, last.seen)) return
  last.seen = met
  last.until = timeOf(new Event('look'), window) + DOUBLE_TAP
}

/** For what a page is about to draw: a look before the paint would lay it out twice. The next tap can be quicker. */
export function contentChanged() {
  isLookDue = true
  requestAnimationFrame(() =>
    setTimeout(() => {
      isLookDue = false
      lookUnderFinger()
    }),
  )
}

/** Within what it hits: the browser also gives a button the taps that come down just beside it. */
function placeOf({ x, y, target }: MouseEvent) {
  const hit = target as Element
  if (hit.contains(hit.ownerDocument.elementFromPoint(x, y))) return [x, y] as const
  const { left, top, right, bottom } = hit.getBoundingClientRect()
  return [Math.max(left + 2, Math.min(x, right - 2)), Math.max(top + 2, Math.min(y, bottom - 2))] as const
}

export function drop(event: Event) {
  event.preventDefault()
  event.stopImmediatePropagation()
}

/**
 * Many people tap everything twice, and tap again when they wait. The phone changes in between: such a tap counts only where
 * it meets what the last one has met. `isChanging`: another page is about to appear, or slides in.
 */
export function stopSecondTaps(view: Window, isChanging: () => boolean) {
  /** The words that were marked when the finger came down. */
  let marked = ''

  /** Whether it follows the last one at the same spot, where something else lies since a moment, or is about to. */
  function isAstray({ left, top }: Tap, time: number) {
    if (isLookDue) lookUnderFinger()
    if (!last || Math.hypot(left - last.left, top - last.top) > SLACK) return false
    return isChanging() || (time <= last.until && !isSame(meet(last.left, last.top), last))
  }

  function onPress(event: MouseEvent) {
    const frame = view.frameElement?.getBoundingClientRect() ?? new DOMRect()
    const [across, down] = placeOf(event)
    const [x, y] = isTurned(view.frameElement) ? [frame.width - down, across] : [across, down]
    const [left, top] = [frame.left + x, frame.top + y]
    pressed = { ...meet(left, top), left, top, time: timeOf(event, view) }
    marked = `${view.getSelection()}`
    goesAstray = isAstray(pressed, pressed.time)
    // Any other press may begin a drag.
    if (goesAstray && (event.target as Element).closest(ACTS_ON_PRESS)) drop(event)
  }

  function onClick(event: MouseEvent) {
    // A key makes one without a tap.
    if (!event.detail) return
    if (pressed) {
      const time = timeOf(event, view)
      // The change may have come under the finger.
      goesAstray ||= isAstray(pressed, time)
      // A long press that has changed what lies there was no tap.
      if (!goesAstray && (time - pressed.time < DOUBLE_TAP || isStillOn(pressed))) {
        last = { ...pressed, seen: pressed, until: time + DOUBLE_TAP }
        setTimeout(() => {
          if (isLookDue) lookUnderFinger()
          // What the tap itself changes is not what an answer brings.
          if (last) last.seen = meet(last.left, last.top)
        })
      }
      pressed = undefined
    }
    if (goesAstray) drop(event)
  }

  /** Older people press long. Android makes no click of that, so this does. */
  function onLongPress(event: MouseEvent) {
    // Here the browser has a menu of its own, unless the page has refused it.
    const hasMenu =
      !event.defaultPrevented && (event.target as Element).closest(':any-link, img, :read-write')
    if (!pressed || hasMenu) return
    pressed.long = event
    view.addEventListener('touchend', onRelease, { once: true })
  }

  function onRelease(event: TouchEvent) {
    const { clientX, clientY } = event.changedTouches[0]!
    const target = event.target as Element
    const words = `${view.getSelection()}`
    if (
      // A mouse that plays a finger has its own click.
      !event.isTrusted ||
      !pressed?.long ||
      event.defaultPrevented ||
      Math.hypot(clientX - pressed.long.clientX, clientY - pressed.long.clientY) > DRIFT ||
      (words && words !== marked) ||
      target.closest(':disabled') ||
      !isStillOn(pressed)
    )
      return
    // Other browsers would make one, too.
    event.preventDefault()
    // Those of another window would tell another time.
    const { MouseEvent } = view as Window & typeof globalThis
    const options = { clientX, clientY, detail: 1, bubbles: true, cancelable: true }
    const make = (type: string) => target.dispatchEvent(new MouseEvent(type, options))
    // Any tap first takes the focus from the field in use, whose page may then correct what was typed.
    const { activeElement } = view.document
    if (make('mousedown') && activeElement !== target) (activeElement as HTMLElement | null)?.blur()
    view.setTimeout(() => make('click'))
  }

  view.addEventListener('pointerdown', onPress, true)
  // The browser would give a field its keyboard.
  view.addEventListener('mousedown', (event) => goesAstray && event.preventDefault(), true)
  view.addEventListener('click', onClick, true)
  view.addEventListener('contextmenu', onLongPress)
  // Whoever has scrolled taps what he has found, not the same again.
  view.addEventListener('pointercancel', () => (last = undefined), true)
  view.addEventListener('dblclick', (event) => goesAstray && drop(event), true)
}
