import { runtime, type EventName } from '@/runtime'
import { backToSpecifiedPage } from './windows'

/** How an opened page finds back to the page that opened it, and tells it to refresh. */
export interface FromData {
  From: string
  FromViewId: string
  RefreshEvent?: EventName
}

/** With a label, a record that leads back to this page; without one, a copy of the record that this page received. */
export function GetFromData(strFrom?: string | null, strRefreshEvent?: EventName | null): FromData | null {
  const { window } = runtime
  if (strFrom)
    return { From: strFrom, FromViewId: window.id, ...(strRefreshEvent && { RefreshEvent: strRefreshEvent }) }
  const received = window.extras.FromData ?? window.parent?.extras.FromData
  return received ? { ...(received as FromData) } : null
}
export const onGetFromData = GetFromData

/** Tells the page where the flow began that something it shows has changed. */
export function fireRefreshEvent(from: FromData | null | undefined, detail?: unknown) {
  if (from?.RefreshEvent) runtime.windows.find(from.FromViewId)?.fireUnchecked(from.RefreshEvent, detail)
}

/** Going back tells the page that has opened this one. */
export const refreshOpenerOnBack = () => runtime.onBack(() => fireRefreshEvent(GetFromData()))

/** Ends a flow: the page where it began refreshes and comes back on top. False when there is no such page. */
export function returnAlong(from: FromData | null | undefined, { refreshes = true } = {}): boolean {
  if (!from?.FromViewId || !runtime.windows.find(from.FromViewId)) return false
  if (refreshes) fireRefreshEvent(from)
  backToSpecifiedPage(from.FromViewId)
  return true
}

/** For the last page of a flow: going back ends the flow. Without a page to return to it is the ordinary back. */
export function resetPageBack({ refreshes = true } = {}) {
  runtime.onBack(() => returnAlong(GetFromData(), { refreshes }))
}
