import { runtime } from '@/runtime'
import { watch, type Ref } from 'vue'

/**
 * For what lies over its own page, beside it in the body: while it is open, nothing of the page can be used, and the
 * back key closes it and leaves the page open.
 */
export function coversPage(show: Ref<boolean>) {
  watch(show, (open, _before, onCleanup) => {
    if (!open) return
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
      if (document.hasFocus()) focused?.focus({ preventScroll: true })
    })
  })
}
