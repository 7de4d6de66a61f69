import { runtime, type AppWindow } from '@/runtime'
import { HTTP_APP_STATIS_URL, VEXA_INDEX_VIEW } from './settings'
import { plusStorageGetItem } from './storage'
import { getAccountId, getLoginState, hasAgreed } from './user_records'
import { GetTimeVersion } from './windows'

const fixedWindows = ['H5zq8v2tx', VEXA_INDEX_VIEW]

/** When the show report was built; 0 until then. */
let statisShowTime = 0
/** As the page begins: answers may put somebody's name there. */
let firstTitle = ''

/** Every page reports that it was shown, unless it closes at once, and how long it stayed. */
export function startPageStatistics() {
  firstTitle = runtime.window.title
  const showReport = setTimeout(sendAppStatisShowReq, 2000)
  runtime.onClose(() => {
    clearTimeout(showReport)
    sendAppStatisHideReq()
  })
}

/** The same for both reports of one opened page. */
export function getRoundId(): string {
  const { id } = runtime.window
  return fixedWindows.includes(id) ? `${id}_${GetTimeVersion()}` : id
}

/**
 * Web servers log addresses. So the statistics get only what tells one page from another, the keys that choose what it
 * shows: all other extras may tell of people, and so may what a user has searched for.
 */
const KEY_NAME = /^(?!SearchKey$).*([kK]ey|[tT]ype|[cC]ate|_id|[a-z]I[dD]|(Assoc|Loft|Club)Number)$/
const isKey = ([name, value]: [string, unknown]) => KEY_NAME.test(name) && /^[\w=-]+$/.test(`${value}`)

const description = ({ id, extras }: AppWindow) =>
  JSON.stringify({ id, extras: Object.fromEntries(Object.entries(extras).filter(isKey)) })

/** A title from the extras may be a name, too. Neither writes blanks and quotes as the other. */
const plain = (text: string) => text.replace(/[\s"\\]/g, '')
const ownTitle = ({ extras }: AppWindow) =>
  plain(JSON.stringify(extras)).includes(plain(firstTitle)) ? '' : firstTitle

export function sendAppStatisShowReq() {
  const page = runtime.window
  if (page.parent) return
  const pages = runtime.windows.all().filter((window) => !window.parent)
  const referrer = pages[pages.indexOf(page) - 1]
  statisShowTime = Date.now()
  const query = {
    platform: 'app',
    rid: getRoundId(),
    title: ownTitle(page),
    url: page.address,
    refer: referrer?.address ?? '',
    la: (getLoginState() && getAccountId()) || '',
    etp: description(page),
  }
  const parameters = Object.entries(query).map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
  send(`r.php?${parameters.join('&')}`)
}

export function sendAppStatisHideReq() {
  if (runtime.window.parent) return
  const seconds = statisShowTime && Math.round((Date.now() - statisShowTime) / 1000)
  send(`h.php?&rid=${encodeURIComponent(getRoundId())}&ate=${seconds}`)
}

function send(report: string) {
  if (!hasAgreed()) return
  runtime.report(HTTP_APP_STATIS_URL + report, {
    '--token--': plusStorageGetItem('HttpToken') ?? '',
    'X-Requested-With': 'XMLHttpRequest',
  })
}
