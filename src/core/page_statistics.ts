import { runtime, type AppWindow } from '@/runtime'
import { HTTP_APP_STATIS_URL, VEXA_INDEX_VIEW } from './settings'
import { plusStorageGetItem } from './storage'
import { GetTimeVersion } from './windows'

const fixedWindows = ['H5zq8v2tx', VEXA_INDEX_VIEW]

/** When the show report was built; 0 until then. */
let statisShowTime = 0

/** Every page reports that it was shown, unless it closes at once, and how long it stayed. */
export function startPageStatistics() {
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

/** An identity card's number serves in place of the pay password. */
const SECRET = /passw|cardid/i
/** Some pages are given a whole record, and servers refuse long addresses. */
const MOST_LETTERS = 500

function description({ id, extras }: AppWindow) {
  const told = Object.entries(extras).filter((extra) => {
    const text = JSON.stringify(extra)
    return text.length <= MOST_LETTERS && !SECRET.test(text)
  })
  return JSON.stringify({ id, extras: Object.fromEntries(told) })
}

export function sendAppStatisShowReq() {
  const page = runtime.window
  if (page.parent) return
  const pages = runtime.windows.all().filter((window) => !window.parent)
  const referrer = pages[pages.indexOf(page) - 1]
  statisShowTime = Date.now()
  const account = plusStorageGetItem('LoginState') === 'true' && plusStorageGetItem('UserAccountId')
  const query = {
    platform: 'app',
    rid: getRoundId(),
    title: page.title,
    url: page.address,
    refer: referrer?.address ?? '',
    la: account || '',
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
  runtime.report(HTTP_APP_STATIS_URL + report, {
    '--token--': plusStorageGetItem('HttpToken') ?? '',
    'X-Requested-With': 'XMLHttpRequest',
  })
}
