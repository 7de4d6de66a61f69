import {
  runtime,
  type Animation,
  type AppWindow,
  type Extras,
  type ShowMode,
  type WindowStyle,
} from '@/runtime'
import { DEBUG } from './settings'

/**
 * The screens and the extras that each takes. Every feature lists its own in its `pages.ts`:
 * `declare module '@/core/windows' { interface PageExtras { my_screen: { unique_key: string } } }`
 * (in a file with an import or an export, else it would replace this module).
 */
export interface PageExtras {
  wox_common_error: Extras
}
export type PagePath = keyof PageExtras

/** The events between windows and the detail of each, `void` for none. Features list theirs beside their extras. */
export interface PageEvents {
  VexaLoginSucceed: void
  VexaLogoutSucceed: void
  UpdateLoginState: { LoginState: boolean }
  SetJpushTagsWithAlias: { Tags: string[]; Alias: string }
  /** Another page has changed something at the server, or a change of any page was lost. Names the window that says so. */
  ServerChanged: string | undefined
  ShowNotNetworkView: { WebviewId?: string } | undefined
  ReconnectNetwork: { NetworkView: string }
}
declare module '@/runtime/types' {
  interface Events extends PageEvents {}
}

/** The extras of a page can be left out when none of them is required. */
type Mode<Page extends PagePath> = ShowMode & { extras?: PageExtras[Page] }
type OpenArguments<Page extends PagePath> =
  Record<never, never> extends PageExtras[Page]
    ? [id?: string, mode?: Mode<Page>]
    : [id: string | undefined, mode: Mode<Page> & { extras: PageExtras[Page] }]

const commonShowMode = (): ShowMode => ({
  styles: {
    popGesture: 'close',
    softinputMode: 'adjustPan',
    background: '#ffffff',
    top: '0px',
    bottom: '0px',
  },
  show: { autoShow: true, aniShow: 'slide-in-right', duration: 100 },
  waiting: { autoShow: true, title: '页面加载中...', duration: 2000 },
})

/** The place of child pages: below the title bar, whose height it takes once there is one. */
export const commonSubStyle = {
  get top() {
    return document.querySelector<HTMLElement>('.title-bar:not(.clear)')?.offsetHeight ?? 0
  },
  bottom: 0,
}

/** Whole seconds, a multiple of 5: two openings of a page within such a step ask for the same window. */
export function GetTimeVersion(): number {
  const seconds = Math.ceil(Date.now() / 1000)
  return seconds + 5 - (seconds % 5)
}

export function getCommonShowMode(): ShowMode
export function getCommonShowMode<Given extends object>(extras: Given): ShowMode & { extras: Given }
export function getCommonShowMode(extras?: Extras): ShowMode {
  return { ...commonShowMode(), ...(extras && { extras }) }
}

export function getCommonSuyStyle(
  top = commonSubStyle.top,
  bottom = commonSubStyle.bottom,
  topOffset = 0,
  bottomOffset = 0,
): WindowStyle {
  return {
    top: `${top + topOffset}px`,
    bottom: `${bottom + bottomOffset}px`,
    width: '100%',
    softinputMode: 'adjustResize',
    background: 'transparent',
    scalable: false,
  }
}

const lastComponent = (page: string) => page.split('/').at(-1)!

export function stamped(address: string, stamp: number) {
  if (DEBUG) return address
  return `${address}${address.includes('?') ? '&' : '?'}v=${stamp}`
}

export function VexaOpenWindow<Page extends PagePath>(
  page: Page,
  ...[id, mode]: OpenArguments<Page>
): AppWindow {
  const stamp = GetTimeVersion()
  return runtime.windows.open(
    stamped(page, stamp),
    `${id ?? lastComponent(page)}_${stamp}`,
    mode ?? getCommonShowMode(),
  )
}

/** For the few pages whose window keeps its name, so that others can reach it by that. */
export function openFixedWindow<Page extends PagePath>(
  page: Page,
  ...[id, mode]: OpenArguments<Page>
): AppWindow {
  return runtime.windows.open(page, id ?? lastComponent(page), mode ?? getCommonShowMode())
}

/** Creates a window without showing it: the caller shows it, or appends it to another as a child. */
export function VexaCreateWebview<Page extends PagePath>(
  page: Page,
  id: string = lastComponent(page),
  style: WindowStyle | (() => WindowStyle) = getCommonSuyStyle(),
  extras?: PageExtras[Page],
): AppWindow {
  const stamp = GetTimeVersion()
  return runtime.windows.create(stamped(page, stamp), `${id}_${stamp}`, style, extras as Extras)
}

/** The top-level window that a window lies in. */
export const rootWindow = (window: AppWindow = runtime.window): AppWindow =>
  window.parent ? rootWindow(window.parent) : window

/** The top-level windows that were opened after the one that a window lies in, which may itself have started anew. */
export function laterWindows(window: AppWindow): AppWindow[] {
  const all = runtime.windows.all()
  return all.slice(all.indexOf(rootWindow(window)) + 1).filter(({ parent }) => !parent)
}

export interface ReopenRequest {
  url: PagePath
  id: string
  extras?: Extras
}

/** Closes every top-level window that was opened after the given one. */
export function backToSpecifiedPage(
  id?: string,
  animation: Animation = 'slide-out-right',
  ms = 150,
  reopen?: ReopenRequest,
) {
  const target = id && runtime.windows.find(id)
  if (!target) return
  const later = laterWindows(target)
  // The calling page is usually among them: what must follow is ordered first.
  if (reopen)
    runtime.windows.openLater(1000, reopen.url, reopen.id, { ...getCommonShowMode(), extras: reopen.extras })
  const last = later.pop()
  for (const window of later) window.close()
  last?.close(animation, ms)
}

/** Closes the top-level windows between two others. */
export function closeMultipleWebview(
  startId: string,
  endId: string,
  includeStart = false,
  includeEnd = false,
) {
  const all = runtime.windows.all()
  const start = runtime.windows.find(startId)
  const end = runtime.windows.find(endId)
  if (!start) return
  const from = all.indexOf(rootWindow(start))
  const to = end ? all.indexOf(end) : Infinity
  if (from >= to) return
  // An older window may have got a child since: only windows that are younger themselves close.
  const between = all.slice(from + 1, includeEnd ? to + 1 : to).filter((window) => !window.parent)
  const taken = new Set(includeStart ? [rootWindow(start), ...between] : between)
  if (end && !includeEnd) taken.delete(rootWindow(end))
  for (const window of taken) window.close()
}

/** The record that the page was opened with. */
export const pageExtras = <Page extends PagePath>(_page: Page) =>
  runtime.window.extras as Partial<PageExtras[Page]> & PageExtras[Page]

/** For a content page, which reads the record of the page around it. */
export const parentExtras = <Page extends PagePath>(_page: Page) =>
  (runtime.window.parent ?? runtime.window).extras as Partial<PageExtras[Page]> & PageExtras[Page]

export function setWebviewGrayscale() {
  document.documentElement.style.filter = 'grayscale(100%)'
}
