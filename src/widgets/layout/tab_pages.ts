import { openAlsoAfterLogin, OpenLoginView } from '@/core/authentication'
import { getLoginState } from '@/core/user_records'
import { VexaCreateWebview, type PageExtras, type PagePath } from '@/core/windows'
import { runtime, type AppWindow, type EventName, type Events, type WindowStyle } from '@/runtime'
import { computed, reactive, ref, toValue, type MaybeRefOrGetter } from 'vue'

type PlainEvent = { [Name in EventName]: undefined extends Events[Name] ? Name : never }[EventName]

interface Tab<Page extends PagePath> {
  label: string
  page: Page
  /** Of the tab and of its window; by default the page's path. */
  id?: string
  /** As they are when the tab is first shown. */
  extras?: PageExtras[Page]
  /** Fired at the page whenever its tab is chosen, the first time included. */
  event?: PlainEvent
  /** The tab needs a login. The login page answers with this event, and the tab is then chosen. */
  loginEvent?: PlainEvent
  /** Gives false to keep the shown tab. */
  guard?(): boolean
  /** For a bar at the bottom: names of the kit's icons. */
  icon?: string
  activeIcon?: string
  badge?: number
  /** Above it the badge says no more than that. */
  maxBadge?: number
  dot?: boolean
}
export type PageTab = { [Page in PagePath]: Tab<Page> }[PagePath]

export type TabPages = ReturnType<typeof useTabPages>

/**
 * Tabs that are pages of their own, drawn by `<TabPages>`: each is created when it is first shown, and kept.
 * `start` names the first to show, by default the first of all; with null none shows before `select`.
 */
export function useTabPages(given: MaybeRefOrGetter<PageTab[]>, { start }: { start?: string | null } = {}) {
  const list = computed(() => toValue(given).map((tab) => ({ ...tab, id: tab.id ?? tab.page })))
  const activeId = ref<string>()
  const windows = new Map<string, AppWindow>()
  let style: WindowStyle | (() => WindowStyle) | undefined
  /** Shows once there is a place for it. */
  const wanted = ref(start === undefined ? list.value[0]?.id : (start ?? undefined))

  /** As a tap does. A guard may ask for a login first. */
  const select = (id: string) => void openAlsoAfterLogin(() => show(id))

  function show(id: string) {
    if (!style) return void (wanted.value = id)
    const tab = list.value.find((other) => other.id === id)
    if (!tab || id === activeId.value) return
    if (tab.loginEvent && !getLoginState()) {
      const extras = { UpdateEventName: tab.loginEvent, UpdateViewId: runtime.window.id }
      return OpenLoginView(extras, () => select(id))
    }
    if (tab.guard?.() === false) return

    if (activeId.value) windows.get(activeId.value)!.hide()
    let view = windows.get(id)
    if (view) view.show()
    else {
      view = VexaCreateWebview(tab.page, id.split('/').at(-1), style, tab.extras)
      windows.set(id, view)
      runtime.window.append(view)
    }
    activeId.value = id
    if (tab.event) view.fireUnchecked(tab.event)
  }

  /** `<TabPages>` says where the pages lie. */
  function place(area: WindowStyle | (() => WindowStyle)) {
    style = area
    for (const view of windows.values()) view.setStyle(toValue(area))
    if (wanted.value) select(wanted.value)
    wanted.value = undefined
  }

  return reactive({
    list,
    active: computed(() => list.value.find(({ id }) => id === activeId.value)),
    /** What the bar marks. */
    marked: computed(() => activeId.value ?? wanted.value),
    select,
    /** Of a tab that has been shown; by default the active one. */
    window: (id = activeId.value) => windows.get(id ?? ''),
    place,
  })
}
