import { OpenDnaIndexView } from '@/navigation/openers/dna'
import { OpenVexaMallGoodsListView } from '@/navigation/openers/mall'
import { DNA_PRODUCT_TYPE, type Coupon } from './coupons_common_data'

/** Leads to what a coupon can be spent on. */
export function openCouponGoods({ product_type, unique_key, use_limit, amount }: Coupon) {
  if (Number(product_type) >= DNA_PRODUCT_TYPE) OpenDnaIndexView()
  else OpenVexaMallGoodsListView({ Coupons: { unique_key, use_limit, amount } })
}
