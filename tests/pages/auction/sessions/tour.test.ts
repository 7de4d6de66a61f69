/*
 * Lists the states of the auction session pages that the shared tour visits. An entry names the
 * window to open and, where needed, its extras, the user and storage, a step to run before, the
 * taps that lead to the state and the window that then shows it.
 */
import { named } from '../../../../sample/auction/sessions'
import type { TestPhone } from '../../phone'
import { enter, tour } from '../../tour'
import { as, bidOn, followSome, storage } from './bidder'

const list = 'mall/sc_auction_topic_list_main'
const textList = 'auction_topic/topic_notimage_list_main'
const detail = 'mall/sc_auction_topic_detail_main'
const parent = { unique_key: named.parent.key }
const large = { unique_key: named.large.key }
/**
 * Read while the module loads, so the tour can't start unless the parent session has a race.
 */
const race = { unique_key: named.parent.race!.key }
/**
 * A function instead of a text, because the cell lies in the date window and not in the page that
 * was opened.
 */
const openDrums = (phone: TestPhone) =>
  phone.screen('auction_topic/topic_date_select').locator('.van-cell').first().click()
/**
 * Bids on three lots of one session, skipping index 2.
 */
const bidSome = (phone: TestPhone) => [0, 1, 3].map((index) => bidOn(phone, named.parent, index))

// Entries for the same window differ in extras, taps or storage. Without storage, the large
// session brings up the reminder guide.
tour([
  { page: list },
  { page: list, taps: ['自选结拍'], shows: 'mall/sc_auction_date_select_view' },
  { page: textList },
  { page: textList, taps: ['自选结拍'], shows: 'auction_topic/topic_date_select' },
  { page: textList, name: 'with its drums', taps: ['自选结拍', openDrums] },
  { page: 'mall/sc_auction_topic_search_main', taps: [enter('获奖鸽')] },
  { page: detail, extras: large, storage },
  { page: detail, name: 'with its guide', extras: large, shows: 'mall/sc_subscribe_remind_guid' },
  { page: detail, name: 'with children', extras: parent, storage },
  {
    page: 'mall/sc_topic_goods_list_main',
    extras: { subject_key: named.parent.key, child_subject_key: named.classified.key, ClassifyTopic: true },
  },
  { page: 'mall/sc_auction_topic_detail_search_main', extras: large, taps: [enter('雨点')] },
  { page: 'auction_topic_detail_search_main', extras: large, taps: [enter('雨点')] },
  { page: 'mall/sc_auction_manual_main', extras: { unique_key: named.catalogued.key } },
  { page: 'mall/sc_auction_manual_main', extras: large, taps: ['拍品手册'] },
  { page: 'mall/sc_auction_helper' },
  { page: 'mall/sc_auction_helper', taps: ['热拍商品'] },
  { page: 'mall/sc_topic_match_statis_main', extras: race },
  { page: 'mall/sc_topic_match_statis_main', extras: race, taps: ['分速鸽王'] },
  { page: 'mall/sc_topic_match_owner_main', extras: { ...race, user_key: '1' } },
  { page: 'mall/sc_auction_follow_info_main', as, before: followSome },
  { page: 'mall/sc_auction_follow_info_main', as, storage, before: followSome, taps: ['专题'] },
  { page: 'mall/sc_involved_offer_goods_lsit', as, storage, before: bidSome },
  { page: 'auction_partakes_main', as, before: bidSome },
])
