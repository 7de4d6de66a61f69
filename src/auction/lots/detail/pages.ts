import type { FromData } from '@/core/from_data'

/** What a list has shown of a lot. */
export interface KnownLot {
  name: string
  image?: string
}

declare module '@/core/windows' {
  interface PageExtras {
    'mall/sc_auction_goods_detail': {
      GoodsId: string
      /** The lot is seen as one of a classified session. */
      Classis?: boolean
      FromData?: FromData | null
      ClassisKey?: string
      ClassifyKey?: string | null
      second_key?: string
      /** Lets the page lay it out before its answer is there. */
      Known?: KnownLot
    }
    auction_attention_matters: Record<never, never>
  }
}
