/*
 * Tells whether the phone is online and shows the page's waiting dialog and two kinds of
 * network-failure window. The dialog and the page's own failure window are held in variables here,
 * at most one of each. The app-wide window is held nowhere: it is looked up by its id among all
 * windows at each call.
 */
import { runtime, type AppWindow, type WindowStyle } from '@/runtime'
import { VEXA_WAITING_TEXT } from './settings'
import { getCommonSuyStyle, type PagePath } from './windows'

export const getCurConnectType = () => runtime.network.connection()
export const isConnectNetwork = () => getCurConnectType() !== 'none'

let waiting: { close(): void } | undefined
let waitingTimer: ReturnType<typeof setTimeout> | undefined

/** The page's common waiting dialog, which closes itself after a while. */
export function ShowCommonWaitingTimer(strWaitingText?: string, nTime?: number, timeoutback?: () => void) {
  // While a dialog is open, a further call gives undefined, and its text, time and callback go
  // unused.
  if (waiting) return
  waiting = runtime.dialogs.waiting(strWaitingText || VEXA_WAITING_TEXT)
  waitingTimer = setTimeout(() => {
    // Closing comes first, so that timeoutback can open a new dialog.
    CloseCommonWaitingTimer()
    timeoutback?.()
  }, nTime || 10000)
  return waiting
}

export function CloseCommonWaitingTimer() {
  clearTimeout(waitingTimer)
  waiting?.close()
  waiting = undefined
}

let networkView: AppWindow | undefined
let onRetry: ((detail: { NetworkView: string }) => void) | undefined
let listening = false

/** Covers the page with the network-failure page, which hides itself once the user retries online. */
export function ShowCommonNetworkView(
  strNetwork: PagePath = 'network_connection',
  subStyle: WindowStyle = getCommonSuyStyle(0, 0),
  retryBackcall?: (detail: { NetworkView: string }) => void,
): AppWindow {
  // A window that is still there keeps the address, style and callback of the call that created
  // it.
  if (networkView && !networkView.closed) {
    networkView.show()
    return networkView
  }
  const { id } = runtime.window
  onRetry = retryBackcall
  networkView = runtime.windows.create(strNetwork, `${id}_network`, subStyle, { WebviewId: id })
  runtime.window.append(networkView)
  // One listener serves all later windows, as it reads onRetry only when the event comes.
  if (!listening) runtime.on('ReconnectNetwork', (detail) => onRetry?.(detail))
  listening = true
  return networkView
}

export const CloseCommonNetworkView = () => networkView?.hide()

const APP_NETWORK_VIEW = 'network_connection'

const appNetworkView = () => runtime.windows.all().find(({ id }) => id === APP_NETWORK_VIEW)

/** One network-failure window for the whole app; whoever shows it tells it first whom to report the retry to. */
export function openNetworkConnectView(
  parent?: AppWindow,
  strUrl: PagePath = APP_NETWORK_VIEW,
): AppWindow | undefined {
  let view = appNetworkView()
  // Without a parent nothing is created, and the result may be undefined.
  if (!view && parent) {
    view = runtime.windows.create(strUrl, APP_NETWORK_VIEW, getCommonSuyStyle(0, 0))
    parent.append(view)
  }
  view?.show()
  return view
}

export const closeNetworkConnectView = () => appNetworkView()?.hide()
