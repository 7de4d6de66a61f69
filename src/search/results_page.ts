import { parentExtras } from '@/core/windows'
import { runtime } from '@/runtime'
import { useEventListener, useThrottleFn } from '@vueuse/core'
import { watchEffect } from 'vue'
import { kindOf, type SearchResultItem } from './hits/vexa_search_result'

/** What every page of results does: it puts its frame's keyboard away, and lays the hall's hits on their colour. */
export function useResultsPage(hits: () => SearchResultItem[]) {
  const closeKeyboard = useThrottleFn(() => runtime.window.parent?.fire('CloseSoftKeyboard'), 300)
  // Not on `scroll`: that also comes when new hits shorten the page while the user types.
  useEventListener(document, ['touchstart', 'wheel'], closeKeyboard, { capture: true, passive: true })

  const { BackColor } = parentExtras('vexa_search_classify_main')
  const isOfHall = (hit: SearchResultItem) => kindOf(hit) === 'hallPigeon' || kindOf(hit) === 'hallPerson'
  watchEffect(() => {
    if (BackColor && hits().some(isOfHall)) document.body.style.backgroundColor = BackColor
  })
}
