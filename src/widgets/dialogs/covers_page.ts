import { runtime } from '@/runtime'
import { nextTick, watchEffect, type Ref } from 'vue'

/** For a menu within its page: while it is open, the back key closes it and leaves the page open. */
export function closesOnBack(show: Ref<boolean>) {
  watchEffect((onCleanup) => {
    if (!show.value) return
    onCleanup(
      runtime.onBack(() => {
        show.value = false
        return true
      }),
    )
  })
}

/** In ms: until one that slides has gone. */
const SLIDES = 350

/** Before iOS 17, what has been inert can't be scrolled any more: there, the page is only hidden from screen readers. */
const SHUT = CSS.supports('contain-intrinsic-size', '1px') ? 'inert' : 'aria-hidden'

/** The same for what lies over its own page, beside it in the body: nothing of the page can be used meanwhile. */
export function coversPage(show: Ref<boolean>) {
  closesOnBack(show)
  watchEffect((onCleanup) => {
    if (!show.value) return
    const page = document.getElementById('app')!
    const focused = document.activeElement as HTMLElement | null
    page.setAttribute(SHUT, 'true')
    void nextTick(runtime.contentChanged)
    onCleanup(() => {
      page.removeAttribute(SHUT)
      void nextTick(runtime.contentChanged)
      setTimeout(runtime.contentChanged, SLIDES)
      // A field would bring its keyboard up again.
      if (document.hasFocus() && focused?.matches(':not(:read-write)')) focused.focus({ preventScroll: true })
    })
  })
}
