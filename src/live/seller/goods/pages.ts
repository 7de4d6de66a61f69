import type { Figure } from '@/core/format'
import type { Deal } from './live_product'

export interface GoodsListRequest {
  LiveUniqueKey: string
  /** For the badge of the orders. */
  OrderNumber: number
  /** Of the item that is being presented, if there is one. */
  Rank?: Figure
  AuctionProductKey?: string
}

declare module '@/core/windows' {
  interface PageExtras {
    'seller_live/seller_live_goods_list_main': GoodsListRequest
    'seller_live/seller_live_goods_list_sub': GoodsListRequest
  }
  interface PageEvents {
    OpenLiveGoodsListView: GoodsListRequest
    HideGoodsListView: void
    RefreshOfferAmount: void
    /** These two go from a card to its own window. */
    AuctionEnd: Deal
    OpenHalfDoveOwnerView: { DoveOwner: string; subject_key: string }
  }
}
