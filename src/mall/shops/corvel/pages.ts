/**
 * Adds this section's pages, with the extras that each takes, and two refresh events to the types
 * of the window module. `NoExtras` has no possible key, so it marks pages that are opened without
 * data.
 */
type NoExtras = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    'mall/corvel/genuine_subject_index': NoExtras
    'mall/corvel/genuine_subject_home': NoExtras
    /** The height of the home's title bar, in px. */
    'mall/corvel/genuine_subject_menu': { TopOffset?: number }
    'mall/corvel/genuine_subject_list_main': NoExtras
    'mall/corvel/genuine_subject_list_sub': NoExtras
    'mall/corvel/genuine_subject_news_main': NoExtras
    'mall/corvel/genuine_subject_news_sub': NoExtras
    'mall/corvel/genuine_report_list_main': NoExtras
    'mall/corvel/genuine_report_list_sub': NoExtras
    'mall/corvel/genuine_seller_intro': { unique_key: string }
  }
  interface PageEvents {
    RefreshSubjectList: void
    RefreshNewsList: void
  }
}

/**
 * Repeats the names in `PageEvents` above; a further refresh event has to be added to both.
 */
export type RefreshEvent = 'RefreshSubjectList' | 'RefreshNewsList'
