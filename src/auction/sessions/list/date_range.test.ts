/*
 * Checks that a missing start is reported before a missing end, and that a single day or a range
 * across New Year passes.
 */
import { expect, test } from 'vitest'
import { rangeFault } from './date_range'

test.each([
  ['', '', 'no start'],
  ['20260301', '', 'no end'],
  ['20260301', '20260228', 'reversed'],
  ['20260301', '20260301', undefined],
  ['20261231', '20270101', undefined],
])('from "%s" to "%s": %s', (start, end, fault) => {
  expect(rangeFault(start, end, ['no start', 'no end', 'reversed'])).toBe(fault)
})
