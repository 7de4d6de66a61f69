import { runtime } from '@/runtime'
import { OpenLoginView } from './authentication'
import {
  addedTo,
  agreesToRepeat,
  doubtsAbout,
  endDoubt,
  endOtherDoubts,
  isInDoubt,
  keyOf,
  type Known,
} from './doubts'
import {
  encodeForm,
  exchange,
  getHttpErrorText,
  NO_ANSWER,
  onTheirWay,
  UNKNOWN_FAILURE,
  type Exchange,
  type FailHandler,
  type HttpBody,
  type HttpMethod,
  type ServerAnswer,
} from './exchange'
import * as Code from './result_codes'
import { HTTP_BASE_URL, VEXA_NETWORK_ERROR, VEXA_WAITING_TEXT } from './settings'

export type Reply<Data = unknown> = Success<Data> | Failure

interface Success<Data> {
  ok: true
  code: 0
  data: Data
  /** The key of what a request has added whose answer was lost. */
  added?: string
}

export interface Failure {
  ok: false
  /** No answer came, yet it may be done; the server gave a result code; or a success came without the expected data. */
  kind: 'lost' | 'refused' | 'unusable'
  /** What the user reads. */
  text: string
  /** Of a refusal. */
  code?: number
  /** The refusal's data, or how the answer was lost: `offline` means that nothing was sent. */
  detail?: any
}

/**
 * What an answer's data must be: a record; a list, where none counts as an empty one; a record with these members;
 * what passes this test; or anything.
 */
export type DataForm<Data = any> =
  'record' | 'list' | (keyof NonNullable<Data> & string)[] | ((data: any) => unknown) | 'any'

export interface FailureOptions {
  /** The user reads no failure and sees no waiting dialog but the one asked for. */
  silent?: boolean
  /** The result codes that the caller deals with in place of their text. */
  codes?: Record<number, (detail: any, text: string) => unknown>
  /** For all other codes. The user reads the text only if it returns false. */
  onFail?: FailHandler
}

export interface RequestOptions
  extends FailureOptions, Omit<Exchange, 'method' | 'body' | 'waiting' | 'unlogged'> {
  /** A text, or true: the waiting dialog shows at once. False: never. Otherwise after a second. */
  waiting?: string | boolean
  /** The caller hands a failure to `reportFailure` itself. */
  reportsLater?: boolean
  /**
   * Whoever is refused for want of a login is led to it, and can then try again: by default after a `post` that changes
   * something, or that the user waits for.
   */
  asksForLogin?: boolean
}

/** Whoever names the type of the data also says what to check it for. */
export type Expecting<Data> = RequestOptions & { expect: DataForm<Data> }

export const unusable = (): Failure => ({ ok: false, kind: 'unusable', text: '数据异常，请稍后再试' })

/** `if (!reply.ok) return` is all that a flow needs: it never rejects, and the user has read why it failed. */
export function get(path: string, options?: RequestOptions): Promise<Reply>
export function get<Data>(path: string, options: Expecting<Data>): Promise<Reply<Data>>
export function get(path: string, options?: RequestOptions) {
  return request(path, options)
}

/** What there is of its kind, the newest first. Nothing says that it can't be told. */
export type ReadKnown = (options: RequestOptions, sent: URLSearchParams) => Promise<Known[] | undefined>

export interface ChangeOptions extends RequestOptions {
  /** The same again makes another, such as a letter or an order: reads what there is, or true where nothing lists it. */
  adds?: true | ReadKnown
  /** The same again must not happen, whatever is sent with it, such as a payment: reads whether it is done, if that can be told. */
  isDone?: (options: RequestOptions) => Promise<boolean | undefined>
  /**
   * The same again is refused with one of these codes. Where that can also mean a mistake, the code has a function that finds
   * out: `{ [Code.wrongPayPassword]: isSet }`.
   */
  doneCodes?: number[] | Record<number, () => Promise<boolean>>
  /** The last word before anything is sent; it may complete the body. */
  isReady?: () => Promise<boolean>
  /** What follows happens on this page, such as a payment: whoever leaves before it is sent has sent nothing. */
  needsPage?: boolean
}

/** Whoever names the type of the data also says what to check it for. */
export type Change<Data> = ChangeOptions & { expect: DataForm<Data> }
/** Its success always has data. */
export type PlainChange<Data> = Change<Data> & { adds?: never; isDone?: never; doneCodes?: never }

/** The user has read why, or has decided so. */
const nothingSent = (): Failure => ({
  ok: false,
  kind: 'lost',
  detail: 'offline',
  text: VEXA_NETWORK_ERROR,
})

/**
 * It changes something, unless `changes` is false. An option says what the same again would do, should the answer get lost:
 * without one, no harm. What turns out to be done is a success without data.
 */
export function post(path: string, body?: HttpBody, options?: ChangeOptions): Promise<Reply>
export function post<Data>(path: string, body: HttpBody, options: PlainChange<Data>): Promise<Reply<Data>>
export function post<Data>(path: string, body: HttpBody, options: Change<Data>): Promise<Reply<Data | null>>
export async function post(
  path: string,
  given: HttpBody = null,
  options: ChangeOptions = {},
): Promise<Reply> {
  const { adds, isDone, doneCodes = [], isReady, needsPage } = options
  // The user may type on while the server is asked.
  const fields = encodeForm(given)
  const { subject = isDone ? '' : fields } = options
  const asksForLogin = options.changes !== false || options.waiting !== false
  const settings = { changes: true, asksForLogin, ...options, subject }
  const read = readerOf(options, fields)
  const isRepeat = isInDoubt(path, Array.isArray(doneCodes) ? subject : undefined)
  const doubts = read ? doubtsAbout(path) : []
  // Else what has come may be another's.
  const isAlone = doubts.length === Number(isRepeat)
  function succeed(added: string) {
    endDoubt(path)
    return { ok: true, code: 0, data: null, added } as const
  }

  // What has become of the last try?
  let before = isDone || adds === true ? [] : options.before
  if (read && doubts.length) {
    const now = await read({ asksForLogin: true })
    if (!now) return nothingSent()
    const lost = doubts[0]!.before
    const own = isAlone && lost && addedTo(lost, now).own
    if (own) return succeed(own)
    const mayBeThere = doubts.some(({ underWay, before }) => underWay || addedTo(before, now).isAny)
    if ((adds === true || mayBeThere) && !(await agreesToRepeat(path))) return nothingSent()
    before = now.map(keyOf)
  }

  if (isReady && !(await isReady())) return nothingSent()
  const body = isReady ? given : fields
  const send = () => request(path, { ...settings, method: 'POST', body, before, reportsLater: true })
  const goesOn = Number(settings.changes && !needsPage)
  onTheirWay.value += goesOn
  if (read && !before) {
    let isReading = !needsPage
    runtime.onClose(() => isReading && send())
    before = (await read({ reportsLater: true }))?.map(keyOf)
    isReading = false
  }
  const reply = await send()
  // A repeat is also refused when the lost request has been carried out meanwhile.
  const isUnsure = !reply.ok && before && isAlone && (isRepeat || reply.kind === 'lost')
  const now = isUnsure && (await read?.({ silent: true, waiting: true }))
  onTheirWay.value -= goesOn
  if (reply.ok) {
    if (read) endOtherDoubts(path)
    return reply
  }
  const { own } = addedTo(before, now || undefined)
  if (own) return succeed(own)
  const { code = 0 } = reply
  if (isRepeat && (Array.isArray(doneCodes) ? doneCodes.includes(code) : await doneCodes[code]?.()))
    return { ok: true, code: 0, data: null }
  if (!options.reportsLater) reportFailure(reply, settings)
  return reply
}

/** What is done is one that there is. */
function readerOf({ adds, isDone }: ChangeOptions, fields: string) {
  if (!adds && !isDone) return
  return async function read(options: RequestOptions): Promise<Known[] | undefined> {
    try {
      if (!isDone) return adds === true ? [] : await adds!(options, new URLSearchParams(fields))
      const done = await isDone(options)
      return done === undefined ? done : done ? ['done'] : []
    } catch (error) {
      reportFailure(unusable(), options)
      reportError(error)
    }
  }
}

export interface WholeRequest<Data = unknown> extends RequestOptions {
  method?: HttpMethod
  /** The query of a GET. */
  body?: HttpBody
  expect?: DataForm<Data>
}

/** For shared code, which gets the method as data. */
export async function request<Data = unknown>(
  path: string,
  options: WholeRequest<Data> = {},
): Promise<Reply<Data>> {
  const { waiting, silent, expect } = options
  const dialog = waiting ? runtime.dialogs.waiting(waiting === true ? VEXA_WAITING_TEXT : waiting) : undefined
  const answer = await exchange(HTTP_BASE_URL + path, {
    ...options,
    waiting: waiting === undefined && !silent,
    unlogged: silent,
  })
  dialog?.close()
  const reply = replyOf(answer, expect)
  if (!reply.ok && !options.reportsLater) reportFailure(reply, options)
  return reply
}

/** Hands a failure to its handler, or tells the user. For whoever asks silently since the answer may be overtaken. */
export function reportFailure(
  { code, detail, text }: Failure,
  { silent, codes, onFail, changes, asksForLogin = changes }: RequestOptions = {},
) {
  if (code !== undefined) {
    if (codes?.[code]) return void codes[code](detail, text)
    // A login can also end at the server without the app having heard of it.
    if (code === Code.loginNeeded && asksForLogin && !silent) OpenLoginView({})
    if (onFail && onFail(code, detail) !== false) return
  }
  if (!silent && code !== Code.creditOwed) runtime.dialogs.toast(text)
}

export function replyOf<Data>({ code, data }: ServerAnswer, expect: DataForm<Data> = 'any'): Reply<Data> {
  if (code === 0) return checked(data, expect)
  if (code === NO_ANSWER) return { ok: false, kind: 'lost', text: VEXA_NETWORK_ERROR, detail: data }
  const text = getHttpErrorText(code) ?? UNKNOWN_FAILURE
  return { ok: false, kind: 'refused', code, detail: data, text }
}

/** Some lists come as records of any keys, or with nothing at a place. Nothing for what is no list. */
export function listOf<Item>(given: unknown): Item[] | undefined {
  if (given && typeof given !== 'object') return
  const members = Object.values(given || []).filter((member) => member != null)
  if (Array.isArray(given) || members.every((member) => typeof member === 'object')) return members as Item[]
}

function checked<Data>(given: unknown, form: DataForm<Data>): Reply<Data> {
  const data = form === 'list' ? listOf(given) : isEmptyRecord(given, form) ? {} : given
  return hasForm(data, form) ? { ok: true, code: 0, data: data as Data } : unusable()
}

/** The server writes a record without members as an empty list. */
const isEmptyRecord = (data: unknown, form: DataForm) =>
  (form === 'record' || Array.isArray(form)) && Array.isArray(data) && !data.length

export function hasForm<Data>(data: any, form: DataForm<Data>): boolean {
  if (form === 'any') return true
  if (form === 'list') return Array.isArray(data)
  if (typeof form === 'function') {
    try {
      return Boolean(form(data))
    } catch {
      return false
    }
  }
  if (!data || typeof data !== 'object' || Array.isArray(data)) return false
  return form === 'record' || form.every((member) => data[member] != null)
}
