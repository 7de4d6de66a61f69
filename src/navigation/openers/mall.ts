/*
 * Opens the shopping screens: the mall's index and lists, a seller's shop, goods details and the
 * corvel pages. Plain arguments become the extras of a fixed page name, which goes to `openPage`.
 * The three goods details also get a return record from `GetFromData`, which tells the page where
 * it was opened from. Nothing here checks the login.
 */
import type { PageExtras } from '@/core/windows'
import { GetFromData } from '@/core/from_data'
import type { EventName } from '@/runtime'
import { openPage } from './common'

export function OpenOnlineMallIndex(extras?: PageExtras['vexa_online_mall_index']) {
  openPage('vexa_online_mall_index', extras)
}

export function OpenShoppingView(unique_key: string) {
  openPage('vexa_shopping_main', { unique_key })
}

export function OpenVexaMallGoodsListView(extras?: PageExtras['vexa_mall_goods_list_index']) {
  openPage('vexa_mall_goods_list_index', extras)
}

export function OpenVexaMallGoodspigeonView(extras?: PageExtras['vexa_shopping_famous_pigeon_mall']) {
  openPage('vexa_shopping_famous_pigeon_mall', extras)
}

export function OpenShoppingFamousPigeon(unique_key: string) {
  openPage('vexa_shopping_famous_list_main', { unique_key })
}

/** Opens a seller's shop at one of its tabs. */
export function OpenSellerMallIndex(unique_key: string, strTabName?: string) {
  // The tab travels under the key `Table`, undefined when the caller names none.
  openPage('seller_online_mall_index', { unique_key, Table: strTabName })
}

export function OpenMallNormalGoodsDetail(unique_key: string, strFrom?: string, strRefreshEvent?: EventName) {
  // Of the goods pages here, only this one lets the caller name an event for the return record.
  openPage('mall_details_main', { GoodsId: unique_key, FromData: GetFromData(strFrom, strRefreshEvent) })
}

export function OpenMallExhibitionPigeonDetail(unique_key: string, strFrom?: string) {
  openPage('mall_exhibition_pigeon_detail', { GoodsId: unique_key, FromData: GetFromData(strFrom) })
}

export function OpenGiftGoodsDetailView(unique_key: string) {
  openPage('goods/gift_goods_details', { GoodsId: unique_key, FromData: GetFromData() })
}

export function OpenCorvelTopicIndexView() {
  openPage('mall/corvel/genuine_subject_index')
}

export function OpenCorvelReportListView() {
  openPage('mall/corvel/genuine_report_list_main')
}

export function OpenCorvelSellerIntroView(unique_key: string) {
  openPage('mall/corvel/genuine_seller_intro', { unique_key })
}
