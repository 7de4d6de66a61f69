import { isInDoubt } from '@/core/doubts'
import type { Figure } from '@/core/format'
import { get, type RequestOptions } from '@/core/server'
import type { ListedOrder } from '../records/mall_order'
import type { ConfirmOrder } from './confirm_order'

/** Whether the user may have an order that he hasn't heard of. */
export const mayHaveLostOrder = () => isInDoubt('trade.html')

/** Those of the user that wait for payment; nothing when that can't be told. */
export async function unpaidOrders(options: RequestOptions) {
  const reply = await get<{ list?: ListedOrder[] }>('order-wait-1.html', { ...options, expect: 'record' })
  return reply.ok ? (reply.data.list ?? []) : undefined
}

const textOf = (goods: { unique_key: string; buy_count: Figure }[] | null | undefined) =>
  goods
    ?.map(({ unique_key, buy_count }) => `${unique_key} ${buy_count}`)
    .sort()
    .join()

export const hasSameGoods =
  ({ product }: ConfirmOrder) =>
  (order: ListedOrder) =>
    textOf(order.product) === textOf(product)
