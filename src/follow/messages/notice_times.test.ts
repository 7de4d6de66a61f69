/*
 * Checks the three time texts of `notice_times` against a clock fixed at noon, since each of them
 * compares with the present moment.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { ageText, conversationTime, timeRowText } from './notice_times'

const at = (moment: string) => new Date(moment).getTime() / 1000
const now = at('2026-03-08T12:00')

beforeAll(() => void vi.setSystemTime(now * 1000))
afterAll(() => void vi.useRealTimers())

test.each([
  ['2026-03-08T09:05', '09:05', '今天 09:05'],
  ['2026-03-07T23:59', '03-07', '2026-03-07 23:59'],
  ['2026-02-08T13:00', '02-08', '2026-02-08 13:00'],
  ['2025-03-08T09:05', '2025', '2025-03-08 09:05'],
])('a message of %s is listed as %s and headed %s', (moment, listed, headed) => {
  expect([conversationTime(at(moment)), timeRowText(at(moment))]).toEqual([listed, headed])
})

test('a time row needs more than a quarter of an hour since the message before', () => {
  // 900 is exactly 15 * 60 and still gives nothing; the first second beyond it brings the row.
  expect([900, 901].map((gap) => timeRowText(now, now - gap))).toEqual(['', '今天 12:00'])
})

// A negative age passes every threshold and ends at 现在; 45 days are capped at 30.
test.each([
  [-500, '现在'],
  [60, '现在'],
  [61, '1分钟前'],
  [3600, '1小时前'],
  [86399, '23小时前'],
  [45 * 86400, '30天前'],
])('a pop-up %i seconds old says %s', (age, text) => expect(ageText(now - age)).toBe(text))
