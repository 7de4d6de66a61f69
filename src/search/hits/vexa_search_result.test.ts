/*
 * Pins down the range that gets marked for a keyword and the kind found for a hit's type.
 */
import { onGetTitleHtml } from '@/widgets/search/keyword_mark'
import { expect, test } from 'vitest'
import { kindOf } from './vexa_search_result'

// The end is exclusive: "& (" fills 6 to 8 and gives [6, 9]. Case must match, and no match gives
// [0, 0].
test.each([
  ['秋赛之后是冬赛', '赛', [1, 2]],
  ['a <b> & (c)', '<b', [2, 4]],
  ['a <b> & (c)', '& (', [6, 9]],
  ['dna报告', 'DNA', [0, 0]],
  ['秋赛', '', [0, 0]],
  [undefined, '赛', [0, 0]],
])('in %s, %s is marked at %j', (text, keyword, [start, end]) => {
  expect(onGetTitleHtml(text, keyword)).toEqual({ text: text ?? '', start, end })
})

test('a type counts as a number and as a text', () => {
  expect([19, '19', '13', 96, undefined].map((type) => kindOf({ type }))).toEqual([
    'loft',
    'loft',
    'news',
    undefined,
    undefined,
  ])
})
