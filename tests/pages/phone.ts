import { mkdirSync, writeFileSync } from 'node:fs'
import type { Server } from 'node:http'
import {
  chromium,
  selectors,
  type Browser,
  type FrameLocator,
  type Page,
  type Response,
} from 'playwright-core'
import { afterAll, afterEach, beforeAll, expect } from 'vitest'
import type { Sample } from '../../sample/sample'
import { startServer } from '../../sample/server'
import { versionAnswer } from '../../sample/shell/start'
import { findChromium } from '../../scripts/chromium.mjs'
import type { UserSyncAnswer } from '../../src/core/login'
import type { UserRecords } from '../../src/core/user_records'
import type { PageExtras, PagePath } from '../../src/core/windows'

/** Long enough for a busy machine. */
export const TIMEOUT = 15000

const EMPTY_PAGE = 'wox_common_error'

/** The page of that name that lies highest: the frames are in the document in any order. */
function screenSelector() {
  const queryAll = (root: Document, page: string) =>
    [...root.querySelectorAll<HTMLElement>(`iframe[name="${page}"]`)]
      .sort((one, other) => one.tabIndex - other.tabIndex)
      .slice(-1)
  return { queryAll, query: (root: Document, page: string) => queryAll(root, page)[0] }
}

let browser: Browser
/** That of a computer shows its scroll bars. */
let computer: Promise<Browser> | undefined
beforeAll(async () => {
  await selectors.register('screen', screenSelector)
  browser = await chromium.launch({ executablePath: findChromium() })
})
afterAll(async () => {
  await browser.close()
  await (await computer)?.close()
})

/** A new phone costs more than most tests: the next test gets the last one's, with nothing left in it. */
let spare: Page | undefined
const inUse: {
  host: Page
  errors: Error[]
  sample: Sample
  server: Server
  isOwn: boolean
  tidy?: PhoneOptions['tidy']
}[] = []
afterEach(async ({ task }) => {
  const errors = inUse.flatMap(({ errors }) => errors)
  await putPhonesAway(task.result?.state === 'fail' ? task.name : undefined)
  expect(errors, errors[0]?.stack || errors[0]?.message).toEqual([])
})

/** Happens after every test. A failed one leaves a picture of what the phone showed, and what had happened. */
export async function putPhonesAway(failedTest?: string) {
  for (const { host, sample, server, isOwn, tidy } of inUse.splice(0)) {
    const name = failedTest?.replace(/[\\/:]/g, ' ').slice(0, 80)
    if (name) {
      mkdirSync('tests/failures', { recursive: true })
      await host.screenshot({ path: `tests/failures/${name}.png` }).catch(() => {})
      const taps = await host.evaluate(() => window.taps).catch(() => [])
      const requests = sample.requests.slice(-50).map(({ method, path }) => `${method} ${path}`)
      const story = ['Taps', ...(taps ?? []), '', 'Last requests', ...requests]
      writeFileSync(`tests/failures/${name}.txt`, story.join('\n'))
    }
    if (name || isOwn || spare) await host.context().close()
    else {
      // Pages that ran on would send their requests and their errors into the next test.
      await release(host)
      if (!(await tidy?.(host))) await host.goto(new URL('/icon.svg', host.url()).href)
      spare = host
    }
    server.closeAllConnections()
    server.close()
  }
}

/**
 * A click isn't checked against what it hits while its frame is transformed, and may get lost: so a window that slides
 * in arrives at once.
 */
function arriveAtOnce() {
  HTMLIFrameElement.prototype.animate = function (steps, options) {
    const animation = Element.prototype.animate.call(this, steps, options)
    if ((steps as Keyframe[]).at(-1)!.transform === 'none') animation.finish()
    return animation
  }
}

declare global {
  interface Window {
    taps?: string[]
    /** In the host page: how many taps of the test have come, each two seconds after the last. */
    leisure?: number
    /** The taps are those of a double tap. */
    hurries?: boolean
  }
}

/**
 * Runs in every frame: the host page collects what was hit. Tests tap faster than any user, so to the app two seconds
 * lie between two taps.
 */
function noteTaps() {
  // A page from elsewhere can't reach the host page.
  if (window !== top && !frameElement) return
  const { get } = Object.getOwnPropertyDescriptor(Event.prototype, 'timeStamp')!
  Object.defineProperty(Event.prototype, 'timeStamp', {
    configurable: true,
    get() {
      return get!.call(this) + (top!.leisure ?? 0) * 2000
    },
  })
  const note = ({ type, target, clientX, clientY }: MouseEvent) => {
    const { localName, textContent } = target as Element
    const text = textContent?.trim().slice(0, 20)
    const time = new Date().toISOString().slice(14, 23)
    const tap = `${time} ${type} ${window.name} <${localName}> ${text} at ${clientX},${clientY}`
    ;(top!.taps ??= []).push(tap)
    if (type === 'pointerdown' && !top!.hurries) top!.leisure = (top!.leisure ?? 0) + 1
  }
  const listen = () => {
    for (const type of ['pointerdown', 'pointerup', 'click'] as const) addEventListener(type, note, true)
  }
  listen()
  // A frame is written by the host page, and that takes its listeners away.
  const open = document.open.bind(document) as () => Document
  const openAndListen = () => {
    const opened = open()
    listen()
    return opened
  }
  Object.assign(document, { open: openAndListen })
}

/** The user's wish to save data keeps the app from fetching itself as a whole. */
function saveData() {
  Object.defineProperty(
    Object.getPrototypeOf((navigator as { connection?: object }).connection),
    'saveData',
    {
      value: true,
    },
  )
}

async function newPage({ userAgent, isDesktop, isInstalled }: PhoneOptions) {
  const withScrollBars = { executablePath: findChromium(), ignoreDefaultArgs: ['--hide-scrollbars'] }
  const context = await (
    isDesktop ? await (computer ??= chromium.launch(withScrollBars)) : browser
  ).newContext({
    viewport: isDesktop ? { width: 1366, height: 768 } : { width: 375, height: 812 },
    userAgent,
    hasTouch: !isDesktop,
  })
  if (!process.env.SLIDES) {
    await context.addInitScript(arriveAtOnce)
    await context.addInitScript(noteTaps)
  }
  if (!isInstalled) await context.addInitScript(saveData)
  const page = await context.newPage()
  page.setDefaultTimeout(TIMEOUT)
  return page
}

async function release(page: Page) {
  page.removeAllListeners()
  await page.unrouteAll()
  await page.context().setOffline(false)
}

async function clearStores(page: Page, address: string) {
  const session = await page.context().newCDPSession(page)
  await session.send('Storage.clearDataForOrigin', { origin: address, storageTypes: 'all' })
  await session.detach()
  await page.evaluate(() => sessionStorage.clear())
}

function warnOfPageLeftOut(response: Response) {
  const page = response.status() === 404 && /\/pages\/(.+)\.html/.exec(response.url())?.[1]
  if (page && process.env.FEATURES)
    console.warn(
      `If the page ${page} exists: one feature's check builds others' pages only where it names them.`,
    )
}

export interface PhoneOptions {
  /** Who is logged in from the start: an account, or a person of the sample world. */
  as?: string | { account: string }
  /** What the app storage holds from earlier starts. */
  storage?: Record<string, string>
  /** The page to start with; by default one without content, which a test opens others from. */
  start?: PagePath | ''
  /** Gives the test a browser context of its own, as does `isOwn`, for tests that change more than stores. */
  userAgent?: string
  isOwn?: boolean
  /** The whole app comes onto the phone after its start, which takes the machine a while. */
  isInstalled?: boolean
  /** Another phone, whose association this one shares. */
  beside?: { sample: Sample; server: Server; address: string }
  /** A wide screen with a mouse. */
  isDesktop?: boolean
  /** Sets up a browser page before the app starts in it; the next tests of the file may get the same. */
  prepare?: (host: Page) => Promise<unknown>
  /** Tries to empty the phone for the next test while it runs, which costs far less than a new start. */
  tidy?: (host: Page) => Promise<boolean>
}

/** Given in an earlier start, unless a test takes it back. */
const CONSENT = { PrivacyPolicy: 'true', PrivacyVersion: versionAnswer.version }

/** The address stays the same, and with it the process that the browser gives to it. */
let port = 0

async function serve() {
  // Between two tests any other program may take the port.
  const started = await startServer(inUse.length ? 0 : port).catch((error) => {
    if (error.code !== 'EADDRINUSE') throw error
    return startServer(0)
  })
  port = Number(new URL(started.address).port)
  return started
}

/** Leaves in the phone and at the association what a login leaves, without its screens and requests. */
async function logIn(host: Page, sample: Sample, address: string, account: string) {
  const session = sample.session()
  session.account = account
  const answer = await fetch(`${address}/api/user-sync.html`, { headers: { '--token--': session.token } })
  const { code, data } = (await answer.json()) as { code: number; data: UserSyncAnswer }
  sample.requests.pop()
  if (code) throw new Error(`The sample association has no account ${account}`)
  const records: Record<keyof UserRecords, unknown> = {
    UserData: data.user,
    HouseData: data.house,
    ExpressData: data.express,
    OrderData: data.order,
    CouponsData: data.coupon,
    TicketData: data.activity,
    CreditData: data.credit,
  }
  const values: Record<string, string> = {
    LoginState: 'true',
    Account: account,
    UserAccountId: account,
    LoginCode: sample.userOf(session).loginCode,
    VipLevelControl: '1',
    HttpToken: session.token,
    PasswordKV: JSON.stringify(session.passwordKey),
    ...Object.fromEntries(Object.entries(records).map(([key, value]) => [key, JSON.stringify(value ?? {})])),
  }
  await host.evaluate((values) => {
    for (const [key, value] of Object.entries(values)) {
      const store = ['LoginCode', 'UserData'].includes(key) ? phone.secrets : phone.storage
      if (store.getItem(key) === null) store.setItem(key, value)
    }
  }, values)
}

/** Puts a page in the place of the one that the phone has started with. */
const startWith = (host: Page, page: string) =>
  host.evaluate((page) => {
    const first = phone.windows.list[0]!
    first.close()
    phone.windows.create(page, first.id, {}).show()
  }, page)

/** A phone of its own, with a sample association of its own. */
export async function startPhone(options: PhoneOptions = {}) {
  const { as, start = EMPTY_PAGE, beside, prepare, tidy } = options
  const storage = { ...CONSENT, ...options.storage }
  const { isOwn = Boolean(options.userAgent || options.isDesktop || options.isInstalled || beside) } = options
  const used = isOwn ? undefined : spare
  if (used) spare = undefined
  const { sample, server, address } = beside ?? (await serve())
  const isRunning = tidy && used?.url().startsWith(`${address}/#`)
  const host = used ?? (await newPage(options))
  if (!used) await prepare?.(host)
  const errors: Error[] = []
  host.on('pageerror', (error) => errors.push(error))
  host.on('response', warnOfPageLeftOut)
  inUse.push({ host, errors, sample, server, isOwn, tidy })

  const started = () => host.waitForFunction(() => phone.windows.list[0]?.ready && phone.secrets)
  if (isRunning) {
    await host.evaluate((values) => {
      for (const [key, value] of Object.entries(values)) phone.storage.setItem(key, value)
    }, storage)
  } else {
    if (host.url() !== `${address}/icon.svg`) await host.goto(`${address}/icon.svg`)
    if (used) await clearStores(host, address)
    await host.evaluate((values) => {
      for (const [key, value] of Object.entries(values)) localStorage[`app:${key}`] = value
    }, storage)
    await host.goto(`${address}/#${as ? EMPTY_PAGE : start}`)
    await started()
  }
  if (as) {
    await logIn(host, sample, address, typeof as === 'string' ? as : as.account)
    if (start !== EMPTY_PAGE) await startWith(host, start || 'index').then(started)
  }

  return {
    sample,
    server,
    host,
    address,
    /** What the pages have thrown; anything here fails the test. */
    errors,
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
    /** Opens `tests/pages/<feature>/fixtures/<name>.vue`: a page for tests only, around a widget. */
    mount(name: string, extras?: Record<string, unknown>): Promise<FrameLocator> {
      return this.open(`fixtures/${name}` as typeof EMPTY_PAGE, extras)
    },
    /** What a page shows; its locators wait for it. One that slides away doesn't count. */
    screen: (page: PagePath) => host.frameLocator(`screen=${page}`),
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
    back: () => host.evaluate(() => phone.windows.back()),
    /** A moment after its start, the phone has what tells the user of a lost network. */
    async offline(offline = true) {
      const fetched = () =>
        performance.getEntriesByType('resource').find(({ name }) => /dialog_views.*\.js/.test(name))?.name
      if (offline) {
        const dialogs = await host.waitForFunction(fetched)
        await host.evaluate(`import('${await dialogs.jsonValue()}')`)
      }
      await host.context().setOffline(offline)
    },
  }
}

export type TestPhone = Awaited<ReturnType<typeof startPhone>>

/** Waits until the asked value is the expected one. */
export const eventually = <Value>(ask: () => Value) => expect.poll(ask, { timeout: TIMEOUT, interval: 30 })
