import { onGetTitleHtml } from '@/widgets/search/keyword_mark'
import { expect, test } from 'vitest'
import { hallFrameOf, hallTitleOf, kindOf } from './vexa_search_result'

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

test.each([
  [[1, 3, 5, 12], '公棚鸽王赛_冠军_季军\n第5，12名'],
  [['2'], '公棚鸽王赛_亚军'],
  [[4, 6], '公棚鸽王赛\n第4，6名'],
  [null, '公棚鸽王赛'],
])('the title for the ranks %j', (ranks, title) => expect(hallTitleOf(ranks)).toBe(title))

test('a pigeon is framed by its rank', () => {
  expect([1, '3', 4, 10, 11].map(hallFrameOf)).toEqual(['first', 'third', 'top-ten', 'top-ten', 'ranked'])
})
