import type { Coupon } from '@/wallet/coupons/coupons_common_data'

/** By the server's key: the tab of such coupons, and their section among the recommended ones. */
export const CouponsClassifyData: Record<string, { tab: string; label: string; title: string }> = {
  all: { tab: 'common_coupons', label: '通用', title: '精选好券' },
  dove: { tab: 'pigeon_coupons', label: '信鸽', title: '信鸽好券' },
  footring: { tab: 'footring_coupons', label: '足环', title: '足环好券' },
  drug: { tab: 'drug_coupons', label: '鸽保健品', title: '鸽保健品好券' },
  foodstuff: { tab: 'food_coupons', label: '鸽粮', title: '鸽粮好券' },
  tool: { tab: 'tool_coupons', label: '鸽具', title: '鸽具好券' },
  other: { tab: 'other_coupons', label: '其他', title: '其他好券' },
}

/** Each key of `sort` names a member with coupons. */
export type RecommendedCoupons = { sort: string[] } & Record<string, unknown>

export const sectionsOf = (answer: RecommendedCoupons) =>
  answer.sort.map((key) => ({
    key,
    title: CouponsClassifyData[key]?.title ?? '更多好券',
    more: key === 'all' ? undefined : CouponsClassifyData[key]?.tab,
    coupons: (answer[key] as Coupon[] | undefined) ?? [],
  }))
