import { changesMade, endsLogin, type HttpBody, type HttpMethod } from '@/core/exchange'
import {
  reportFailure,
  request,
  unusable,
  type DataForm,
  type Failure,
  type Reply,
  type RequestOptions,
} from '@/core/server'
import { useLoadingAgain } from './loads_again'
import { onBeforeMount, reactive, toValue, watch, type MaybeRefOrGetter } from 'vue'

export interface AnswerOptions<Data> extends Omit<RequestOptions, 'waiting'> {
  method?: HttpMethod
  body?: MaybeRefOrGetter<HttpBody>
  /** A record, unless this says otherwise. */
  expect?: DataForm<Data>
  /** False: only `load` asks, not the page's start nor a change of path or body. */
  auto?: boolean
  /** It says something of the user: it loads again after a login or logout on any page. */
  ofUser?: boolean
  /** The page would start anew with another, or needs none, as of adverts: only `load` and `renew` ask again. */
  once?: boolean
  /**
   * Asks in place of `load` when what shows may be out of date: for an answer that the user has made choices on. Gives the
   * reply, since a lost one is asked for again.
   */
  renew?(): Promise<Reply | undefined>
  /** An answer that the page has been given: it is shown in place of asking at the start. */
  initial?: Data
  /** Runs for each answer that will be shown. */
  onAnswer?(data: Data): void
}

export interface Answer<Data> {
  /** The page may change it, as after a tap on "follow". */
  data: Data | undefined
  readonly loaded: boolean
  readonly loading: boolean
  /** Whether what shows is the answer to the last question: neither one under way nor a lost one may tell more. */
  isCurrent(): boolean
  /** Why there is nothing to show. */
  readonly failure: Failure | undefined
  /** For the user, who reads why it fails; gives whether it has succeeded. What is shown stays meanwhile, and after a failure. */
  load(): Promise<boolean>
  /** The same for a page that asks again by itself: a failure shows only where there is nothing else. */
  renew(): Promise<boolean>
}

/**
 * The one answer that a screen shows, drawn by `<AnswerView>`. It starts anew when its path or body changes, and asks
 * nothing while there is no path. An overtaken answer is dropped, and so is its failure.
 */
export function useAnswer<Data>(
  path: MaybeRefOrGetter<string | false | null | undefined>,
  options: AnswerOptions<Data> = {},
): Answer<Data> {
  const { method, body, expect = 'record', auto = true, timeout, queued } = options
  const nothing = { data: undefined, loaded: false, loading: false, failure: undefined }
  const asks = { isCurrent: () => again.isCurrent(), load: () => load(), renew }
  const answer = reactive({ ...nothing, ...asks }) as Answer<Data>
  const set = (state: Partial<Answer<Data>>) => Object.assign(answer, state)
  const question = () => JSON.stringify([toValue(path), toValue(body)])
  let asked = ''
  let latest = 0
  let newest: Promise<boolean>
  /** The user waits for the answer under way: he hears why there is none, also when a renewal has overtaken his question. */
  let isAwaited = false
  const again = useLoadingAgain(
    () => (answer.loaded && options.once ? again.asking() : renew()),
    options.ofUser,
  )

  async function renew() {
    if (!answer.loaded || !options.renew) return load(true)
    again.asking()
    const reply = await options.renew()
    if (reply) again.answered(reply)
    return Boolean(reply?.ok)
  }

  function load(isRenewal = false) {
    isAwaited = !isRenewal || (answer.loading && isAwaited)
    return (newest = ask())
  }

  async function ask(): Promise<boolean> {
    const turn = ++latest
    again.asking()
    if (asked !== question()) set(nothing)
    asked = question()
    const address = toValue(path)
    if (!address) return false

    // A failure isn't hidden by a retry that the user has not asked for.
    set({ loading: true, ...(isAwaited && { failure: undefined }) })
    const sent = { method, body: toValue(body), expect, timeout, queued, silent: true }
    const made = changesMade()
    const reply = await request<Data>(address, sent)
    // Whoever waits for it gets what has overtaken it.
    if (turn !== latest) return newest
    if (made !== changesMade()) return load(true)
    again.answered(reply)
    set({ loading: false })
    if (!reply.ok && again.isOutlived()) set(nothing)
    return reply.ok ? take(reply.data) : fail(reply)
  }

  function take(data: Data) {
    try {
      options.onAnswer?.(data)
    } catch (error) {
      fail(unusable())
      throw error
    }
    set({ data, loaded: true, failure: undefined })
    return true
  }

  function fail(failure: Failure) {
    if (!answer.loaded) set({ failure })
    // With the login the page may go, and what it draws.
    const isDrawn = !answer.loaded && !endsLogin(failure.code)
    reportFailure(failure, { ...options, silent: options.silent || isDrawn || !isAwaited })
    return false
  }

  if (options.initial != null) {
    asked = question()
    again.asking()
    set({ data: options.initial, loaded: true })
  }
  if (auto) onBeforeMount(() => watch(question, (now) => now === asked || load(), { immediate: true }))
  return answer
}
