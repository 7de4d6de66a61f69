import { OpenCommonPaymentSuccess } from '@/navigation/openers/payment'
import { readOrderState } from '@/wallet/payment/order_state'
import { OrderPayStatus } from '@/wallet/payment/payment_records'
import { VexaPaymentLogic } from '@/wallet/payment/vexa_payment_logic'
import { spendOnce } from '@/wallet/spend_once'
import { keepTyped } from '@/widgets/forms/form'
import { findLostOrder } from './lost_order'
import type { DnaBuyRequest } from './rings'

/** Places the order and pays it. While the form is unchanged, it pays the order that it already has. */
export function useCheckout(productKey: string, onRefused: () => void) {
  const payment = new VexaPaymentLogic()
  const path = `genetesting-product-buy-${encodeURIComponent(productKey)}.html`
  let asked: DnaBuyRequest
  let placed: { key: string; request: DnaBuyRequest } | undefined
  keepTyped()

  const isPlaced = (request: DnaBuyRequest) => JSON.stringify(request) === JSON.stringify(placed?.request)
  const pay = (orderKey: string) => payment.startPayment({ orderKey, paySuccess: OpenCommonPaymentSuccess })

  /** An order whose answer was lost may wait for its payment, also from a form that was left. */
  const place = spendOnce(async (options) => {
    const key = await findLostOrder(productKey, asked, options)
    if (key) placed = { key, request: asked }
    return key === undefined ? undefined : Boolean(key)
  })

  async function buy(request: DnaBuyRequest) {
    if (placed && isPlaced(request)) {
      const state = await readOrderState(placed.key)
      if (!state) return
      if (state.status !== OrderPayStatus.cancelled && state.status !== OrderPayStatus.timedOut)
        return pay(placed.key)
    }
    asked = request
    const reply = await place<{ unique_key: string }>(path, request, { expect: ['unique_key'] })
    if (reply.ok) {
      if (reply.data) placed = { key: reply.data.unique_key, request }
      pay(placed!.key)
    } else if (reply.kind === 'refused') onRefused()
  }

  return {
    buy,
    /** Whether it would be another order with the coupon of the last. */
    reusesCoupon: (request: DnaBuyRequest) =>
      Boolean(request.coupon) && request.coupon === placed?.request.coupon && !isPlaced(request),
  }
}
