/*
 * Follows the status of a user's bid while list price, live price and a fetched detail overtake
 * one another. Each step changes one ref and reads the computed status again.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import { phone } from '../../../../tests/phone'
import type { AuctionGoods } from '../auction_goods'
import { useOwnBid } from './own_bid'

afterEach(() => vi.unstubAllGlobals())

test('whoever is out stays so when others bid on, until he has bid again', async () => {
  phone.reset()
  const record = [{ self: false }, { self: true, price: 500, status: 2 }]
  const answer = { code: 0, data: { auction: { curr_price: 600 }, record } }
  // Only the first request is answered; later ones hang, so at 700 the status still rests on the
  // answer for 600.
  vi.stubGlobal('fetch', vi.fn(() => new Promise(() => {})).mockResolvedValueOnce(Response.json(answer)))
  const leadingAt = (price: number) =>
    ({ unique_key: 'a', curr_price: price, offer: { status: 1, price } }) as unknown as AuctionGoods
  const [lot, price] = [shallowRef(leadingAt(500)), shallowRef(600)]
  const own = effectScope().run(() =>
    useOwnBid(
      () => lot.value,
      () => price.value,
    ),
  )!
  const status = () => own.value?.status
  await vi.waitFor(() => expect(status()).toBe(2))
  price.value = 700
  expect(status()).toBe(2)
  // The list's 800 is newer than the answer's 600, so its own offer counts again.
  lot.value = leadingAt(800)
  expect(status()).toBe(1)
  price.value = 900
  expect(status()).toBe('')
})
