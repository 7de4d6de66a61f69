/*
 * Feeds answers to DecoratedNews and checks the cells it gives back: where decorated items land
 * among the news, how repeats are dropped and how newer items come to the front. Titles carry the
 * number or position of their item, so comparing titles checks the order.
 */
import { REQ_TYPE_HOME, REQ_TYPE_NEXT, REQ_TYPE_PREV } from '@/widgets/lists/paged_list'
import { expect, test } from 'vitest'
import { DecoratedNews } from './news_feed'

/**
 * A higher number is older: news(0, 20) runs from add_time 1000 down to 981.
 */
const news = (from: number, count: number) =>
  Array.from({ length: count }, (_, index) => ({ title: `${from + index}`, add_time: 1000 - from - index }))
const fixed = (position: number) => ({ title: `fixed ${position}`, fixed: 1, position })
/**
 * The position is a string here and a number in fixed, so both forms are covered.
 */
const floating = (position: number) => ({ title: `floating ${position}`, fixed: 0, position: `${position}` })
const titles = (items: { title?: string }[]) => items.map(({ title }) => title)

test('decorated items show at their places, each once, as the list reaches them', () => {
  const feed = new DecoratedNews('top')
  const first = feed.take(
    { news: news(0, 20), top: [fixed(1), null, fixed(3), fixed(22), fixed(24)] },
    REQ_TYPE_HOME,
  )
  // 20 news and the fixed items for places 1, 3 and 22 make 23 cells; the one for place 24 waits
  // for the next page.
  expect(first).toHaveLength(23)
  expect([0, 2, 21].map((index) => first[index]!.title)).toEqual(['fixed 1', 'fixed 3', 'fixed 22'])
  // The news comes as an object with a null entry here, and the null gives no cell.
  const second = feed.take({ news: { 0: news(20, 1)[0]!, 1: null } }, REQ_TYPE_NEXT)
  expect(titles(second)).toEqual(['fixed 24', '20'])
  expect(feed.take({ news: [] }, REQ_TYPE_NEXT)).toEqual([])
})

test('a floating item counts its place among the news proper', () => {
  const feed = new DecoratedNews('top')
  const cells = feed.take(
    { news: news(0, 3), top: { a: floating(2), b: fixed(1), c: floating(9) } },
    REQ_TYPE_HOME,
  )
  // Place 2 is counted without the fixed item, so the floating one stands before the second piece
  // of news, '1'. Place 9 is out of reach with three news.
  expect(titles(cells)).toEqual(['fixed 1', '0', 'floating 2', '1', '2'])
})

test('items that newer ones have pushed onto the next page show once', () => {
  const feed = new DecoratedNews()
  feed.take({ news: news(3, 20) }, REQ_TYPE_HOME)
  feed.take({ news: news(0, 3) }, REQ_TYPE_PREV)
  // Three newer items push 20, 21 and 22, already shown, onto this page; of 20 to 39 the 17 from
  // 23 on remain.
  expect(titles(feed.take({ news: news(20, 20) }, REQ_TYPE_NEXT))).toEqual(titles(news(23, 17)))
  // A page of nothing but repeats gives no cells, yet it doesn't end the list.
  expect(feed.take({ news: news(20, 20) }, REQ_TYPE_NEXT)).toEqual([])
  expect(feed).toMatchObject({ pages: 3, ended: false })
})

test('decorated items alone make a list', () => {
  const feed = new DecoratedNews('top')
  // Three items fill places 1 to 3 without any news; place 7 lies beyond them and stays out.
  expect(titles(feed.take({ top: [fixed(1), fixed(2), floating(1), fixed(7)] }, REQ_TYPE_HOME))).toEqual([
    'fixed 1',
    'fixed 2',
    'floating 1',
  ])
})

test('newer items come to the front, and fixed ones keep their places', () => {
  const feed = new DecoratedNews('top')
  const first = feed.take({ news: news(10, 2), top: [fixed(1)] }, REQ_TYPE_HOME)
  // The time is that of the newest item: 1000 - 10 = 990, then 995 once number 5 has arrived.
  expect(feed.time).toBe(990)
  expect(titles(feed.take({ news: news(5, 2) }, REQ_TYPE_PREV))).toEqual(['fixed 1', '5', '6', '10', '11'])
  expect(feed.time).toBe(995)
  // REQ_TYPE_PREV gives the whole list even when nothing is new, whereas REQ_TYPE_NEXT gives just
  // the added cells.
  expect(titles(feed.take({ news: [] }, REQ_TYPE_PREV))).toEqual(['fixed 1', '5', '6', '10', '11'])
  // Checked last on purpose: later calls must leave the array handed out earlier as it was.
  expect(titles(first)).toEqual(['fixed 1', '10', '11'])
})
