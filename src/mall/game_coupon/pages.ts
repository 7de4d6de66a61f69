declare module '@/core/windows' {
  interface PageExtras {
    'mall/game_coupon/my_game_coupon_list': Record<never, never>
    'mall/game_coupon/use_game_coupon': { coupon_key: string }
    /** Of a ticket, or the key of the points goods that it is exchanged as. */
    'mall/game_coupon/support_company_list': { company_key: string }
  }
}
