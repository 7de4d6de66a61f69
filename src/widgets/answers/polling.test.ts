/*
 * Runs usePolling on a fake clock against a stubbed fetch, so a test can tell to the millisecond
 * when a request leaves and when its answer arrives. The stub numbers the requests in the order of
 * sending: the number in the data shows whose answer counts, the length of the asked list how many
 * were sent. Tests steer the stub through the shared server object and the path through the key,
 * and both are set anew before each test. An effect scope stands for the page.
 */
import { VEXA_NETWORK_ERROR } from '@/core/settings'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, ref, type EffectScope } from 'vue'
import { phone, TestWindow } from '../../../tests/phone'
import { usePolling, type PollingOptions } from './polling'

interface Lot {
  key: string
  number: number
}

let page: EffectScope
let asked: string[]
let server: { delay: number; code: number; isDown: boolean }
const key = ref('')
/**
 * The async form lets promises settle between timers, so a timer that an answer sets within the
 * span still runs in it.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const poll = (options: Partial<PollingOptions<Lot>> = {}) =>
  page.run(() => usePolling<Lot>(() => `lot-${key.value}.html`, { every: 1000, ...options }))!

beforeEach(() => {
  phone.reset()
  vi.useFakeTimers()
  page = effectScope()
  key.value = 'a'
  asked = []
  server = { delay: 10, code: 0, isDown: false }
  // The delay is read when a request leaves, outage and code only once it is over: setting isDown
  // also fails what is already under way.
  vi.stubGlobal('fetch', async (address: string) => {
    const key = /lot-(\w)/.exec(address)![1]!
    const data = { key, number: asked.push(key) }
    await new Promise((resolve) => setTimeout(resolve, server.delay))
    if (server.isDown) throw new TypeError('Failed to fetch')
    return {
      status: 200,
      headers: new Headers(),
      text: async () => JSON.stringify({ code: server.code, data }),
    }
  })
})
afterEach(() => {
  // Comes before the real clock is back, so that the poll clears its timer on the clock that holds
  // it.
  page.stop()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('the first answer is waited for; then the newest counts, whatever becomes of the others', async () => {
  server.delay = 3500
  const lot = poll()
  await pass(3400)
  expect(asked).toHaveLength(1)
  await pass(200)
  server.delay = 10
  await pass(1000)
  // Request 2 left at 3500 with the long delay and is due at 7000; request 3 left at 4500 and
  // overtook it at 4510.
  expect([asked.length, lot.data?.number]).toEqual([3, 3])
  await pass(2400)
  expect([asked.length, lot.data?.number]).toEqual([5, 5])
  // A dead line takes no more than its share of the connections.
  server.delay = 30000
  await pass(20000)
  // Requests 6 to 8 fill the three places; each later turn finds them taken and only sets the
  // timer again.
  expect(asked).toHaveLength(8)
})

test('a refresh follows the request under way', async () => {
  server.delay = 900
  const lot = poll()
  await pass(500)
  // Both calls share one follower. Request 1 answers at 900, the follower leaves at once, clears
  // the timer set for 1000 and answers at 1800.
  const refreshes = Promise.all([lot.load(), lot.load()])
  expect(asked).toHaveLength(1)
  await pass(1350)
  expect([asked.length, lot.data?.number, await refreshes]).toEqual([2, 2, [true, true]])
})

test.each([
  ['renew', 'load'],
  ['load', 'renew'],
] as const)(
  'whoever waits for an answer that the page has asked for, too (%s, %s), reads that it is lost',
  async (...asks) => {
    const lot = poll()
    await pass(500)
    server.delay = 800
    await pass(600)
    // In either order the plain load takes the mark of a poll from the shared follower, so its
    // first loss is told instead of passed over.
    const answers = Promise.all(asks.map((ask) => lot[ask]()))
    await pass(800)
    server.isDown = true
    await pass(800)
    expect([await answers, phone.toasts]).toEqual([[false, false], [VEXA_NETWORK_ERROR]])
  },
)

test('the first answer may take as long as that of any other request', async () => {
  const timers = vi.spyOn(globalThis, 'setTimeout')
  poll()
  await pass(1500)
  const patience = timers.mock.calls.map(([, ms]) => ms!).filter((ms) => ms >= 10000)
  expect(patience).toEqual([20000, 10000])
})

test('another path is asked for at once, whatever becomes of the answer under way', async () => {
  server.delay = 8000
  const lot = poll()
  await pass(500)
  server.delay = 10
  key.value = 'b'
  await pass(400)
  expect([asked, lot.data?.key, lot.loading]).toEqual([['a', 'b'], 'b', false])
  key.value = 'a'
  await pass(400)
  expect(lot.data).toEqual({ key: 'a', number: 3 })
  // At 8000 the very first answer arrives. Its question is the current one again, but its turn, 1,
  // is behind the one answered last, so it is dropped.
  await pass(7000)
  expect([lot.data?.number, asked.length]).toEqual([10, 10])
})

test('an outage is told once and outlived; before the first answer the page shows it', async () => {
  server.isDown = true
  const lot = poll()
  await pass(2500)
  expect([lot.failure?.kind, phone.toasts]).toEqual(['lost', []])
  for (const outages of [1, 2]) {
    server.isDown = false
    await pass(1000)
    expect([lot.failure, lot.data?.number]).toEqual([undefined, asked.length])
    server.isDown = true
    await pass(5000)
    // The first loss after an answer is passed over, the second is told, and the same text then
    // stays silent until an answer clears it.
    expect(phone.toasts).toEqual(Array(outages).fill(VEXA_NETWORK_ERROR))
  }
})

test('a single lost answer among many is no outage', async () => {
  const lot = poll()
  await pass(500)
  server.isDown = true
  await pass(1000)
  server.isDown = false
  await pass(1000)
  expect([lot.outdated, lot.data?.number, phone.toasts]).toEqual([false, 3, []])
  server.isDown = true
  await Promise.all([lot.renew(), pass(100)])
  expect([lot.outdated, phone.toasts]).toEqual([false, []])
})

test('rests while covered, except below the windows that it names, and catches up at once', async () => {
  poll({ alsoBelow: 'photo_swipe' })
  await pass(500)
  phone.windows.push(new TestWindow('photo_swipe_view', 'photo_swipe_view_1'))
  phone.page.fire('WindowCovered')
  await pass(2000)
  expect(asked).toHaveLength(3)
  phone.windows.push(new TestWindow('about_list', 'about_list'))
  await pass(60000)
  // The turn that came due under about_list sets no new timer. It stays marked as due, and coming
  // into sight sends it.
  expect([asked.length, vi.getTimerCount()]).toEqual([3, 0])
  phone.page.fire('WindowOnTop')
  await pass(0)
  expect(asked).toHaveLength(4)
})

test('below another page, it tells of no lost answer, but of a login that has ended', async () => {
  poll({ alsoBelow: true })
  await pass(500)
  phone.page.fire('WindowCovered')
  server.isDown = true
  await pass(5000)
  expect(phone.toasts).toEqual([])
  server = { ...server, isDown: false, code: 302 }
  await pass(1000)
  await vi.waitFor(() => expect(phone.toasts).toEqual(['账号在其他设备登录，请重新登录']))
})

test('after the last answer, none that is under way counts', async () => {
  const seen: number[] = []
  const lot = poll({ until: ({ number }) => number > 1, onAnswer: ({ number }) => seen.push(number) })
  await pass(500)
  server.delay = 1500
  await pass(9000)
  // Request 2 leaves at 1000 and answers at 2500 as the last; request 3, sent at 2000, is then
  // overtaken and no longer counts.
  expect([seen, asked.length, lot.loading]).toEqual([[1, 2], 3, false])
})

test('ends with the last answer, goes on with another path, and drops the answer for the old one', async () => {
  const seen: string[] = []
  const lot = poll({ until: ({ key }) => key === 'a', onAnswer: ({ key }) => seen.push(key) })
  await pass(5000)
  expect(asked).toEqual(['a'])
  key.value = 'b'
  await pass(5)
  key.value = 'c'
  expect(lot.data?.key).toBe('a')
  await pass(1100)
  expect(seen).toEqual(['a', 'c', 'c'])
})

test("a code's handler can stop it, and the page start it again", async () => {
  server.code = 404
  const lot = poll({ codes: { 404: () => lot.stop() } })
  await pass(10)
  await vi.waitFor(() => expect(lot.failure).toBeDefined())
  // The handler runs while the failure is being reported. Its stop raises the latest turn, so the
  // failed request doesn't set the timer afterwards.
  await pass(5000)
  expect(asked).toHaveLength(1)
  server.code = 0
  void lot.start()
  await pass(1500)
  expect([asked.length, phone.toasts]).toEqual([3, []])
})

test('after a given answer the first request waits its turn, and its failure is told', async () => {
  server.isDown = true
  const lot = poll({ initial: { key: 'a', number: 0 } })
  await pass(900)
  expect(asked).toEqual([])
  await pass(1500)
  // Requests leave at 1000 and 2000. The first loss is passed over as that of a poll, the second
  // is told, and the given data stays.
  expect([asked.length, lot.data?.number, phone.toasts]).toEqual([2, 0, [VEXA_NETWORK_ERROR]])
})
