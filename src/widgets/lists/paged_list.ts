import { HttpAjaxRequest, type HttpBody, type HttpMethod, type HttpOptions } from '@/core/request'
import { HTTP_BASE_URL } from '@/core/settings'
import { onMounted, reactive, shallowRef, type ShallowRef } from 'vue'

/** Why a list asks the server: its first load, a pull-down, a pull-up, or only for the data around it. */
export const REQ_TYPE_HOME = 'com_home'
export const REQ_TYPE_PREV = 'com_prev'
export const REQ_TYPE_NEXT = 'com_next'
export const REQ_TYPE_REFRESH = 'com_refresh'
export type ReqType =
  typeof REQ_TYPE_HOME | typeof REQ_TYPE_PREV | typeof REQ_TYPE_NEXT | typeof REQ_TYPE_REFRESH

/** What stands below the last item; a list that can be seen at a glance needs no word about its end. */
export const endText = (count: number) => (count > 5 ? '没有更多了' : '')

export interface ListRequest {
  path: string
  method?: HttpMethod
  body?: HttpBody
}

export interface PagedListOptions<Item, Answer> {
  /** What to ask for; pages count from 1, `newest` is the first item shown. */
  request(kind: ReqType, page: number, newest: Item | undefined): string | ListRequest
  /** The items in an answer, when the answer is not the list itself. */
  items?(answer: Answer, kind: ReqType): Item[]
  /** A pull-down brings what is newer than the first item, and puts it in front. */
  byTime?: boolean
  /** Whether the first page loads by itself. */
  auto?: boolean
  http?: HttpOptions
  /** Data around the list that came with an answer. */
  onAnswer?(answer: Answer, kind: ReqType): void
}

export interface PagedList<Item> {
  readonly items: ShallowRef<Item[]>
  readonly state: {
    /** The kind of the request under way. */
    loading: ReqType | ''
    /** Nothing more to ask for. */
    finished: boolean
    failed: boolean
    loaded: boolean
  }
  /** Starts anew, as after another choice of what to show. The loads tell whether they have succeeded. */
  loadHome(): Promise<boolean>
  /** Keeps the items until there are newer ones. */
  pulldownRefresh(): Promise<boolean>
  pullupRefresh(): Promise<boolean>
  /** Asks for the data around the list only. */
  refreshComponentData(): Promise<void>
}

/**
 * A list that the server sends page by page. Every load ends, whatever becomes of its request, and the answer of
 * a load that a newer one has overtaken is dropped.
 */
export function usePagedList<Item, Answer = Item[]>(
  options: PagedListOptions<Item, Answer>,
): PagedList<Item> {
  const { request, items: itemsOf = (answer) => answer as unknown as Item[], byTime, auto = true } = options
  const items: ShallowRef<Item[]> = shallowRef([])
  const state: PagedList<Item>['state'] = reactive({
    loading: '',
    finished: false,
    failed: false,
    loaded: false,
  })
  let nCurPage = 1
  let latest = 0

  /** Gives nothing after a failure. */
  function ask(kind: ReqType, page: number): Promise<{ answer: Answer } | undefined> {
    const asked = request(kind, page, items.value[0])
    const { path, method = 'GET', body = null } = typeof asked === 'string' ? { path: asked } : asked
    return new Promise((resolve) => {
      const fail = () => {
        resolve(undefined)
        return false
      }
      const succeed = (answer: Answer) => resolve({ answer })
      HttpAjaxRequest<Answer>(method, HTTP_BASE_URL + path, body, succeed, fail, fail, {
        waiting_show: false,
        ...options.http,
      })
    })
  }

  async function load(kind: ReqType): Promise<boolean> {
    const turn = ++latest
    const page = kind === REQ_TYPE_NEXT ? nCurPage : 1
    if (kind === REQ_TYPE_HOME) {
      items.value = []
      state.loaded = false
    }
    Object.assign(state, { loading: kind, failed: false })
    const given = await ask(kind, page)
    if (turn !== latest) return true
    let failed = true
    try {
      if (given) {
        options.onAnswer?.(given.answer, kind)
        take(itemsOf(given.answer, kind) ?? [], kind, page)
        failed = false
      }
    } finally {
      // What a pull-down could not renew stays as it was.
      Object.assign(state, { loading: '', failed: failed && !(kind === REQ_TYPE_PREV && items.value.length) })
    }
    return !failed
  }

  async function refreshComponentData() {
    const given = await ask(REQ_TYPE_REFRESH, nCurPage)
    if (given) options.onAnswer?.(given.answer, REQ_TYPE_REFRESH)
  }

  function take(added: Item[], kind: ReqType, page: number) {
    state.loaded = true
    if (kind === REQ_TYPE_PREV && byTime && items.value.length) {
      items.value = [...added, ...items.value]
      return
    }
    items.value = kind === REQ_TYPE_NEXT ? [...items.value, ...added] : added
    nCurPage = added.length ? page + 1 : page
    state.finished = !added.length
  }

  const list: PagedList<Item> = {
    items,
    state,
    loadHome: () => load(REQ_TYPE_HOME),
    pulldownRefresh: () => load(REQ_TYPE_PREV),
    pullupRefresh: async () => state.loading !== '' || load(REQ_TYPE_NEXT),
    refreshComponentData,
  }
  if (auto) onMounted(list.loadHome)
  return list
}
