import type { Locator } from 'playwright-core'
import { expect } from 'vitest'
import type { PagePath } from '../src/core/windows'
import type { startPhone } from '../tests/pages/phone'

type Phone = Awaited<ReturnType<typeof startPhone>>

/** Prints a figure; one beyond its reach fails the run. */
export function report(name: string, value: number, reach: number, detail = '') {
  const figure = `${Number(value.toFixed(2))}`.padStart(7)
  console.log(`${value <= reach ? '✓' : '✗'} ${name.padEnd(58)}${figure}  (at most ${reach})  ${detail}`)
  expect.soft(value, name).toBeLessThanOrEqual(reach)
}

export const median = (values: number[]) => values.toSorted((a, b) => a - b)[values.length >> 1]!

const devtoolsOf = ({ host }: Phone) => host.context().newCDPSession(host)

/** Closes what has been opened above the given number of windows. */
async function closeAbove(phone: Phone, count: number) {
  await phone.host.evaluate((count) => {
    for (const window of globalThis.phone.windows.list.slice(count)) window.close()
  }, count)
  await haveSpares(phone)
}

/** As the user leaves a page: it then waits loaded for the next tap. */
async function leave(phone: Phone) {
  await phone.back()
  await haveSpares(phone)
}

async function haveSpares({ host }: Phone) {
  await host.waitForTimeout(500)
  await host.waitForFunction(() =>
    [...document.querySelectorAll<HTMLIFrameElement>('iframe:not([name])')].every((spare) =>
      spare.contentDocument?.querySelector('script'),
    ),
  )
  await host.waitForTimeout(200)
}

/** Times that of an empty frame, at full speed and with the processor slowed four times. */
const reaches = {
  page: [1, 1],
  'next one': [1, 1],
  'title bar with content page': [1.4, 2],
  'tabs with first list': [2.2, 3.2],
} as const

interface Opening {
  kind: keyof typeof reaches
  /** What the user taps; several take turns. */
  tap: Locator | Locator[]
  /** The page, and the selector of what the user has come for: no title bar, no skeleton. */
  shows: [PagePath, string]
  /** The path that the page must ask before it can show anything: the empty frame then waits for it too. */
  request?: string
  /** The form text of that request, where it is a POST. */
  form?: string
}

/** Runs in the page of the tap: the time until the frame that holds the content has been painted. */
async function timeOfTap(
  target: HTMLElement,
  { wait, shows, request, form }: { wait: number; shows?: string[]; request?: string; form?: string },
) {
  const host = window.top as Window & typeof globalThis
  const empty = Object.assign(host.document.createElement('iframe'), { src: '/assets/empty.html' })
  empty.style.cssText = 'width:100%;height:100%;z-index:9999;background:#fff'
  let isAnswered = !request
  if (request)
    empty.onload = async () => {
      const answer = await host.fetch(`/api/${request}`, {
        headers: { '--token--': host.phone.storage.getItem('HttpToken') ?? '' },
        ...(form && { method: 'POST', body: new host.URLSearchParams(form) }),
      })
      isAnswered = (await answer.json()).code === 0
    }
  const isThere = () =>
    shows
      ? host.phone.windows.list.some(
          ({ frame, visible }) =>
            visible && frame.name === shows[0] && frame.contentDocument?.querySelector(shows[1]!),
        )
      : empty.contentDocument?.querySelector('p') && isAnswered
  if (isThere()) throw new Error(`${shows} is there before the tap`)

  await new Promise(host.requestAnimationFrame)
  await new Promise((resolve) => host.setTimeout(resolve, wait))
  const start = host.performance.now()
  if (shows) target.click()
  else host.phone.windows.screen.append(empty)
  do {
    await new Promise(host.requestAnimationFrame)
    if (host.performance.now() > start + 20000) throw new Error(`${shows} has not come`)
  } while (!isThere())
  // A message sent within a frame arrives after its paint.
  const { port1, port2 } = new host.MessageChannel()
  await new Promise((resolve) => ((port1.onmessage = resolve), port2.postMessage(null)))
  const time = host.performance.now() - start
  empty.remove()
  return time
}

/** From the tap to the painted content, against an empty frame. The two take turns, so that both meet the same load. */
export async function opensQuickly(phone: Phone, { kind, tap, shows, request, form }: Opening) {
  const taps = [tap].flat()
  await taps[0]!.waitFor()
  const open = (await phone.pages()).length
  const devtools = await devtoolsOf(phone)
  for (const [index, rate] of [1, 4].entries()) {
    const empty: number[] = []
    const screen: number[] = []
    const ratio = () => median(screen) / median(empty)
    async function measure() {
      for (let round = 0; round < 16; round++) {
        await (kind === 'next one' && round ? leave(phone) : closeAbove(phone, open))
        await devtools.send('Emulation.setCPUThrottlingRate', { rate })
        const target = taps[round % taps.length]!
        // A finger doesn't wait for the screen's next frame: the taps spread evenly over one.
        const wait = (round * 7) % 16
        const base = await target.evaluate(timeOfTap, { wait, request, form })
        await phone.host.waitForTimeout(50)
        const time = await target.evaluate(timeOfTap, { wait, shows })
        await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 })
        // The first round fills the browser's cache.
        if (!round) continue
        empty.push(base)
        screen.push(time)
      }
    }
    const reach = reaches[kind][index]!
    await measure()
    // The same build varies by a tenth from run to run: a miss counts if three times as many openings miss too.
    if (ratio() > reach) {
      await measure()
      await measure()
    }
    const name = `${shows[0]}: ${kind}${request ? ' and request' : ''}${rate > 1 ? ', slowed' : ''}`
    report(name, ratio(), reach, `${median(screen).toFixed(0)} ms to ${median(empty).toFixed(0)} ms`)
  }
  await closeAbove(phone, open)
}

/** Runs in the page: the frames that come too late while what holds the element scrolls for two seconds. */
async function droppedFrames(element: Element, sideways: boolean) {
  let scroller: Element | null = element
  const scrolls = (box: Element) =>
    box.scrollHeight > box.clientHeight + 1000 && /auto|scroll/.test(getComputedStyle(box).overflowY)
  while (scroller && !scrolls(scroller)) scroller = scroller.parentElement
  if (!scroller) throw new Error('Nothing around the element is long enough to scroll')
  let dropped = 0
  let last = await new Promise<number>(requestAnimationFrame)
  for (const end = last + 2000; last < end;) {
    if (scroller.scrollTop + scroller.clientHeight >= scroller.scrollHeight - 1) scroller.scrollTop = 0
    scroller.scrollTop += 60
    if (sideways)
      scroller.scrollLeft = (scroller.scrollWidth - scroller.clientWidth) * Math.abs(Math.sin(last / 400))
    const now = await new Promise<number>(requestAnimationFrame)
    dropped += Math.max(0, Math.round((now - last) / (1000 / 60)) - 1)
    last = now
  }
  return dropped
}

/**
 * What is dropped in each of up to three runs, for every counter. Single frames are lost while all page threads
 * are idle.
 */
export async function leastDropped(countDropped: () => Promise<number[]>) {
  const runs = [await countDropped()]
  while (runs.length < 3 && runs.at(-1)!.some(Boolean)) runs.push(await countDropped())
  return runs[0]!.map((_, counter) => Math.min(...runs.map((run) => run[counter]!)))
}

/** `list` is what scrolls, or anything in it that stays. */
export async function scrollsWithoutDroppedFrames(name: string, list: Locator, { sideways = false } = {}) {
  await list.waitFor()
  await list.page().waitForTimeout(1000)
  const runs: number[] = []
  for (let round = 0; round < 3; round++) runs.push(await list.evaluate(droppedFrames, sideways))
  // Each run scrolls on to new rows. Other work on the machine only adds to the count.
  report(`${name}: frames dropped of 120`, Math.min(...runs), 0, runs.join(', '))
}

export async function memoryOf(phone: Phone) {
  const devtools = await devtoolsOf(phone)
  for (let round = 0; round < 3; round++) await devtools.send('HeapProfiler.collectGarbage')
  const { usedSize } = await devtools.send('Runtime.getHeapUsage')
  const { documents } = await devtools.send('Memory.getDOMCounters')
  return { documents, megabytes: usedSize / 1e6 }
}

/** `visit` opens a screen, uses it and leaves it open. Closed ten times over, it must not pile up. */
export async function givesItsMemoryBack(phone: Phone, name: string, visit: () => Promise<unknown>) {
  const open = (await phone.pages()).length
  async function memoryAfter(visits: number) {
    for (let count = 0; count < visits; count++) {
      await visit()
      await closeAbove(phone, open)
    }
    return memoryOf(phone)
  }
  // The first visits leave compiled code.
  const before = await memoryAfter(5)
  const after = await memoryAfter(10)
  // The browser may hold on to the last screen for a while; one that leaks is there ten times.
  report(`${name}: documents left after ten visits`, after.documents - before.documents, 2)
  report(`${name}: MB left after ten visits`, after.megabytes - before.megabytes, 3)
}
