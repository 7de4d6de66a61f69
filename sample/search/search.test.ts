/*
 * Sends requests straight to a `Sample` that is built from the search and the units' news, without
 * a server or a network. The tests check that the finders together yield the expected types, that
 * a new article shows up in the right portals, and that filters hold for every hit returned.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import unitNews from '../associations/unit_news'
import { Sample } from '../sample'
import { lofts } from '../world'
import { finders } from './hits'
import search from './search'

let sample: Sample
// A new association for each test keeps the article published in one of them out of the counts of
// the others.
beforeEach(() => void (sample = new Sample([search, unitNews])))
afterEach(() => sample.close())

/**
 * The session is copied, so an account given here holds for this one call.
 */
const ask = (path: string, form: object, account?: string) =>
  sample.handle('POST', path, form, { ...sample.session(), account })!.data as Record<string, unknown>[]

test('every type of hit can be found', () => {
  const hits = ask('search-aggr.html', { keyword: '', category: Object.keys(finders) })
  expect(new Set(hits.map(({ type }) => type))).toEqual(
    new Set([159, 1, 13, 14, 18, 20, 21, 2, 9, 15, 16, 19, 45, 53, 54, 80, 89, 90, 155, 156]),
  )
})

test("what a loft has just published is found everywhere and in its own portal, but in no other's", () => {
  ask('gp-manager-article.html', { title: '腊八开放日', content: '欢迎', column: '1' }, lofts[0]!.manager)
  const keyword = '腊八开放日'
  expect([
    ask('search-news-1.html', { keyword }).length,
    ask('search-gp-news-1.html', { keyword, number: lofts[0]!.key }).length,
    ask('search-gp-news-1.html', { keyword, number: lofts[1]!.key }).length,
  ]).toEqual([1, 1, 0])
})

test.each([
  ['search-association-1.html', { state: '3' }, 'name', /^河北/],
  ['search-product-1.html', { keyword: '老友鸽具行' }, 'seller_name', /^老友/],
  ['search-seller-product-1.html', { keyword: '粮', key: 'dp302' }, 'seller_name', /^五谷/],
  ['search-league-pigeon-1.html', { keyword: '20', year: '2024' }, 'foot_ring', /^20(1\d|2[0-4])/],
])('%s keeps to %j', (path, form, field, wanted) => {
  // The length is checked first because an empty list would pass the check after it.
  const values = ask(path, form).map((hit) => `${hit[field]}`)
  expect(values.length).toBeGreaterThan(0)
  expect(values.filter((value) => !wanted.test(value))).toEqual([])
})
