import { get, type Reply, type RequestOptions } from '@/core/server'
import { orderStatePath, OrderPayStatus, type OrderPayState } from './payment/payment_records'

/** Asks the server whether it has carried a request out; gives nothing while that can't be told. */
export type FindOut = (options: RequestOptions) => Promise<boolean | undefined>

/**
 * For a request that takes money or points, and has no key against repeats. Once an answer is lost, it finds out what
 * happened, and again before every repeat. What turns out to be done is a success without data.
 */
export function spendOnce(findOut: FindOut) {
  const done = { ok: true, code: 0, data: null } as const
  let lost: Reply<never> | undefined

  async function attempt<Data>(send: () => Promise<Reply<Data>>): Promise<Reply<Data | null>> {
    if (lost) {
      const isDone = await findOut({})
      if (isDone !== false) return isDone ? done : lost
    }
    const reply = await send()
    if (reply.ok || reply.kind !== 'offline') return reply
    lost = reply
    return (await findOut({ silent: true })) ? done : reply
  }

  return async <Data>(send: () => Promise<Reply<Data>>) => {
    const reply = await attempt(send)
    if (reply.ok) lost = undefined
    return reply
  }
}

export async function isOrderPaid(orderKey: string, options: RequestOptions) {
  const reply = await get<OrderPayState>(orderStatePath(orderKey), { ...options, expect: 'record' })
  return reply.ok ? Number(reply.data.status) === OrderPayStatus.paid : undefined
}
