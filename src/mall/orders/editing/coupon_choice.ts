import type { Coupon } from '@/wallet/coupons/coupons_common_data'
import { halfScreen } from '@/widgets/dialogs/half_screen'
import { yuan, type BillRow } from '../records/bills'
import type { OrderCoupons } from '../records/mall_order'

export const PLATFORM = 'common'
export const NO_COUPON = '0'

const picker = halfScreen('mall_order_coupons_select_list', 'ShowCouponsSelectList')

/** The usable coupons by seller key, or under `PLATFORM`. */
const byCategory = (lists?: OrderCoupons) =>
  new Map(
    Object.values(lists ?? {})
      .map((list) => (Array.isArray(list) ? list : []))
      .filter(({ length }) => length)
      .map((list) => [list[0]!.seller_key || PLATFORM, list]),
  )

const selectedOf = (coupons: Coupon[]) => coupons.find(({ selected }) => selected)

/** A choice as requests carry it. */
export const couponField = (category: string, key: string) => ({
  [category === PLATFORM ? '0' : category]: key,
})

/** The coupons that the server applies; `none` is given for a category without one. */
export function appliedCoupons(lists?: OrderCoupons, none?: string): Record<string, string> {
  const fields = [...byCategory(lists)].map(([category, coupons]) => {
    const key = selectedOf(coupons)?.unique_key ?? none
    return key && couponField(category, key)
  })
  return Object.assign({}, ...fields)
}

/** The row of a category that has coupons to choose from; the picker answers with `SelectCoupons`. */
export function couponRow(lists: OrderCoupons | undefined, CouponCate: string): BillRow[] {
  const CouponsDatas = byCategory(lists).get(CouponCate)
  if (!CouponsDatas) return []
  const isPlatform = CouponCate === PLATFORM
  const selected = selectedOf(CouponsDatas)
  const onTap = () =>
    picker.open({ Title: isPlatform ? '平台优惠券' : '店铺优惠券', CouponsDatas, CouponCate })
  const text = selected ? `-${yuan(selected.amount)}` : '不使用优惠券'
  return [{ label: isPlatform ? '平台优惠券' : '商家优惠券', text, onTap }]
}
