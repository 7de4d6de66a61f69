import { isFollowSettled } from '@/core/follow_reply'
import { GetFromData } from '@/core/from_data'
import { post } from '@/core/server'
import { getHttpImageFullUrl } from '@/core/pictures'
import { askServer, openPage } from '@/navigation/openers/common'
import { checkLogin } from '@/core/authentication'
import { OpenNativeShareView } from '@/navigation/sharing/wox_native_share_view'
import { runtime } from '@/runtime'
import { shallowReactive } from 'vue'
import { phaseOf, refusalOf, type AuctionGoodsDetail } from '@/auction/lots/auction_goods'
import type { QuickBrowseDetail, QuickBrowseItem } from '../records'

/** All that a lot's screen shows: the screen itself exists only while it is near the view. */
export interface FeedLot extends QuickBrowseItem {
  likes: number
  liked?: boolean
  /** How the user has just liked it, for as long as that is shown. */
  cheer?: 'button' | 'double-tap'
  followed?: boolean
  isAskingToFollow?: boolean
  /** The first detail: the seller, the owner, the video and what is shared. */
  first?: QuickBrowseDetail
  /** The latest detail: the price and the live. */
  latest?: QuickBrowseDetail
  myBid?: QuickBrowseDetail['my_auction']
}

export const feedLot = (item: QuickBrowseItem) =>
  shallowReactive<FeedLot>({ ...item, likes: Number(item.likes) || 0 })

export function takeDetail(lot: FeedLot, detail: QuickBrowseDetail) {
  lot.first ??= detail
  lot.liked ??= detail.is_like
  lot.followed ??= detail.follow
  lot.latest = detail
  if (detail.my_auction?.price) lot.myBid = detail.my_auction
}

/** The next detail tells what the new user likes, follows and has bid. */
export const forgetUser = (lot: FeedLot) =>
  Object.assign(lot, { liked: undefined, followed: undefined, myBid: undefined })

export async function onClickLikeGoods(lot: FeedLot, doubleTap = false) {
  if (lot.liked || !checkLogin()) return
  Object.assign(lot, { liked: true, likes: lot.likes + 1, cheer: doubleTap ? 'double-tap' : 'button' })
  setTimeout(() => (lot.cheer = undefined), 1000)
  const reply = await post('shuping-like.html', { key: lot.key }, { waiting: false, tells: false })
  if (!reply.ok) Object.assign(lot, { liked: false, likes: lot.likes - 1 })
}

export async function onClickFollowGoods(lot: FeedLot) {
  if (lot.isAskingToFollow || !checkLogin()) return
  lot.isAskingToFollow = true
  const wanted = !lot.followed
  const path = `follow-auction-${encodeURIComponent(lot.key)}-${wanted ? 'follow' : 'cancel'}.html`
  const reply = await post(path, null, { waiting: false })
  lot.isAskingToFollow = false
  if (isFollowSettled(reply, wanted)) lot.followed = wanted
}

export function shareLot({ key, first }: FeedLot) {
  if (!first?.share?.share_url) return
  const { share_url, share_title, share_image } = first.share
  void OpenNativeShareView(share_url, share_title, getHttpImageFullUrl(share_image) || undefined)
  void post('shuping-share.html', { key }, { silent: true, changes: false })
}

export function onClickAuctionGoods({ key }: FeedLot) {
  if (!checkLogin()) return
  void askServer<AuctionGoodsDetail>(
    'GET',
    `auction-detail-${encodeURIComponent(key)}.html`,
    (detail) => {
      const refusal = phaseOf(detail.auction) ? refusalOf(detail) : '拍卖已结束'
      if (refusal) return runtime.dialogs.toast(refusal)
      const FromData = GetFromData('quick_browse', 'RefreshGoodsInfo')
      openPage('mall/sc_auction_offer_bid_page', { GoodsId: key, FromData })
    },
    { expect: ['auction'] },
  )
}
