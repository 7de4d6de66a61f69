import type { FromData } from '@/core/from_data'

interface LotExtras {
  GoodsId: string
  /** The lot is seen as one of a classified session. */
  Classis?: boolean
  FromData?: FromData | null
}

declare module '@/core/windows' {
  interface PageExtras {
    'mall/sc_auction_goods_detail': LotExtras & {
      ClassisKey?: string
      ClassifyKey?: string | null
      second_key?: string
    }
    auction_details: LotExtras
    auction_attention_matters: Record<never, never>
  }
  interface PageEvents {
    RefreshMallAuctionDetails: void
  }
}
