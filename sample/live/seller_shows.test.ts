/*
 * Runs a show for half an hour of the sample's clock and checks that 44 items came up and no lot
 * for bidding was left open.
 */
import { expect, onTestFinished, test } from 'vitest'
import { lotsOf } from '../auction/house'
import { named } from '../auction/sessions'
import { Sample } from '../sample'
import { currentItem, makeShow } from './seller_shows'

test('a show goes through all its items, and knocks down its lots on the way', () => {
  const sample = new Sample([])
  onTestFinished(() => sample.close())
  const show = makeShow(sample, named.live.liveKey!, named.live.seller)
  const seen = new Set<string>()
  // The show moves on only when asked, so it is asked every 2 seconds rather than after one long
  // jump.
  for (let second = 0; second < 1800; second += 2) {
    seen.add(currentItem(sample, show)!.key)
    sample.clock.advance(2)
  }
  expect(seen.size).toBe(44)
  expect(lotsOf(sample, named.live).filter((lot) => !lot.closed && !lot.showOnly)).toEqual([])
})
