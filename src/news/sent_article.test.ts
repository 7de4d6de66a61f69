/*
 * Checks that `hasArticle` finds an article by title in a null, empty, plain, number-keyed or
 * wrapped list, and that it ignores differences in white space.
 */
import { phone } from '../../tests/phone'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { hasArticle } from './sent_article'

beforeEach(() => phone.reset())
afterEach(() => vi.unstubAllGlobals())

const sent = { unique_key: 'a1', title: '春季规程' }
test.each([
  { list: null, found: false },
  { list: [], found: false },
  { list: [{ ...sent, title: '秋季规程' }], found: false },
  { list: { 0: sent }, found: true },
  { list: { info: { name: '林远翔' }, news: [sent] }, found: true },
])('an article is looked up in every form of a list: $list', async ({ list, found }) => {
  // Serves both requests: the path ending in "own.html" gets the list, any other the article's
  // detail.
  vi.stubGlobal('fetch', async (address: string) =>
    Response.json({
      code: 0,
      data: address.endsWith('own.html') ? list : { content: '<p>费用<br />100元</p>' },
    }),
  )
  expect(await hasArticle('own.html', { title: '春季规程', text: '费用\n100元', pictures: [] })).toBe(found)
})
