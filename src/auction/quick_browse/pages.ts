import type { QuickBrowseItem } from './records'

type Nothing = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    /** With "subject" the keys are the session and the lot to start with; otherwise the first is that lot. */
    'mall/sc_quick_browse_list_main': { TableType?: string; second_key?: string; three_key?: string }
    'mall/sc_quick_browse_list_sub': Nothing
    'mall/sc_quick_search_list_main': Nothing
    'mall/sc_quick_search_list_sub': Nothing
    'mall/sc_quick_browse_search_main': {
      Keyword: string
      /** The next page to load. */
      CurPage: number
      QuickBrowseData: QuickBrowseItem[]
      ShowIndex: number | string
    }
    'mall/sc_quick_browse_search_sub': Nothing
  }
  interface PageEvents {
    RefreshGoodsInfo: void
    QuickBrowseSearch: { Keyword: string }
  }
}
