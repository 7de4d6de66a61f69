import type { NotifyConfig } from '@/widgets/chat/push_message'

/** 1 not started, 2 live, 3 ended, 4 banned, 5 replay. */
export type LiveStatus = 1 | 2 | 3 | 4 | 5
export const LIVE = 2
export const ENDED = 3
export const REPLAY = 5

/** How a room's chat and notices are reached. */
export interface ChatRoomData {
  chat_key: string
  chat_topic: string
  live_topic: string
  notify_config: NotifyConfig
}

export interface LiveData extends ChatRoomData {
  title: string
  status: LiveStatus
  play_url: string
  cover: string
  /** The markup of the replay's player. */
  vod_content: string
  browses_number: number
  is_chat: boolean
  /** The linked race; empty for none. */
  relation_id: string
  is_championship: boolean
  desc: string
  share_title: string
  share_url: string
  share_icon: string
}

export interface LiveSyncData {
  /** The live may be played. */
  allow: boolean
  status: LiveStatus
  browses_number: number
}

export interface LiveResultRow {
  rank: number | string
  /** A country code. */
  country: string
  user_name: string
  format_ring: string
  /** In metres a minute. */
  speed: number | string
  come_time: string
}

export interface LiveListItem {
  unique_key: string
  title: string
  cover: string
  /** 1 when the cover was uploaded. */
  manual_cover: number
  is_default_cover: boolean
  /** The video cloud of the recording, 1 or 2. */
  live_type: number
  status: LiveStatus
  start_time: number | null
  browses_number: number
}

export interface LiveListAnswer {
  list: LiveListItem[]
  share_url: string
  image: string
}
