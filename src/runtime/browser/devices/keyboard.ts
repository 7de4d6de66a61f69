import { system } from './system'

/** Where the keyboard lies over the page, as on an iPhone, the app keeps to the part that is seen. */
function fit() {
  const { height: seen, scale, offsetTop } = visualViewport!
  const { style } = document.body
  // Two fingers also make that part smaller.
  const height = Math.round(seen * scale)
  const covered = document.documentElement.clientHeight - height
  const isOpen = covered > 20
  style.height = isOpen ? `${height}px` : ''
  style.top = isOpen ? `${Math.min(offsetTop, covered)}px` : ''
}

/** An installed app hears late, or never, that the keyboard has gone. */
export const fitSoon = () =>
  void setTimeout(() => {
    fit()
    // Some iPhones leave the page shifted then. Whoever has enlarged it has moved it himself.
    if (!document.body.style.height && visualViewport!.scale <= 1.01) scrollTo(0, 0)
  }, 500)

export function keepAboveKeyboard() {
  visualViewport!.addEventListener('resize', fit)
  visualViewport!.addEventListener('scroll', fit)
  document.addEventListener('visibilitychange', fitSoon)

  // Else an iPhone enlarges the app around each field that gets the focus. Two fingers still can.
  if (system === 'ios')
    document.querySelector<HTMLMetaElement>('meta[name="viewport"]')!.content += ', maximum-scale=1'
}

/** Escape plays the device's back key, which first puts the keyboard away. It also takes back what is being composed. */
export function isBackKey(event: KeyboardEvent) {
  if (event.key !== 'Escape') return false
  const field = event.target as HTMLElement
  if (!field.matches(':read-write')) return true
  // A search field would be emptied.
  event.preventDefault()
  // Safari ends a composition first, and tells of it by the code alone.
  if (!event.isComposing && event.keyCode !== 229) field.blur()
  return false
}
