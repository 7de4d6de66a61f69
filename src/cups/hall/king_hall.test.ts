/*
 * Pins the title and frame that ranks lead to, and how a video's length is cut.
 */
import { videoLengthText } from '@/core/format'
import { expect, test } from 'vitest'
import { hallFrameOf, hallTitleOf } from './king_hall'

test.each([
  [[1, 3, 5, 12], '公棚鸽王赛_冠军_季军\n第5，12名'],
  [['2'], '公棚鸽王赛_亚军'],
  [[4, 6], '公棚鸽王赛\n第4，6名'],
  [null, '公棚鸽王赛'],
])('the title for the ranks %j', (ranks, title) => expect(hallTitleOf(ranks)).toBe(title))

test('a pigeon is framed by its rank', () => {
  expect([1, '3', 4, 10, 11].map(hallFrameOf)).toEqual(['first', 'third', 'top-ten', 'top-ten', 'ranked'])
})

// Fractions of a second are dropped, not rounded: 59.6 stays at 59 seconds, and 60.4 shows the
// minute alone.
test("a video's length has seconds only from one on", () => {
  expect([125.4, 120.5, 59.6, 60.4].map(videoLengthText)).toEqual(['02′05″', '02′', '00′59″', '01′'])
})
