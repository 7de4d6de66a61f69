/*
 * Checks the spacing, direction and clipping of arrows on a line with one corner and a repeated
 * point.
 */
import { expect, test } from 'vitest'
import { arrowsAlong } from './arrows'

test('arrows keep their distance round a corner, point along the line, and stay within the view', () => {
  // Tips fall 24, 72 and 120 px along: the first is out of view at x = -24, the last is 12 px past
  // the corner.
  const line = [
    [-48, 10],
    [60, 10],
    [60, 10],
    [60, 500],
  ].map(([x, y]) => ({ x: x!, y: y! }))
  expect(arrowsAlong(line, { x: 100, y: 60 }, 2)).toEqual([
    [
      { x: 22, y: 12 },
      { x: 24, y: 10 },
      { x: 22, y: 8 },
    ],
    [
      { x: 58, y: 20 },
      { x: 60, y: 22 },
      { x: 62, y: 20 },
    ],
  ])
})
