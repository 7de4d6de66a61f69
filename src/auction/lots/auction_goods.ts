import { localTimeStamp, timesToDateString, type Figure } from '@/core/format'
import type { Coupon } from '@/wallet/coupons/coupons_common_data'
import type { MarkedText } from '@/widgets/search/keyword_mark'
import type { TopicInfo } from './topic_info'

/** 1 not started, 2 bidding, 3 ended, 4 closed, 5 sold out. A session's codes mean other things. */
export type AuctionGoodsStatus = 1 | 2 | 3 | 4 | 5

/** Paths of the marks on a picture: genuine goods, a festival, an award. */
export interface CornerIcon {
  right_top?: string
  left?: string
  right?: string
}

export interface TargetReward {
  /** "first", "outstrip" or "final". */
  type: string
  target_price: Figure
  /** In coins. */
  amount: Figure
}

/** A lot as lists have it. Money is in yuan, times are Unix seconds, pictures are paths on the image server. */
export interface AuctionGoods {
  unique_key: string
  name: string
  /** The name with the hits of a search marked; the search sets it. */
  keyword_name?: MarkedText
  /** The jump code, when it isn't 16. */
  gottype?: Figure
  url?: string
  /** The kind of goods; 7 is a pigeon. */
  type?: Figure
  /** 2 in the mall's mixed lists. */
  sale_type?: Figure
  image?: string
  status: AuctionGoodsStatus | `${AuctionGoodsStatus}`
  start_time?: Figure
  end_time?: Figure
  /** Seconds until the end, when the answer was made. */
  interval_times?: Figure
  /** The same for a lot that closes on site. */
  view_interval_times?: Figure
  /** It closes on site. The detail answer has this beside the lot. */
  b_scene_end?: boolean
  /** 1: shown, but not offered. */
  only_view?: Figure
  init_price?: Figure
  curr_price: Figure
  add_price?: Figure
  /** 1 a fixed step, 2 bands, 3 the 258 ladder, from 1000 its own `ladder`. */
  add_price_type?: Figure
  ladder?: { unique_key: string; name: string; ladder?: Figure[] } | null
  /** A row of the deposit table. */
  auction_ratio?: Figure
  allow_fixed?: Figure
  fixed_price?: Figure
  /** Bids so far. */
  auction_number?: Figure
  browse_number?: Figure
  browse?: Figure
  dove_owner?: string
  subject_key?: string
  dove_dna?: string
  seller_name?: string
  seller?: { entity_name?: string } | null
  corner_icon?: CornerIcon | null
  /** Rewards for reaching a price. */
  target_info?: TargetReward[] | null
  /** In the lists of the user's bids: 1 leading, 2 outbid, 3 won. */
  offer?: { status: Figure; price: Figure; proxy?: boolean } | null
}

export interface GoodsVideo {
  /** On the video server. */
  url: string
  width?: Figure
  height?: Figure
  duration?: Figure
}

/** A lot as its own page has it. */
export interface FullAuctionGoods extends Omit<AuctionGoods, 'image'> {
  image?: string[] | null
  /** The same pictures in full size. */
  original?: (string | null)[] | null
  video?: GoodsVideo[] | null
  only_view_text?: string
  dove_footring?: string
  /** 0 unknown, 1 cock, 2 hen. */
  dove_gender?: Figure | null
  dove_feather?: string
  dove_eye?: string
  dove_bloodline?: string
  dove_evaluation_image?: string
  bDoveScore?: boolean
  desc?: string
  transport_desc?: string
  postage_type?: Figure
  extraction_tel?: string
  extraction_address?: string
  coupon?: Pick<Coupon, 'use_limit' | 'amount'>[] | null
  follow?: boolean
  /** The lot that closes before it, where they close one by one. */
  pre_info?: { name?: string; time?: string } | null
  delayed_str?: string
  first_auction_icon?: string
  auction_count?: Figure
  /** A range of foot rings. */
  attrList?: { start_value: string; end_value: string }[] | null
}

export interface AuctionBidRecord {
  /** 1 over the network, 2 in the room. */
  offer_type: Figure
  /** Masked already. */
  account: string
  self?: boolean
  price: Figure
  is_proxy?: boolean
  /** 1 leading, 2 outbid, 3 the deal. */
  status?: Figure
  create_time: Figure
  icon?: string
  /** None or 1: a man. */
  gender?: Figure
}

export interface RemindData {
  /** 1 a session's live starts, 2 a lot's bidding starts, 3 it comes up on site, 4 it closes. */
  scene: Figure
  /** 1 by SMS, 2 in the app. */
  list?: Figure[] | null
  /** The user has subscribed. */
  exists?: boolean
}

/** The answer of `auction-detail-<key>.html`. */
export interface AuctionGoodsDetail {
  auction: FullAuctionGoods
  /** The newest first. */
  record?: AuctionBidRecord[] | null
  subject?:
    | (Pick<
        TopicInfo,
        | 'unique_key'
        | 'auction_type'
        | 'status'
        | 'tel'
        | 'increment_start'
        | 'seller_live_key'
        | 'scene_start'
      > & { content?: string; next?: string; previouse?: string; dove_foot_show?: boolean | number })
    | null
  seller?: { unique_key?: string; name?: string; support?: { image?: string } | null } | null
  /** The link and the picture to share. */
  share?: string
  image?: string
  corner_icon?: CornerIcon | null
  b_scene_end?: boolean
  /** Not for the lot's own seller. */
  bCanBuy?: boolean
  remind?: RemindData | null
  proxy?: { price: Figure } | null
  proxy_control?: boolean | number
  credit_amount?: Figure
  live_show?: { live_status: Figure; live_key: string; live_icon?: string } | null
}

const DAY = 86400
const PIGEON = 7

export type LotPhase = 'waiting' | 'bidding' | 'ended'
const phases: Record<string, LotPhase> = { 1: 'waiting', 2: 'bidding', 3: 'ended', 4: 'ended', 5: 'ended' }

/** No bid counts for more; 0 for none. */
export const fixedPriceOf = ({ auction }: AuctionGoodsDetail) =>
  (Number(auction.allow_fixed) === 1 && Number(auction.fixed_price)) || 0

/** None for a status that the app doesn't know. */
export const phaseOf = ({ status }: { status?: Figure }): LotPhase | undefined => phases[`${status}`]
/** Closed or sold out, which is all that the mall's cards and the older page call a deal. */
export const isSettled = ({ status }: { status?: Figure }) => [4, 5].includes(Number(status))
export const isLot = (goods?: { sale_type?: Figure }) => Number(goods?.sale_type) === 2
export const isPigeon = ({ type }: { type?: Figure }) => Number(type) === PIGEON
export const isShowOnly = ({ only_view }: { only_view?: Figure }) => Number(only_view) === 1

/** Only a deal price tells a sale from an end without bids. */
export const isDeal = (lot: { status?: Figure }, bids?: Figure) =>
  phaseOf(lot) === 'ended' && Number(bids) > 0

type Times = Pick<
  AuctionGoods,
  'start_time' | 'end_time' | 'only_view' | 'interval_times' | 'view_interval_times' | 'b_scene_end'
>

export const hasStart = (lot: Times) => Number(lot.start_time) > 0 && !isShowOnly(lot)
export const isStartPending = ({ start_time }: Times) => Number(start_time) - localTimeStamp() > 60 * DAY

/** The start in a screen's own words; nothing for a lot that names none. */
export function startText(lot: Times, pattern: string, pending: string) {
  if (!hasStart(lot)) return ''
  return isStartPending(lot) ? pending : timesToDateString(lot.start_time, pattern)
}

/** How a lot ends: at a time not yet fixed, on site, or when its seconds run out. */
export function endOf(lot: Times, onSite = lot.b_scene_end): 'pending' | 'on-site' | 'count-down' {
  if (Number(onSite ? lot.view_interval_times : lot.interval_times) > 180 * DAY) return 'pending'
  return onSite ? 'on-site' : 'count-down'
}

/** What stands in the place of a count-down; nothing for a lot that counts down. */
export function fixedEndText(lot: Times, pending: string, onSite = lot.b_scene_end) {
  const end = endOf(lot, onSite)
  if (end === 'count-down') return ''
  return end === 'pending' ? pending : `${timesToDateString(lot.end_time, 'MM-dd')}\u00a0现场结拍`
}

/** The seconds to count down from, or false. */
export const secondsToCount = (lot: Times & { status?: Figure }, onSite = lot.b_scene_end) =>
  phaseOf(lot) === 'bidding' && endOf(lot, onSite) === 'count-down' && (Number(lot.interval_times) || 0)

export const onGetMallSellerName = ({ seller_name, seller }: Pick<AuctionGoods, 'seller_name' | 'seller'>) =>
  seller_name || seller?.entity_name || ''

export const onGetGoodsBrowses = ({
  browse_number,
  browse,
}: Pick<AuctionGoods, 'browse_number' | 'browse'>) => Number(browse_number) || Number(browse) || 0

export const isBidOnSite = ({ offer_type }: AuctionBidRecord) => Number(offer_type) === 2
export const isWinningBid = ({ status }: AuctionBidRecord) => Number(status) === 3

export const bidderName = (bid: AuctionBidRecord) =>
  isBidOnSite(bid) ? '现场出价' : `${bid.account}${bid.self ? '(您)' : ''}`

/** As the lists of bids say it. */
export const bidStanding = ({ status }: AuctionBidRecord) =>
  ({ 1: '领先', 2: '出局' })[Number(status)] ?? '成交'
export const bidTimeText = ({ create_time }: AuctionBidRecord) =>
  timesToDateString(create_time, 'MM-dd hh:mm:ss')

/** Why the lot takes no bid of the user; '' if it does. */
export function refusalOf({ auction, bCanBuy }: AuctionGoodsDetail) {
  if (phaseOf(auction) === 'waiting') return '拍卖暂未开始，敬请关注'
  if (phaseOf(auction) === 'ended') return '拍卖已结束'
  return bCanBuy ? '' : '商家不能购买自己的商品'
}
