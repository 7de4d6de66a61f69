import type { MallHomeData } from './mall_home'

declare module '@/core/windows' {
  interface PageExtras {
    /** `SelectTable` is "home", "cart" or "center". */
    vexa_online_mall_index: { SelectTable?: string; FromViewId?: string }
    /** The mall has the homes' answer already, unless the user is quicker. */
    vexa_online_mall_new: { MallHome?: MallHomeData }
    vexa_online_mall_home: { MallHome?: MallHomeData }
    vexa_mall_customer_service: Record<never, never>
  }
  interface PageEvents {
    /** At the pages of the mall's tabs, whenever one is chosen. */
    ShowOnlineMallHomeView: void
    RefreshShoppingCart: void
    RefreshOnlineMallMy: void
    /** At the page that has opened the mall, when the user leaves it. */
    RefreshMallInfo: void
  }
}
