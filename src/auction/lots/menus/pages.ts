import type { FromData } from '@/core/from_data'
import type { RemindData } from '../auction_goods'

export interface OptOptions {
  /** Of the lot or the session. */
  unique_key: string
  /** From the top of the window, in px; the first opening's stays. */
  OffsetTop: number
  /** A session's rules. */
  TopicIntro: string | null
  Follow: boolean
  FollowType: 'auction' | 'subject'
  /** The window that gets `RefreshFollowStatus`. */
  FromViewId: string
}

export interface RemindRequest {
  RemindData?: RemindData | null
  unique_key: string
}

declare module '@/core/windows' {
  interface PageExtras {
    'mall/auction_opt_view': { options: Partial<OptOptions> }
    'mall/sc_subscribe_remind': RemindRequest & { FromData?: FromData | null }
    /** The top of the bell that it points at, in px. */
    'mall/sc_subscribe_remind_guid': { top: number }
  }
  interface PageEvents {
    /** Options that are left out keep their values. */
    ShowOptView: { options: Partial<OptOptions> }
    ShowSubscribeRemindView: RemindRequest
    RefreshFollowStatus: { FollowStatus: boolean; unique_key: string }
    RefreshFollowInfo: void
  }
}
