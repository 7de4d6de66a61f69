import { expect, test } from 'vitest'
import { GetCouponsTitle, type Coupon } from './coupons_common_data'

test.each<[Partial<Coupon>, string]>([
  [{ range: 1, name: '春季鸽粮节' }, '春季鸽粮节'],
  [{}, '全品类通用'],
  [{ product_type: 2 }, '限购【鸽粮】类型商品'],
  [{ product_sale_type: 2 }, '限购【拍卖商品】'],
  [{ product_sale_type: 1, product_type: 7 }, '限购【普通商品】的【信鸽】类型商品'],
  [{ product_sale_type: 3, product_type: 30 }, '限购【信鸽基因检测】商品'],
  [{ product_sale_type: 3, product_type: 32 }, '限购【信鸽基因检测】中的【信鸽亲子检测】商品'],
  [{ platform: 3 }, '限购【云翼鸽具】店铺商品'],
  [{ platform: 3, product_type: 4 }, '限购【云翼鸽具】的【鸽具】类型商品'],
  [
    { platform: 3, product_sale_type: 1, product_type: 4 },
    '限购【云翼鸽具】的【普通商品】的【鸽具】类型商品',
  ],
])('the coupon %o is good for %s', (given, title) => {
  const coupon: Coupon = {
    unique_key: 'a',
    amount: 5,
    platform: 1,
    product_sale_type: 0,
    product_type: 0,
    entity_name: '云翼鸽具',
  }
  expect(GetCouponsTitle({ ...coupon, ...given })).toBe(title)
})
