/**
 * Types the windows of the race statistics and the event that carries a `unique_key` between
 * windows.
 */
declare module '@/core/windows' {
  interface PageExtras {
    /** The key of the race. */
    'mall/sc_topic_match_statis_main': { unique_key: string }
    'mall/sc_topic_match_statis_sub': Record<never, never>
    'mall/sc_topic_match_owner_main': { unique_key: string; user_key: string }
    'mall/sc_topic_match_owner_sub': Record<never, never>
  }
  interface PageEvents {
    UpdateTopicUniqueKey: { unique_key: string }
  }
}
