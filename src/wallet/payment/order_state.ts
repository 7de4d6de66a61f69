import { get, type RequestOptions } from '@/core/server'
import { orderStatePath, OrderPayStatus, type OrderPayState } from './payment_records'

/** Unknown to this account, cancelled, timed out. */
const GONE = [373, 405, 406]

/** An order that is gone counts as cancelled. Gives nothing while the server can't tell. */
export async function readOrderState(orderKey: string, options: RequestOptions = {}) {
  const reply = await get<OrderPayState>(orderStatePath(orderKey), {
    asksForLogin: true,
    ...options,
    expect: ['status'],
    onFail: (code) => GONE.includes(code),
  })
  if (reply.ok) return { ...reply.data, status: Number(reply.data.status) }
  return GONE.includes(reply.code!) ? { status: OrderPayStatus.cancelled } : undefined
}

export async function isOrderPaid(orderKey: string, options: RequestOptions) {
  const state = await readOrderState(orderKey, options)
  return state && state.status === OrderPayStatus.paid
}
