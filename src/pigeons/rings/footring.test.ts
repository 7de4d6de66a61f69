/*
 * Takes ring texts apart, puts them together again, and derives year lists and runs of rings from
 * them. The cases cover each ring type, including those whose year or area a request leaves out.
 */
import { afterEach, expect, test, vi } from 'vitest'
import {
  consecutiveRings,
  formatPigeonFootringNumber as parse,
  ringFields,
  ringText,
  ringTypeOf,
  ringYears,
} from './footring'

// Gives the real clock back after the test that sets the date, even if it fails.
afterEach(() => vi.useRealTimers())

test.each([
  ['2017-01-0002452', 1, '2017', '01'],
  ['2022-20-0002452', 1, '2022', '20'],
  ['2020-00-0002452', 2, '2020', ''],
  ['1984-2014-0002452', 3, '', ''],
  ['2019-70-0002452', 4, '', ''],
  ['2019-0002452', 5, '2019', ''],
  ['2023-99-0002452', 7, '2023', ''],
  ['2022-2022-0002452', 8, '2022', ''],
])('%s is taken apart for a request, and put together again', (text, type, year, batch) => {
  // `batch` is filled for type 1 alone, and the anniversary types 3 and 4 send no year, though
  // `ringText` still needs both parts.
  expect(ringFields(parse(text))).toEqual({ type, year, batch, number: '0002452' })
  expect(ringText(parse(text))).toBe(text)
})

test('a text that is no ring counts as a serial', () => {
  expect(parse('A77')).toEqual({ type: 5, year: '2019', area: '', number: 'A77' })
  expect(parse('')).toMatchObject({ type: 5, number: '' })
  expect(parse(undefined)).toBeUndefined()
})

test('next year’s rings come in November, those of the world cup all year', () => {
  const ends = (years: string[]) => [years[0], years.at(-1)]
  // Months count from 0, so 9 is October and 10 below is November.
  vi.setSystemTime(new Date(2026, 9, 31))
  expect(ends(ringYears())).toEqual(['2026', '2013'])
  expect(ends(ringYears(ringTypeOf(7)!.year as never))).toEqual(['2027', '2022'])
  vi.setSystemTime(new Date(2026, 10, 1))
  expect(ends(ringYears())).toEqual(['2027', '2013'])
})

// Padding keeps the width of the first serial but doesn't cap it, so 998 runs on to 1000. Trailing
// letters move to the front, a serial without digits starts at 0, and letters on both sides of the
// digits give undefined.
test.each([
  ['2017-01-0098', ['2017-01-0098', '2017-01-0099', '2017-01-0100']],
  ['2019-998', ['2019-998', '2019-999', '2019-1000']],
  ['1984-2014-0001A', ['1984-2014-A0001', '1984-2014-A0002', '1984-2014-A0003']],
  ['2019-AB', ['2019-AB0', '2019-AB1', '2019-AB2']],
  ['2019-A1B', undefined],
])('three rings from %s', (first, rings) => expect(consecutiveRings(parse(first), 3)).toEqual(rings))
