/*
 * Types the bid record pages: one takes the lot's id, the other ready bids.
 */
import type { AuctionBidRecord } from '@/auction/lots/auction_goods'

declare module '@/core/windows' {
  interface PageExtras {
    'mall/sc_offer_record_main': { GoodsId: string }
    /** The first page of bids. */
    'mall/sc_offer_record_sub': { RecordData: AuctionBidRecord[] }
  }
}
