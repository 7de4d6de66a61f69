/*
 * Declares what the older bid pages are opened with; the two `_sub` pages take nothing, and
 * `RefershAuctionDetail` carries nothing.
 */
import type { BidExtras } from '../place/pages'

declare module '@/core/windows' {
  interface PageExtras {
    auction_place_bid_page: BidExtras
    auction_place_bid_page_sub: Record<never, never>
    auction_offer_record: { GoodsId: string }
    auction_offer_record_sub: Record<never, never>
    half_offer_target_reward: { GoodsId: string }
  }
  interface PageEvents {
    RefershAuctionDetail: void
  }
}
