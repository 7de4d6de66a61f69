declare module '@/core/windows' {
  interface PageExtras {
    news_search_main: {
      /** The first word of the path, such as "chinacup"; "home" when absent. */
      SearchType?: string
      Number?: string | number
    }
    news_search_sub: { Number?: string | number }
    news_history: Record<never, never>
  }
  interface PageEvents {
    SearchInputFocus: void
    ClickNewsSearchBut: { Keyword: string; SearchType: string }
  }
}
