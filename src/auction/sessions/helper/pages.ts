declare module '@/core/windows' {
  interface PageExtras {
    /** The tab shown first: 1 famous owners, 2 hot lots. */
    'mall/sc_auction_helper': { type?: number }
  }
}
