/*
 * Prepares the user's bids and follows in the sample data, before or while a page is open.
 */
import { addBid, followsOf, lotsOf, nextPrice } from '../../../../sample/auction/house'
import { lotKey, named, type AuctionSession } from '../../../../sample/auction/sessions'
import type { TestPhone } from '../../phone'

export const as = '10026001'
/** No guide lies over the pages. */
export const storage = { SubscribeRemindGuid: '1', MyFollowGuide: '1', MyInvolvedGuide: '1' }

/** The user leads on a lot that no rival wants. */
export function bidOn({ sample }: TestPhone, session: AuctionSession, index = 0) {
  const lot = lotsOf(sample, session)[index]!
  lot.rivalTimes = []
  // The price is the next one allowed after the bids so far, so the user takes the lead.
  addBid(sample, lot, { price: nextPrice(lot), time: sample.clock.now(), account: as, name: '138****0001' })
  return lot
}

export function followSome({ sample }: TestPhone) {
  // Adds the session and its first lot for each of three sessions, six follows in all.
  for (const session of [named.ended, named.coming, named.parent])
    followsOf(sample.findUser(as)!)
      .add(`subject ${session.key}`)
      .add(`auction ${lotKey(session, 0)}`)
}
