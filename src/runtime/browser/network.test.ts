import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { watchLine } from './network'

/** How long the server takes to answer, in ms; without it, nothing comes. */
let delay: number | undefined
const heard = vi.fn()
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
  delay = 10
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.clearAllMocks()
})

it.each([
  ['at once', 10, 0, true],
  ['after a line that has held it up', 5000, 0, false],
  ['at the second look', undefined, 4500, false],
])('tells that the server was there only if it answers %s', async (_how, first, stalledFor, wasThere) => {
  delay = first
  void watchLine('/api/', heard)()
  await vi.advanceTimersByTimeAsync(stalledFor)
  delay ??= 10
  await vi.advanceTimersByTimeAsync(10000)
  expect(heard.mock.calls).toEqual([[wasThere]])
})

it('what is lost each time is asked for ever more rarely, and delays no look for the rest', async () => {
  const lost = watchLine('/api/', heard)
  heard.mockImplementation(() => void lost(true))
  void lost(true)
  await vi.advanceTimersByTimeAsync(10 * 60_000)
  expect(heard.mock.calls.length).toBeLessThan(15)

  heard.mockReset()
  delay = undefined
  void lost()
  await vi.advanceTimersByTimeAsync(5000)
  delay = 10
  await vi.advanceTimersByTimeAsync(6000)
  expect(heard).toHaveBeenCalledWith(false)
})
