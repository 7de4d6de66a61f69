declare module '@/core/windows' {
  interface PageExtras {
    'mall/sc_auction_manual_main': { unique_key: string }
    'mall/sc_auction_manual_owner_sub': Record<never, never>
    'mall/sc_auction_manual_goods_sub': Record<never, never>
  }
  interface PageEvents {
    ClickSearchManual: { Keyword?: string }
    /** At the tab that has just been shown: the search box is empty again. */
    ShowRefreshManual: void
    /** Empties the search box. */
    clearFrom: void
  }
}
