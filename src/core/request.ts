import { runtime } from '@/runtime'
import { GetFromData } from './from_data'
import { logoutClearUserData } from './logout'
import { isConnectNetwork, ShowCommonNetworkView } from './network'
import { commonWaitingText, DEBUG, debugAlert, VEXA_NETWORK_ERROR } from './settings'
import { plusStorageGetItem, plusStorageSetItem } from './storage'
import { loginNow } from './user_records'
import { getCommonShowMode, VexaOpenWindow } from './windows'

export type HttpMethod = 'GET' | 'POST'
/** A form text whose values the caller has encoded, a record of fields, or a form with files. */
export type HttpBody = string | FormData | FormFields | null
/** Lists and records go in brackets: `key[0]`, `transport[g7]`, `data[0][flag]`. Undefined is left out. */
export type FormFields = { readonly [name: string]: FormValue }
type FormValue = string | number | boolean | null | undefined | readonly FormValue[] | FormFields

export interface ServerAnswer<Data = unknown> {
  code: number
  data: Data
}

/** Nothing or true: the caller has dealt with the failure. False: the user reads the code's text. */
export type FailHandler = (code: number, data: any) => boolean | void
type SuccessHandler<Data> = ((data: Data) => void) | null
type NetworkFailHandler = ((kind: NetworkFailure) => void) | null
export type NetworkFailure = 'offline' | 'timeout' | 'error' | 'server' | 'unusable'

export interface HttpOptions {
  waiting_show?: boolean
  timeout_time?: number
  showLog?: boolean
  /** Runs before the handler, however the request ends. */
  onEnd?: () => void
}

let texts: typeof import('./vexa_http_msg_text') | undefined

/** The user's text for a result code; there from the first failed answer on. */
export const getHttpErrorText = (code: number | string) => texts?.HttpErrorMsg(code)

export const UNKNOWN_FAILURE = '操作失败，请稍后再试'

/** The codes with which the server ends the login. */
export const endsLogin = (code?: number) => code === 302 || code === 344 || code === 345

/** The refusal of what a visitor can't have. */
export const LOGIN_NEEDED = 300

/** The refusal while credit is unreturned: a prompt takes the place of its text. */
export const CREDIT_OWED = 5203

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

async function exchange(
  method: HttpMethod,
  url: string,
  body: HttpBody,
  signal: AbortSignal,
): Promise<ServerAnswer> {
  const login = loginNow()
  const form = body instanceof FormData ? body : encodeForm(body)
  const query = method === 'GET' && form ? (url.includes('?') ? '&' : '?') + form : ''
  const headers = requestHeaders(method)
  // The browser names the boundary between a form's parts.
  if (form instanceof FormData) delete headers['Content-Type']
  const response = await fetch(url + query, {
    method,
    signal,
    credentials: 'include',
    headers,
    body: method === 'POST' ? form : undefined,
  })
  if (response.status !== 200) throw new Error(`status ${response.status}`)
  const token = response.headers.get('__token__')
  const passwordKey = response.headers.get('__passwdKV__')
  if (token) plusStorageSetItem('HttpToken', token)
  if (passwordKey) plusStorageSetItem('PasswordKV', passwordKey)
  const answer: ServerAnswer = await response.json()
  // A late answer may belong to a login that has ended already.
  if (endsLogin(answer.code) && login === loginNow()) logoutClearUserData()
  // The answer counts also when its text can't be had.
  if (answer.code !== 0) texts ??= await import('./vexa_http_msg_text').catch(() => undefined)
  return answer
}

export function encodeForm(body: Exclude<HttpBody, FormData>): string {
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

function log(method: string, url: string, outcome: unknown) {
  if (DEBUG) console.log(`${method} ${url.split('?')[0]}`, outcome)
}

function conclude(
  { code, data }: ServerAnswer<any>,
  onSuccess?: SuccessHandler<any>,
  onFail?: FailHandler | null,
) {
  try {
    if (code === 0) onSuccess?.(data)
    else if (code === CREDIT_OWED) {
      onFail?.(code, data)
      askToRepay(data)
    } else if (!onFail || onFail(code, data) === false) {
      runtime.dialogs.toast(getHttpErrorText(code) ?? UNKNOWN_FAILURE)
      if (DEBUG && inHandler) debugAlert(`Error Code:${code} ${getHttpErrorText(code) ?? ''}`)
    }
  } catch (error) {
    // An answer of an unexpected form is no reason to leave the user without a word.
    runtime.dialogs.toast(UNKNOWN_FAILURE)
    throw error
  }
}

/**
 * The main request client. A page may have several requests under way; each keeps its own handlers.
 * Gives false when the request could not be sent.
 */
export function HttpAjaxRequest<Data = any>(
  method: HttpMethod,
  url: string,
  body?: HttpBody,
  onSuccess?: SuccessHandler<Data>,
  onNetworkFail?: NetworkFailHandler,
  onFail?: FailHandler | null,
  options: HttpOptions = {},
): boolean {
  const networkFailed = (kind: NetworkFailure) => {
    if (onNetworkFail) onNetworkFail(kind)
    else if (options.waiting_show !== false) runtime.dialogs.toast(VEXA_NETWORK_ERROR)
  }
  if (!isConnectNetwork()) {
    options.onEnd?.()
    networkFailed('offline')
    return false
  }
  let waiting: { close(): void } | undefined
  const waitingTimer =
    options.waiting_show === false
      ? undefined
      : setTimeout(() => (waiting = runtime.dialogs.waiting(commonWaitingText)), 1000)
  const signal = AbortSignal.timeout(options.timeout_time ?? (method === 'GET' ? 20000 : 60000))

  exchange(method, url, body ?? null, signal)
    .finally(() => {
      clearTimeout(waitingTimer)
      waiting?.close()
      options.onEnd?.()
    })
    .then(
      (answer) => {
        if (options.showLog !== false) log(method, url, answer.code)
        conclude(answer, onSuccess, onFail)
      },
      (error: Error) => {
        log(method, url, error)
        // Its requests end with a page: that is no failure of the network.
        if (runtime.window.closed) return
        networkFailed(
          error.name === 'TimeoutError' ? 'timeout' : error.message.startsWith('status') ? 'server' : 'error',
        )
      },
    )
  return true
}

export const HTTP_SUCCEED = 100
export const HTTP_WAIT = 101
export const HTTP_ERROR_NETWORK = 1
/** The queued client's own result code. */
export const NO_ANSWER = -100

interface QueuedRequest {
  method: HttpMethod
  url: string
  body: HttpBody
  onSuccess?: SuccessHandler<any>
  onFail?: FailHandler | null
  bWaiting?: boolean
  bRestReq?: boolean
  resent?: boolean
}

const queue: QueuedRequest[] = []
/** What hasn't answered in three seconds: on a slow line, a retry needs more. */
const lateAddresses = new Set<string>()
let inFlight: AbortController | undefined
let pause: ReturnType<typeof setTimeout> | undefined
/** What a handler asks belongs to its request, and goes ahead of the queue. */
let inHandler = false

/** The queued request client: one request of the page at a time, the others wait their turn. */
export function AppHttpReqSend<Data = any>(
  method: HttpMethod,
  url: string,
  body?: HttpBody,
  onSuccess?: SuccessHandler<Data>,
  onFail?: FailHandler | null,
  bWaiting?: boolean,
  bRestReq?: boolean,
): number {
  return submit({ method, url, body: body ?? null, onSuccess, onFail, bWaiting, bRestReq })
}

const STOPPED = 'stopped'

/** Gives up the request under way. */
export const AppHttpReqStop = () => inFlight?.abort(STOPPED)

function submit(request: QueuedRequest, itsTurn = inHandler || !queue.length): number {
  if (!isConnectNetwork()) {
    if (request.bRestReq !== false) ShowCommonNetworkView()
    // In a turn of its own: the caller still gets its result first.
    setTimeout(() => request.onFail?.(NO_ANSWER, null))
    return HTTP_ERROR_NETWORK
  }
  if (inFlight || !itsTurn) {
    queue.push(request)
    return HTTP_WAIT
  }
  void run(request)
  return HTTP_SUCCEED
}

/** Also a request that can't be sent lets the next one follow. */
function submitInTurn(request: QueuedRequest) {
  if (submit(request, true) === HTTP_ERROR_NETWORK) submitNext()
}

function submitNext() {
  if (!queue.length) return
  pause = setTimeout(() => submitInTurn(queue.shift()!), 300)
}

function alertNoAnswer(url: string, { name, message }: Error) {
  const address = `【${url.split('?')[0]}】`
  if (name === 'AbortError') debugAlert(`${address}TimeOut`)
  else if (message.startsWith('status')) debugAlert(`${address}页面飞走了. Type:status != 200`)
  else debugAlert(`ajaxReqError textStatus:error ${address}页面飞走了. Type:error`)
}

async function run(request: QueuedRequest) {
  const { method, url, body, onSuccess, onFail, bWaiting, bRestReq } = request
  clearTimeout(pause)
  const flight = (inFlight = new AbortController())
  let waiting: { close(): void } | undefined
  const waitingTimer =
    bWaiting && setTimeout(() => (waiting = runtime.dialogs.waiting(commonWaitingText)), 500)
  // What the server may already be carrying out is not reported as failed after three seconds.
  const patience = method === 'POST' ? 60000 : lateAddresses.has(url) ? 20000 : 3000
  const timeout = setTimeout(() => {
    lateAddresses.add(url)
    flight.abort()
  }, patience)
  const answer = await exchange(method, url, body, flight.signal).catch((error: Error) => {
    log(method, url, error)
    if (DEBUG && flight.signal.reason !== STOPPED) alertNoAnswer(url, error)
    return undefined
  })
  inFlight = undefined
  clearTimeout(timeout)
  if (waitingTimer) clearTimeout(waitingTimer)
  waiting?.close()

  if (answer?.code === 302 && !request.resent)
    return submitInTurn({ ...request, bRestReq: undefined, resent: true })
  submitNext()
  inHandler = true
  try {
    if (answer) return conclude(answer, onSuccess, onFail)
    if (flight.signal.reason === STOPPED || runtime.window.closed) return
    if (bRestReq !== false) ShowCommonNetworkView()
    onFail?.(NO_ANSWER, null)
  } finally {
    inHandler = false
  }
}
