import type { Figure } from '@/core/format'
import { useAnswer } from '@/widgets/answers/answer'
import { computed } from 'vue'
import type { DetailGoods } from '@/auction/lots/sections/goods_sections'

export interface TransportEntry {
  type?: Figure
  price?: Figure
  tel?: string
  address?: string
}

export interface Postage {
  text: string
  /** Where the buyer fetches the goods. */
  pickUp?: { tel?: string; address?: string }
}

/** The `postage_type` of goods. */
export const PostageType = {
  onDelivery: 1,
  free: 2,
  bySeller: 3,
  factory: 4,
  pickUp: 5,
  collected: 6,
} as const
/** The `type` of a transport entry. */
export const TransportType = {
  none: 0,
  road: 1,
  other: 2,
  air: 3,
  pickUp: 4,
  several: 5,
  express: 6,
} as const

export const strTransportType = ['', '汽运：￥', '运输：￥', '空运：￥', '上门自取', '多件优惠', '快递：￥']
const fixedTexts: Record<number, string> = { 1: '运费到付', 2: '免运费', 6: '运费由卖家收取' }

/** As in "汽运：￥20元"; the pick-up and the discount stand without a price. */
export function transportText({ type, price }: TransportEntry) {
  const label = strTransportType[Number(type)] ?? ''
  return label.endsWith('￥') ? `${label}${price}元` : label
}

/** Where the buyer fetches the goods, if he does and the server says where. */
export const pickUpOf = ({ type, tel, address }: TransportEntry): Postage['pickUp'] =>
  Number(type) === TransportType.pickUp && (tel || address) ? { tel, address } : undefined

/** Nothing where the server has to work it out. */
export function postageOf(goods: DetailGoods, [entry]: TransportEntry[] = []): Postage | undefined {
  const kind = Number(goods.postage_type)
  if (kind === PostageType.pickUp)
    return { text: '上门自取', pickUp: { tel: goods.extraction_tel, address: goods.extraction_address } }
  if (kind !== PostageType.bySeller) return { text: fixedTexts[kind] ?? '' }
  if (!entry) return
  return { text: transportText(entry), pickUp: pickUpOf(entry) }
}

/** The postage line of a detail page. */
export function usePostage(
  goods: () => DetailGoods | undefined,
  entries: () => TransportEntry[] | undefined,
) {
  const known = computed(() => (goods() ? postageOf(goods()!, entries()) : { text: '' }))
  const answer = useAnswer<{ postage: Figure }>(
    () => !known.value && `postage-${encodeURIComponent(goods()!.unique_key)}.html`,
    { method: 'POST', body: { count: 1 }, expect: ['postage'] },
  )
  return computed<Postage>(() => known.value ?? { text: answer.data ? `快递：${answer.data.postage}元` : '' })
}
