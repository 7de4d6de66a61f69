import type { OpenedNews } from './news_common'

declare module '@/core/windows' {
  interface PageExtras {
    read_news: OpenedNews
    tabbar_home_news_common: {
      /** Full addresses; "@PAGE" is the time of the newest item, or the next page. */
      HomeReqUrl: string
      PrevReqUrl: string
      NextReqUrl: string
      HomeBody?: string
      /** Where the decorated items lie in an answer. */
      NewsDataType?: string
      /** A pull-down loads the feed anew. */
      IsNeedFiltrate?: boolean
      /** In the World Cup's portal. */
      WorldKey?: string
    }
  }
  interface PageEvents {
    OpenReadNewsView: OpenedNews
    /** `praise` is how many like it now. */
    ArticleLiked: { unique_key: string; praise: number }
    ChangeTabbarType: { WorldKey?: string; type?: number } | undefined
    /** `WebviewId` is the feed's window, for a host with several. */
    ShowNewsEmptyView: { TipText?: string; WebviewId?: string } | undefined
    /** The feed has something to show. */
    HideNewsEmptyView: { WebviewId?: string } | undefined
    UpdateHomePlusInfo: { PlusInfo: unknown }
  }
}
