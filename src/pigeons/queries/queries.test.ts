/*
 * Tests how places are written out and that the counted ring query isn't repeated by itself.
 */
import { expect, test, vi } from 'vitest'
import { phone } from '../../../tests/phone'
import { rankText, useQueryList } from './queries'

const first = (count: number) => Array.from({ length: count }, (_, index) => index + 1)
const TEN = '1名、2名、3名、4名、5名、6名、7名、8名、9名、10名'

// The suffix needs ten places shown and more than ten in all. It gives the total, not the rest:
// twelve places end in +12.
test.each([
  [null, 0, ''],
  [[1, 5, 9], 3, '1名、5名、9名'],
  [first(10), 10, TEN],
  [first(10), 31, `${TEN}+31`],
  [first(12), 12, `${TEN}+12`],
])('the places %j of %i', (rank, rank_num, text) => {
  expect(rankText({ rank, rank_num }, (all) => `+${all}`)).toBe(text)
})

test('a query, of which a day has only so many, is asked again by nobody but the user', async () => {
  vi.useFakeTimers()
  const fetched = vi.fn(async () => Response.json({ code: 0, data: { list: [{}], total: 1 } }))
  vi.stubGlobal('fetch', fetched)
  // One item of a total of 1 also makes the first page the last, so no second page is due.
  useQueryList('footring-search.html', () => '2024-01-0000001')
  await vi.advanceTimersByTimeAsync(100)
  phone.page.fire('ServerChanged')
  await vi.advanceTimersByTimeAsync(1000)
  expect(fetched).toHaveBeenCalledTimes(1)
  vi.useRealTimers()
  vi.unstubAllGlobals()
})
