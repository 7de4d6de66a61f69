// Pulling, swiping and the pickers' drums listen to touches only.
import '@vant/touch-emulator'
import { dragByMouse } from '@/runtime/dragging'

dragByMouse(false)

// A finger on a laptop's screen makes touches of its own, which are not to be repeated. A Mac never tells that the button
// that has opened its menu is up again: whatever took it for a finger would hang on the mouse.
addEventListener(
  'pointerdown',
  (event) => {
    const opensMenu = event.button > 0 || event.ctrlKey
    if (opensMenu) event.stopPropagation()
    document.documentElement.toggleAttribute(
      'data-no-touch-simulate',
      opensMenu || event.pointerType === 'touch',
    )
  },
  true,
)

/** From one screen of a feed to the next, in ms. */
const NEXT_SCREEN = 600
/** A touch pad tells of a stroke more often, for a second and longer; in ms. */
const PAUSE = 100

let wheeledAt = -Infinity
let turnedAt = -Infinity
/** Of the stroke that has turned a screen, in px. */
let slowest = Infinity
// The wheel and the touch pad turn what a finger would.
addEventListener('wheel', ({ target, deltaX, deltaY, clientX, clientY, timeStamp }) => {
  const isNew = timeStamp - wheeledAt > PAUSE
  wheeledAt = timeStamp
  const turning = (target as Element).closest('.van-picker-column, .swiper-vertical')
  const speed = Math.abs(deltaY)
  if (!turning || Math.abs(deltaX) >= speed) return
  const rest = timeStamp - turnedAt
  if (turning.matches('.van-picker-column')) {
    // Each notch of a wheel is an option, and some 100 px of a stroke, which is told of every 16 ms.
    if (!isNew && (rest / 16) * speed < 100) return
    turnedAt = timeStamp
    const option = turning.querySelector('.van-picker-column__item--selected')
    const next = deltaY > 0 ? option?.nextElementSibling : option?.previousElementSibling
    return (next as HTMLElement | null)?.click()
  }
  if (rest < NEXT_SCREEN) return
  // A stroke runs on ever more slowly: one that is suddenly much faster is the next.
  if (!isNew && speed <= 3 * slowest + 10) return void (slowest = Math.min(slowest, speed))
  turnedAt = timeStamp
  slowest = Infinity
  const swiped = clientY - (Math.sign(deltaY) * turning.clientHeight) / 2
  for (const [type, y] of [
    ['pointerdown', clientY],
    ['pointermove', swiped],
    ['pointerup', swiped],
  ] as const)
    target!.dispatchEvent(new PointerEvent(type, { bubbles: true, isPrimary: true, clientX, clientY: y }))
})

const DRUM_OPTION = '.van-picker-column__item'
const OPTION = `${DRUM_OPTION}, .van-cascader__option`

// A drum or menu is one stop of the tab key. The arrows turn the one, and go through the other.
addEventListener('keydown', (event) => {
  const option = event.target as Element
  if (event.key === 'Tab')
    for (const each of document.querySelectorAll<HTMLElement>(OPTION))
      each.tabIndex = each.matches('[class*="--selected"], .van-cascader__option:first-child') ? 0 : -1
  const next = { ArrowUp: option.previousElementSibling, ArrowDown: option.nextElementSibling }[event.key]
  if (!(next instanceof HTMLElement) || !option.matches(OPTION)) return
  event.preventDefault()
  const isDrum = option.matches(DRUM_OPTION)
  next.focus({ preventScroll: isDrum })
  if (isDrum) next.click()
})

// The kit takes the focus from fields that only show something: keys would lose their place, and nothing could be copied.
addEventListener(
  'focus',
  (event) => {
    if (event.target instanceof HTMLInputElement && event.target.readOnly) event.stopPropagation()
  },
  true,
)
