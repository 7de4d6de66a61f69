import { runtime } from '@/runtime'
import { watch, type Ref } from 'vue'

/** For what lies over its own page: while it is open, the back key closes it and leaves the page open. */
export function closesOnBack(show: Ref<boolean>) {
  watch(show, (open, _before, onCleanup) => {
    if (!open) return
    onCleanup(
      runtime.onBack(() => {
        show.value = false
        return true
      }),
    )
  })
}
