import type { FromData } from '@/core/from_data'

type NoExtras = Record<never, never>
type Key = { unique_key: string }
type Return = { FromData?: FromData | null }

/** The pages that openers and jumps lead to, until their features list them in a `pages.ts` of their own. */
declare module '@/core/windows' {
  interface PageExtras {
    // Live video
    'live_manage/vexa_live_video_administration': NoExtras
    'live_manage/vexa_live_video_examine': Return & { Data: { review?: boolean } | null }
    'live_manage/live_video_apply_index': Return

    // Auctions
    'mall/sc_quick_browse_list_main': { TableType: string; second_key: string; three_key: string }
  }
}
