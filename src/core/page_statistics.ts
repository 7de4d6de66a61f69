import { runtime } from '@/runtime'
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
    etp: JSON.stringify({ id: page.id }),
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
