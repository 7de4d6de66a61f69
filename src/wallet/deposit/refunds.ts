import { toCents, type Amount } from '@/core/money'
import { get, type RequestOptions } from '@/core/server'
import type { WalletTradeRecord } from './deposit'

/** The latest movements that can be refunds of that amount. One that has just been made adds its own, whatever else was paid. */
export async function readRefunds(yuan: Amount, options: RequestOptions) {
  const reply = await get<WalletTradeRecord[]>('transaction-pay-1.html', { ...options, expect: 'list' })
  if (!reply.ok) return undefined
  return reply.data.filter(({ amount }) => toCents(amount) === -toCents(yuan)).map(({ id }) => `${id}`)
}
