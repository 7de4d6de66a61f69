import { toCents, type Amount } from '@/core/money'
import { get, post, type RequestOptions } from '@/core/server'
import { amountDue } from './channel_choice'
import {
  orderChannelPath,
  orderStatePath,
  OrderPayStatus,
  type OrderChannelInfo,
  type OrderPayState,
} from './payment_records'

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

/**
 * For a payment whose answer was lost: what that said, when less is due than before. False when it is as much, nothing while
 * the server can't tell.
 */
export async function readPaymentResult(orderKey: string, dueBefore: Amount, options: RequestOptions) {
  const isPaid = await isOrderPaid(orderKey, options)
  if (isPaid !== false) return isPaid && { result: { surplus_amount: 0 } }
  const reply = await post<OrderChannelInfo>(orderChannelPath(orderKey), null, {
    ...options,
    expect: 'record',
    changes: false,
  })
  if (!reply.ok) return undefined
  const surplus_amount = amountDue(reply.data)
  const { dcoin_discount } = reply.data
  return toCents(surplus_amount) < toCents(dueBefore) && { result: { surplus_amount, dcoin_discount } }
}
