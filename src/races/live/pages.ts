import type { MatchDetailsJson } from '../detail/match_details'

declare module '@/core/windows' {
  interface PageExtras {
    vexa_live_matches_main: Record<never, never>
    vexa_live_matches_sub: Record<never, never>
    /** `CateType` is "all", "association" or "shack". */
    vexa_live_match_channel_main: { name?: string; PlatformType: string; CateType?: string }
    vexa_live_match_channel_sub: Record<never, never>
    'match_detail/match_live_main': { unique_key: string; MatchDetailsJson: MatchDetailsJson }
  }
  interface PageEvents {
    ShareChannel: { strShareTitle: string; strShareUrl: string; strShareImg: string | null }
    /** From a frame at its list. A list of races takes the default order when none is named, and keeps its province. */
    sonShow: {
      CateType?: string
      setupText?: 'price'
      portText?: 'signup_price'
      downText?: 'asc' | 'desc'
      State?: string
    }
    InputSearch: { value: string }
  }
}
