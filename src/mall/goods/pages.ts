import type { FromData } from '@/core/from_data'

type GoodsExtras = { GoodsId: string; FromData?: FromData | null }

declare module '@/core/windows' {
  interface PageExtras {
    mall_details_main: GoodsExtras
    /** A lot, on its older page. */
    auction_details: GoodsExtras & { Classis?: boolean }
    mall_exhibition_pigeon_detail: GoodsExtras
    'goods/gift_goods_details': GoodsExtras
    /** The goods whose gifts are listed. */
    half_exhibition_gift_list: { goodsId: string }
    mall_goods_detail_reminder: Record<never, never>
  }
  interface PageEvents {
    RefreshMallAuctionDetails: void
    /** With a key, the page shows those goods in place of its own. */
    RefreshMallDetails: { GoodsId?: string } | undefined
  }
}
