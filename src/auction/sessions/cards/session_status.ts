/*
 * Turns a session's status, auction type and times into the Chinese wording of its card.
 * `sessionStatus` chooses look, mask and text together, while `liveMark` judges the live label
 * apart from them. `isEndPending` serves both the running status and `closingText`, so the two
 * stop naming an end date at the same limit.
 */
import { localTimeStamp, timesToDateString } from '@/core/format'
import { getHttpImageFullUrl, VexaFileLocalURL } from '@/core/pictures'
import type { TopicInfo } from '@/auction/lots/topic_info'

const DAY = 86400

/**
 * An interval of exactly 180 days still has its date shown. A missing one becomes NaN, compares
 * false and also leads to the date.
 */
export const isEndPending = ({ interval_times }: Pick<TopicInfo, 'interval_times'>) =>
  Number(interval_times) > 180 * DAY

export interface SessionStatus {
  /** A class of the card. */
  look: 'AuctionEnd' | 'SellerLiveAuction' | 'OnSiteAuction' | 'AuctionNotStart'
  /** Lies on the seller's picture. */
  mask: string
  text: string
}

/** Nothing for an unpublished session. */
export function sessionStatus(topic: TopicInfo): SessionStatus | undefined {
  const status = Number(topic.status)
  if (status === 4) return { look: 'AuctionEnd', mask: '结束', text: '已结束' }
  if (status === 3) {
    const text = isEndPending(topic) ? '结束时间待定' : timesToDateString(topic.end_time, 'MM月dd日 结束')
    return Number(topic.auction_type) === 1
      ? { look: 'SellerLiveAuction', mask: '网络拍', text }
      : { look: 'OnSiteAuction', mask: '现场拍', text }
  }
  if (status !== 2) return
  // The start is measured from now, unlike the end, so the same topic changes from undecided to
  // dated as time passes.
  const isPending = Number(topic.start_time) - localTimeStamp() > 60 * DAY
  const text = isPending ? '开始时间待定' : timesToDateString(topic.start_time, 'MM月dd日 hh:mm 开始')
  return { look: 'AuctionNotStart', mask: '预告', text }
}

/**
 * For type 1 the seller's flag decides in whatever status; type 2 is marked only while status is
 * 3.
 */
export function liveMark({ auction_type, status, seller }: TopicInfo) {
  if (Number(auction_type) === 1) return seller?.b_live ? '商家直播' : ''
  return Number(auction_type) === 2 && Number(status) === 3 ? '现场直播' : ''
}

export const closingText = (topic: TopicInfo) =>
  isEndPending(topic) ? '结束时间待定' : `结拍：${timesToDateString(topic.end_time, 'MM月dd日')}`

export const lotCountText = ({ number, type }: TopicInfo) =>
  `${number ?? 0}${Number(type) === 1 ? '个' : '羽'}`

export const onGetSellerIcon = ({ seller }: TopicInfo) =>
  getHttpImageFullUrl(seller?.image) || VexaFileLocalURL('cul-photo.svg', 'images')
