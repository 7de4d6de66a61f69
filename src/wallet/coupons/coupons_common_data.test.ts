/*
 * Checks, by tables, the sentence that tells what a coupon is good for and the look of its card in
 * three states. A row holds just the fields that matter to it, spread over a base coupon.
 */
import { expect, test } from 'vitest'
import { couponLook, type CouponState, GetCouponsTitle, type Coupon } from './coupons_common_data'

test.each<[Partial<Coupon>, string]>([
  [{ range: '1', name: '春季鸽粮节' }, '春季鸽粮节'],
  [{}, '全品类通用'],
  [{ platform: '1', product_sale_type: '0', product_type: '2' }, '限购【鸽粮】类型商品'],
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
  // The base is a platform coupon for all goods, so the empty row gives '全品类通用'; its entity_name
  // shows only in the rows with platform 3.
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

test.each<[CouponState, object, string]>([
  ['get', { bReceive: 1, surplus: 0, purchase_amount: 5 }, 'SkinBlue StatusHave 可用商品 0'],
  ['get', { surplus: 0, purchase_amount: 5 }, 'SkinGray StatusNot  0'],
  ['get', { surplus: 1, purchase_amount: '0.00' }, 'SkinBlue  点击领取 0'],
  ['get', { surplus: 1, purchase_amount: '9.90' }, 'SkinBlue BuyNow 立即抢购 9.9'],
  ['allow', { end_time: 259200 }, 'SkinGreen StatusTimeout 立即使用 0'],
  ['allow', { end_time: 259201, purchase_amount: 5 }, 'SkinGreen  立即使用 5'],
  ['used', {}, 'SkinGray StatusUse 立即使用 0'],
])('the card in state %s of %j', (state, fields, expected) => {
  const coupon = { unique_key: 'k', amount: 5, platform: 1, product_sale_type: 0, product_type: 0, ...fields }
  // With 0 for `now`, end_time equals the seconds left: 259200 is exactly 3 * 86400 and still
  // counts as expiring, 259201 doesn't.
  const { skin, status, button, price } = couponLook(coupon, state, '立即使用', 0)
  // `join` writes an undefined skin or status as nothing, hence the double spaces in some expected
  // texts.
  expect([skin, status, button, price].join(' ')).toBe(expected)
})
