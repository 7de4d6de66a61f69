import { expect, test } from 'vitest'
import { placeToShow } from './wox_scroll_wrapper_control'

/** Ten items of 100 in a frame of 375: the strip scrolls by 625 at most. */
test.each([
  ['in the middle of the frame', 0, 1, undefined],
  ['with no room for its right neighbour', 0, 2, 75],
  ['the last one', 500, 9, 625],
  ['cut off at the left', 350, 3, 150],
  ['with no room for its left neighbour', 250, 3, 150],
  ['the first one, just out of the frame', 150, 0, 0],
  ['far left of the frame', 625, 2, 100],
])('chosen item %s', (_case, scrolled, index, place) => {
  expect(placeToShow({ width: 375, stripWidth: 1000, scrolled }, { left: index * 100, width: 100 })).toBe(
    place,
  )
})
