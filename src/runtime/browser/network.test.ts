import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { watchLine } from './network'

/** How long the server takes to answer, in ms; without it, nothing comes. */
let delay: number | undefined
/** By the phone, after an outage, and by the one page that has lost something without one. */
const heard = vi.fn()
const found = vi.fn()
const looks = vi.fn(
  () =>
    new Promise((resolve, reject) => {
      if (delay === undefined) setTimeout(reject, 1000)
      else setTimeout(resolve, delay, true)
    }),
)

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', looks)
  vi.stubGlobal('addEventListener', () => {})
  vi.stubGlobal('navigator', { onLine: true })
  delay = 10
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.clearAllMocks()
})

it.each([
  ['answers at once', 10, 0, 0, 1],
  ['answers at the second look', undefined, 4500, 1, 0],
])('a server that %s', async (_how, first, stalledFor, outages, asksAgain) => {
  delay = first
  const lineOf = watchLine('/api/', heard)
  const lost = lineOf(found)
  void lost()
  void lost()
  void lineOf(vi.fn())()
  await vi.advanceTimersByTimeAsync(stalledFor)
  delay ??= 10
  await vi.advanceTimersByTimeAsync(10000)
  expect(heard).toHaveBeenCalledTimes(outages)
  expect(found).toHaveBeenCalledTimes(asksAgain)
})

it.each([10, 3500])('with an answer after %i ms, what is lost each time hides no outage', async (ms) => {
  delay = ms
  const lineOf = watchLine('/api/', heard)
  const lost = lineOf(found)
  found.mockImplementation(() => void lost())
  for (let loss = 0; loss < 15; loss++) {
    void lost()
    await vi.advanceTimersByTimeAsync(7000)
  }
  await vi.advanceTimersByTimeAsync(8 * 60_000)
  expect(found.mock.calls.length, 'ever more rarely').toBeLessThan(20)
  expect(heard).not.toHaveBeenCalled()

  const other = vi.fn()
  void lineOf(other)()
  await vi.advanceTimersByTimeAsync(7000)
  expect(other, 'no other page waits for that').toHaveBeenCalledTimes(1)

  delay = undefined
  void lost()
  await vi.advanceTimersByTimeAsync(5000)
  delay = 10
  await vi.advanceTimersByTimeAsync(6000)
  expect(heard).toHaveBeenCalledTimes(1)
})
