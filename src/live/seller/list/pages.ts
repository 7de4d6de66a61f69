declare module '@/core/windows' {
  interface PageExtras {
    /** "auth": the sellers of the famous-pigeon mall. */
    'seller_live/seller_live_list_main': { Cate?: string }
    'seller_live/seller_live_list_sub': Record<never, never>
  }
  interface PageEvents {
    RefreshShareInfo: { shareUrl: string; shareImage?: string; shareDesc?: string }
  }
}
