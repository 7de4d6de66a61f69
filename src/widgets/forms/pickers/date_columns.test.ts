/*
 * Fits a wanted date between an earliest and a latest one, then checks the resulting text and the
 * ends of the columns offered.
 */
import { expect, test } from 'vitest'
import { dateColumns, dateParts, dateText, type DateUnit } from './date_columns'

const fit = (unit: DateUnit, wanted: string, min: string, max: string) =>
  dateColumns(unit, dateParts(wanted), dateParts(min), dateParts(max))

// A bound may leave out its smaller units: as the latest moment, 2026-03-08 reaches to 23:59.
// Midnight on 9 March stays, since the limit of 07:30 binds only on the 8th.
test.each<[DateUnit, string, string, string, string]>([
  ['day', '2024-02-31', '1930', '2026', '2024-02-29'],
  ['day', '2026-12-31 08:00', '1930', '2026', '2026-12-31'],
  ['month', '2026-01', '2026-03-08 07:30', '2045', '2026-03'],
  ['minute', '2026-03-08 07:00', '2026-03-08 07:30', '2046', '2026-03-08 07:30'],
  ['minute', '2026-03-09 00:00', '2026-03-08 07:30', '2046', '2026-03-09 00:00'],
  ['minute', '2030-12-31 23:59:59', '1996', '2026-03-08', '2026-03-08 23:59'],
])('%s: %s between %s and %s is %s', (unit, wanted, min, max, text) => {
  expect(dateText(fit(unit, wanted, min, max).parts)).toBe(text)
})

test('the columns offer nothing before the earliest moment', () => {
  const { columns } = fit('minute', '2026-02-27 22:58', '2026-02-27 22:57', '2027')
  const ends = columns.map((column) => column[0]!.text + column.at(-1)!.text)
  // Day, hour and minute start at 27, 22 and 57 because the larger units chosen equal those of the
  // earliest moment.
  expect(ends).toEqual(['2026年2027年', '02月12月', '27日28日', '22时23时', '57分59分'])
})
