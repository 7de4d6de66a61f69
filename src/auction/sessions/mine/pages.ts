type Nothing = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    'mall/sc_auction_follow_info_main': Nothing
    'mall/sc_involved_offer_goods_lsit': Nothing
    auction_partakes_main: Nothing
    /** Every type but "ing" is a list of ended auctions. */
    auction_partakes_sub: { AuctionType?: string }
  }
  interface PageEvents {
    CannelFollowSuccess: void
  }
}
