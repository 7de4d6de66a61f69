/*
 * Checks the arithmetic of the reels without an element or an animation: which items a draw picks,
 * how far each reel travels, and the keyframes between two offsets.
 */
import { expect, test } from 'vitest'
import { reelKeyframes, reelStops, reelTargets } from './reels'

test('a lost draw never shows three of a kind, unless there is one prize only', () => {
  // The targets are random, so one round could pass by luck. With two prizes, "not all the same"
  // means exactly two different values.
  for (let round = 0; round < 200; round++) expect(new Set(reelTargets(undefined, 2)).size).toBe(2)
  expect(reelTargets(null, 1)).toEqual([0, 0, 0])
  // Position 0 is a real prize, so it must not be taken for a missing one.
  expect(reelTargets(0, 4)).toEqual([0, 0, 0])
})

test('each draw goes on from the whole strips that all reels have passed', () => {
  expect(reelStops([0, 0, 0], [2, 2, 2], 4)).toEqual([62, 62, 62])
  expect(reelStops([62, 60, 63], [1, 0, 3], 4)).toEqual([121, 120, 123])
  // The smallest offset, 62, has passed 8 whole strips of 7, so the base is 56 and each stop is 56
  // + 60 + 1 = 117.
  expect(reelStops([62, 66, 63], [1, 1, 1], 7)).toEqual([117, 117, 117])
})

test.each([
  [2, 9],
  [6, 1],
])('a reel from %i to %i only moves down, and jumps back by whole strips', (from, to) => {
  // In the second case 1 is raised by strips of 4 to 9, the first such stop beyond 6. Both cases
  // therefore start at 2 of 4 (25%) and end at 1 of 4 (12.5%).
  const frames = reelKeyframes(from, to, 4).map(({ offset, transform }) => [offset, transform])
  expect(frames.at(0)).toEqual([0, 'translateY(25%)'])
  expect(frames.slice(-3)).toEqual([
    [expect.any(Number), 'translateY(50%)'],
    [frames.at(-3)![0], 'translateY(0%)'],
    [1, 'translateY(12.5%)'],
  ])
})
