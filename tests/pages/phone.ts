import { chromium, type Browser, type FrameLocator } from 'playwright-core'
import { afterAll, afterEach, beforeAll, expect, inject } from 'vitest'
import { startServer } from '../../sample/server'
import type { PageExtras, PagePath } from '../../src/core/windows'

let browser: Browser
beforeAll(async () => {
  browser = await chromium.connect(inject('browser'))
})
afterAll(() => browser.close())

const open: (() => Promise<unknown>)[] = []
afterEach(async () => {
  await Promise.all(open.splice(0).map((close) => close()))
})

interface PhoneOptions {
  /** What the app storage holds from earlier starts. */
  storage?: Record<string, string>
  /** The page to start with; by default one without content, which a test opens others from. */
  start?: PagePath | ''
  userAgent?: string
}

/** A phone of its own, with a sample association of its own. */
export async function startPhone({ storage = {}, start = 'wox_common_error', userAgent }: PhoneOptions = {}) {
  const { sample, server, address } = await startServer()
  const context = await browser.newContext({
    viewport: { width: 375, height: 812 },
    userAgent,
    hasTouch: true,
  })
  const host = await context.newPage()
  host.setDefaultTimeout(5000)
  const errors: Error[] = []
  host.on('pageerror', (error) => errors.push(error))
  open.push(async () => {
    await context.close()
    server.closeAllConnections()
    server.close()
    expect(errors).toEqual([])
  })
  await host.addInitScript((values) => {
    if (parent === self)
      for (const [key, value] of Object.entries(values)) localStorage[`app:${key}`] ??= value
  }, storage)
  await host.goto(`${address}/#${start}`)
  await host.waitForFunction(() => phone.windows.list[0]?.ready)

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
    /** What a page shows; its locators wait for it. */
    screen: (page: PagePath) => host.frameLocator(`iframe[name="${page}"]`).last(),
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
    offline: (offline = true) => context.setOffline(offline),
  }
}

/** Waits until the asked value is the expected one. */
export const eventually = <Value>(ask: () => Value) => expect.poll(ask, { timeout: 5000, interval: 30 })
