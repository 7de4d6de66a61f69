import type { VoteOrder } from './vote'

/** The sort order and the item's key. */
type Place = { styId?: VoteOrder; actId?: string }
type Item = { voteId: string; stateId?: number; unique_key?: string }

declare module '@/core/windows' {
  interface PageExtras {
    tabbar_home_vote: { unique_key: string }
    vote_main_index: Item
    vote_main: Item
    vote_main_search: Place & { unique_key: string }
    'vote-search': Record<never, never>
    /** `bcd` is 1 from the search, which then gives its text and the activity's key, and 0 from the grid. */
    vote_detail: Place & { unique_key: string; bcd?: 0 | 1; val?: string; unique_keyA?: string }
  }
  interface PageEvents {
    tabbarVote: void
    onClickStyle: { index: VoteOrder }
    /** Names the activity. */
    actId: { unique_key: string }
    refreshIndex: Place
    turnTime: Place
  }
}
