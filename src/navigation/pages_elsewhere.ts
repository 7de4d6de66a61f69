export {}

/** The pages that openers and jumps lead to, until their features list them in a `pages.ts` of their own. */
declare module '@/core/windows' {
  interface PageExtras {
    // Auctions
    'mall/sc_quick_browse_list_main': { TableType: string; second_key: string; three_key: string }
  }
}
