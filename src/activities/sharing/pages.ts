/** `time` is the opening time, which only the hall knows. */
type Activity = { Key: string; time?: number }

declare module '@/core/windows' {
  interface PageExtras {
    vexa_share_navbottom: Record<never, never>
    vexa_share_courtesy_main: Record<never, never>
    vexa_share_courtesy_sub: Record<never, never>
    vexa_share_rule: Record<never, never>
    vexa_share_rule_sub: Record<never, never>
    vexa_sharing_activities_main: Record<never, never>
    vexa_sharing_activities_sub: Record<never, never>
    vexa_share_button_main: Activity
    vexa_share_button_sub: Record<never, never>
    vexa_share_details_main: Activity
    vexa_share_details_sub: Record<never, never>
    /** `strEnd`: the opener saw the activity as not started. */
    vexa_share_rankinglist_main: { Key: string; strEnd?: boolean }
    vexa_share_rankinglist_sub: Record<never, never>
  }
}
