/** Which lives a tab lists. */
export interface LiveCategory {
  key: 'all' | 'gp' | 'club'
}

declare module '@/core/windows' {
  interface PageExtras {
    'live_manage/vexa_live_video_paixu_main': { key?: string }
    'live_manage/vexa_live_video_paixu_sub': LiveCategory
    'live_manage/vexa_live_video_paixu_gp': LiveCategory
    'live_manage/vexa_live_video_paixu_club': LiveCategory
    'live_manage/vexa_live_video_paixu_search': Record<never, never>
    'live_manage/vexa_live_video_paixu_search_sub': Record<never, never>
  }
  interface PageEvents {
    /** From a list at its frame, after every answer. */
    UpdateShareInfo: { ShareTitle?: string; ShareUrl?: string; ShareImage?: string | null }
    /** From the search at its results. */
    ShowList: { value: string }
  }
}
