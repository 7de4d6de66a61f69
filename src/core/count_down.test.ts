/*
 * Checks the timer that runs on its own interval, through a log of its ticks and its end, and the
 * SMS button, which counts with the page's clock instead.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createTimer, startGetCodeTimer } from './count_down'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function record(total: number, interval: number) {
  const log: (number | 'end')[] = []
  const countDown = createTimer(
    total,
    interval,
    (left) => log.push(left),
    () => log.push('end'),
    true,
  )
  return { log, countDown }
}

test('ticks down to zero, or below it when the intervals do not fit, and ends once', () => {
  const minute = record(60000, 1000)
  const uneven = record(8000, 3000)
  vi.advanceTimersByTime(100000)
  expect(minute.log).toEqual([...Array.from({ length: 60 }, (_, tick) => (59 - tick) * 1000), 'end'])
  // 8000 / 3000 is rounded up to three steps, and the last one goes 1000 below zero.
  expect(uneven.log).toEqual([5000, 2000, -1000, 'end'])
  // The timer's handle is kept after the end, so `isTimeout` can tell a finished timer from one
  // that was never started.
  expect([minute.countDown.isCounting(), minute.countDown.isTimeout()]).toEqual([false, true])
})

test('catches up after the phone slept', () => {
  const { log } = record(10000, 1000)
  vi.advanceTimersByTime(2000)
  vi.setSystemTime(Date.now() + 4500)
  vi.advanceTimersByTime(1000)
  // The third tick comes 7500 ms after the start, so it jumps to step 7 and leaves 3000.
  expect(log).toEqual([9000, 8000, 3000])
  vi.setSystemTime(Date.now() + 3600_000)
  vi.advanceTimersByTime(5000)
  // The step is capped at the tenth, so an hour too late still gives 0 and not a negative time.
  expect(log.slice(3)).toEqual([0, 'end'])
})

test('stops without an end and starts again from the full time', () => {
  const { log, countDown } = record(3000, 1000)
  vi.advanceTimersByTime(1000)
  countDown.stop()
  vi.advanceTimersByTime(5000)
  expect(log).toEqual([2000])
  countDown.start()
  vi.advanceTimersByTime(5000)
  expect(log).toEqual([2000, 2000, 1000, 0, 'end'])
})

test('the code button is locked for a minute', async () => {
  const button = startGetCodeTimer('获取验证码')
  const look = () => [button.label, button.disabled]
  expect(look()).toEqual(['获取验证码', false])
  button.start()
  // The count-down's effect reruns in a microtask after `start`, so the label changes only once
  // that has run.
  await vi.advanceTimersByTimeAsync(0)
  expect(look()).toEqual(['60秒后重新获取', true])
  vi.advanceTimersByTime(59000)
  expect(look()).toEqual(['1秒后重新获取', true])
  vi.advanceTimersByTime(1000)
  expect(look()).toEqual(['点击获取', false])
})
