/*
 * Runs count-downs and the clock on fake timers, in an effect scope that takes the place of a
 * page. Stopping the scope after each test removes their hands from the page's clock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, shallowRef, type EffectScope } from 'vue'
import { phone } from '../../tests/phone'
import { useNow } from './clock'
import { useCountDown } from './count_down'

let page: EffectScope
/**
 * The async form lets microtasks run between timers: `onEnd` is queued as one, and a replaced
 * answer restarts its count-down in one.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const inPage = <Result>(work: () => Result) => page.run(work)!

beforeEach(() => {
  phone.reset()
  vi.useFakeTimers()
  page = effectScope()
})
afterEach(() => {
  page.stop()
  vi.useRealTimers()
})

test('all count-downs share one timer and its seconds, however late it comes', async () => {
  const onEnd = vi.fn()
  const long = inPage(() => useCountDown(() => '90000000'))
  const now = inPage(useNow)
  const start = now.value
  await pass(400)
  // It starts 400 ms into a running second and counts from that second's beginning, so it shows 0
  // at 3000 ms but ends at 3400.
  const short = inPage(() => useCountDown(() => 3, { onEnd }))
  const fine = inPage(() => useCountDown(() => 4, { tenthsBelow: 2 }))
  await pass(599)
  expect([long.value, short.value]).toEqual([90000000, 3])
  for (const [second, late] of [7, 2, 9].entries()) {
    // This moves the clock but not the timers, which then fire late by so much. Each round ends 1
    // ms before the next second.
    vi.setSystemTime(Date.now() + late)
    await pass(1)
    expect([long.value, short.value, now.value - start]).toEqual([89999999 - second, 2 - second, second + 1])
    // Its own time isn't up yet.
    expect(onEnd).not.toHaveBeenCalled()
    await pass(999 - late)
  }
  // At 3999 ms the four seconds of `fine` have 1 ms left, which rounds up to a tenth.
  expect([fine.value, onEnd.mock.calls.length, vi.getTimerCount()]).toEqual([0.1, 1, 1])
})

test('every answer starts it anew, also with the same time or none left', async () => {
  const lot = shallowRef<{ seconds?: number }>({})
  const onEnd = vi.fn()
  const left = inPage(() => useCountDown(() => lot.value.seconds, { onEnd }))
  for (const [seconds, wait, shown, ends] of [
    [undefined, 5000, 0, 0],
    [3, 2000, 1, 0],
    [3, 2000, 1, 0],
    [-1, 999, 0, 0],
    [0, 1000, 0, 1],
    [0, 5000, 0, 2],
  ] as const) {
    // The -1 is replaced 1 ms before its second is up, so it never ends. Each 0 after it ends
    // once.
    lot.value = { seconds }
    await pass(wait)
    expect([left.value, onEnd.mock.calls.length]).toEqual([shown, ends])
  }
})

test.each([
  ['WindowCovered', 'WindowOnTop'],
  ['pause', 'resume'],
])('rests from %s to %s, and is right again at once', async (away, back) => {
  const onEnd = vi.fn()
  const [left, now] = inPage(() => [useCountDown(() => 100), useNow(), useCountDown(() => 5, { onEnd })])
  const start = now.value
  await pass(1000)
  phone.page.fire(away)
  expect(vi.getTimerCount()).toBe(0)
  await pass(59000)
  expect(onEnd).not.toHaveBeenCalled()
  phone.page.fire(back)
  // `onEnd` still waits in the microtask queue here.
  await pass(0)
  expect([left.value, now.value - start, onEnd.mock.calls.length]).toEqual([40, 60, 1])
})
