import { GetFromData } from '@/core/from_data'
import { plusStorageGetItem, plusStorageSetItem } from '@/core/storage'
import { runtime } from '@/runtime'

export const voteLimitKeys = {
  auctioneer: 'CeremonyAuctioneerVoteLimit',
  company: 'CeremonyCompanyVoteLimit',
  match: 'CeremonyMatchVoteLimit',
  goods: 'CeremonyGoodsVoteLimit',
}
export type VoteKind = keyof typeof voteLimitKeys

export const SetCeremonyVoteLimitNum = (kind: VoteKind, count: number | string | undefined) =>
  plusStorageSetItem(voteLimitKeys[kind], `${Number(count) || 0}`)

export const GetCeremonyVoteLimitnum = (kind: VoteKind) => Number(plusStorageGetItem(voteLimitKeys[kind]))

/** What a vote button hands to the vote tips. */
export interface Ballot {
  prize_key?: string
  prize_name?: string
}

export interface CastVote {
  unique_key: string
  VoteLimit: number
  VoteNumber: number
  VoteTypeKey?: VoteKind
}

/** The list that this screen was opened from, which hears of votes too. */
export function callerWindow() {
  const from = GetFromData()
  return from ? runtime.windows.find(from.FromViewId) : null
}
