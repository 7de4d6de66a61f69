import type { Figure } from '@/core/format'
import type { NotifyConfig } from '@/widgets/chat/push_message'
import type { JumpTarget } from '@/navigation/jump'
import type { AuctionBidRecord, CornerIcon, FullAuctionGoods } from '../lots/auction_goods'
import type { TopicInfo } from '../lots/topic_info'

export interface HallNotice {
  /** Empty for none. */
  horse_lamp?: string
  horse_loop?: boolean | number
  /** Minutes between repeats. */
  horse_times?: Figure
}

export interface HallSubject
  extends Pick<TopicInfo, 'unique_key' | 'name' | 'status' | 'share_url' | 'share_image'>, HallNotice {
  /** 1 not started, 2 or none live, 3 ended. */
  live_status?: Figure
  live_cover?: string
  /** The cameras have low-latency addresses too. */
  isRTC?: boolean | number
  rostrum_video_url?: string
  dove_video_url?: string
  rostrum_video_udp?: string
  dove_video_udp?: string
}

/** Here the owner is `dove_user`. */
export type HallLot = Omit<FullAuctionGoods, 'dove_owner'> & { dove_user?: string }

/** The answer of `hall-detail-<key>.html` and `hall-interval-detail-<key>.html`. */
export interface HallDetail {
  subject: HallSubject
  /** The lot that is up. */
  product?: HallLot | null
  /** At most ten, the newest first. */
  record?: AuctionBidRecord[] | null
  left_amount?: Figure | null
  proxy?: { price: Figure } | null
  /** The seconds between two requests. */
  sync_rate?: Figure
  seller?: { entity_name?: string; icon?: string } | null
  order_number?: Figure
  corner_icon?: CornerIcon | null
  notify_config?: NotifyConfig | null
  live_topic?: string
  /** The sounds that introduce the lot and its leading bid. */
  voice?: string
  offer_voice?: string
  advert_list?: (JumpTarget & { image: string })[] | null
  credit_amount?: Figure
}

/** The `account` of a bid by the lot's owner. */
export const OWNERS_BID = '鸽主出价'

export const liveStatusOf = ({ live_status }: HallSubject) => Number(live_status ?? 2)
