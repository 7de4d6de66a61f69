/*
 * Checks that the jump targets in the sample server's answers lead to pages that exist. An answer
 * is searched for menu items, each is opened on a reset phone, and the address of the new window
 * is looked up among the app's pages. The replaced `fetch` sends the app's own requests to the
 * sample server as well.
 */
import { afterAll, expect, test, vi } from 'vitest'
import { findPages } from '../build/pages'
import { CEREMONY } from '../sample/ceremony/ceremonies'
import { FESTIVAL } from '../sample/mall/festival'
import { startServer } from '../sample/server'
import { decoration } from '../sample/shell/home'
import { HTTP_BASE_URL } from '../src/core/settings'
import { plusStorageSetItem } from '../src/core/storage'
import { openTarget, type DecorationItem } from '../src/navigation/jump'
import { phone } from './phone'

const { sample, server, address } = await startServer(0)
afterAll(() => void server.close().closeAllConnections())
const pages = findPages()

// Some openers ask the association before they choose their page.
const send = fetch
// Goes through `send`, taken beforehand, as `fetch` would call itself here.
vi.stubGlobal('fetch', (url: string, options?: RequestInit) =>
  send(url.replace(HTTP_BASE_URL, `${address}/api/`), options),
)

const decorated = [
  'POST home-home',
  'POST race-home',
  'GET advertisement-race',
  'POST association-home',
  'POST gp-home',
  'POST club-home',
  'POST worldchampionship-home',
  'POST league-home',
  'POST springleague-home',
  'POST intercontinentalcup-home',
  `GET awards-${CEREMONY}`,
  'GET market-home',
  'GET market-category',
  'GET project-detail-home',
  `GET project-detail-${FESTIVAL}`,
  'GET exhibition-home',
  'GET advertisement-order',
  'GET advertisement-payment',
]

/** The members of an answer that hold menus, banners and adverts. Elsewhere `type` can be a kind of goods. */
const blocks = /^(carousel|menu|nav|support|cooperation|advertisement|banner|live|top|middle|footer)$/

/**
 * The member's name marks a block, and a list passes the mark on to its items: `{ menu: [{ type: 3
 * }] }` gives one target, `{ goods: [{ type: 3 }] }` none.
 */
function targetsIn(data: unknown, isBlock = false): DecorationItem[] {
  if (!data || typeof data !== 'object') return []
  if (Array.isArray(data)) return data.flatMap((item) => targetsIn(item, isBlock))
  if (isBlock && 'type' in data && Number(data.type)) return [data as DecorationItem]
  return Object.entries(data).flatMap(([name, value]) => targetsIn(value, blocks.test(name)))
}

async function opensScreen(target: DecorationItem) {
  phone.reset()
  plusStorageSetItem('LoginState', 'true')
  await openTarget(target)
  // The second window is the opened one, hence the reset before each target. If none comes within
  // 5 seconds the error is swallowed, so that the test can go on and list the dead ends together.
  const opened = await vi.waitUntil(() => phone.windows[1], { timeout: 5000 }).catch(() => {})
  return pages.has(opened?.address.split('?')[0] ?? '')
}

test.each(decorated)('every jump target of %s opens a screen', { timeout: 60000 }, async (request) => {
  const [method, path] = request.split(' ')
  const { data } = await (await fetch(`${HTTP_BASE_URL}${path}.html`, { method })).json()
  const targets = targetsIn(data)
  // Otherwise an answer without any targets would pass with nothing checked.
  expect(targets).not.toEqual([])
  const deadEnds = []
  for (const target of targets) if (!(await opensScreen(target))) deadEnds.push(target)
  expect(deadEnds).toEqual([])
})

test("the home page's menus have full rows of five", () => {
  const { menu, nav } = decoration(sample)
  expect([menu!.length % 5, nav!.length % 5]).toEqual([0, 0])
})
