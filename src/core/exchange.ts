import { runtime, type Answered, type AppWindow } from '@/runtime'
import { doubtsAbout, endDoubt, startDoubt } from './doubts'
import { GetFromData } from './from_data'
import { endLoginHere } from './logout'
import { isConnectNetwork } from './network'
import * as Code from './result_codes'
import { commonWaitingText, DEBUG, debugAlert, HTTP_BASE_URL } from './settings'
import { plusStorageGetItem, plusStorageSetItem } from './storage'
import { fetchWithFiles } from './upload'
import { isRecord, loginNow } from './user_records'
import { getCommonShowMode, VexaOpenWindow, type PagePath } from './windows'
import { shallowRef } from 'vue'

export type HttpMethod = 'GET' | 'POST'
/** A form text whose values the caller has encoded, or a record of fields. */
export type HttpBody = string | FormFields | null
/** Lists and records go in brackets: `key[0]`, `transport[g7]`, `data[0][flag]`. Undefined is left out. */
export type FormFields = { readonly [name: string]: FormValue }
type FormValue = string | number | boolean | null | undefined | readonly FormValue[] | FormFields

export interface ServerAnswer<Data = unknown> {
  code: number
  data: Data
}

/** Nothing or true: the caller has dealt with the failure. False: the user reads the code's text. */
export type FailHandler = (code: number, data: any) => boolean | void

/** The code of a lost answer, whose data is a `NetworkFailure`. */
export const NO_ANSWER = -100
export type NetworkFailure = 'offline' | 'timeout' | 'error' | 'server'

let texts: typeof import('./vexa_http_msg_text') | undefined

/** The user's text for a result code; there from the first failed answer on. */
export const getHttpErrorText = (code: number | string) => texts?.HttpErrorMsg(code)

export const UNKNOWN_FAILURE = '操作失败，请稍后再试'

/** The codes with which the server ends the login. */
export const endsLogin = (code?: number) =>
  code === Code.loggedInElsewhere || code === Code.passwordLocked || code === Code.loginRefused

function askToRepay(owed: { balance?: number | string } | null) {
  const FromData = GetFromData('credit_limit', 'RefreshWalletBalance')
  const mode = getCommonShowMode({ CreditLimitData: { balance: owed?.balance }, FromData })
  mode.styles.background = 'transparent'
  mode.show.aniShow = 'zoom-fade-out'
  VexaOpenWindow('credit_limit/credit_limit_need_repay_tip', undefined, mode)
}

export const requestHeaders = (method: HttpMethod): Record<string, string> => ({
  '--token--': plusStorageGetItem('HttpToken') ?? '',
  // A header carries no Chinese model names.
  DeviceInfo: (plusStorageGetItem('DeviceInfo') ?? '').replace(/[^ -~]+/g, encodeURIComponent),
  'X-Requested-With': 'XMLHttpRequest',
  ...(method === 'POST' && { 'Content-Type': 'application/x-www-form-urlencoded' }),
})

export interface Exchange {
  method?: HttpMethod
  /** The query of a GET, or a form with files. */
  body?: HttpBody | FormData
  /** In ms; of files, how long nothing of them may move. */
  timeout?: number
  /** Waits its turn in the page's queue, and has the queue's time-outs. */
  queued?: boolean
  /** The waiting dialog shows when the answer is slow. */
  waiting?: boolean
  /** Left out of the log of a debug build. */
  unlogged?: boolean
  /** It changes something at the server, and is carried out also when its page closes. */
  changes?: boolean
  /** The pages that show it load again: all by default. False: none does, or an event tells them. */
  tells?: boolean | PagePath[]
  /** What tells a change from others at its path, where its body doesn't. */
  subject?: string
  /** The keys of what there was of its kind before a change. */
  before?: string[]
  /** One of many that the page sends by itself. */
  polls?: boolean
  /** It reads the account: should its page close, the app reads it. */
  readsAccount?: boolean
  /** The user logs in with it: while its page is open, a success counts also when another login has come meanwhile. */
  logsIn?: boolean
}

/**
 * Whatever a key holds, a request goes where its page has written it: no address climbs out of its path, not even by dots
 * that meet once the browser has dropped what parts them.
 */
export const inItsPlace = (url: string) => url.replace(/[\t\n\r]/g, '').replace(/(\.|%2e){2,}/gi, '.')

/** How many of the page's changes are carried out even if it closes now. */
export const onTheirWay = shallowRef(0)

/** What the server has refused last. */
export const refused = shallowRef<Exchange>({})

/**
 * What every request of the app goes through. It never rejects: what is lost gives the code `NO_ANSWER`. What is stopped
 * or ends with its page gives nothing. Whether the user hears of a failure is up to the caller.
 */
export async function exchange(url: string, options: Exchange = {}): Promise<ServerAnswer<any>> {
  const answer = await (options.queued ? sendInTurn : send)(inItsPlace(url), options)
  const isStopped = answer.code === NO_ANSWER && answer.data === 'stopped'
  // A page that still slides away could open others over the one that the user has gone to.
  if (isStopped || runtime.window.closed) return new Promise(() => {})
  if (answer.code !== 0 && answer.code !== NO_ANSWER) refused.value = options
  if (answer.code === Code.creditOwed) askToRepay(answer.data)
  if (!options.polls) runtime.contentChanged()
  return answer
}

/** What other pages show may be out of date now; after a lost answer, so may the page's own. */
export function tellOfChange(ownToo = true, pages?: PagePath[]) {
  changes++
  const concerns = ({ address }: AppWindow) => !pages || pages.some((page) => page === address.split('?')[0])
  for (const window of runtime.windows.all())
    if ((ownToo || window !== runtime.window) && concerns(window))
      window.fire('ServerChanged', runtime.window.id)
}

let changes = 0

/** How many changes the page knows to have ended: an answer that was asked for before one of them may be older than that. */
export const changesMade = () => changes
/** For those of other pages; `by` names the window. */
export const hearOfChange = (by?: string) => void (by !== runtime.window.id && changes++)

/** What the end of a request needs, also when its page has closed by then. */
interface Sent {
  /** Who was logged in. */
  login: string
  logsIn?: boolean
  change?: { path: string; content: string; tells?: boolean | PagePath[] }
}

function begin(url: string, { body, changes, tells, subject, before, logsIn }: Exchange): Sent {
  const sent = { login: loginNow(), logsIn }
  if (!changes) return sent
  const path = url.replace(HTTP_BASE_URL, '')
  const content = subject ?? (body instanceof FormData ? '' : encodeForm(body))
  startDoubt(path, content, before, true)
  return { ...sent, change: { path, content, tells } }
}

async function send(
  url: string,
  options: Exchange,
  flight = new AbortController(),
): Promise<ServerAnswer<any>> {
  if (!isConnectNetwork()) return { code: NO_ANSWER, data: 'offline' }
  const { method = 'GET', queued, waiting, unlogged } = options
  const log = (outcome: unknown) => DEBUG && console.log(`${method} ${url.split('?')[0]}`, outcome)
  let dialog: { close(): void } | undefined
  const showDialog = () => (dialog = runtime.dialogs.waiting(commonWaitingText))
  const dialogTimer = waiting ? setTimeout(showDialog, queued ? 500 : 1000) : undefined
  const patience = patienceFor(url, options)
  let timer: ReturnType<typeof setTimeout> | undefined
  function waitFurther() {
    clearTimeout(timer)
    timer = setTimeout(() => flight.abort('timeout'), patience)
  }
  waitFurther()
  const sent = begin(url, options)
  try {
    const answered = await ask(url, options, sent, flight.signal, waitFurther).catch(log)
    const answer = conclude(sent, answered || undefined)
    if (!answer) return { code: NO_ANSWER, data: flight.signal.reason ?? (answered ? 'server' : 'error') }
    if (!unlogged) log(answer.code)
    // The answer counts also when its text can't be had.
    if (answer.code !== 0) texts ??= await import('./vexa_http_msg_text').catch(() => undefined)
    return answer
  } finally {
    clearTimeout(timer)
    clearTimeout(dialogTimer)
    dialog?.close()
  }
}

async function ask(
  url: string,
  { method = 'GET', body = null, changes, polls, readsAccount }: Exchange,
  sent: Sent,
  signal: AbortSignal,
  onProgress: () => void,
): Promise<Answered> {
  const headers = requestHeaders(method)
  if (body instanceof FormData) {
    // The browser names the boundary between a form's parts.
    delete headers['Content-Type']
    return fetchWithFiles(url, { headers, body, signal }, onProgress)
  }
  const form = encodeForm(body)
  const query = method === 'GET' && form ? (url.includes('?') ? '&' : '?') + form : ''
  const request: RequestInit = {
    method,
    signal,
    credentials: 'include',
    headers,
    body: method === 'POST' ? form : undefined,
    // Else the browser holds it back until the last one to the same address is answered.
    cache: polls ? 'no-store' : undefined,
  }
  if (changes || readsAccount) return runtime.carryOut(url + query, request, sent)
  const response = await fetch(url + query, request)
  return {
    status: response.status,
    headers: Object.fromEntries(response.headers),
    text: await response.text(),
  }
}

/**
 * Takes from an answer what concerns the whole app. One that is lost, or unreadable, gives nothing. One that nobody hears, as
 * its page has closed, comes to the app's first window.
 */
export function conclude({ login, logsIn, change }: Sent, answered?: Answered, isHeard = true) {
  const answer = answered && read(answered)
  // A late answer may belong to a login that has ended already.
  if (answered?.status === 200 && (login === loginNow() || (logsIn && isHeard && answer?.code === 0))) {
    const { __token__: token, __passwdkv__: passwordKey } = answered.headers
    if (token) plusStorageSetItem('HttpToken', token)
    if (passwordKey) plusStorageSetItem('PasswordKV', passwordKey)
    if (endsLogin(answer?.code)) endLoginHere()
  }
  if (!change) return answer
  const { path, content, tells } = change
  // The user doesn't know of what was done after he had left: the same again is a repeat.
  if (answer && (isHeard || answer.code)) endDoubt(path, content)
  // Not what was found out meanwhile, nor for somebody else who has logged in.
  else for (const { before } of doubtsAbout(path, content)) startDoubt(path, content, before)
  if (answer?.code) return answer
  if (!answer || tells !== false) tellOfChange(!answer, Array.isArray(tells) ? tells : undefined)
  else changes++
  return answer
}

function read({ status, text }: Answered): ServerAnswer | undefined {
  if (status === 413) return { code: Code.fileTooLarge, data: null }
  if (status !== 200) return
  try {
    const answer = JSON.parse(text)
    return MAY_LACK_LISTS.test(text) ? withLists(answer) : answer
  } catch {}
}

/** A small number as a key, or nothing at a place of a list. */
const MAY_LACK_LISTS = /"\d{1,4}"\s*:|[[,]\s*null/

/**
 * The server writes a list from which it has taken something as a record, with the places for keys, or leaves nothing at a
 * place. What is looked up by small numbers has no records for members.
 */
function withLists(data: any): any {
  if (!(data instanceof Object)) return data
  const keys = Object.keys(data)
  for (const key of keys) data[key] = withLists(data[key])
  const members = Object.values(data).filter((member) => member !== null)
  const isList = members.length && members.every(isRecord) && keys.every((key) => /^\d{1,4}$/.test(key))
  return isList ? members : data
}

export function encodeForm(body: HttpBody = null): string {
  if (typeof body === 'string') return body
  const form = new URLSearchParams()
  function append(name: string, value: FormValue) {
    if (value && typeof value === 'object')
      for (const [key, member] of Object.entries(value)) append(`${name}[${key}]`, member)
    else if (value !== undefined) form.append(name, `${value ?? ''}`)
  }
  for (const [name, value] of Object.entries(body ?? {})) append(name, value)
  return form.toString()
}

/** Queued addresses that haven't answered in time: on a slow line, a retry needs more. */
const lateAddresses = new Set<string>()

function patienceFor(url: string, { method, timeout, queued, changes, body }: Exchange) {
  if (!queued && timeout) return timeout
  if (method !== 'POST') return queued && !lateAddresses.has(url) ? 3000 : 20000
  // A picture can travel as text: a weak line takes ten characters in a ms.
  return (changes || body instanceof FormData ? 60000 : 20000) + JSON.stringify(body ?? '').length / 10
}

/** Those who wait for their turn. */
const queue = new Set<() => void>()
let inFlight: AbortController | undefined
let pause: ReturnType<typeof setTimeout> | undefined
let isAhead = false

/** Whether a queued request would go out at once. */
export const isItsTurn = () => !inFlight && (isAhead || !queue.size)

/** What a handler asks belongs to its request, and goes ahead of the queue. */
export function aheadOfQueue(handle: () => void) {
  isAhead = true
  try {
    handle()
  } finally {
    isAhead = false
  }
}

/** Gives up the queued request under way. */
export const AppHttpReqStop = () => inFlight?.abort('stopped')

/** One request of the page at a time. */
async function sendInTurn(url: string, options: Exchange): Promise<ServerAnswer<any>> {
  if (!isConnectNetwork()) return { code: NO_ANSWER, data: 'offline' }
  if (isItsTurn()) return sendNow(url, options)
  return new Promise((resolve) => {
    const go = () => queue.delete(go) && resolve(sendNow(url, options))
    queue.add(go)
    // A page that closes leaves none of its changes behind.
    if (options.changes) runtime.onClose(go)
  })
}

async function sendNow(url: string, options: Exchange) {
  clearTimeout(pause)
  inFlight = new AbortController()
  let answer = await send(url, options, inFlight)
  // What needs no login is answered once it has ended.
  if (answer.code === Code.loggedInElsewhere) answer = await send(url, options, inFlight)
  inFlight = undefined
  if (queue.size) pause = setTimeout(() => [...queue][0]?.(), 300)

  if (answer.data === 'timeout') lateAddresses.add(url)
  if (DEBUG && answer.code === NO_ANSWER) alertNoAnswer(url, answer.data)
  return answer
}

function alertNoAnswer(url: string, lostBy: NetworkFailure) {
  const address = `【${url.split('?')[0]}】`
  if (lostBy === 'timeout') debugAlert(`${address}TimeOut`)
  if (lostBy === 'server') debugAlert(`${address}页面飞走了. Type:status != 200`)
  if (lostBy === 'error') debugAlert(`ajaxReqError textStatus:error ${address}页面飞走了. Type:error`)
}
