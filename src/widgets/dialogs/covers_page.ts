import { runtime } from '@/runtime'
import { watchEffect, type Ref } from 'vue'

/**
 * For what lies over its own page, beside it in the body: while it is open, nothing of the page can be used, and the
 * back key closes it and leaves the page open.
 */
export function coversPage(show: Ref<boolean>) {
  watchEffect((onCleanup) => {
    if (!show.value) return
    const page = document.getElementById('app')!
    const focused = document.activeElement as HTMLElement | null
    const stopBack = runtime.onBack(() => {
      show.value = false
      return true
    })
    page.inert = true
    onCleanup(() => {
      stopBack()
      page.inert = false
      // A field would bring its keyboard up again.
      if (document.hasFocus() && focused?.matches(':not(:read-write)')) focused.focus({ preventScroll: true })
    })
  })
}
