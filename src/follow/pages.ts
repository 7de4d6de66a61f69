type NoExtras = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    'follow/vexa_follow_main': NoExtras
    'follow/vexa_follow_message': NoExtras
    'follow/vexa_follow_message_list': NoExtras
    /** The conversation of a message that the server knows, or one of the store. */
    'follow/vexa_follow_message_detail': { MessageID?: string; BodyType?: string; Title?: string }
    'follow/vexa_follow_follow': NoExtras
    'follow/vexa_follow_company': NoExtras

    // No screen opens these.
    'follow/vexa_follow_auction_topic': NoExtras
    'follow/vexa_follow_goods': NoExtras
    'follow/vexa_follow_newest': NoExtras
    'follow/vexa_follow_partake': NoExtras
    'follow/vexa_follow_search_main': NoExtras
    'follow/vexa_follow_search_sub': NoExtras
  }
  interface PageEvents {
    RefreshMessageList: void
    ClickFollowSearchBut: { Keyword: string }
    ShowFollowSearchEmptyView: void
  }
}
