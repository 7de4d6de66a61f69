/**
 * Merges the extras and events of the association news pages into the window types. Of the events
 * only UpdateAssociationName carries a detail, and since both its fields are optional, a listener
 * must cope without either.
 */
type NoExtras = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    assoc_manager_news_main: NoExtras
    assoc_manager_news_sub: NoExtras
    assoc_mgr_release_news_main: NoExtras
    assoc_mgr_release_news_sub: NoExtras
    assoc_mgr_empty_view: { TipText: string }
    association_info_news_main: { AssocNumber: string }
    tabbar_sub_assoc_news: { AssocNumber: string }
    association_info_news: { AssocNumber: string }
  }
  interface PageEvents {
    RefreshAssocMgrNewsList: void
    AssocManagerReleaseNews: void
    ShowAssocMgrEmptyView: void
    CloseAssocMgrEmptyView: void
    UpdateAssociationName: { AssocName?: string; AssocState?: number | string }
  }
}
