import type { Server } from 'node:http'
import { chromium, type Browser, type FrameLocator, type Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, expect } from 'vitest'
import { startServer } from '../../sample/server'
import { findChromium } from '../../scripts/chromium.mjs'
import type { PageExtras, PagePath } from '../../src/core/windows'

/** Long enough for a busy machine. */
const TIMEOUT = 10000

let browser: Browser
beforeAll(async () => {
  browser = await chromium.launch({ executablePath: findChromium() })
})
afterAll(() => browser.close())

/** A new phone costs more than most tests: the next test gets the last one's, with nothing left in it. */
let spare: Page | undefined
const inUse: { host: Page; errors: Error[]; server: Server; isOwn: boolean }[] = []
afterEach(async ({ task }) => {
  const failed = task.result?.state === 'fail'
  for (const { host, errors, server, isOwn } of inUse.splice(0)) {
    // What the phone showed when the test failed.
    if (failed) await host.screenshot({ path: `tests/failures/${task.name}.png` })
    if (failed || isOwn || spare) await host.context().close()
    else spare = host
    server.closeAllConnections()
    server.close()
    expect(errors).toEqual([])
  }
})

async function newPage(userAgent?: string) {
  const context = await browser.newContext({
    viewport: { width: 375, height: 812 },
    userAgent,
    hasTouch: true,
  })
  const page = await context.newPage()
  page.setDefaultTimeout(TIMEOUT)
  return page
}

async function reuse(page: Page, address: string) {
  const context = page.context()
  page.removeAllListeners()
  await page.unrouteAll()
  await context.setOffline(false)
  await page.goto(`${address}/icon.svg`)
  const session = await context.newCDPSession(page)
  await session.send('Storage.clearDataForOrigin', { origin: address, storageTypes: 'all' })
  await session.detach()
  await page.evaluate(() => sessionStorage.clear())
  return page
}

interface PhoneOptions {
  /** What the app storage holds from earlier starts. */
  storage?: Record<string, string>
  /** The page to start with; by default one without content, which a test opens others from. */
  start?: PagePath | ''
  /** Gives the test a browser context of its own, as does `isOwn`, for tests that change more than stores. */
  userAgent?: string
  isOwn?: boolean
}

/** The address stays the same, and with it the process that the browser gives to it. */
let port = 0

/** A phone of its own, with a sample association of its own. */
export async function startPhone({
  storage = {},
  start = 'wox_common_error',
  userAgent,
  isOwn = Boolean(userAgent),
}: PhoneOptions = {}) {
  const { sample, server, address } = await startServer(inUse.length ? 0 : port)
  port = Number(new URL(address).port)
  const used = isOwn ? undefined : spare
  if (used) spare = undefined
  const host = used ? await reuse(used, address) : await newPage(userAgent)
  const errors: Error[] = []
  host.on('pageerror', (error) => errors.push(error))
  inUse.push({ host, errors, server, isOwn })
  if (!used) await host.goto(`${address}/icon.svg`)
  await host.evaluate((values) => {
    for (const [key, value] of Object.entries(values)) localStorage[`app:${key}`] = value
  }, storage)
  await host.goto(`${address}/#${start}`)
  await host.waitForFunction(() => phone.windows.list[0]?.ready && phone.secrets)

  return {
    sample,
    host,
    /** Opens a page the way another page would. */
    async open<Page extends PagePath>(page: Page, extras?: PageExtras[Page]): Promise<FrameLocator> {
      await host.evaluate(
        ([page, extras]) => {
          phone.windows.open(page, `${page.split('/').at(-1)}_${Date.now().toString().slice(0, 10)}`, {
            styles: {},
            extras,
            show: { autoShow: true, aniShow: 'none', duration: 0 },
            waiting: { autoShow: false, title: '', duration: 0 },
          })
        },
        [page, extras as Record<string, unknown> | undefined] as const,
      )
      return this.screen(page)
    },
    /** What a page shows; its locators wait for it. One that slides away doesn't count. */
    screen: (page: PagePath) => host.frameLocator(`iframe[name="${page}"]:not([inert])`).last(),
    /** The pages that are open, from the oldest to the newest. */
    pages: () => host.evaluate(() => phone.windows.list.map((window) => window.address.split('?')[0]!)),
    /** What was sent to a path of the association. */
    sent: (path: string) =>
      sample.requests.filter((request) => request.path === path).map(({ form }) => form),
    stored: (key: string) =>
      host.evaluate((key) => phone.storage.getItem(key) ?? phone.secrets.getItem(key), key),
    async toast(text: string) {
      await host.locator('.van-toast', { hasText: text }).waitFor()
    },
    back: () => host.keyboard.press('Escape'),
    offline: (offline = true) => host.context().setOffline(offline),
  }
}

/** Waits until the asked value is the expected one. */
export const eventually = <Value>(ask: () => Value) => expect.poll(ask, { timeout: TIMEOUT, interval: 30 })
