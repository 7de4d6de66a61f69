import { runtime } from '@/runtime'
import { OpenLoginView } from './authentication'
import { isInDoubt } from './doubts'
import {
  encodeForm,
  CREDIT_OWED,
  exchange,
  getHttpErrorText,
  LOGIN_NEEDED,
  NO_ANSWER,
  UNKNOWN_FAILURE,
  type Exchange,
  type FailHandler,
  type HttpBody,
  type HttpMethod,
  type ServerAnswer,
} from './request'
import { HTTP_BASE_URL, VEXA_NETWORK_ERROR, VEXA_WAITING_TEXT } from './settings'

export type Reply<Data = unknown> = { ok: true; code: 0; data: Data } | Failure

export interface Failure {
  ok: false
  /** No answer came; the server gave a result code; or a success came without the expected data. */
  kind: 'offline' | 'refused' | 'unusable'
  /** What the user reads. */
  text: string
  /** Of a refusal. */
  code?: number
  /** The refusal's data, or how the answer was lost. */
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
  /** The refusals that say that it is done already: after a lost answer, the same again has succeeded with them too. */
  doneCodes?: number[]
  /** Finds out whether it is, where those refusals can also mean a mistake. */
  isDone?: () => Promise<boolean>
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

/** It changes something, unless `changes` is false. */
export function post(path: string, body?: HttpBody, options?: RequestOptions): Promise<Reply>
export function post<Data>(path: string, body: HttpBody, options: Expecting<Data>): Promise<Reply<Data>>
export function post(path: string, body?: HttpBody, options: RequestOptions = {}) {
  const asksForLogin = options.changes !== false || options.waiting !== false
  return request(path, { changes: true, asksForLogin, ...options, method: 'POST', body })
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
  const { body, waiting, silent, expect } = options
  const isRepeat = options.doneCodes && isInDoubt(path, options.isDone ? undefined : encodeForm(body))
  const dialog = waiting ? runtime.dialogs.waiting(waiting === true ? VEXA_WAITING_TEXT : waiting) : undefined
  const answer = await exchange(HTTP_BASE_URL + path, {
    ...options,
    waiting: waiting === undefined && !silent,
    unlogged: silent,
  })
  dialog?.close()
  if (isRepeat && options.doneCodes!.includes(answer.code) && (await (options.isDone?.() ?? true)))
    return { ok: true, code: 0, data: null as Data }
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
    if (code === LOGIN_NEEDED && asksForLogin && !silent) OpenLoginView({})
    if (onFail && onFail(code, detail) !== false) return
  }
  if (!silent && code !== CREDIT_OWED) runtime.dialogs.toast(text)
}

export function replyOf<Data>({ code, data }: ServerAnswer, expect: DataForm<Data> = 'any'): Reply<Data> {
  if (code === 0) return checked(data, expect)
  if (code === NO_ANSWER) return { ok: false, kind: 'offline', text: VEXA_NETWORK_ERROR, detail: data }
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
