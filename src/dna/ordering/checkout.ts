import { get } from '@/core/server'
import { OpenCommonPaymentSuccess } from '@/navigation/openers/payment'
import { OrderPayStatus, type OrderPayState } from '@/wallet/payment/payment_records'
import { VexaPaymentLogic } from '@/wallet/payment/vexa_payment_logic'
import { useSending } from '@/widgets/forms/form'
import type { DnaBuyRequest } from './rings'

/** Places the order and pays it. While the form is unchanged, it pays the order that it already has. */
export function useCheckout(productKey: string, onRefused: () => void) {
  const { send } = useSending()
  const payment = new VexaPaymentLogic()
  let placed: { key: string; request: DnaBuyRequest } | undefined

  const isPlaced = (request: DnaBuyRequest) => JSON.stringify(request) === JSON.stringify(placed?.request)
  const pay = (orderKey: string) => payment.startPayment({ orderKey, paySuccess: OpenCommonPaymentSuccess })

  async function buy(request: DnaBuyRequest) {
    if (placed && isPlaced(request)) {
      const state = await get<OrderPayState>(`order-${encodeURIComponent(placed.key)}.html`, {
        expect: 'record',
      })
      if (!state.ok) return
      const status = Number(state.data.status)
      if (status !== OrderPayStatus.cancelled && status !== OrderPayStatus.timedOut) return pay(placed.key)
    }
    const path = `genetesting-product-buy-${encodeURIComponent(productKey)}.html`
    const reply = await send<{ unique_key: string }>(path, request, { expect: ['unique_key'] })
    if (reply.ok) {
      placed = { key: reply.data.unique_key, request }
      pay(placed.key)
    } else if (reply.kind === 'refused') onRefused()
  }

  return {
    buy,
    /** Whether it would be another order with the coupon of the last. */
    reusesCoupon: (request: DnaBuyRequest) =>
      Boolean(request.coupon) && request.coupon === placed?.request.coupon && !isPlaced(request),
  }
}
