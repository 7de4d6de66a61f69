/*
 * Opens the cart, the order forms, the order list and the detail pages of an order. Which detail
 * page fits depends on the order's state: `OpenOrderDetailsView` takes the state from the caller
 * or asks the server, then hands over to `OpenWaitPaymentOrder` or `OpenOrderDetailByFinish`.
 * Where a caller may hand in a return record, a missing one is built by `GetFromData`.
 */
import { checkAuthenticationState, checkLogin } from '@/core/authentication'
import type { Figure } from '@/core/format'
import type { PageExtras } from '@/core/windows'
import { type EventName, runtime } from '@/runtime'
import { GetFromData, type FromData } from '@/core/from_data'
import { askServer, openPage } from './common'

export function OpenMallShoppingCart(goodsUniqueKey?: string, strFrom?: string, strRefreshEvent?: EventName) {
  if (!checkAuthenticationState()) return
  // The cart takes its return data as flat fields instead of a `FromData` record, so the current
  // window's id is added here.
  return openPage('shopping_cart', {
    GoodsUniqueKey: goodsUniqueKey,
    From: strFrom,
    FromViewId: runtime.window.id,
    RefreshEvent: strRefreshEvent,
  })
}

export function OpenMakeOrderView(
  orderData: PageExtras['mall/order/order_submit_by_normal']['OrderData'],
  _bNowBuy?: boolean,
  bAuctionBuy?: boolean,
  strFrom?: string,
  strRefreshEvent?: EventName,
) {
  openPage('mall/order/order_submit_by_normal', {
    FromData: GetFromData(strFrom, strRefreshEvent),
    OrderData: orderData,
    FixedBuy: bAuctionBuy,
  })
}

export function OpenIntegralMakeOrderView(
  option: { goodsKey: string; goodsType?: number | string },
  fromData?: FromData | null,
) {
  openPage('mall/integral/integral_exchange_confirm', {
    FromData: fromData ?? GetFromData(),
    GoodsKey: option.goodsKey,
    GoodsType: option.goodsType,
  })
}

export function OpenOrderListView(
  extras?: Omit<PageExtras['mall/order/order_list_main'], 'FromData'> | null,
  strFrom?: string,
  strRefreshEvent?: EventName,
) {
  if (!checkLogin()) return
  // The window gets the id `mall_order_list_main`, which is not the last part of its path.
  // `FromData` follows the spread so that nothing in `extras` can replace it.
  openPage(
    'mall/order/order_list_main',
    { ...extras, FromData: GetFromData(strFrom, strRefreshEvent) },
    { id: 'mall_order_list_main' },
  )
}

/**
 * The pay type decides how a status number is read: 1 waits for payment under `UNPAID` but is paid
 * under `PAID`, so the two values have to travel together.
 */
const UNPAID = 1
const PAID = 2

export interface OrderDetailExtras {
  nPayType?: typeof UNPAID | typeof PAID
  /** Unpaid: 1 waiting for payment, 2 cancelled, 3 timed out. Paid: 1 paid, 2 refused, 3 timed out, 4 shipped, 5 completed. */
  nOrderStatus?: number
  /** The order's place in the calling list. */
  itemIndex?: number
  fromData?: FromData | null
}

/** The server's order status: 1 waits for payment, the others are over. */
const finishedOrders: Record<number, { nPayType: typeof UNPAID | typeof PAID; nOrderStatus: number }> = {
  2: { nPayType: UNPAID, nOrderStatus: 2 },
  3: { nPayType: PAID, nOrderStatus: 1 },
  4: { nPayType: UNPAID, nOrderStatus: 3 },
}

/** Opens the page for the order's state; asks the server for it when the caller doesn't know it. */
export function OpenOrderDetailsView(orderId: string, extras?: OrderDetailExtras | null) {
  // Without extras the state is unknown and the server is asked; the return record is built now,
  // not when the answer arrives.
  const given = extras ?? { fromData: GetFromData() }
  // Both values are needed, and 0 counts as not given: `{ nPayType: 2 }` alone still leads to the
  // request below.
  if (given.nPayType && given.nOrderStatus) {
    if (given.nPayType === UNPAID && given.nOrderStatus === 1) OpenWaitPaymentOrder(orderId, given.fromData)
    else OpenOrderDetailByFinish(orderId, given)
    return
  }
  // Encoding keeps a slash or question mark in the id from changing the path.
  const path = `order-${encodeURIComponent(orderId)}.html`
  return askServer<{ status: Figure }>('GET', path, ({ status }) => {
    if (Number(status) === 1) return OpenWaitPaymentOrder(orderId, given.fromData)
    const finished = finishedOrders[Number(status)]
    // A status outside the table, such as 5, or one that `Number` turns into NaN, opens nothing.
    if (!finished) return
    // The caller's status goes before the one from the table. For server status 3 with
    // `nOrderStatus` 4 given, the page gets pay type 2 and status 4; with none given it gets 2 and
    // 1.
    const nOrderStatus = given.nOrderStatus || finished.nOrderStatus
    OpenOrderDetailByFinish(orderId, { ...given, nPayType: finished.nPayType, nOrderStatus })
  })
}

export function OpenWaitPaymentOrder(orderId: string, fromData?: FromData | null) {
  openPage('mall/order/wait_payment_order', { orderKey: orderId, FromData: fromData ?? GetFromData() })
}

export function OpenOrderDetailByFinish(orderId: string, extras?: OrderDetailExtras | null) {
  openPage('mall/order/order_detail_by_finish', {
    orderKey: orderId,
    PayType: extras?.nPayType,
    OrderStatus: extras?.nOrderStatus,
    itemIndex: extras?.itemIndex,
    FromData: extras?.fromData ?? GetFromData(),
  })
}

export function OpenOrderDetailByIntegral(orderId: string, fromData?: FromData | null) {
  openPage('mall/order/order_detail_by_integral', { orderKey: orderId, FromData: fromData ?? GetFromData() })
}
