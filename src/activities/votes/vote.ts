/*
 * Sends votes for candidates and keeps what is on screen in step with them. `useVote` checks that
 * the item has begun, sends the vote and reloads when the screen proves out of date; `useListVote`
 * builds on it and changes just the one cell after a counted vote. The remaining functions read
 * the voted mark and group search results by item.
 */
import * as Code from '@/core/result_codes'
import { post } from '@/core/server'
import { refuses } from '@/widgets/answers/up_to_date'
import { useSending } from '@/widgets/forms/form'
import { useJustMoved } from '@/widgets/lists/just_moved'
import type { PagedList } from '@/widgets/lists/paged_list'

export const VoteItemStatus = { waiting: 0, running: 1, ended: 2 } as const

/** 1 by votes, 2 by number. */
export type VoteOrder = 1 | 2

export interface VoteItem {
  unique_key: string
  title: string
  content?: string
  /** A whole address. */
  app_icon?: string
  start_time?: number
  end_time: number
  status: number
  voted?: boolean | number
  finalists_count?: number
  candidate_number?: number
  record_number?: number
}

export interface VoteActivity {
  activity?: { app_icon?: string }
  item?: VoteItem[]
}

export interface VoteCandidate {
  unique_key: string
  icon?: string
  number: number | string
  record_number: number | string
  name: string
  rank?: number | null
  voted?: number
}

export interface VoteCandidatePage {
  item?: VoteItem[]
  /** Its key. */
  activity?: string
  candidate?: VoteCandidate[]
}

/**
 * Results may span several items, so each one carries the id, name and status of its own.
 */
export interface VoteSearchResult extends VoteCandidate {
  item_id: string
  item_name: string
  item_status: number
}

export interface VoteCandidateDetail extends VoteCandidate {
  status: number
  intro?: string
}

/**
 * Accepts true as well as 1; a missing mark counts as not voted.
 */
export const hasVoted = ({ voted }: { voted?: boolean | number }) => Number(voted) === 1

/**
 * The count may be text, so it is converted first: "41" becomes 42, not "411". The mark is set to
 * 1, which `hasVoted` looks for.
 */
export const withVote = ({ record_number }: VoteCandidate) => ({
  record_number: Number(record_number) + 1,
  voted: 1,
})

/** Gives the function that votes, and tells whether the vote has been counted. `status` is that of the candidate's item. */
export function useVote(reload: () => unknown) {
  const { send } = useSending()
  return async ({ unique_key }: VoteCandidate, status?: number) => {
    const key = encodeURIComponent(unique_key)
    const waits = () => status === VoteItemStatus.waiting
    // Kept from before the check, because `read` may replace `status` while it runs.
    const waited = waits()
    async function read() {
      const options = { expect: ['status' as const], changes: false, queued: true, waiting: false }
      const reply = await post<VoteCandidateDetail>(`candidate-detail-${key}.html`, { order: 1 }, options)
      // Writes to the parameter that `waits` closes over, so the next check sees the server's
      // status.
      if (reply.ok) status = Number(reply.data.status)
      return reply.ok
    }
    if (await refuses(() => waits() && '投票还未开始', read)) return false
    const { ok, code } = await send(`candidate-voted-${key}.html`, null, { queued: true })
    // If the item was shown as waiting but the vote went out, or the vote had been cast before,
    // the screen is behind the server. The reload isn't awaited, so the caller gets its result at
    // once.
    if (waited || code === Code.votedAlready) void reload()
    return ok
  }
}

/** The cells keep their order: the next tap would meet somebody else. */
export function useListVote<Candidate extends VoteCandidate>(list: PagedList<Candidate>) {
  const vote = useVote(list.renew)
  const justMoved = useJustMoved(list)
  // A tap while `justMoved` holds is dropped, as it may have been meant for another cell. After a
  // counted vote the candidate is changed in place; its `rank` is left alone.
  return async (candidate: Candidate, status?: number) => {
    if (!justMoved() && (await vote(candidate, status)))
      list.change(candidate, withVote(candidate) as Partial<Candidate>)
  }
}

/** A new group starts wherever the item changes. */
export function groupsOf(results: VoteSearchResult[]) {
  // Only neighbours are joined: items A, A, B, A give three groups, the last with a single A. No
  // group is ever empty, which is why its first entry can be read without a check.
  const groups: VoteSearchResult[][] = []
  for (const result of results) {
    if (groups.at(-1)?.[0]!.item_id !== result.item_id) groups.push([])
    groups.at(-1)!.push(result)
  }
  return groups
}
