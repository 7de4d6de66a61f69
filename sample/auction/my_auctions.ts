/** What a user follows and has bid on. */
import type { User } from '../account/users'
import type { AuctionGoods } from '../../src/auction/lots/auction_goods'
import { keptForUser, type Feature } from '../feature'
import { found, pageOf } from '../kit'
import { followsOf, leadingBid, lotOf, lotsBidOnBy, type Bid, type Lot } from './house'
import { proxyPriceOf } from './offers'
import { listedLot, topicInfo } from './records'
import { sessionOf } from './sessions'

const PAGE = 20

/** The last bids on the lots that the user has taken off the lists; a new bid brings a lot back. */
const hiddenBids = keptForUser(() => new Set<Bid>())

const lastBid = (user: User, { bids }: Lot) => bids.findLast(({ account }) => account === user.data.account)

/** The keys of the lots ("auction") or sessions ("subject") that the user follows, the latest first. */
export const followed = (user: User, kind: string) =>
  [...followsOf(user)].reverse().flatMap((follow) => (follow.startsWith(kind) ? follow.split(' ')[1]! : []))

export default {
  routes: {
    'GET follow-auction-{page}.html': ({ sample, user, keys }) =>
      pageOf(followed(user, 'auction'), keys.page, PAGE).map((key) => listedLot(sample, lotOf(sample, key)!)),

    'GET follow-subject-{page}.html': (request) =>
      pageOf(followed(request.user, 'subject'), request.keys.page, PAGE).map((key) =>
        topicInfo(request, sessionOf(key)!),
      ),

    'GET my-auction-{type:ing|end|all}-{page}.html': ({ sample, user, keys }): AuctionGoods[] => {
      const entries = lotsBidOnBy(sample, user.data.account)
        .map((lot) => ({ lot, bid: lastBid(user, lot)! }))
        .filter(({ lot }) => keys.type === 'all' || lot.closed === (keys.type === 'end'))
        .filter(({ bid }) => !hiddenBids(user).has(bid))
        .sort((one, other) => other.bid.time - one.bid.time)
      return pageOf(entries, keys.page, PAGE).map(({ lot, bid }) => {
        const proxyPrice = proxyPriceOf(sample, lot, user.data.account)
        return {
          ...listedLot(sample, lot),
          offer: {
            status: bid !== leadingBid(lot) ? 2 : lot.closed ? 3 : 1,
            price: proxyPrice ?? bid.price,
            proxy: Boolean(proxyPrice ?? bid.proxy),
          },
        }
      })
    },

    'POST my-auction-{key}-del.html': ({ sample, user, keys }) => {
      hiddenBids(user).add(found(lastBid(user, found(lotOf(sample, keys.key), 1130))))
    },
  },
} satisfies Feature
