import { get, post, type RequestOptions } from '@/core/server'
import { getAccountInfoData } from '@/core/user_records'
import { checkCardNumber } from '@/core/validators'
import type { BoundBankCard } from './bank_pay_data'

export interface BoundCards {
  card_list?: BoundBankCard[]
}

/** Like `checkCardNumber`. Members from Hong Kong and Macau are registered with the number of a permit. */
export function checkHolderNumber(cardid: string) {
  const registered = getAccountInfoData().origin_cardid
  const isOwn = cardid !== '' && cardid.toUpperCase() === registered?.toUpperCase()
  return isOwn || checkCardNumber(cardid)
}

/** Gives nothing while the server can't tell. */
async function readIds(options: RequestOptions) {
  const reply = await get<BoundCards>('adapay-card.html', { ...options, expect: 'record' })
  return reply.ok ? (reply.data.card_list ?? []).map(({ id }) => id) : undefined
}

/** Binds the card that the code was sent for. Its token is lost with the answer: only a checkout tells it again. */
export async function bindCard(cardNumber: string, sms: string) {
  const options = { expect: 'any', adds: readIds, subject: cardNumber } as const
  const reply = await post<{ token_no?: string } | null>('adapay-bind.html', { sms }, options)
  return reply.ok ? { token_no: reply.data?.token_no } : undefined
}

/** Tells whether it is done. `cardid`: the holder's identity number, for the cards that ask for it. */
export async function unbindCard(id: BoundBankCard['id'], cardid?: string) {
  async function isDone(options: RequestOptions) {
    const ids = await readIds(options)
    return ids && !ids.includes(id)
  }
  return (await post('adapay-unbind.html', { id, cardid }, { isDone })).ok
}
