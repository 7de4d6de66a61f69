import { GetFromData } from '@/core/from_data'
import { openPage } from '@/navigation/openers/common'
import type { OrderPickup } from '../records/mall_order'

export const isRegistered = ({ send_timeout }: OrderPickup) => send_timeout != null

const lockEnds = new WeakMap<OrderPickup, number>()

/** Counted from the first time that a record is asked, also when its row is drawn anew. */
export function secondsLocked(pickup: OrderPickup) {
  if (!lockEnds.has(pickup)) lockEnds.set(pickup, Date.now() + Number(pickup.send_timeout ?? 0) * 1000)
  return (lockEnds.get(pickup)! - Date.now()) / 1000
}

/** The page answers with `SceneReceiveSucceed`. */
export function openPickup(orderKey: string, pickup: OrderPickup, from: string, itemIndex?: number) {
  openPage('mall/order/order_site_fetch', {
    orderKey,
    userName: pickup.user_name,
    userTel: pickup.user_tel,
    Change: isRegistered(pickup),
    itemIndex,
    FromData: GetFromData(from, 'SceneReceiveSucceed'),
  })
}
