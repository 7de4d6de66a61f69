/**
 * Declares what a shop's goods pages are opened with. The classify page takes the shop's key
 * alone, while the list and sort pages share one shape whose other fields are optional.
 */
export interface ShopListExtras {
  /** Of the shop. */
  unique_key: string
  GroupId?: number | string
  /** Chooses what the search looks for. */
  CateType?: 'purchase' | 'auction'
  ProductType?: number | string
}

declare module '@/core/windows' {
  interface PageExtras {
    seller_online_mall_classify: { unique_key: string }
    seller_classify_goods_list_main: ShopListExtras
    seller_classify_goods_sort: ShopListExtras
    seller_classify_goods_list_sub: ShopListExtras
    seller_discount_goods_list_main: ShopListExtras
    seller_discount_goods_sort: ShopListExtras
    seller_discount_goods_list_sub: ShopListExtras
  }
}
