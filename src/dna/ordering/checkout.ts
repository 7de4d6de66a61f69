import { reportFailure, type RequestOptions } from '@/core/server'
import { OpenCommonPaymentSuccess } from '@/navigation/openers/payment'
import { readOrderState } from '@/wallet/payment/order_state'
import { OrderPayStatus } from '@/wallet/payment/payment_records'
import { VexaPaymentLogic } from '@/wallet/payment/vexa_payment_logic'
import { useSending } from '@/widgets/forms/form'
import { findLostOrder } from './lost_order'
import type { DnaBuyRequest } from './rings'

/** Places the order and pays it. While the form is unchanged, it pays the order that it already has. */
export function useCheckout(productKey: string, onRefused: () => void) {
  const { send } = useSending()
  const payment = new VexaPaymentLogic()
  let placed: { key: string; request: DnaBuyRequest } | undefined
  /** Its answer never came. The order that it may have left holds the coupon. */
  let lost: DnaBuyRequest | undefined

  const isPlaced = (request: DnaBuyRequest) => JSON.stringify(request) === JSON.stringify(placed?.request)
  const pay = (orderKey: string) => payment.startPayment({ orderKey, paySuccess: OpenCommonPaymentSuccess })

  /** False while the server can't be asked. */
  async function readUp(options: RequestOptions) {
    if (!lost) return true
    const key = await findLostOrder(productKey, lost, options)
    if (key) {
      placed = { key, request: lost }
      lost = undefined
    }
    return key !== undefined
  }

  async function buy(request: DnaBuyRequest) {
    if (!(await readUp({}))) return
    if (placed && isPlaced(request)) {
      const state = await readOrderState(placed.key)
      if (!state) return
      if (state.status !== OrderPayStatus.cancelled && state.status !== OrderPayStatus.timedOut)
        return pay(placed.key)
    }
    const path = `genetesting-product-buy-${encodeURIComponent(productKey)}.html`
    const reply = await send<{ unique_key: string }>(path, request, {
      expect: ['unique_key'],
      reportsLater: true,
    })
    if (reply.ok) {
      placed = { key: reply.data.unique_key, request }
      lost = undefined
      return pay(placed.key)
    }
    if (reply.kind === 'repeated') return
    if (reply.kind === 'offline') {
      lost = request
      await readUp({ silent: true, waiting: true })
      if (!lost) return pay(placed!.key)
    }
    reportFailure(reply)
    if (reply.kind === 'refused') onRefused()
  }

  return {
    buy,
    /** Whether it would be another order with the coupon of the last. */
    reusesCoupon: (request: DnaBuyRequest) =>
      Boolean(request.coupon) && request.coupon === placed?.request.coupon && !isPlaced(request),
  }
}
