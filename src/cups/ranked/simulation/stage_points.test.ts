/*
 * Checks the points of a stage and their total with exact equality, so a lost or rounded digit
 * fails.
 */
import { expect, test } from 'vitest'
import { stagePoints, totalPoints } from './stage_points'

// 100 × 1000 / (800 × 520) is 0.24038…, which is cut to 0.2403 and not rounded up. Two negative
// figures would give a positive quotient, yet score nothing.
test.each([
  ['12', '500', '3000', 0.008],
  ['100', '520', '800', 0.2403],
  ['57', '400', '1000', 0.1425],
  [' 1 ', '312.5', '3.2', 1],
  ['1', '1000', '20000', 0],
  ['', '500', '3000', undefined],
  ['0', '500', '3000', undefined],
  ['12', '-500', '-3000', undefined],
  ['12', '五百', '3000', undefined],
  ['0x10', '500', '3000', undefined],
  ['1e999', '500', '3000', undefined],
])('rank %j over %s km among %s birds scores %s', (rank, distance, entries, points) => {
  expect(stagePoints({ rank, distance, entries })).toBe(points)
})

test('the total loses no digit, and leaves out stages without points', () => {
  expect(totalPoints([0.0008, 0.0013, 0.0017])).toBe(0.0038)
  expect(totalPoints([undefined, 0.2403, 0.01])).toBe(0.2503)
})
