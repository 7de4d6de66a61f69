import { toCents } from '@/core/money'
import { get, post, type Failure, type RequestOptions } from '@/core/server'
import type { DnaOrder, DnaOrderDetail, RingEntry } from '../orders/dna_order'
import type { DnaBuyRequest } from './rings'

const groupOf = (entry: RingEntry) => ({
  flag: entry.flag,
  compare: (entry.compare ?? []).map((ring) => ({
    flag: ring.flag,
    relation: ring.relation_name?.includes('母') ? 2 : 1,
  })),
})

/** A form that was opened after the order is no longer offered the order's coupon. */
export function isOrderOf(order: DnaOrderDetail, productKey: string, request: DnaBuyRequest) {
  const { product_key, buyer_name, buyer_mail, buyer_notes, coupon_discount } = order
  const { name, mail, remarks, coupon, data } = request
  if (coupon && !toCents(coupon_discount)) return false
  const texts = (...all: (string | undefined)[]) => all.map((text) => `${text ?? ''}`.trim())
  const held = [texts(product_key, buyer_name, buyer_mail, buyer_notes), (order.flag_info ?? []).map(groupOf)]
  const asked = [
    texts(productKey, name, mail, remarks),
    data.map((group) => (typeof group === 'string' ? groupOf({ flag: group }) : group)),
  ]
  return JSON.stringify(held) === JSON.stringify(asked)
}

/** The payment key of the unpaid order that a request has left: empty when there is none, nothing without a network. */
export async function findLostOrder(productKey: string, request: DnaBuyRequest, options: RequestOptions) {
  const quietly = { ...options, onFail: () => true }
  // Another order costs nothing, so a refusal doesn't hold the form up.
  const noKey = ({ kind }: Failure) => (kind === 'offline' ? undefined : '')

  const waiting = await get<DnaOrder[]>('genetesting-order-wait-1.html', { ...quietly, expect: 'list' })
  if (!waiting.ok) return noKey(waiting)
  for (const { unique_key } of waiting.data) {
    const key = encodeURIComponent(unique_key)
    const order = await get<DnaOrderDetail>(`genetesting-order-detail-${key}.html`, {
      ...quietly,
      expect: 'record',
    })
    if (!order.ok) return noKey(order)
    if (!isOrderOf(order.data, productKey, request)) continue
    const payment = await post<{ unique_key: string }>(`genetesting-order-pay-${key}.html`, null, {
      ...quietly,
      expect: ['unique_key'],
    })
    return payment.ok ? payment.data.unique_key : noKey(payment)
  }
  return ''
}
