import type { TopicInfo } from '../topic_info'

export type HallTopic = Pick<
  TopicInfo,
  'unique_key' | 'auction_type' | 'status' | 'increment_start' | 'seller_live_key' | 'scene_start'
>

/** 0 none, 1 a plain network auction, 2 on site and broadcast, 3 with the seller's own live, 4 closing one by one. */
export type AuctionLiveType = 0 | 1 | 2 | 3 | 4

/** The lot that a session is closing now. */
export interface CurrentInfo {
  unique_key?: string
  name?: string
  auction_type?: number | string
  /** Stands in the place of the second line. */
  live_status_text?: string
}

export interface HallLook {
  title: string
  text: string
  button?: string
  isLive: boolean
}

/** The first-generation page doesn't ask whether a session on site is still bidding. */
export function liveTypeOf(topic: HallTopic, older = false): AuctionLiveType {
  const type = Number(topic.auction_type)
  if (type === 1 && topic.increment_start) return 4
  if (topic.seller_live_key) return 3
  if (type === 1) return 1
  return type === 2 && topic.scene_start && (older || Number(topic.status) === 3) ? 2 : 0
}

/** A seller's live goes on between two lots. */
const fits = (info: CurrentInfo, type: AuctionLiveType) =>
  type === 3 || (Boolean(type && info.unique_key) && Number(info.auction_type) === (type === 2 ? 2 : 1))

export function lookOf(info: CurrentInfo, type: AuctionLiveType): HallLook | undefined {
  if (!fits(info, type)) return
  const { name = '', live_status_text } = info
  if (type === 1 || type === 4) {
    const button = type === 1 ? '进入查看' : '进入大厅'
    return { title: '网络拍卖', text: live_status_text || `即将结拍：${name}`, button, isLive: false }
  }
  const text = live_status_text || (type === 2 ? `正在拍卖：${name}` : '进入拍卖大厅')
  return { title: '现场直播', text, button: '进入直播', isLive: true }
}

/** An answer that doesn't fit leaves the block as it was. */
export function olderLookOf(
  info: CurrentInfo,
  type: AuctionLiveType,
  before?: HallLook,
): HallLook | undefined {
  if (!fits(info, type)) return info.unique_key ? before : undefined
  const { name = '' } = info
  if (type === 2) return { title: '进入拍卖大厅观看现场直播', text: `正在拍：${name}`, isLive: true }
  if (type === 3) return { title: '进入拍卖大厅', text: '正在拍卖，观看现场直播', ...before, isLive: true }
  return { title: type === 1 ? '纯网络拍卖' : '进入拍卖大厅', text: `即将结拍：${name}`, isLive: false }
}
