import { OpenCommonPaymentSuccess } from '@/navigation/openers/payment'
import { keepOrder, lastOrderFor } from '@/wallet/payment/last_orders'
import { readOrderState } from '@/wallet/payment/order_state'
import { OrderPayStatus } from '@/wallet/payment/payment_records'
import { VexaPaymentLogic } from '@/wallet/payment/vexa_payment_logic'
import { spendOnce } from '@/wallet/spend_once'
import { keepTyped } from '@/widgets/forms/form'
import { findLostOrder } from './lost_order'
import type { DnaBuyRequest } from './rings'

/**
 * Places the order and pays it. While the form is unchanged, it pays the order that it already has; one for the same pigeons
 * that turns out to be paid is reported, also to a form that is opened anew.
 */
export function useCheckout(productKey: string, onRefused: () => void) {
  const payment = new VexaPaymentLogic()
  const path = `genetesting-product-buy-${encodeURIComponent(productKey)}.html`
  let asked: DnaBuyRequest
  let placed: { key: string; request: DnaBuyRequest } | undefined
  let lostKey = ''
  keepTyped()

  const isPlaced = (request: DnaBuyRequest) => JSON.stringify(request) === JSON.stringify(placed?.request)
  const pay = (orderKey: string) => payment.startPayment({ orderKey, paySuccess: OpenCommonPaymentSuccess })

  /** An order whose answer was lost may wait for its payment, also from a form that was left. */
  const place = spendOnce(async (options) => {
    const key = await findLostOrder(productKey, asked, options)
    if (key) lostKey = key
    return key === undefined ? undefined : Boolean(key)
  })

  async function buy(request: DnaBuyRequest) {
    const purchase = `${productKey} ${JSON.stringify(request.data)}`
    const last = isPlaced(request) ? placed!.key : lastOrderFor(purchase)
    if (last) {
      const state = await readOrderState(last)
      if (!state) return
      const { paid, waiting } = OrderPayStatus
      if (state.status === paid || (state.status === waiting && isPlaced(request))) return pay(last)
    }
    asked = request
    const reply = await place<{ unique_key: string }>(path, request, { expect: ['unique_key'] })
    if (reply.ok) {
      const key = reply.data?.unique_key ?? lostKey
      placed = { key, request }
      keepOrder(purchase, key)
      pay(key)
    } else if (reply.kind === 'refused') onRefused()
  }

  return {
    buy,
    /** Whether it would be another order with the coupon of the last. */
    reusesCoupon: (request: DnaBuyRequest) =>
      Boolean(request.coupon) && request.coupon === placed?.request.coupon && !isPlaced(request),
  }
}
