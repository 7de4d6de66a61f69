/*
 * Opens the coupon pages, each with a return record made from the caller's name and refresh event;
 * only the user's own coupons need a login, while the centre and the exchange open without one.
 */
import { GetFromData } from '@/core/from_data'
import type { EventName } from '@/runtime'
import { openPage } from './common'
import { checkLogin } from '@/core/authentication'

export function OpenMyCounponsView(strFrom?: string, strRefreshEvent?: EventName) {
  if (checkLogin()) openPage('my_coupons_main', { FromData: GetFromData(strFrom, strRefreshEvent) })
}

export function OpenCouponsCenterView(strFrom?: string, strRefreshEvent?: EventName) {
  openPage('coupons_center_main', { FromData: GetFromData(strFrom, strRefreshEvent) })
}

export function OpenCouponsExchangeView(strFrom?: string, strRefreshEvent?: EventName) {
  openPage('coupons_exchange_main', { FromData: GetFromData(strFrom, strRefreshEvent) })
}
