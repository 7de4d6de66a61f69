/*
 * Runs the auction house on a sample clock that the tests move by hand, and checks its lots, bids,
 * halls and closing. Every test gets a new `Sample`, so bids and time don't carry over;
 * `listeners` belongs to the module and does, so a test must take its own out again.
 */
import { afterEach, expect, test } from 'vitest'
import { DAY, HOUR } from '../kit'
import { Sample } from '../sample'
import {
  addBid,
  allLots,
  currentLot,
  listeners,
  lotOf,
  lotsOf,
  nextPrice,
  sessionStatus,
  statusOf,
  type Lot,
} from './house'
import { ownerRecord } from './owners'
import { ladderOf } from './prices'
import { lotKey, named } from './sessions'

let sample = new Sample([])
afterEach(() => {
  sample.close()
  sample = new Sample([])
})

/**
 * Goes straight to `addBid`, past the judging of offers. Because it has an account, the lot is
 * watched from then on.
 */
const bid = (lot: Lot, price = nextPrice(lot)) =>
  addBid(sample, lot, { price, time: sample.clock.now(), account: '10026001', name: '100****6001' })

test('has lots of every status and all terms, whose bids rise and keep to their ladders', () => {
  // Rivals never bid a fixed price, so without this purchase no lot would have status 5.
  bid(lotOf(sample, lotKey(named.parent, 4))!, lotOf(sample, lotKey(named.parent, 4))!.fixedPrice)
  const lots = allLots(sample)
  const kinds = (of: (lot: Lot) => unknown) => new Set(lots.map(of)).size
  expect(kinds(({ key }) => key)).toBe(lots.length)
  expect(kinds((lot) => statusOf(lot, sample.clock.now()))).toBe(5)
  expect([kinds(({ stepType }) => stepType), kinds(({ depositRow }) => depositRow)]).toEqual([4, 11])
  for (const lot of lots) {
    const prices = lot.bids.map(({ price }) => price)
    // The set also drops repeats, so a price bid twice fails as well as a falling one.
    expect(prices).toEqual([...new Set(prices)].sort((one, other) => one - other))
    // Lots without a ladder pass, as `undefined` is not `false`. The opening price isn't checked.
    expect(prices.slice(1).filter((price) => ladderOf(lot)?.includes(price) === false)).toEqual([])
  }
})

test.each([0, HOUR, 30 * DAY])(
  'after %i seconds the halls run, and a lot is in its last minutes',
  (seconds) => {
    sample.clock.advance(seconds)
    for (const session of [named.videoHall, named.oneByOneHall, named.rolling]) {
      expect(sessionStatus(sample, session)).toBe(3)
      expect(currentLot(sample, session)!.end - sample.clock.now()).toBeLessThanOrEqual(480)
    }
  },
)

test('late bids keep a lot up in its hall, and it closes by itself', () => {
  const closed: string[] = []
  listeners.close.push((_sample, { key }) => closed.push(key))
  // One second past the end of the lot that is up, so the next has just got its turn.
  sample.clock.advance(currentLot(sample, named.oneByOneHall)!.end - sample.clock.now() + 1)
  const lot = currentLot(sample, named.oneByOneHall)!
  for (let round = 0; round < 8; round++) {
    // Five seconds before the end, so each bid puts it off.
    sample.clock.advance(lot.end - sample.clock.now() - 5)
    expect(currentLot(sample, named.oneByOneHall)).toBe(lot)
    bid(lot)
  }
  expect(closed).not.toContain(lot.key)
  // Nobody asks for the lot here: the watch that the bids started must close it.
  sample.clock.advance(21)
  expect(closed).toContain(lot.key)
  listeners.close.pop()
})

test("an owner's panel agrees with the lots", () => {
  const [champion] = lotsOf(sample, named.parent)
  const owner = ownerRecord(sample, named.parent, champion!.bird!.owner)!
  expect(owner.race!.at(-1)!.max).toBe(1)
  expect(owner.dove![0]).toMatchObject({ unique_key: champion!.key, price: champion!.bids.at(-1)!.price })
})
