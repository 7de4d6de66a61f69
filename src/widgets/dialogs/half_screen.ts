import {
  getCommonSuyStyle,
  pageExtras,
  rootWindow,
  VexaCreateWebview,
  type PageExtras,
  type PagePath,
} from '@/core/windows'
import { runtime, type AppWindow, type EventName, type Events } from '@/runtime'
import { onMounted, shallowReactive } from 'vue'

interface Place {
  id?: string
  /** The window that it covers; by default the whole screen. */
  host?: () => AppWindow
}

/**
 * For the page that opens a half screen. The first `open` creates its window with the record as extras; every later
 * one fires the event with it. Declared at the top of a module, all its users in a page share the one window.
 */
export function halfScreen<Page extends PagePath, Name extends EventName>(
  page: Page,
  event: Name,
  { id, host = rootWindow }: Place = {},
) {
  let view: AppWindow | undefined
  return {
    open(record: PageExtras[Page] & Events[Name]) {
      if (view && !view.closed) return view.fireUnchecked(event, record)
      const created = (view = VexaCreateWebview(page, id, getCommonSuyStyle(0, 0), record))
      host().append(created)
      // A page that is still loading would cover the host with its ground.
      created.hide()
      created.show('fade-in')
      runtime.onClose(() => created.close())
    },
    /** Once it has been opened. */
    get window() {
      return view
    },
  }
}

export interface HalfScreenState<Given = unknown> {
  /** The record of the last opening. */
  given: Given
  shown: boolean
  hide(): void
}

/** For the half screen's own page, drawn by `<HalfScreen>`. `onOpen` runs at every opening, the first included. */
export function useHalfScreen<Page extends PagePath, Name extends EventName>(
  page: Page,
  event: Name,
  onOpen?: (given: PageExtras[Page] | Events[Name]) => void,
) {
  type Given = PageExtras[Page] | Events[Name]
  const sheet: HalfScreenState<Given> = shallowReactive({
    given: pageExtras(page),
    shown: false,
    hide: () => void (sheet.shown = false),
  })

  function open(given: Given) {
    sheet.given = given
    sheet.shown = true
    runtime.window.show()
    onOpen?.(given)
  }
  onMounted(() => open(sheet.given))
  runtime.on(event, open)
  return sheet
}

const fresh = new Map<PagePath, AppWindow>()

/** For a half screen that starts anew at every opening; its page calls `useFreshHalfScreen`. A double tap opens one. */
export function openFreshHalfScreen<Page extends PagePath>(
  page: Page,
  extras: PageExtras[Page],
  host = rootWindow(),
) {
  if (fresh.get(page)?.closed === false) return
  const created = VexaCreateWebview(page, undefined, getCommonSuyStyle(0, 0), extras)
  fresh.set(page, created)
  host.append(created)
  created.hide()
  created.show('fade-in')
}

/** Hiding it closes its window. */
export function useFreshHalfScreen<Page extends PagePath>(page: Page) {
  const sheet: HalfScreenState<PageExtras[Page]> = shallowReactive({
    given: pageExtras(page),
    shown: false,
    hide: () => runtime.window.close('fade-out', 150),
  })
  onMounted(() => (sheet.shown = true))
  return sheet
}
