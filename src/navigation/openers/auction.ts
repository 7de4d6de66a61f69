/*
 * Opens the auction pages: session lists and details, live halls, lots and the user's own
 * auctions. Most open directly. A session's details and the live hall wait for the server, and
 * both halls first try to lead back into one that is already open.
 */
import type { PageExtras } from '@/core/windows'
import { GetFromData, type FromData } from '@/core/from_data'
import type { EventName } from '@/runtime'
import { askServer, openPage, popUp, returnToRoom } from './common'
import { checkLogin } from '@/core/authentication'

interface ReturnData {
  FromData?: FromData | null
}

/** The sessions of the mall ("market"), or of the famous-pigeon mall ("exhibition"). */
export function OpenAuctionTopicListView(strCate?: string | null, plusData?: ReturnData | null) {
  // A missing or empty category becomes "market". The id is given because the default, the last
  // part of the path, would keep the "sc_" in front.
  openPage(
    'mall/sc_auction_topic_list_main',
    { Cate: strCate || 'market', FromData: plusData?.FromData ?? null },
    { id: 'auction_topic_list_main' },
  )
}

/** The server says first whether the session can be shown. */
export function OpenAuctionTopicDetail(unique_key: string, plusData?: ReturnData | null) {
  // Only the success of the answer counts, not its content. By default askServer expects a record,
  // so "any" is needed to let an empty answer open the page.
  return askServer(
    'POST',
    `market-subject-${encodeURIComponent(unique_key)}-1.html`,
    () => openPage('mall/sc_auction_topic_detail_main', { unique_key, FromData: plusData?.FromData ?? null }),
    { expect: 'any' },
  )
}

export function OpenAuctionTopicManual(topicUniqueKey: string) {
  openPage('mall/sc_auction_manual_main', { unique_key: topicUniqueKey })
}

export function OpenTopicMatchStatisView(match_unique_key: string) {
  openPage(
    'mall/sc_topic_match_statis_main',
    { unique_key: match_unique_key },
    { id: 'topic_match_statis_main' },
  )
}

export function OpenAuctionTopicLive(unique_key: string) {
  const page = 'mall/sc_auction_hall_new_main'
  // Comes before the request, so going back to an open hall costs no call to the server.
  if (returnToRoom(page, unique_key)) return
  return askServer<PageExtras[typeof page]['HallDetail']>(
    'GET',
    `hall-detail-${encodeURIComponent(unique_key)}.html`,
    (HallDetail) => openPage(page, { unique_key, HallDetail }, { id: 'auction_hall_new_main' }),
  )
}

export function OpenOnebyoneAuctionHall(unique_key: string) {
  const page = 'auction_topic/auction_hall_onebyone_main'
  // This hall needs nothing but its key, so it opens without asking the server.
  if (!returnToRoom(page, unique_key)) openPage(page, { unique_key })
}

/** What the lot page takes besides the lot, and the way back. */
export type LotData = Omit<PageExtras['mall/sc_auction_goods_detail'], 'GoodsId'> & {
  From?: string
  RefreshEvent?: EventName
}

export function OpenMallAuctionGoodsDetail(unique_key: string, plusData?: LotData | null) {
  // Takes the two fields out of the rest, so that they reach the page only as part of FromData.
  const { From, RefreshEvent, ...extras } = plusData ?? {}
  // The lot's key comes after the spread, so nothing in plusData can replace it. A ready FromData
  // wins over one made from From and RefreshEvent.
  openPage('mall/sc_auction_goods_detail', {
    ...extras,
    GoodsId: unique_key,
    FromData: extras.FromData ?? GetFromData(From, RefreshEvent),
  })
}

export function OpenAuctionLetterCommitView() {
  openPage('auction_letter_commitment', null, popUp)
}

/** 1: the hot auctions of famous breeders, 2: hot lots. */
export function OpenAuctionHelperView(type: number) {
  openPage('mall/sc_auction_helper', { type })
}

export function OpenFollowAuctionView() {
  if (checkLogin()) openPage('mall/sc_auction_follow_info_main')
}

export function OpenPartakesAuctionView() {
  if (checkLogin()) openPage('mall/sc_involved_offer_goods_lsit')
}

export function OpenQuickBrowseView(
  type: string,
  plusData?: { second_key?: string; three_key?: string } | null,
) {
  // Missing keys are sent as empty strings, so the page finds both fields set. The dark background
  // is laid over the common window styles, which otherwise stay.
  openPage(
    'mall/sc_quick_browse_list_main',
    { TableType: type, second_key: plusData?.second_key ?? '', three_key: plusData?.three_key ?? '' },
    { styles: { background: '#262938' } },
  )
}
