import { isConnectNetwork } from '@/core/network'
import { changesMade, encodeForm, endsLogin, type FormFields, type HttpMethod } from '@/core/exchange'
import {
  hasForm,
  listOf,
  reportFailure,
  request,
  unusable,
  type DataForm,
  type Failure,
  type Reply,
  type RequestOptions,
} from '@/core/server'
import { runtime } from '@/runtime'
import { useLoadingAgain } from '../answers/loads_again'
import { computed, shallowReactive, shallowRef, watch, type ComputedRef, type ShallowRef } from 'vue'

/** Why a list asks the server: its first load, a pull-down, a pull-up, or only for the data around it. */
export const REQ_TYPE_HOME = 'com_home'
export const REQ_TYPE_PREV = 'com_prev'
export const REQ_TYPE_NEXT = 'com_next'
export const REQ_TYPE_REFRESH = 'com_refresh'
export type ReqType =
  typeof REQ_TYPE_HOME | typeof REQ_TYPE_PREV | typeof REQ_TYPE_NEXT | typeof REQ_TYPE_REFRESH

export interface Asked {
  kind: ReqType
  /** From 1. */
  page: number
  /** The greatest and the smallest `time` of the items. */
  newest: number
  oldest: number
}

/** The list draws its waits itself. */
export interface PagedListOptions<Item, Answer> extends Omit<RequestOptions, 'silent' | 'waiting'> {
  method?: HttpMethod
  /** Gives nothing while there is nothing to ask, as before a search. The list starts anew when it or the body changes. */
  path(asked: Asked): string | undefined | false
  body?: string | FormFields | ((asked: Asked) => string | FormFields | undefined)
  /** The member of an answer that holds the items, when the answer is not the list itself. */
  items?: string | ((answer: Answer, kind: ReqType) => Item[] | null | undefined)
  /** It says something of the user: it loads again after a login or logout on any page. */
  ofUser?: boolean
  /** By default a record where there is `items`, else a list. */
  expect?: DataForm<Answer>
  /** Whether a page is the last; an empty one is, by default. */
  isLast?(items: Item[], answer: Answer): boolean
  /** Result codes which only say that there is nothing to list. */
  emptyCodes?: number[]
  /** The answer for the first page, when the page was opened with it. */
  initial?: Answer
  /** False: only `loadHome` starts the list. */
  auto?: boolean
  /** The server counts the questions: only the user's own loads ask again. */
  once?: boolean
  /** A pull-down brings what is newer than `newest`, and puts it in front. */
  byTime?: boolean
  /** By default `add_time`. */
  time?(item: Item): number | string | undefined
  /** What tells an item that comes again once the server's pages have shifted; by default `unique_key` or `id`. */
  key?(item: Item): string | number | undefined
  /** Every answer, before its items are taken. */
  onAnswer?(answer: Answer, kind: ReqType): void
}

/** An item, or a test for it. */
type Which<Item> = Item | ((item: Item) => boolean)

export interface PagedList<Item, Answer = unknown> {
  readonly items: ShallowRef<Item[]>
  /** The latest answer but for next pages: it holds the data around the list. */
  readonly answer: Readonly<ShallowRef<Answer | undefined>>
  readonly shows: ComputedRef<'idle' | 'loading' | 'failure' | 'empty' | 'items'>
  readonly state: {
    /** The kind of the request under way. */
    loading: ReqType | ''
    loaded: boolean
    /** Nothing more to ask for. */
    finished: boolean
    /** Of the first or the next page. */
    failure: Failure | undefined
  }
  /** Starts anew, without the old items. The loads give false when they have failed. */
  loadHome(): Promise<boolean>
  /** Keeps the items until there are newer ones; a list that is empty stays so, one that has failed starts anew. */
  pulldownRefresh(): Promise<boolean>
  pullupRefresh(): Promise<boolean>
  /** Asks again for as many items as are there: the user keeps his place. What fails leaves them as they are. */
  renew(): Promise<void>
  /** Asks for the data around the list only, which may come with the first page alone. */
  refreshComponentData(): Promise<Reply | undefined>
  /** For what the server has deleted: the records that move up to a page already loaded are not skipped. */
  remove(which: Which<Item>): void
  /** What a row keeps its elements by when others come or go; nothing where the records have no key. */
  keyOf(item: Item): string | number | undefined
  change(which: Which<Item>, fields: Partial<Item>): void
}

/**
 * A list that the server sends page by page. Every load ends, whatever becomes of its request, and the answer of
 * a load that a newer one has overtaken is dropped.
 */
export function usePagedList<Item, Answer = any>(
  options: PagedListOptions<Item, Answer>,
): PagedList<Item, Answer> {
  const {
    method,
    byTime,
    expect = options.items ? 'record' : 'any',
    isLast = (items) => !items.length,
    time = (item: any) => item.add_time,
    key: keyOf = (item: any) => item.unique_key ?? item.id,
  } = options
  const items: ShallowRef<Item[]> = shallowRef([])
  const answer: ShallowRef<Answer | undefined> = shallowRef()
  const blank = { loading: '', loaded: false, finished: false, failure: undefined } as const
  const state = shallowReactive<PagedList<Item>['state']>({ ...blank })
  const shows = computed(() => {
    if (items.value.length) return 'items'
    if (state.failure) return 'failure'
    if (state.loading && (!state.loaded || state.loading === REQ_TYPE_NEXT)) return 'loading'
    return state.loaded ? 'empty' : 'idle'
  })

  let nCurPage = 1
  let latest = 0
  /** The last load that renewed the items, and whether another is due after it. */
  let renewal = 0
  let isDue = false
  /** What the list was started with. */
  let question = ''
  /** All items since the first page, as they came. */
  let taken: Item[] = []
  let pageSize = 1
  let removed = 0
  let shifted = false
  /** As text. */
  let lastPage = ''
  /** Stands for an answer that only says that there is nothing to list. */
  const none = [] as Answer
  // Whoever has read on doesn't want to wait for all of it.
  const staysAsIs = (isOld: boolean) => (isOld && nCurPage > 3) || (options.once && state.loaded)
  const again = useLoadingAgain((isOld) => staysAsIs(isOld) || renew(), options.ofUser)
  /** For a next page that was lost. A renewal that is due goes first, and brings it, too. */
  const next = useLoadingAgain(() => state.failure?.kind === 'lost' && list.pullupRefresh())

  function requestOf(kind: ReqType, page: number, known = taken) {
    const times = known.map((item) => Number(time(item))).filter(Boolean)
    times.sort((one, other) => one - other)
    const asked = { kind, page, newest: times.at(-1) ?? 0, oldest: times[0] ?? 0 }
    const path = options.path(asked)
    const body = path && typeof options.body === 'function' ? options.body(asked) : options.body
    return path ? { path, body: encodeForm((body as string | FormFields) ?? null) } : undefined
  }
  const currentQuestion = () => JSON.stringify(requestOf(REQ_TYPE_HOME, 1, [])) ?? ''

  function ask(kind: ReqType, page: number, known?: Item[]): Promise<Reply<Answer>> | undefined {
    const asked = requestOf(kind, page, known)
    if (!asked) return
    const { timeout, queued, emptyCodes } = options
    const sent = { method, body: asked.body, expect, timeout, queued, silent: true }
    return request<Answer>(asked.path, sent).then((reply) =>
      emptyCodes?.includes(reply.code!) ? { ok: true, code: 0, data: none } : reply,
    )
  }

  function clear() {
    items.value = taken = []
    Object.assign(state, blank)
  }

  async function load(kind: ReqType): Promise<boolean> {
    const turn = ++latest
    again.asking(kind === REQ_TYPE_NEXT || (kind === REQ_TYPE_PREV && byTime))
    // A first page that could not be had says so until there is one: the list may ask for it by itself.
    if (kind === REQ_TYPE_HOME) question = currentQuestion()
    else state.failure = undefined
    if (kind === REQ_TYPE_NEXT && removed) {
      nCurPage = Math.max(1, nCurPage - Math.ceil(removed / pageSize))
      removed = 0
      lastPage = ''
    }
    const made = changesMade()
    const asking = ask(kind, kind === REQ_TYPE_NEXT ? nCurPage : 1)
    state.loading = asking ? kind : ''
    const reply = await asking
    if (!reply || turn !== latest) return true
    if (made !== changesMade()) return load(kind)
    again.answered(reply)
    state.loading = ''
    return reply.ok ? take(reply.data, kind) : fail(reply, kind)
  }

  async function renew() {
    if (!state.loaded) return void (await load(REQ_TYPE_HOME))
    // On a slow line one that began anew with every change would never end.
    if (renewal === latest && state.loading) return void (isDue = true)
    const turn = (renewal = ++latest)
    const made = changesMade()
    const pages: [Item[], Answer][] = []
    let reply: Reply<Answer> | undefined
    let missing = 0
    isDue = false
    again.asking()
    question = currentQuestion()
    do {
      const kind = pages.length ? REQ_TYPE_NEXT : REQ_TYPE_HOME
      const known = pages.flatMap(([page]) => page)
      const asking = ask(kind, pages.length + 1, known)
      state.loading = asking ? kind : ''
      reply = await asking
      if (!reply || turn !== latest) return
      state.loading = ''
      if (made !== changesMade()) return renew()
      const page = reply.ok && read(reply.data, kind)
      if (!page) break
      pages.push([page, (reply as { data: Answer }).data])
      missing = items.value.length - known.length - page.length
      // The end of the list stays in sight, too.
      if (!missing && page.length && state.finished) missing = 1
    } while (missing > 0 && !isLast(...pages.at(-1)!))
    again.answered(reply)
    if (reply.ok) {
      pages.forEach(([page, given], index) => place(page, given, index ? REQ_TYPE_NEXT : REQ_TYPE_HOME))
    } else if (!pages.length && again.isOutlived()) fail(reply, REQ_TYPE_HOME)
    else shifted = true
    if (isDue) await renew()
  }

  function fail(failure: Failure, kind: ReqType): boolean {
    if (kind !== REQ_TYPE_REFRESH && again.isOutlived()) {
      clear()
      answer.value = undefined
    }
    // What could not be renewed stays as it was; every other failure shows in the list.
    const inList = kind === REQ_TYPE_NEXT || (kind !== REQ_TYPE_REFRESH && !state.loaded)
    if (inList) state.failure = failure
    if (failure.kind === 'lost') {
      runtime.window.fire('HttpConnectError', { Type: isConnectNetwork() ? 'error' : 'offline' })
      if (kind === REQ_TYPE_NEXT && !options.once) {
        next.asking()
        next.answered(failure)
      }
    }
    // A handler or the end of the login may close the page, and with it what the list says.
    const mayClose = failure.kind === 'refused' && (options.onFail || endsLogin(failure.code))
    reportFailure(failure, { ...options, silent: (inList || kind === REQ_TYPE_REFRESH) && !mayClose })
    return false
  }

  /** Gives the items of an answer, after the page has taken what it wants of it. */
  function read(given: Answer, kind: ReqType): Item[] | undefined {
    const { items: member } = options
    try {
      options.onAnswer?.(given, kind)
      if (kind === REQ_TYPE_REFRESH) return []
      if (typeof member === 'function') return listOf(member(given, kind))
      return listOf(member ? (given as Record<string, unknown> | null)?.[member] : given)
    } catch (error) {
      fail(unusable(), kind)
      throw error
    }
  }

  function take(given: Answer, kind: ReqType): boolean {
    const page = read(given, kind)
    if (!page) return fail(unusable(), kind)
    place(page, given, kind)
    return true
  }

  function place(page: Item[], given: Answer, kind: ReqType) {
    if (kind !== REQ_TYPE_NEXT) answer.value = given
    if (kind === REQ_TYPE_REFRESH) return
    if (kind === REQ_TYPE_NEXT) append(page, given)
    else if (kind === REQ_TYPE_PREV && byTime && given !== none) prepend(page)
    else {
      items.value = taken = []
      nCurPage = pageSize = 1
      removed = 0
      shifted = false
      lastPage = ''
      append(page, given)
    }
  }

  function unknownOf(page: Item[]) {
    if (!shifted && !options.key) return page
    const textOf = (item: Item) => keyOf(item) ?? JSON.stringify(item)
    const known = new Set(taken.map(textOf))
    return page.filter((item) => !known.has(textOf(item)))
  }

  function append(page: Item[], given: Answer) {
    // A server that gives the same for every page would be asked for ever. Records that look alike tell nothing.
    const before = lastPage
    lastPage = JSON.stringify(page)
    const repeats =
      lastPage === before && new Set(page.map((item) => JSON.stringify(item))).size === page.length
    const added = repeats ? [] : unknownOf(page)
    const finished = repeats || isLast(page, given)
    taken = [...taken, ...added]
    items.value = [...items.value, ...added]
    pageSize = Math.max(pageSize, page.length)
    if (page.length || !finished) nCurPage++
    Object.assign(state, { loaded: true, finished, failure: undefined })
  }

  function prepend(page: Item[]) {
    shifted = true
    const added = unknownOf(page)
    taken = [...added, ...taken]
    items.value = [...added, ...items.value]
  }

  /** By its key: a renewal may have replaced the item since. */
  function testOf(which: Which<Item>) {
    if (typeof which === 'function') return which as (item: Item) => boolean
    const key = keyOf(which as Item)
    return (item: Item) => (key === undefined ? item === which : keyOf(item) === key)
  }

  const list: PagedList<Item, Answer> = {
    keyOf,
    items,
    answer,
    shows,
    state,
    loadHome() {
      clear()
      return load(REQ_TYPE_HOME)
    },
    pulldownRefresh() {
      if (items.value.length) return load(REQ_TYPE_PREV)
      return state.failure ? list.loadHome() : load(REQ_TYPE_HOME)
    },
    renew,
    pullupRefresh: async () => state.loading !== '' || !state.loaded || load(REQ_TYPE_NEXT),
    async refreshComponentData() {
      const asked = question
      const made = changesMade()
      const reply = await ask(REQ_TYPE_REFRESH, 1)
      if (!reply || asked !== question) return
      if (made !== changesMade()) return list.refreshComponentData()
      // Where the list couldn't be had, the answer brings it, too.
      if (reply.ok) take(reply.data, state.failure && !state.loaded ? REQ_TYPE_HOME : REQ_TYPE_REFRESH)
      else fail(reply, REQ_TYPE_REFRESH)
      return reply
    },
    remove(which) {
      const isRemoved = testOf(which)
      const kept = items.value.filter((item) => !isRemoved(item))
      if (kept.length === items.value.length) return
      removed += items.value.length - kept.length
      shifted = true
      items.value = kept
      if (!kept.length && !state.finished) void load(REQ_TYPE_NEXT)
    },
    change(which, fields) {
      const isChanged = testOf(which)
      items.value = items.value.map((item) => (isChanged(item) ? { ...item, ...fields } : item))
    },
  }

  const { initial, auto = true } = options
  if (initial != null && hasForm(initial, expect)) {
    question = currentQuestion()
    again.asking()
    take(initial, REQ_TYPE_HOME)
  }
  if (auto) watch(currentQuestion, (now) => now !== question && list.loadHome(), { immediate: true })
  return list
}
