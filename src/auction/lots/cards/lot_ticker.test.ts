/*
 * Runs the shared lot ticker on a faked clock against a stubbed `fetch`. Cards are made in an
 * effect scope that stands for the page, then time is moved on. `asked` collects the keys of each
 * request and `answer` decides the reply, so it must be set before the tick that asks.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import { phone } from '../../../../tests/phone'
import type { AuctionGoods } from '../auction_goods'
import { useLiveLot, type LotSync } from './lot_ticker'

let page: EffectScope
let asked: string[]
/** Nothing: the network is down. */
let answer: Partial<LotSync>[] | undefined
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000 + 1)

function card(
  unique_key: string,
  interval_times: number,
  more: Partial<AuctionGoods> = {},
  refreshes = true,
) {
  const lot: AuctionGoods = { unique_key, name: '', status: 2, curr_price: 100, interval_times, ...more }
  return page.run(() => useLiveLot(() => lot, refreshes))!
}

beforeEach(() => {
  phone.reset()
  vi.useFakeTimers()
  page = effectScope()
  asked = []
  answer = []
  vi.stubGlobal('fetch', async (_address: string, { body }: RequestInit) => {
    // Noted before the outage is thrown, so failed requests count too. The keys of one request
    // become one string, such as 'a,b'.
    asked.push([...new URLSearchParams(`${body}`).values()].join())
    if (!answer) throw new TypeError('Failed to fetch')
    return {
      status: 200,
      headers: new Headers(),
      text: async () => JSON.stringify({ code: 0, data: answer }),
    }
  })
})
afterEach(() => {
  page.stop()
  vi.useRealTimers()
})

test('asks in one request, every ten seconds, for the lots in their last eight minutes', async () => {
  const twins = [card('a', 481), card('a', 481)]
  card('b', 100)
  card('later', 495)
  card('on-site', 100, { b_scene_end: true })
  card('waiting', 100, { status: 1 })
  card('followed', 100, {}, false)
  answer = [{ unique_key: 'a', curr_price: 250000, offer_number: 3 }]
  await pass(11)
  // After one second `a` has come down from 481 to 480 and is due with `b`, and both again ten
  // seconds later. `later` only gets to 484.
  expect(asked).toEqual(['a,b', 'a,b'])
  for (const { value } of twins) expect(value).toMatchObject({ price: 250000, bids: 3, left: 470 })
})

test('lots that run out in one second are asked for once more, together, and live on if bids have extended them', async () => {
  const lot = card('a', 5, {}, false)
  await pass(0.4)
  // Made 0.4 seconds after `a`, it still ends with it, since ends are reckoned from the clock's
  // current tick.
  const later = card('b', 5, {}, false)
  answer = [{ unique_key: 'a', interval_times: 60 }]
  await pass(3.6)
  expect([lot.value.left, later.value.left]).toEqual([1, 1])
  await pass(1)
  expect([asked, lot.value.left, lot.value.runOut]).toEqual([['a,b'], 60, false])
  // `a` runs out again after its 60 seconds, and this answer confirms the end, which stops the
  // asking. `b` ended with the first answer, though that didn't list it.
  answer = [{ unique_key: 'a', interval_times: 0 }]
  await pass(120)
  expect([asked.length, lot.value.runOut]).toEqual([2, true])
})

test('an end that the server could not confirm is taken back by a later answer', async () => {
  const lot = card('a', 2, {}, false)
  answer = undefined
  await pass(2)
  expect(lot.value.runOut).toBe(true)
  await pass(10)
  expect([asked.length, phone.toasts.length]).toEqual([2, 1])
  answer = [{ unique_key: 'a', interval_times: 60 }]
  await pass(10)
  expect(lot.value).toMatchObject({ left: 60, runOut: false })
})

test('an outage is told once, however long its requests hang, and so is the next one', async () => {
  card('a', 470)
  const lose = () => new Promise((_resolve, reject) => setTimeout(reject, 25_000, new TypeError()))
  const answerAll = fetch
  for (const outages of [1, 2]) {
    vi.stubGlobal('fetch', lose)
    await pass(60)
    expect(phone.toasts).toHaveLength(outages)
    // Any good answer, even an empty list, ends the outage, so that the next failure is told
    // again.
    vi.stubGlobal('fetch', answerAll)
    await pass(30)
  }
})

test('rests below another page, and loses no time there', async () => {
  const lot = card('a', 400)
  phone.page.fire('WindowCovered')
  await pass(100)
  expect(asked).toEqual([])
  phone.page.fire('WindowOnTop')
  await pass(0)
  // 400 less the 100 covered seconds: the rest is worked out from a fixed end, not counted down
  // tick by tick.
  expect([lot.value.left, asked]).toEqual([300, ['a']])
})
