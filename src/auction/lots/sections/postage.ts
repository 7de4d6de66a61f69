/*
 * Works out the postage line of goods. What the goods or their first transport entry settle is
 * answered at once. Undefined stands for the one case left, kind 3 without an entry: there the
 * composable asks the server with a count of 1 and shows an empty text until the answer comes.
 */
import { useAnswer } from '@/widgets/answers/answer'
import { computed } from 'vue'
import type { Figure } from '../auction_goods'
import type { DetailGoods } from './goods_sections'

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

export const strTransportType = ['', '汽运：￥', '运输：￥', '空运：￥', '上门自取', '多件优惠', '快递：￥']
const fixedTexts: Record<number, string> = { 1: '运费到付', 2: '免运费', 6: '运费由卖家收取' }

/** Nothing where the server has to work it out. */
export function postageOf(goods: DetailGoods, [entry]: TransportEntry[] = []): Postage | undefined {
  const kind = Number(goods.postage_type)
  if (kind === 5)
    return { text: '上门自取', pickUp: { tel: goods.extraction_tel, address: goods.extraction_address } }
  if (kind !== 3) return { text: fixedTexts[kind] ?? '' }
  if (!entry) return
  const type = Number(entry.type)
  const label = strTransportType[type] ?? ''
  if (type === 4) return { text: label, pickUp: { tel: entry.tel, address: entry.address } }
  // Type 1 with price 20 gives 汽运：￥20元. Type 5 takes no price, and an unknown type gives an empty
  // text.
  return { text: label && type !== 5 ? `${label}${entry.price}元` : label }
}

/** The postage line of a detail page. */
export function usePostage(
  goods: () => DetailGoods | undefined,
  entries: () => TransportEntry[] | undefined,
) {
  // Absent goods count as known, so the request below is not built without a key.
  const known = computed(() => (goods() ? postageOf(goods()!, entries()) : { text: '' }))
  const answer = useAnswer<{ postage: Figure }>(
    () => !known.value && `postage-${encodeURIComponent(goods()!.unique_key)}.html`,
    { method: 'POST', body: { count: 1 }, expect: ['postage'] },
  )
  return computed<Postage>(() => known.value ?? { text: answer.data ? `快递：${answer.data.postage}元` : '' })
}
