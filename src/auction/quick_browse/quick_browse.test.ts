/*
 * Checks the feed's logic without drawing it: likes, lives, merged details, requests and swipe
 * guides. Fake timers move the clock, so the feed's 200 ms turn and 600 ms rest decide which
 * requests are due.
 */
import { plusStorageGetItem } from '@/core/storage'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { phone } from '../../../tests/phone'
import { feedLot, takeDetail } from './feed/feed_lot'
import { useGuides } from './feed/guides'
import { QuickBrowseGoods } from './feed/sc_quick_browse_logic'
import { liveOf, onFormatLikes } from './records'

// There is no page around the feed here.
vi.mock('vue', async (vue) => ({ ...(await vue()), onBeforeMount: (run: () => void) => run() }))

/**
 * The async form lets promise callbacks run between timers, which the awaited requests need.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  phone.reset()
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('likes are rounded down to a tenth of ten thousand', () => {
  // 99999 tells rounding down from rounding to the nearest, which would give 10万.
  expect(['', '9999', 10000, 12345, 99999].map(onFormatLikes)).toEqual(['0', '9999', '1万', '1.2万', '9.9万'])
})

test.each([
  [
    { auction_type: 1, seller_live_key: 'zb', pirce: 9 },
    { type: 3, key: 'zb', price: 9 },
  ],
  [
    { auction_type: '2', seller_live_key: 'zb', subject: 'zt' },
    { type: 2, key: 'zt', price: 5 },
  ],
  [{ auction_type: 1, seller_live_key: '', subject: 'zt' }, undefined],
])('the live of %j', (subject_show, live) => {
  // The first case has its own price, the second falls back to 5. The absent icon and name need no
  // mention, as toEqual ignores undefined keys.
  expect(liveOf({ subject_show, curr_price: 5 })).toEqual(live)
})

test('later details leave the follow and the own bid as they were', () => {
  const lot = feedLot({ key: 'a', name: '' })
  takeDetail(lot, { follow: true, my_auction: { price: 100 } })
  lot.followed = false
  // The empty price must not replace the bid of 100, while the latest detail is still exchanged.
  takeDetail(lot, { follow: true, curr_price: 200, my_auction: { price: '' } })
  expect(lot).toMatchObject({ followed: false, myBid: { price: 100 }, latest: { curr_price: 200 } })
})

test('only a lot that the user rests on is asked for, and its answer counts only while it is in view', async () => {
  const asked: string[] = []
  vi.stubGlobal('fetch', async (_address: string, { body }: { body: string }) => {
    asked.push(body)
    await new Promise((resolve) => setTimeout(resolve, 500))
    // Echoes the request body as the name, which shows whose answer each lot has taken.
    return {
      status: 200,
      headers: new Headers(),
      text: async () => JSON.stringify({ code: 0, data: { name: body } }),
    }
  })
  const feed = new QuickBrowseGoods()
  feed.updateGoodsData([...'abcd'].map((key) => ({ key, name: key })))
  // The first lot is left after 590 ms, 10 short of its request. The second lands 200 ms into its
  // 790 and is left just as early. The third is asked for at 800 and left at 1200, 100 before its
  // answer.
  for (const rest of [590, 790, 1200]) {
    await pass(rest)
    feed.onRelease(-80)
  }
  await pass(2000)
  expect(asked).toEqual(['key=c', 'key=d'])
  expect(feed.state.lots.map(({ latest }) => latest?.name)).toEqual([
    undefined,
    undefined,
    undefined,
    'key=d',
  ])
})

test('more lots are asked for once at a time, and again if the user has swiped on meanwhile', async () => {
  // Details never arrive, so only the requests for more lots count.
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  const requests: (() => void)[] = []
  const loadMore = () => new Promise<void>((resolve) => requests.push(resolve))
  const feed = new QuickBrowseGoods({ loadMore })
  feed.updateGoodsData([...'abcd'].map((key) => ({ key, name: key })))
  async function swipe(asked: number) {
    feed.onRelease(-80)
    await pass(300)
    expect(requests).toHaveLength(asked)
  }
  // The second swipe lands on the last lot but one and asks. The third and fourth only mark that
  // another request is due.
  for (const asked of [0, 1, 1, 1]) await swipe(asked)
  // The array grows while it is walked: ending the first request starts the due one, which the
  // loop then ends too. Nothing was due after that, hence two.
  for (const lose of requests) {
    lose()
    await pass(0)
  }
  expect(requests).toHaveLength(2)
  await swipe(3)
})

test('the guides come in turn, and count no time while the feed is covered', async () => {
  const guides = useGuides()
  guides.onCheckGuideStatus(3)
  // The watcher that starts the ticks runs only with the next flush.
  await nextTick()
  await pass(9000)
  phone.page.fire('WindowCovered')
  await pass(60000)
  // No hint is up after 9 seconds in sight, so this swipe teaches nothing.
  guides.onFingerLifted()
  expect([guides.shown, plusStorageGetItem('QuickBrowseGuideHorizontal')]).toEqual([undefined, null])
  phone.page.fire('WindowOnTop')
  await pass(40000)
  expect(guides.shown).toBe('horizontal')
  guides.onFingerLifted()
  // The vertical wait ran on behind the first hint and is long over, so one tick is enough.
  await pass(1000)
  expect([guides.shown, plusStorageGetItem('QuickBrowseGuideHorizontal')]).toEqual(['vertical', '1'])

  guides.onTurnedUp()
  // A new instance reads both marks from storage and is never armed.
  const later = useGuides()
  later.onCheckGuideStatus(3)
  await pass(60000)
  expect(later.shown).toBeUndefined()
})
