/*
 * Opens the points mall's list, its goods and the user's own points page, without a login check;
 * the first two get a return record from `GetFromData`.
 */
import { GetFromData } from '@/core/from_data'
import { openPage } from './common'

export function OpenIntegralGoodsList(strFrom?: string) {
  openPage('mall/integral/integral_mall_index', { FromData: GetFromData(strFrom) })
}

export function OpenIntegralGoodsDetail(unique_key: string, strFrom?: string) {
  openPage('mall/integral/integral_goods_detail', { GoodsId: unique_key, FromData: GetFromData(strFrom) })
}

export function OpenMyIntegral() {
  openPage('mall/integral/my_wallet_integral')
}
