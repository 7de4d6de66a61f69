/**
 * Merges the famous mall's pages into the types of '@/core/windows'; the sort pages can do without
 * the key that the list page requires.
 */
declare module '@/core/windows' {
  interface PageExtras {
    /** It reads neither. */
    vexa_shopping_famous_pigeon_mall: { ItemIndex?: number; ProductType?: number }
    /** "auction", "purchase" or "seller". */
    vexa_shopping_famous_list_main: { unique_key: string }
    vexa_auction_pigeon_sort: { unique_key?: string }
    vexa_purchase_pigeon_sort: { unique_key?: string }
    vexa_mall_exhibition_pigeon_main: Record<never, never>
    vexa_mall_exhibition_pigeon_sub: Record<never, never>
  }
}
