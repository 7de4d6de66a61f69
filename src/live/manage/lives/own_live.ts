import type { LiveStatus } from '@/live/live_data'

export interface MyLiveItem {
  unique_key: string
  title: string
  start_time: number | null
  /** Minutes used. */
  duration: number
  category_name: string | null
  status: LiveStatus
}

export interface MyLiveList {
  /** The seconds that the account has left. */
  info?: { times: number | null }
  list: MyLiveItem[]
}

export const LOFT = 1
export const CLUB = 2

interface OwnLive {
  /** A loft or a club; empty for none. */
  live_category: number | string | null
  live_company: string | null
  title: string
  status: LiveStatus
  is_close: boolean
}

export interface LiveInfo extends OwnLive {
  cover: string
  start_time: number | null
  show: boolean | number
  desc: string
  /** The embed code of the replay. */
  vod_url?: string | null
}

export interface LivePushInfo extends OwnLive {
  push_url: string
  push_query: string
  push_address: string
  /** Both in minutes. */
  duration: number
  surplus_times: number
}

export const statusTags: Record<number, { text: string; look: string } | undefined> = {
  1: { text: '未开始', look: '' },
  2: { text: '直播中', look: 'red solid' },
  3: { text: '已结束', look: 'grey' },
  4: { text: '已封禁', look: 'orange' },
  5: { text: '回放', look: 'green' },
}

/** 0 for none. */
export function categoryOf({ live_category }: OwnLive) {
  if (!Number(live_category)) return 0
  return Number(live_category) === LOFT ? LOFT : CLUB
}
