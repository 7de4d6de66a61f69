// Pulling, swiping and the pickers' drums listen to touches only.
import '@vant/touch-emulator'
import { dragByMouse } from '@/runtime/dragging'

/** From one turn of the wheel to the next, in ms: a drum's option, a feed's screen. */
const NEXT_OPTION = 60
const NEXT_SCREEN = 600

dragByMouse(false)

// A finger on a laptop's screen makes touches of its own, which are not to be repeated.
addEventListener(
  'pointerdown',
  ({ pointerType }) =>
    document.documentElement.toggleAttribute('data-no-touch-simulate', pointerType === 'touch'),
  true,
)

/** Of the wheel, which turns what a finger would. */
let turnedAt = -Infinity
addEventListener('wheel', ({ target, deltaY, clientX, clientY, timeStamp }) => {
  const turning = (target as Element).closest('.van-picker-column, .swiper-vertical')
  const isDrum = turning?.matches('.van-picker-column')
  if (!turning || !deltaY || timeStamp - turnedAt < (isDrum ? NEXT_OPTION : NEXT_SCREEN)) return
  turnedAt = timeStamp
  if (isDrum) {
    const option = turning.querySelector('.van-picker-column__item--selected')
    const next = deltaY > 0 ? option?.nextElementSibling : option?.previousElementSibling
    return (next as HTMLElement | null)?.click()
  }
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
