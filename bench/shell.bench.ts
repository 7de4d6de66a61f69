/*
 * Measures the app's shell: opening a plain page, the memory a page takes, and starts with and
 * without a cache or a slow line. The start tests share one timer, which loads the app afresh and
 * polls until a frame has its content. Throttling is set through a devtools session before the
 * timed start, and medians even out the rounds.
 */
import type { CDPSession } from 'playwright-core'
import { test } from 'vitest'
import { startPhone, type TestPhone } from '../tests/pages/phone'
import { median, memoryOf, opensQuickly, report } from './measure'

test('a page opens', async () => {
  const phone = await startPhone()
  const list = await phone.open('about_list')
  await opensQuickly(phone, {
    kind: 'page',
    tap: list.getByText('更多信息'),
    shows: ['about_more_info', 'main li'],
  })
})

test('a page takes little memory', async () => {
  const phone = await startPhone()
  const before = await memoryOf(phone)
  await phone.host.evaluate(async () => {
    const { windows } = globalThis.phone
    // Each of the 20 windows gets its own name, page0 to page19, although all show the same page.
    for (let count = 0; count < 20; count++) windows.create('account_login_sub', `page${count}`, {})
    while (windows.list.some(({ ready }) => !ready)) await new Promise((resolve) => setTimeout(resolve, 20))
  })
  // The growth is shared among the 20 pages: 10 MB more would be 0.5 MB a page.
  report('MB of a page', ((await memoryOf(phone)).megabytes - before.megabytes) / 20, 1)
})

/** Runs in the host page: the time since the call of the app, once a page has its content. */
const timeOfContent = ([page, content]: string[]) =>
  document
    .querySelector<HTMLIFrameElement>(`iframe[name="${page}"]`)
    ?.contentDocument?.querySelector(content!) && performance.now()

async function timeOfStart({ host, address }: TestPhone, page: string, shows: string[]) {
  // The addresses may differ only after the #, which would not load the document again. Going
  // through a blank page forces a real start, and performance.now() counts from it.
  await host.goto('about:blank')
  // Waiting only for the commit lets the polling begin while the app is still loading.
  await host.goto(address + page, { waitUntil: 'commit' })
  return Number(await (await host.waitForFunction(timeOfContent, shows, { timeout: 60000 })).jsonValue())
}

async function slowDown(devtools: CDPSession) {
  // 1.6 megabits a second are 200,000 bytes a second.
  const bytesASecond = 1.6e6 / 8
  await devtools.send('Network.enable')
  // This empties the HTTP cache; what the app keeps in Cache Storage stays.
  await devtools.send('Network.clearBrowserCache')
  await devtools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 150,
    downloadThroughput: bytesASecond,
    uploadThroughput: bytesASecond,
  })
}

test('a phone that has run the app before starts it', async () => {
  const phone = await startPhone()
  const single: number[] = []
  const home: number[] = []
  // The two starts alternate, so that a change in the machine's load touches both sides of the
  // ratio.
  for (let round = 0; round < 9; round++) {
    single.push(await timeOfStart(phone, '/#about_more_info', ['about_more_info', 'main li']))
    home.push(await timeOfStart(phone, '/', ['vexa_home', '.news-cell']))
  }
  report(
    'start to the first news, against a single page',
    median(home) / median(single),
    3,
    `${median(home).toFixed(0)} ms`,
  )
})

test('a slow line hardly slows a phone that has the app', async () => {
  const phone = await startPhone({ start: '', isInstalled: true })
  const { host } = phone
  const isWhole = async () => Boolean(await caches.match('/'))
  // The line is slowed only once the cache holds the start page; before that, the installation
  // itself would be slowed.
  while (!(await host.evaluate(isWhole))) await host.waitForTimeout(500)
  await slowDown(await host.context().newCDPSession(host))

  const starts: number[] = []
  for (let round = 0; round < 9; round++)
    starts.push(await timeOfStart(phone, '/', ['vexa_home', '.news-cell']))
  report('second start on a slow line: s', median(starts) / 1000, 1.2)

  const openings: number[] = []
  for (const page of ['about_list', 'about_more_info', 'system_set_main', 'my_tools', 'account_login']) {
    await host.waitForTimeout(1000)
    openings.push(
      await host.evaluate(async (page) => {
        const start = performance.now()
        const window = globalThis.phone.windows.create(page, page, {})
        window.show()
        // The window's readiness is checked once a frame, so a figure can be late by about one
        // frame.
        while (!window.ready) await new Promise(requestAnimationFrame)
        return performance.now() - start
      }, page),
    )
  }
  report('first opening of a page on a slow line: s', median(openings) / 1000, 0.15)
})

/** The time until the first news of a slow phone with nothing cached, and the bytes of each request until then. */
async function firstStart() {
  const phone = await startPhone({ isOwn: true })
  const { host } = phone
  // The app that startPhone has opened is left first, so that its requests don't mix with the
  // measured ones.
  await host.goto('about:blank')
  const devtools = await host.context().newCDPSession(host)
  await slowDown(devtools)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  // The sample association's own panel is no part of the app.
  await devtools.send('Network.setBlockedURLs', { urls: ['*/phone.js'] })

  const asked = new Map<string, { bytes?: number }>()
  let isShown = false
  devtools.on('Network.requestWillBeSent', ({ requestId, request: { url }, type }) => {
    if (!isShown && type !== 'Image' && !/^data:|\/phone\.js|\.(svg|png)$/.test(url)) asked.set(requestId, {})
  })
  // A request that isn't in the map gets its bytes on a throwaway object and so stays out of the
  // count. A failed one brings no length and ends with 0.
  const end = ({ requestId, encodedDataLength = 0 }: { requestId: string; encodedDataLength?: number }) =>
    Object.assign(asked.get(requestId) ?? {}, { bytes: encodedDataLength })
  devtools.on('Network.loadingFinished', end).on('Network.loadingFailed', end)

  const time = await timeOfStart(phone, '/', ['vexa_home', '.news-cell'])
  // From here on new requests are ignored, while the loop below waits for the end of those already
  // noted.
  isShown = true
  while ([...asked.values()].some(({ bytes }) => bytes === undefined)) await host.waitForTimeout(100)
  await host.close()
  // What another frame has fetched comes from the cache, without a byte.
  return { time, sent: [...asked.values()].flatMap(({ bytes }) => bytes || []) }
}

test('a slow phone with nothing cached reaches the home page', async () => {
  const times: number[] = []
  let sent: number[] = []
  for (let round = 0; round < 7; round++) {
    const start = await firstStart()
    times.push(start.time)
    // Times are gathered over all seven rounds, but the bytes and the number of requests are those
    // of the last round.
    sent = start.sent
  }
  report('first start on a slow phone: s', median(times) / 1000, 2)
  report('first start on a slow phone: kB', sent.reduce((sum, bytes) => sum + bytes) / 1000, 200)
  report('first start on a slow phone: requests', sent.length, 36)
})
