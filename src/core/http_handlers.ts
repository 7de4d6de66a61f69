import { runtime } from '@/runtime'
import { isConnectNetwork, ShowCommonNetworkView } from './network'
import {
  aheadOfQueue,
  exchange,
  getHttpErrorText,
  isItsTurn,
  NO_ANSWER,
  UNKNOWN_FAILURE,
  type FailHandler,
  type HttpBody,
  type HttpMethod,
  type NetworkFailure,
  type ServerAnswer,
} from './exchange'
import { replyOf, reportFailure } from './server'
import { debugAlert, VEXA_NETWORK_ERROR } from './settings'

type SuccessHandler<Data> = ((data: Data) => void) | null

export interface HttpOptions {
  waiting_show?: boolean
  timeout_time?: number
  showLog?: boolean
  logsIn?: boolean
}

/** The main request client for those who pass handlers. Gives false when the request could not be sent. */
export function HttpAjaxRequest<Data = any>(
  method: HttpMethod,
  url: string,
  body?: HttpBody,
  onSuccess?: SuccessHandler<Data>,
  onNetworkFail?: ((kind: NetworkFailure) => void) | null,
  onFail?: FailHandler | null,
  { waiting_show: waiting = true, timeout_time: timeout, showLog = true, logsIn }: HttpOptions = {},
): boolean {
  void exchange(url, { method, body, timeout, waiting, unlogged: !showLog, logsIn }).then((answer) => {
    if (answer.code !== NO_ANSWER) callHandler(answer, onSuccess, onFail)
    else if (onNetworkFail) onNetworkFail(answer.data)
    else if (waiting) runtime.dialogs.toast(VEXA_NETWORK_ERROR)
  })
  return isConnectNetwork()
}

export const HTTP_SUCCEED = 100
export const HTTP_WAIT = 101
export const HTTP_ERROR_NETWORK = 1

/** The queued request client for those who pass handlers. */
export function AppHttpReqSend<Data = any>(
  method: HttpMethod,
  url: string,
  body?: HttpBody,
  onSuccess?: SuccessHandler<Data>,
  onFail?: FailHandler | null,
  bWaiting?: boolean,
  bRestReq = true,
): number {
  /** Debug builds also alert what is left to the client. */
  const failed: FailHandler = (code, data) => {
    if (onFail && onFail(code, data) !== false) return true
    debugAlert(`Error Code:${code} ${getHttpErrorText(code) ?? ''}`)
    return false
  }
  const result = !isConnectNetwork() ? HTTP_ERROR_NETWORK : isItsTurn() ? HTTP_SUCCEED : HTTP_WAIT
  const changes = method === 'POST' && bRestReq
  void exchange(url, { method, body, waiting: bWaiting, queued: true, changes }).then((answer) =>
    aheadOfQueue(() => {
      if (answer.code !== NO_ANSWER) return callHandler(answer, onSuccess, failed, changes)
      if (bRestReq) ShowCommonNetworkView()
      onFail?.(NO_ANSWER, null)
    }),
  )
  return result
}

function callHandler(
  answer: ServerAnswer<any>,
  onSuccess?: SuccessHandler<any>,
  onFail?: FailHandler | null,
  asksForLogin = false,
) {
  try {
    const reply = replyOf(answer)
    if (reply.ok) onSuccess?.(reply.data)
    else reportFailure(reply, { onFail: onFail ?? undefined, asksForLogin })
  } catch (error) {
    // An answer of an unexpected form is no reason to leave the user without a word.
    runtime.dialogs.toast(UNKNOWN_FAILURE)
    throw error
  }
}
