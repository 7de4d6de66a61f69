import { VEXA_INDEX_VIEW } from '@/core/settings'
import { backToSpecifiedPage } from '@/core/windows'
import { fireRefreshEvent, type FromData } from '@/core/from_data'
import { runtime } from '@/runtime'

/**
 * Ends a flow of pages: tells the page where it began and closes all that lies above it. Without such a
 * page it leads to the main page, whose tab the personal centre is.
 */
export function returnToStart(from: FromData | null) {
  fireRefreshEvent(from)
  const start = from && runtime.windows.find(from.FromViewId)
  backToSpecifiedPage(start ? start.id : VEXA_INDEX_VIEW)
}
