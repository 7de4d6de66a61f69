import type { FromData } from '@/core/from_data'

export interface BidExtras {
  GoodsId: string
  /** Whom to tell of an accepted bid. */
  FromData?: FromData | null
}

export interface ProxyExtras extends BidExtras {
  /** The generation of the page that began it: "v1" or "v2". */
  second_key?: string
  HaveProxy?: boolean
}

declare module '@/core/windows' {
  interface PageExtras {
    'mall/sc_auction_offer_bid_page': BidExtras
    'mall/sc_auction_proxy_bid_main': ProxyExtras
    'mall/sc_auction_proxy_bid_sub': Record<never, never>
  }
}
