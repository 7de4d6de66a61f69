/*
 * Types the filters that the goods lists are opened with and merges their pages and the list event
 * into '@/core/windows'.
 */
import type { GoodsListChange } from './goods_list'

export type CateType = 'all' | 'purchase' | 'auction'

export interface GoodsFilter {
  /**
   * Number or text, so compare it by value.
   */
  CateType?: CateType
  ProductType?: number | string
  /** The coupon whose goods are listed. */
  Coupons?: { unique_key: string; use_limit?: number | string; amount?: number | string }
}

declare module '@/core/windows' {
  interface PageExtras {
    /** `ItemIndex` is the tab shown first. */
    vexa_mall_goods_list_index: Omit<GoodsFilter, 'CateType'> & { ItemIndex?: number }
    vexa_mall_goods_list_main: { CateType: 'purchase' | 'auction'; ProductType?: number | string }
    vexa_mall_goods_sort: GoodsFilter
    vexa_mall_auction_goods_sort: GoodsFilter
    vexa_mall_goods_list_sub: GoodsFilter
    vexa_mall_goods_list_search_main: Omit<GoodsFilter, 'Coupons'>
    vexa_mall_goods_list_search_sub: Record<never, never>
    vexa_mall_seller_list_main: Record<never, never>
    vexa_mall_seller_list_sub: { unique_key?: string }
  }
  interface PageEvents {
    /**
     * `useGoodsList` listens for this. Fields left out keep their earlier values, so a sort bar
     * sends only what has changed, and each event loads the list anew.
     */
    RefreshGoodsList: GoodsListChange
  }
}
