/*
 * Checks that each column reads its cell from the right place, using a stage whose key `rank` is
 * also the name of a fixed column.
 */
import { expect, test } from 'vitest'
import { placeOf, ringColumns, scoreColumns, scoreText } from './match_statis'

// A stage's key may be the name of another column.
const stages = ['rank', 'g2'].map((key) => ({ key, title: key, per: 9 }))

test.each([
  ['', ['3名', '--']],
  ['rank', [7, 21, '3名', '--']],
  ['speed', [7, '', '3名', '--']],
] as const)('the cells of the ranking "%s"', (type, cells) => {
  const row = { name: '王', rank: 7, sum: 21, rank_list: { rank: '3名' } }
  // The first column names the entrant, so only the ones after it are compared.
  const [, ...columns] = scoreColumns(type, stages)
  expect(columns.map(({ name }) => scoreText(row, name))).toEqual(cells)
})

test('a place shows only with its figure', () => {
  // `rank` has a place but no `point`, and the first stage has no record at all, so both give
  // nothing.
  const row = {
    rank: { rank: 2 },
    speed: { rank: 4, speed: 1300 },
    rank_list: { g2: { rank: 1, speed: 1400 } },
  }
  const [, ...columns] = ringColumns(stages)
  expect(columns.map(({ name }) => placeOf(row, name))).toEqual([
    undefined,
    { place: '4名', figure: 1300 },
    undefined,
    { place: '1名', figure: 1400 },
  ])
})
