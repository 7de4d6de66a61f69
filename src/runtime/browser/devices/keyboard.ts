import type { Device } from '@/runtime/types'

/** Where the keyboard lies over the page, as on an iPhone, the app keeps to the part that is seen. */
export function keepAboveKeyboard(system: Device['system']) {
  const seen = visualViewport!
  const { style } = document.body

  function fit() {
    // Two fingers also make that part smaller.
    const height = Math.round(seen.height * seen.scale)
    const covered = document.documentElement.clientHeight - height
    const isOpen = covered > 20
    style.height = isOpen ? `${height}px` : ''
    style.top = isOpen ? `${Math.min(seen.offsetTop, covered)}px` : ''
  }
  seen.addEventListener('resize', fit)
  seen.addEventListener('scroll', fit)

  // Else an iPhone enlarges the app around each field that gets the focus. Two fingers still can.
  if (system === 'ios')
    document.querySelector<HTMLMetaElement>('meta[name="viewport"]')!.content += ', maximum-scale=1'
}
