import { useInSight } from '@/core/in_sight'
import { changesMade, endsLogin } from '@/core/exchange'
import { reportFailure, request, type Failure } from '@/core/server'
import { runtime } from '@/runtime'
import { onScopeDispose, reactive, toValue, watch, type MaybeRefOrGetter } from 'vue'
import type { Answer, AnswerOptions } from './answer'
import { useLoadingAgain } from './loads_again'

export interface PollingOptions<Data> extends Omit<AnswerOptions<Data>, 'queued' | 'ofUser'> {
  /** From one request to the next, in ms; read anew after each answer. */
  every: MaybeRefOrGetter<number>
  /** True for an answer after which nothing changes any more. */
  until?(data: Data): unknown
  /** It goes on below all windows, or below those whose id begins like this, such as "photo_swipe". */
  alsoBelow?: true | string
  /** Also takes an answer that is older than the page's last change: nothing that it shows comes from the change itself. */
  takesOlder?: boolean
}

export interface Polling<Data> extends Answer<Data> {
  /** The last request has failed: what is shown is older. */
  readonly outdated: boolean
  /** Asks now and goes on; for `auto: false`, and after `stop`. */
  start(): Promise<boolean>
  /** An answer that is under way is dropped. `load` still asks, once. */
  stop(): void
}

/** A browser has six connections to a server: a bid must find one that no late answer holds. */
const MOST_UNDER_WAY = 3

/**
 * An answer that keeps itself current, drawn by `<AnswerView>`. Once there is one, no request waits for a late answer: the
 * newest counts. None is sent while the page is out of sight. What is shown stays through a change of the path and through
 * an outage, of which the user hears once, from the second lost answer on.
 */
export function usePolling<Data>(
  path: MaybeRefOrGetter<string | false | null | undefined>,
  options: PollingOptions<Data>,
): Polling<Data> {
  const { method, body, expect = 'record', auto = true, alsoBelow } = options
  const { inSight, inBackground } = useInSight()
  const nothing = { data: undefined, loaded: false, loading: false, failure: undefined, outdated: false }
  const renew = () => load(true)
  const polling = reactive({ ...nothing, load: () => load(), renew, start, stop }) as Polling<Data>
  const set = (state: Partial<Polling<Data>>) => Object.assign(polling, state)
  const question = () => JSON.stringify([toValue(path), toValue(body)])
  const again = useLoadingAgain(() => started && renew())

  let started = false
  let latest = 0
  let underWay = 0
  /** The request whose answer is shown: what was asked before it is overtaken. */
  let answered = 0
  /** The question whose answer was the last. */
  let ended: string | undefined
  let told: string | undefined
  /** The last answer was. */
  let isLost = false
  let isDue = false
  let timer: ReturnType<typeof setTimeout> | undefined
  /** The latest request, and the one that is to follow it. */
  let running: { asked: string; answer: Promise<boolean>; next?: Promise<boolean> } | undefined

  /**
   * An answer under way may be older than what made the caller ask: one more request follows it. Nobody waits for the
   * answer to an earlier question. A renewal may get lost among many, as a poll may.
   */
  function load(isRenewal = false): Promise<boolean> {
    isDue = isRenewal && (isDue || !running?.next)
    const asked = question()
    if (running?.asked === asked) {
      const follow = () => running?.answer ?? (started && asked === question() && load(isDue))
      return (running.next ??= running.answer.then(follow, follow))
    }
    const answer = ask().finally(() => running?.answer === answer && (running = undefined))
    running = { asked, answer }
    return answer
  }

  async function ask(): Promise<boolean> {
    clearTimeout(timer)
    const polls = isDue
    isDue = false
    const address = toValue(path)
    if (!address) return false
    const [asked, turn, sent] = [question(), ++latest, Date.now()]
    function goOn() {
      const every = toValue(options.every)
      if (started && ended !== asked) wait(Math.min(every, sent + every - Date.now()))
    }
    if (polling.loaded) goOn()
    set({ loading: true })
    again.asking()
    // On a slow line, the page opens only if its first answer gets as long as any other.
    const timeout = options.timeout ?? (polling.loaded ? 10000 : undefined)
    const made = changesMade()
    underWay++
    const reply = await request<Data>(address, {
      method,
      body: toValue(body),
      expect,
      timeout,
      silent: true,
      polls,
    })
    underWay--
    if (turn < answered) return false
    if (turn === latest) set({ loading: false })
    if (asked !== question()) return false
    if (made !== changesMade() && !options.takesOlder) return turn === latest && ask()
    answered = turn
    // After a failure it goes on at its own pace.
    const goesOn = started && ended !== asked
    if (reply.ok || reply.kind !== 'lost' || !goesOn) again.answered(reply)
    try {
      if (reply.ok) take(reply.data, asked)
      else fail(reply, polls)
    } finally {
      if (turn === latest) goOn()
    }
    return reply.ok
  }

  function take(data: Data, asked: string) {
    told = undefined
    isLost = false
    ended = options.until?.(data) ? asked : undefined
    if (ended) drop()
    set({ data, loaded: true, failure: undefined, outdated: false })
    options.onAnswer?.(data)
  }

  /** One that is lost among many is no outage. */
  function fail(failure: Failure, polls: boolean) {
    const wasLost = isLost
    isLost = failure.kind === 'lost'
    if (polls && polling.loaded && isLost && !wasLost) return
    set(polling.loaded ? { outdated: true } : { failure })
    const isDrawn = !polling.loaded && !endsLogin(failure.code)
    // The user has gone on to another page.
    if (isLost && !inSight.value) return
    reportFailure(failure, { ...options, silent: options.silent || isDrawn || told === failure.text })
    told = failure.text
  }

  function wait(ms: number) {
    clearTimeout(timer)
    timer = setTimeout(onDue, ms)
  }

  function onDue() {
    isDue = true
    const isBelow = alsoBelow === true || (alsoBelow && runtime.windows.top()?.id.startsWith(alsoBelow))
    if (!inSight.value && (!isBelow || inBackground.value)) return
    if (underWay >= MOST_UNDER_WAY) return wait(toValue(options.every))
    running = undefined
    void renew()
  }

  function start() {
    started = true
    ended = undefined
    return load()
  }

  /** What is under way doesn't count any more, and nothing follows it. */
  function drop() {
    answered = ++latest
    running = undefined
    set({ loading: false })
    clearTimeout(timer)
  }

  function stop() {
    started = isDue = false
    drop()
  }

  watch([inSight, inBackground], () => isDue && onDue())
  watch(question, () => started && load())
  onScopeDispose(stop, true)
  if (options.initial != null) set({ data: options.initial, loaded: true })
  if (auto && polling.loaded) {
    started = true
    wait(toValue(options.every))
  } else if (auto) void start()
  return polling
}
