import type { MallProjectDetail } from '../modules/activity_module'

type Category = { ShoppingKey: string; ClassifyId: number | string }

declare module '@/core/windows' {
  interface PageExtras {
    vexa_shopping_main: { unique_key: string }
    vexa_shopping_sub: { ShoppingKey: string; ShoppingHomeData: MallProjectDetail }
    vexa_shopping_goods_sort: Category
    vexa_shopping_goods_sub: Category
  }
  interface PageEvents {
    /** The cart may have changed; a tab's pages pass it up to the festival's badge. */
    RefreshShopCarInfo: void
    /** An empty `Id` names the featured tab. */
    /** A festival's tab by its id, a shop's by its type. */
    ChangeTableItem: { Id?: number | string; Type?: string }
    RefreshShoppingInfo: { ShoppingHomeData: MallProjectDetail }
    /** From a category's list to its sort bar: it holds show pigeons, or goods. */
    visibleView: void
    ShowView: void
  }
}
