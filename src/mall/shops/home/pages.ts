export interface ShopExtras {
  unique_key: string
  /** The type of the tab to show first. */
  Table?: string
}

declare module '@/core/windows' {
  interface PageExtras {
    seller_online_mall_index: ShopExtras
    seller_online_mall_home: ShopExtras
  }
}
