import type { Figure } from '@/core/format'
import type { ChatRoomData, LiveStatus } from '../live_data'

export const ANNOUNCED = 1

interface ShareData {
  share_url?: string
  share_desc?: string
  share_icon?: string
}

/** A live without `chat_key` or `chat_topic` has neither chat nor notices. */
export interface SellerLiveData extends Partial<ChatRoomData>, ShareData {
  unique_key: string
  status: LiveStatus
  title: string
  start_time: number
  entity_name: string
  entity_icon?: string
  online_count?: Figure
  /** Viewers may write. */
  is_chat: boolean
  play_url: string
}

export interface SellerLiveListItem {
  unique_key: string
  cover: string
  status: LiveStatus
  title: string
  /** The seller. */
  company: string
  start_time: number
}

export interface SellerLiveListAnswer extends ShareData {
  list: SellerLiveListItem[]
}
