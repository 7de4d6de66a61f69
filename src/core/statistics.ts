/*
 * Turns usage messages into named events of the app and, for a first start, news clicks and
 * subjects, also into POST requests to the server. A message waits in `VexaStatisticsMsg` until
 * its timer or the closing of the page releases it; then the agreement is checked and the type
 * picks the sender. Requests take one of two ways, depending on whether the page is still open.
 */
import { runtime } from '@/runtime'
import { AppHttpReqSend } from './http_handlers'
import { requestHeaders } from './exchange'
import { HTTP_BASE_URL } from './settings'
import { plusStorageGetItem, plusStorageSetItem } from './storage'
import { hasAgreed } from './user_records'

export const STATISTICS_STARTUP_COUNT = 'StartupCount'
export const STATISTICS_REGISTER_COUNT = 'RegisterCount'
export const STATISTICS_LOGIN_COUNT = 'LoginCount'
export const STATISTICS_SHARE_COUNT = 'ShareCount'
export const STATISTICS_NEWS_CLICK = 'NewsClick'
/** Not counted so far. */
export const STATISTICS_MATCH_CLICK = 'MatchClick'
export const STATISTICS_SUBJECT = 'subject'

export interface StatisticsOptions {
  Channel?: string
  unique_key?: string | number
  /**
   * 1 race, 2 association, 3 article, 4 download page, 5 exhibition interview, 6 exhibition news,
   * 7 exhibition merchant, 8 exhibition activity, 9 culture article
   */
  StatisticsType?: number
}

/** Counts a usage event once the page has had time for its own work, at the latest when it closes. */
export function VexaStatisticsMsg(type: string, options?: StatisticsOptions) {
  // Timer and closing both call `send`, and whichever comes first wins. A page closed after one
  // second sends at once, and a later call finds `sent` set.
  let sent = false
  const send = () => {
    if (!sent) onSendStatisticsMsg(type, options)
    sent = true
  }
  setTimeout(send, 3000)
  runtime.onClose(send)
}

function onSendStatisticsMsg(type: string, options?: StatisticsOptions) {
  // Checked when the message is sent, not when it is handed in, so an agreement given during the
  // wait still counts.
  if (!hasAgreed()) return
  if (type === STATISTICS_STARTUP_COUNT) onSendStartupMsg()
  else if (type === STATISTICS_REGISTER_COUNT) runtime.app.countEvent('AccRegisterCount')
  else if (type === STATISTICS_LOGIN_COUNT) runtime.app.countEvent('AccLoginCount')
  else if (!options) return
  else if (type === STATISTICS_SHARE_COUNT)
    runtime.app.countEvent('ShareCount', { channel: options.Channel ?? '' })
  else if (type === STATISTICS_NEWS_CLICK) onSendNewsClickCountMsg(options)
  else if (type === STATISTICS_SUBJECT) onSendSubjectMsg(options)
}

function onSendStartupMsg() {
  runtime.app.countEvent('AppStartupCount')
  if (plusStorageGetItem('FirstOpenApp') !== 'true') onSendFirstOpenMsg()
}

/**
 * The flag is stored only on success, so after a failure the next start tries again.
 */
const onSendFirstOpenMsg = () =>
  onSendAjaxReq('data-open.html', '', () => plusStorageSetItem('FirstOpenApp', 'true'))

/**
 * With only `unique_key: 'a&b'` the body becomes `browse_type=3&type_id=a%26b`; unencoded, the "&"
 * would begin another parameter.
 */
function onSendNewsClickCountMsg({ StatisticsType = 3, unique_key = '' }: StatisticsOptions) {
  onSendAjaxReq('data-browse.html', `browse_type=${StatisticsType}&type_id=${encodeURIComponent(unique_key)}`)
  runtime.app.countEvent('NewsClickCount')
  runtime.app.countEvent('TotalClickCount', { channel: '新闻' })
}

function onSendSubjectMsg({ unique_key = '' }: StatisticsOptions) {
  onSendAjaxReq('data-subject.html', `type_id=${encodeURIComponent(unique_key)}`)
  runtime.app.countEvent('subject')
}

function onSendAjaxReq(path: string, body: string, onSuccess?: () => void) {
  const url = HTTP_BASE_URL + path
  // A closed page can't wait for an answer, so the phone takes over the request and `onSuccess`
  // isn't called.
  if (runtime.window.closed) runtime.report(url, requestHeaders('POST'), body)
  else AppHttpReqSend('POST', url, body, onSuccess, null, false, false)
}
