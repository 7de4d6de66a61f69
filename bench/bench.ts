/*
 * Measures the built app in a real browser and prints each result beside its limit. One page,
 * host, stays open throughout and has the app's windows opened inside it, while startUp loads a
 * fresh page for each round. Opening times are given as ratios to an empty iframe or a single
 * page, which makes them depend less on the speed of the machine. The steps run from top to bottom
 * and share host and devtools, so a setting such as the processor rate lasts until it is changed.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { chromium } from 'playwright-core'
import { findChromium } from '../scripts/chromium.mjs'
import { serveApp, startServer } from '../sample/server'
import { sampleNews } from '../sample/news/news'

const EMPTY = '<!doctype html><title>Empty</title><body></body>'

/** The built app, with one page more that has nothing in it. */
function serve(request: IncomingMessage, response: ServerResponse) {
  if (!request.url!.startsWith('/pages/bench_empty')) return serveApp(request, response)
  // The browser may keep the empty page for a minute, so rounds after the first can take it from
  // the cache.
  response.writeHead(200, { 'Content-Type': 'text/html', 'Cache-Control': 'max-age=60' }).end(EMPTY)
}

const { sample, address } = await startServer(0, serve)
const many = <Item>(items: Item[], count: number) =>
  Array.from({ length: count }, (_, i) => items[i % items.length]!)
/**
 * Answers the first request for a path with all the data and every later one with an empty list. A
 * page that asks twice from the start would find nothing, so each path is good for one
 * measurement.
 */
const answer = (path: string, data: unknown[]) => {
  let asked = false
  // The second page is empty: the list ends.
  sample.answer(path, () => ({ code: 0, data: asked ? [] : ((asked = true), data) }))
}

const browser = await chromium.launch({ executablePath: findChromium(), args: ['--js-flags=--expose-gc'] })
const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
await context.addInitScript('globalThis.__name = (work) => work') // tsx names every function by it
const host = await context.newPage()
const devtools = await context.newCDPSession(host)
await host.goto(`${address}/#wox_common_error`)
// The app opens its first window by itself. Nothing may be measured before it is ready, and
// heapOfPages counts on it being first in the list.
await host.waitForFunction(() => phone.windows.list[0]?.ready)

/**
 * Sorts the given array in place and takes the upper middle: of 15 values the one at index 7, so a
 * few slow rounds do not move the result.
 */
const median = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1]!

/** From the call until the page has drawn itself and, where it has one, its content page. */
async function opening(page: string, withContent = false) {
  const times: number[] = []
  for (let round = 0; round < 15; round++) {
    times.push(
      await host.evaluate(
        async ([page, withContent]) => {
          const frame = () => new Promise(requestAnimationFrame)
          const start = performance.now()
          const window = phone.windows.open(page, `${page}_0`, {
            styles: {},
            show: { autoShow: true, aniShow: 'none', duration: 0 },
            waiting: { autoShow: false, title: '', duration: 0 },
          })
          // Readiness is looked up once a frame, so a time can be up to one frame longer than the
          // page needed.
          while (!window.ready || (withContent && !window.children[0]?.ready)) await frame()
          const time = performance.now() - start
          window.close()
          // The time is already taken. The pause lets the closing finish, so that it does not
          // burden the next round.
          await new Promise((resolve) => setTimeout(resolve, 600))
          return time
        },
        [page, withContent] as const,
      ),
    )
  }
  return median(times)
}

/** The same for a frame with nothing in it. */
async function openingEmpty() {
  const times: number[] = []
  for (let round = 0; round < 15; round++) {
    times.push(
      await host.evaluate(async () => {
        const start = performance.now()
        const frame = document.createElement('iframe')
        // The handler is set before the frame gets its address and joins the document, so the load
        // event cannot be missed.
        const loaded = new Promise((resolve) => (frame.onload = resolve))
        frame.src = '/pages/bench_empty.html'
        document.getElementById('phone')!.append(frame)
        await loaded
        // One more frame after the load, because opening also waits in whole frames and the two
        // are divided by each other.
        await new Promise(requestAnimationFrame)
        const time = performance.now() - start
        frame.remove()
        await new Promise((resolve) => setTimeout(resolve, 100))
        return time
      }),
    )
  }
  return median(times)
}

async function heap() {
  // Objects that the first collection only releases can be freed by the second, which steadies the
  // figure.
  await devtools.send('HeapProfiler.collectGarbage')
  await devtools.send('HeapProfiler.collectGarbage')
  return (await devtools.send('Runtime.getHeapUsage')).usedSize / 1e6
}

async function heapOfPages(count: number) {
  const open = () =>
    host.evaluate(async (count) => {
      for (let i = 0; i < count; i++) phone.windows.create('account_login_sub', `heap${i}`, {})
      while (phone.windows.list.some((window) => !window.ready)) await new Promise((r) => setTimeout(r, 20))
    }, count)
  const close = async () => {
    // The first window is the one the app started with. It stays open, so that it is part of every
    // heap figure and cancels out.
    await host.evaluate(() => phone.windows.list.slice(1).forEach((window) => window.close()))
    // The spare frames are there again.
    await host.waitForTimeout(1000)
  }
  // A first round is opened and closed before the baseline, so that code and caches loaded once
  // are not charged to the pages.
  await open()
  await close()
  const before = await heap()
  await open()
  const opened = await heap()
  await close()
  // If ten pages take the heap from 60 to 70 MB and closing them brings it to 60.2, each is 1 MB
  // and left is 0.2 MB, the sum for all ten.
  return { each: (opened - before) / count, left: (await heap()) - before }
}

/** Frames that came too late while the page scrolls for two seconds. */
async function droppedFrames(page: string) {
  await host.evaluate(async (page) => {
    const window = phone.windows.open(page, page, {
      styles: {},
      show: { autoShow: true, aniShow: 'none', duration: 0 },
      waiting: { autoShow: false, title: '', duration: 0 },
    })
    // Waits for the list or table itself, since a ready window may still lack its rows. The half
    // second after it lets them settle.
    while (!window.frame.contentDocument?.querySelector('[data-scroller] .van-list, .slide-table'))
      await new Promise((r) => setTimeout(r, 50))
    await new Promise((r) => setTimeout(r, 500))
  }, page)
  return host.evaluate(async () => {
    const { contentDocument } = phone.windows.topWindow()!.frame
    // Takes the first element in document order that can scroll and has over 1000 px hidden. The
    // data must be long enough for that, or there is nothing to scroll.
    const scroller = [...contentDocument!.querySelectorAll('*')].find(
      (element) =>
        element.scrollHeight > element.clientHeight + 1000 &&
        /auto|scroll/.test(getComputedStyle(element).overflowY),
    )!
    let dropped = 0
    let last = await new Promise<number>(requestAnimationFrame)
    for (const end = last + 2000; last < end;) {
      // Moves 60 px in each frame, which is about 7,200 px in the two seconds if no frame is lost.
      scroller.scrollTop += 60
      const now = await new Promise<number>(requestAnimationFrame)
      dropped += Math.round((now - last) / (1000 / 60)) - 1
      last = now
    }
    phone.windows.topWindow()!.close()
    return dropped
  })
}

const row = (name: string, value: string, reach: string) =>
  console.log(`${name.padEnd(48)}${value.padEnd(22)}${reach}`)

const speeds = [
  ['', 1, 1.25],
  [', processor slowed 4×', 4, 2],
] as const
// The empty frame is measured again at each rate, so both sides of the ratio are slowed alike: 30
// ms against 25 ms gives 1.20, within 1.25.
for (const [label, rate, reach] of speeds) {
  await devtools.send('Emulation.setCPUThrottlingRate', { rate })
  const empty = await openingEmpty()
  const page = await opening('wox_common_empty_view')
  row(
    `a page / an empty one${label}`,
    `${(page / empty).toFixed(2)} (${page.toFixed(0)} ms)`,
    `at most ${reach}`,
  )
  if (rate === 1) {
    const pair = await opening('account_login', true)
    row(
      'a page with its content page / an empty one',
      `${(pair / empty).toFixed(2)} (${pair.toFixed(0)} ms)`,
      'at most 1.8',
    )
    const single = await startUp('wox_common_empty_view', '#app > *')
    const home = await startUp('vexa_home', '.van-list')
    row(
      'start to the home page / to a single page',
      `${(home / single).toFixed(2)} (${home.toFixed(0)} ms)`,
      'at most 3',
    )
  }
}
// The last round leaves the processor slowed four times, which would spoil the scrolling figures
// below.
await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 })

const { each, left } = await heapOfPages(10)
row('heap of a page', `${each.toFixed(2)} MB`, 'at most 1 MB')
row('left after closing ten', `${left.toFixed(2)} MB`, 'nothing')

// The answer must be in place before droppedFrames opens the page that asks for it.
answer('bench-news.html', many(sampleNews, 1000))
row('list of 1,000 rows, frames dropped', `${await droppedFrames('bench_list')}`, 'none')
const cells = Object.fromEntries(Array.from({ length: 15 }, (_, index) => [`c${index}`, `值${index}`]))
answer('bench-table.html', many([cells], 2000))
row('table of 2,000 rows, frames dropped', `${await droppedFrames('bench_table')}`, 'none')

await browser.close()
// The server is still listening and would keep the process alive.
process.exit()

/** From the call of the app to the first content of a page, on a phone that has been started before. */
async function startUp(name: string, content: string) {
  const times: number[] = []
  for (let round = 0; round < 9; round++) {
    const page = await context.newPage()
    // The home page is what the app opens without a name in the address, so its name is left out
    // here but still awaited below.
    await page.goto(`${address}/#${name === 'vexa_home' ? '' : name}`)
    times.push(
      await page.evaluate(
        async ([name, content]) => {
          const hasContent = () =>
            phone.windows.list.some(
              ({ address, frame }) =>
                address.split('?')[0] === name && frame.contentDocument?.querySelector(content),
            )
          while (!hasContent()) await new Promise(requestAnimationFrame)
          // This clock starts with the navigation of the new page, so the loading of the app is
          // included without a start time of its own.
          return performance.now()
        },
        [name, content] as const,
      ),
    )
    await page.close()
  }
  return median(times)
}
