import type { FromData } from '@/core/from_data'

export interface LiveApplyReview {
  /** The user has seen that the application passed. */
  review: boolean
  /** 0 pending, 1 passed, 2 refused. */
  status: 0 | 1 | 2
  opinion?: string | null
}

type Return = { FromData?: FromData | null }

declare module '@/core/windows' {
  interface PageExtras {
    /** Without `Data` the application has just been sent. */
    'live_manage/vexa_live_video_examine': Return & { Data?: LiveApplyReview | null }
    'live_manage/live_video_apply_index': Return
    'live_manage/live_video_apply_policy': Return
    'live_manage/live_video_apply_info_main': Return
    'live_manage/live_video_apply_info_sub': Record<never, never>
  }
}
