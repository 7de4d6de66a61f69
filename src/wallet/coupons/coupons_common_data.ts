import { timesToDateString, type Figure } from '@/core/format'

export interface Coupon {
  unique_key: string
  /** Of the user's own copy. */
  record_key?: string
  name?: string
  /** In yuan. */
  amount: number | string
  /** The order amount from which it can be used; nothing or 0 for any. */
  use_limit?: number | string
  /** Unix seconds. */
  start_time?: number | string
  end_time?: number | string
  /** Who gives it: 1 the whole platform, 2 an association, 3 a shop. */
  platform: Figure
  /** The goods that it applies to by their sale: 0 all, 1 normal goods, 2 auction goods, 3 gene tests. */
  product_sale_type: Figure
  /** 0 to 9 a kind of goods, above 30 a gene test. */
  product_type: Figure
  /** The association or shop. */
  entity_name?: string
  /** 1 for a coupon of a category, which its name tells. */
  range?: Figure
  seller_key?: string
  /** The price of one that must be bought. */
  purchase_amount?: number | string
  /** How many are left to claim. */
  surplus?: number | string
  /** The user holds it and may claim no more. */
  bReceive?: boolean | number | string
  /** Chosen for the order under confirmation. */
  selected?: boolean | number
}

const couponsPlatformType = ['', '全平台券', '协会券', '店铺券']
const saleTypeText = ['', '普通商品', '拍卖商品']
const couponsProductType = [
  '全部',
  '足环',
  '鸽粮',
  '鸽保健品',
  '鸽具',
  '协会年费',
  '其他',
  '信鸽',
  '统一足环',
  '足环',
]
const dnaCouponsProductType = [
  '',
  '信鸽DNA身份证',
  '信鸽亲子检测',
  '信鸽个体识别',
  '信鸽飞行能力',
  '性别检测',
]

/** From here on the kinds of goods are gene tests. */
export const DNA_PRODUCT_TYPE = 30

export const GetCouponsPlatformType = (platform: Figure) => couponsPlatformType[Number(platform)] ?? ''

/** What the coupon can be used for. */
export function GetCouponsTitle(coupon: Coupon): string {
  const { range, platform, entity_name, name } = coupon
  const sale = Number(coupon.product_sale_type)
  const product = Number(coupon.product_type)
  const goods = product > 0 ? `【${couponsProductType[product] ?? ''}】类型商品` : ''
  if (Number(range) === 1) return name ?? ''
  if (Number(platform) !== 1) {
    const seller = `限购【${entity_name ?? ''}】`
    if (sale > 0) return `${seller}的【${saleTypeText[sale] ?? ''}】${goods && `的${goods}`}`
    return seller + (goods ? `的${goods}` : '店铺商品')
  }
  if (sale === 0) return goods ? `限购${goods}` : '全品类通用'
  if (sale === 3) {
    const test = dnaCouponsProductType[product - DNA_PRODUCT_TYPE]
    return `限购【信鸽基因检测】${test ? `中的【${test}】` : ''}商品`
  }
  return `限购【${saleTypeText[sale] ?? ''}】${goods && `的${goods}`}`
}

export const GetCouponsTime = (start?: number | string, end?: number | string) =>
  `${timesToDateString(start, 'yyyy.MM.dd')}-${timesToDateString(end, 'yyyy.MM.dd')}`

/** The decimals are shown smaller than the yuan. */
export function getAmountParts(amount: number | string): [yuan: string, decimals: string] {
  const [yuan = '', decimals] = `${amount}`.match(/\d+/g) ?? []
  return [yuan, decimals ? `.${decimals}` : '']
}

export const getLimitHtml = (limit?: number | string) => (Number(limit) > 0 ? `满${limit}可用` : '满任意金额')

export const GetNeedMoney = ({ purchase_amount }: Pick<Coupon, 'purchase_amount'>) =>
  Number(purchase_amount) > 0 ? Number(purchase_amount) : 0

export const isCouponHeld = ({ bReceive }: Pick<Coupon, 'bReceive'>) => Number(bReceive) === 1

/** To be claimed; being used; the user's own and usable, used or expired. */
export type CouponState = 'get' | 'use' | 'allow' | 'used' | 'invalid'

export interface CouponLook {
  /** Claimable, usable, or over. */
  skin?: 'SkinBlue' | 'SkinGreen' | 'SkinGray'
  status?: 'StatusHave' | 'StatusNot' | 'BuyNow' | 'StatusUse' | 'StatusTimeout'
  button: string
  /** What a claim costs. */
  price: number
}

const EXPIRING = 3 * 86400

/** `now` is in Unix seconds. */
export function couponLook(coupon: Coupon, state: CouponState, button: string, now: number): CouponLook {
  const price = GetNeedMoney(coupon)
  if (state === 'get') {
    if (isCouponHeld(coupon)) return { skin: 'SkinBlue', status: 'StatusHave', button: '可用商品', price: 0 }
    if (Number(coupon.surplus) <= 0) return { skin: 'SkinGray', status: 'StatusNot', button: '', price: 0 }
    if (!price) return { skin: 'SkinBlue', button: '点击领取', price }
    return { skin: 'SkinBlue', status: 'BuyNow', button: '立即抢购', price }
  }
  const isExpiring = Number(coupon.end_time) - now <= EXPIRING
  const marks: Record<string, Pick<CouponLook, 'skin' | 'status'>> = {
    use: { status: 'StatusUse' },
    allow: { skin: 'SkinGreen', status: isExpiring ? 'StatusTimeout' : undefined },
    used: { skin: 'SkinGray', status: 'StatusUse' },
    invalid: { skin: 'SkinGray' },
  }
  return { ...marks[state], button, price }
}
