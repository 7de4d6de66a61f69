/*
 * Pins the price rules by tables: steps up and down, the rise to the next rung, and corrections of
 * bids that can't stand. Each row overrides the defaults of `terms`, so it shows just what matters
 * to its case.
 */
import { expect, test } from 'vitest'
import {
  onCheckAuctionOffer,
  onGetAddPrice,
  onGetNextPrice,
  onGetPerPrice,
  type PriceTerms,
} from './price_rules'

const terms = (given: Partial<PriceTerms>): PriceTerms => ({
  price: 500,
  hasBids: true,
  addPrice: 100,
  type: 1,
  ladder: [],
  fixedPrice: 0,
  ...given,
})
/**
 * The current price is itself a rung: with bids 1000 can't go down to 600, without bids it can.
 */
const own = { type: 1000, ladder: [300, 600, 1000], price: 600 }

test.each<[Partial<PriceTerms>, number, number, number]>([
  [{}, 800, 900, 700],
  [{}, 650, 750, 600],
  [{ hasBids: false }, 600, 700, 500],
  [{ hasBids: false }, 500, 600, 500],
  [{ type: 3 }, 200, 500, 0],
  [{ type: 3 }, 950, 1000, 800],
  [{ type: 3 }, 3500, 4000, 3000],
  [{ type: 3 }, 1e8, 1e8, 9e7],
  [own, 1000, 1000, 1000],
  [{ ...own, hasBids: false }, 1000, 1000, 600],
  [{ ...own, ladder: [] }, 700, 0, 700],
])('under %j, %i lies between its next price %i and its previous one %i', (given, from, next, previous) => {
  expect([onGetNextPrice(terms(given), from), onGetPerPrice(terms(given), from).price]).toEqual([
    next,
    previous,
  ])
})

// At 1000 the next rung is 1200, hence 200; above 1e8 there is none, so `addPrice` 100 steps in.
test('a ladder gives the step, as long as it has a rung left', () => {
  const steps = [1000, 1200, 3000, 1e8].map((price) => onGetAddPrice(terms({ type: 3, price })))
  expect(steps).toEqual([200, 300, 500, 100])
})

test.each<[Partial<PriceTerms>, number, number | undefined, string | undefined]>([
  [{}, 550, 600, '每次加价不能小于加价幅度'],
  [{ hasBids: false }, 400, 500, '出价必须大于等于当前价'],
  [{ hasBids: false }, 500, undefined, undefined],
  [{ type: 2, price: 1000 }, 1250, 1300, '每次加价不能小于加价幅度,并且必须是100的倍数'],
  [{ fixedPrice: 900 }, 1000, 900, '出价不能大于一口价'],
])('under %j, a bid of %i is corrected to %s', (given, bid, price, text) => {
  // A row without a price expects `undefined`, meaning that the bid stands.
  expect(onCheckAuctionOffer(terms(given), bid)).toEqual(price && { price, text })
})
