/**
 * Gives the shop's three information pages one shape of extras.
 */
export type ShopKey = { unique_key: string }

declare module '@/core/windows' {
  interface PageExtras {
    seller_mall_info_main: ShopKey
    seller_mall_info_sub: ShopKey
    seller_mall_info_album: ShopKey
  }
}
