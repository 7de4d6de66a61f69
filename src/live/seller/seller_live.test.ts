/*
 * Runs the polling of the current item and the notices of a room on fake timers, with a stubbed
 * `fetch` and the test `phone`, then checks two text helpers of the goods. The waits in the tests
 * follow from the durations in the code they run. Each test starts with a reset phone and a new
 * effect scope, which is stopped before the real timers return.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import { phone } from '../../../tests/phone'
import type { PushMessage } from '@/widgets/chat/push_message'
import { useChatLines } from '../chat_lines'
import { useCurrentProduct } from './goods/current_product'
import { onCreateProductPlusInfo, surplusText, type LiveProductInfo } from './goods/live_product'
import { useRoomNotices } from './room/room_notices'
import type { SellerLiveData } from './seller_live_data'

let page: EffectScope
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  phone.reset()
  vi.useFakeTimers()
  page = effectScope()
})
afterEach(() => {
  page.stop()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

describe('the current item', () => {
  const lot = (unique_key: string, status: number): LiveProductInfo => ({
    unique_key,
    status,
    sale_type: 2,
    record: status > 2 ? { user_name: '甲', amount: 800 } : null,
  })
  const deals = () => phone.fired.filter(({ event }) => event === 'AuctionEnd')

  /** Gives the card after each of the answers, which come a second apart. */
  async function follow(answers: (LiveProductInfo | [] | 'down' | 'refused')[]) {
    vi.stubGlobal('fetch', async () => {
      const info = answers.shift()
      if (info === 'down') throw new TypeError('Failed to fetch')
      return Response.json(info === 'refused' ? { code: 1902 } : { code: 0, data: { info } })
    })
    await import('@/core/vexa_http_msg_text')
    // Taken before the polling starts, since each request shifts an answer off the list.
    const count = answers.length
    const { card, poll } = page.run(() => useCurrentProduct('zb1'))!
    const seen: string[] = []
    for (let turn = 0; turn < count; turn++) {
      // With fake timers `waitFor` moves the clock by its interval at each try, so 1 ms keeps it
      // from running into the next poll.
      await vi.waitFor(() => expect(poll.loading).toBe(false), { interval: 1 })
      seen.push(card.isHidden ? '-' : card.info!.unique_key + (poll.outdated ? '?' : ''))
      if (turn < count - 1) await vi.advanceTimersToNextTimerAsync()
      // Other timers may fire before the next poll. While the number left is unchanged, no request
      // has gone out: of 4 answers, 3 are left in turn 0 until the second is fetched.
      while (turn < count - 1 && answers.length === count - turn - 1) await vi.advanceTimersToNextTimerAsync()
    }
    return seen.join(' ')
  }

  test.each([
    ['running', [2, 2, 4, 4], 1],
    ['not started', [1, 2, 4], 1],
    ['over', [4, 4], 0],
  ])('a lot that is first seen %s', async (_name, statuses, banners) => {
    await follow(statuses.map((status) => lot('a', status)))
    // The event needs a change to status 4 that was watched: a second 4 adds none, and a lot
    // already at 4 gives none.
    expect(deals()).toHaveLength(banners)
  })

  test('it comes back after a pause, and gives way to the next after three seconds', async () => {
    const [a, b] = [lot('a', 2), lot('b', 2)]
    // `b` is first answered in the fourth turn, so the seventh falls right on the end of the three
    // seconds and may show either.
    expect(await follow([a, [], a, b, b, b, b, b])).toMatch(/^a - a a a a [ab] b$/)
  })

  test('a sale is told also below another page, and after a rest the next item comes at once', async () => {
    let info = lot('a', 2)
    vi.stubGlobal('fetch', async () => Response.json({ code: 0, data: { info } }))
    const { card } = page.run(() => useCurrentProduct('zb1'))!
    await pass(100)
    phone.page.fire('WindowCovered')
    info = lot('a', 4)
    await pass(1000)
    expect(deals()).toHaveLength(1)
    phone.page.fire('pause')
    info = lot('b', 2)
    await pass(60000)
    expect(card.info?.unique_key).toBe('a')
    phone.page.fire('resume')
    await pass(10)
    expect(card.info?.unique_key).toBe('b')
  })

  test('failures mark it but for a single lost answer, are told once, and end nothing', async () => {
    const a = lot('a', 2)
    // One lost answer leaves the card unmarked, the second in a row adds the `?`; a refusal marks
    // it at once.
    expect(await follow([a, 'down', 'down', a, 'refused', 'refused', a])).toBe('a a a? a a? a? a')
    expect(phone.toasts).toEqual(['网络连接异常，请检查网络。', '直播不存在'])
  })
})

describe('notices', () => {
  function enter(status = 2) {
    const chat = useChatLines(50)
    const { room, onNotice } = useRoomNotices({ status } as SellerLiveData, chat.onAddNewChatMsg)
    const tell = (type: number, data = {}) => onNotice({ type, data } as PushMessage)
    return { room, tell, lines: chat.lines }
  }

  test('every visitor has a tip, and the last three different ones a head', async () => {
    const { room, tell } = enter()
    const heads = () => room.visitors.map(({ name }) => name).join('')
    // The first tip is shown at once and three wait, so four are just what the queue holds. The
    // second A adds a tip but no head.
    for (const name of 'ABCA') tell(1, { name, account: name })
    expect(heads()).toBe('ABC')
    for (const name of 'ABCA') {
      expect(room.enterTip?.item).toBe(`${name}进入直播间`)
      await pass(6010)
    }
    expect(room.enterTip).toBeUndefined()
    tell(1, { name: 'D', account: 'D' })
    expect(heads()).toBe('BCD')
  })

  test('of a rush of bids the newest are announced, and the last 50 stay as lines', async () => {
    const { room, tell, lines } = enter()
    for (let amount = 1; amount <= 60; amount++) tell(301, { user_name: '甲', goods_name: '雨点', amount })
    expect([room.effect?.item.amount, lines.value.length]).toEqual([1, 50])
    await pass(3500)
    expect(room.effect).toBeUndefined()
    // Now at 5500 ms. The effect of bid 60 began at 4000, after 3000 shown and 1000 of pause. The
    // system message of bid 1 left at 5000, and 58, the oldest of the three that wait, came at
    // 5300.
    await pass(2000)
    expect([room.effect?.item.amount, room.systemMsg?.item]).toEqual([60, '甲 参拍雨点出价58元'])
  })

  test('viewers are counted by the newest stamp, and not before the start', () => {
    const { room, tell } = enter(1)
    tell(10, { count: 5, time: 30 })
    expect(room.onlineCount).toBeUndefined()
    tell(401)
    // Passes though 20 is below 30, because the count refused before the start left no stamp.
    tell(10, { count: 7, time: 20 })
    tell(10, { count: 6, time: 10 })
    expect(room.onlineCount).toBe(7)
  })

  test.each([false, true])(
    'a sale below another page shows afterwards if it is the own: %s',
    async (self_top) => {
      const { room } = enter()
      phone.page.fire('WindowCovered')
      phone.page.fire('AuctionEnd', { user_name: '甲', amount: 800, self_top })
      await pass(6000)
      // A later sale to someone else must not replace the own win that is still unread.
      if (self_top) phone.page.fire('AuctionEnd', { user_name: '乙', amount: 900 })
      phone.page.fire('WindowOnTop')
      expect(room.deal?.user_name).toBe(self_top ? '甲' : undefined)
      await pass(4900)
      expect(Boolean(room.deal)).toBe(self_top)
      await pass(100)
      expect(room.deal).toBeUndefined()
    },
  )
})

test.each([
  [90061, '01天01:01:01'],
  [3600, '01:00:00'],
  [180, '03:00'],
  [179.9, '02:59.9'],
  [0, '00:00.0'],
])('%s seconds read %s', (seconds, text) => expect(surplusText(seconds)).toBe(text))

// A limit that is zero as a number drops the threshold from the text, and a coupon without values
// gives no hint.
test.each([
  [{ coupon: { use_limit: 99, amount: 10 }, postage_type: '2' }, ['领券99减10', '免运费']],
  [{ coupon: { use_limit: '0.00', amount: 5 } }, ['领券减5']],
  [{ coupon: {} }, []],
])('the hints of %j', (goods, hints) => {
  expect(onCreateProductPlusInfo({ unique_key: 'a', ...goods })).toEqual(hints)
})
