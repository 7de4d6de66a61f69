import { plusStorageGetItem, plusStorageSetItem } from '@/core/storage'
import { getAccountId } from '@/core/user_records'
import { readOrderState } from './order_state'
import { OrderPayStatus } from './payment_records'

/** In ms: whoever buys the same later on means it. */
const LASTS = 60 * 60 * 1000
const KEY = 'LastOrders'

interface LastOrder {
  orderKey: string
  time: number
}

const nameOf = (purchase: string) => `${getAccountId()} ${purchase}`
const read = (): Record<string, LastOrder> => JSON.parse(plusStorageGetItem(KEY) ?? '{}')
const isRecent = ({ time }: LastOrder) => Date.now() - time < LASTS

function write(all: [name: string, last: LastOrder][]) {
  plusStorageSetItem(KEY, JSON.stringify(Object.fromEntries(all.filter(([, last]) => isRecent(last)))))
}

/** The order that the user has tried to pay for the same, also on a page that has closed: it may be paid, or paid in part. */
export function lastOrderFor(purchase: string) {
  const last = read()[nameOf(purchase)]
  return last && isRecent(last) ? last.orderKey : undefined
}

export const keepOrder = (purchase: string, orderKey: string) =>
  write(Object.entries({ ...read(), [nameOf(purchase)]: { orderKey, time: Date.now() } }))

/**
 * The order for what can be bought again and again: the last one for the same, if it still waits or was paid after all, else a
 * new one. `purchase` names all that is bought. Gives nothing when the user has read why there is none.
 */
export async function orderFor<Order extends { unique_key: string }>(
  purchase: string,
  place: () => Promise<Order | undefined>,
) {
  const last = lastOrderFor(purchase)
  if (last) {
    // The form may not change before its sheet comes.
    const state = await readOrderState(last, { waiting: true })
    if (!state) return
    const isPaid = state.status === OrderPayStatus.paid
    if (isPaid || state.status === OrderPayStatus.waiting) {
      keepOrder(purchase, last)
      return { orderKey: last, paid: isPaid ? state : undefined }
    }
  }
  const placed = await place()
  if (!placed) return
  keepOrder(purchase, placed.unique_key)
  return { orderKey: placed.unique_key, placed }
}

/** From now on the same is bought anew. */
export const endOrder = (paidKey?: string) =>
  write(Object.entries(read()).filter(([, { orderKey }]) => orderKey !== paidKey))

/** For the page that says so: whoever goes back at once, past its own buttons, has read nothing, and is told again. */
export function endOrderWhenRead(paidKey?: string) {
  const end = () => endOrder(paidKey)
  setTimeout(end, 1000)
  document.addEventListener(
    'click',
    ({ target }) => (target as Element).closest('.van-button') && end(),
    true,
  )
}
