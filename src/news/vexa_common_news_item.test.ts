/*
 * Checks the wording of an age, the splitting of a marked title and the choice of a cover's
 * server, with the clock held still so that ages are exact.
 */
import { HTTP_STATIC_URL, HTTP_VOD_COVER_URL } from '@/core/settings'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { coverOf, markedParts, publishedText } from './vexa_common_news_item'

/**
 * Months count from 0, so this is noon on 20 October, and a full day earlier reads "10-19".
 */
const NOW = new Date(2026, 9, 20, 12)
beforeEach(() => void vi.useFakeTimers({ now: NOW }))
afterEach(() => void vi.useRealTimers())

test.each([
  [-100, '刚刚'],
  [59, '刚刚'],
  [60, '1分钟前'],
  [3599, '59分钟前'],
  [3600, '1小时前'],
  [86399, '23小时前'],
  [86400, '10-19'],
])('news of %i seconds ago', (age, text) => {
  expect(publishedText(NOW.getTime() / 1000 - age)).toBe(text)
})

test('a title shows the hits of a search, and nothing else of its markup', () => {
  expect(markedParts('北京<em class="x">决赛</em>成绩')).toEqual([
    { text: '北京', marked: false },
    { text: '决赛', marked: true },
    { text: '成绩', marked: false },
  ])
  // The "<" before " 5" stays, because only one followed by a letter or a slash can open a tag.
  expect(markedParts('<img src=x onerror=alert(1)>3 < 5')).toEqual([{ text: '3 < 5', marked: false }])
})

test('the cover of a video lies on the server that made it', () => {
  const cover = { image: ['/a.jpg'], live_type: 2 }
  expect(coverOf({ type: 21, ...cover })).toBe(`${HTTP_VOD_COVER_URL[2]}/a.jpg`)
  expect(coverOf({ type: '20', manual_cover: 1, ...cover })).toBe(`${HTTP_STATIC_URL}/a.jpg`)
  expect(coverOf({ type: 1, ...cover })).toBe(`${HTTP_STATIC_URL}/a.jpg`)
  // The empty path is skipped, and a full address is kept as it is.
  expect(coverOf({ type: 1, image: ['', 'https://x.example/b.jpg'] })).toBe('https://x.example/b.jpg')
})
