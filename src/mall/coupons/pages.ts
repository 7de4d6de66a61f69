export {}

declare module '@/core/windows' {
  interface PageExtras {
    mall_details_coupons_list_main: { GoodsId: string }
    mall_details_coupons_list_sub: { GoodsId: string }
  }
}
