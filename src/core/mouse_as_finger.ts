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

// A drum is one stop of the tab key, and the arrows turn it.
addEventListener('keydown', (event) => {
  const option = event.target as Element
  if (event.key === 'Tab')
    for (const each of document.querySelectorAll<HTMLElement>('.van-picker-column__item'))
      each.tabIndex = each.matches('.van-picker-column__item--selected') ? 0 : -1
  const next = { ArrowUp: option.previousElementSibling, ArrowDown: option.nextElementSibling }[event.key]
  if (!(next instanceof HTMLElement) || !option.matches('.van-picker-column__item')) return
  event.preventDefault()
  next.focus({ preventScroll: true })
  next.click()
})

// The kit takes the focus from fields that only show something: keys would lose their place, and nothing could be copied.
addEventListener(
  'focus',
  (event) => {
    if (event.target instanceof HTMLInputElement && event.target.readOnly) event.stopPropagation()
  },
  true,
)
