import { get } from '@/core/server'
import { OpenCommonPaymentSuccess } from '@/navigation/openers/payment'
import { OrderPayStatus, type OrderPayState } from '@/wallet/payment/payment_records'
import { VexaPaymentLogic } from '@/wallet/payment/vexa_payment_logic'
import { useSending } from '@/widgets/forms/form'
import type { DnaBuyRequest } from './rings'

const NO_SUCH_ORDER = 373

/** Places the order and pays it. While the form is unchanged, it pays the order that it already has. */
export function useCheckout(productKey: string, onRefused: () => void) {
  const { send } = useSending()
  const payment = new VexaPaymentLogic()
  let placed: { key: string; request: DnaBuyRequest } | undefined

  const isPlaced = (request: DnaBuyRequest) => JSON.stringify(request) === JSON.stringify(placed?.request)
  const pay = (orderKey: string) => payment.startPayment({ orderKey, paySuccess: OpenCommonPaymentSuccess })

  /** Undefined when the server can't tell. Another account doesn't find the order. */
  async function isClosed(key: string) {
    const state = await get<OrderPayState>(`order-${encodeURIComponent(key)}.html`, {
      expect: 'record',
      codes: { [NO_SUCH_ORDER]: () => {} },
    })
    if (!state.ok) return state.kind === 'refused' && state.code === NO_SUCH_ORDER ? true : undefined
    const status = Number(state.data.status)
    return status === OrderPayStatus.cancelled || status === OrderPayStatus.timedOut
  }

  async function buy(request: DnaBuyRequest) {
    if (placed && isPlaced(request)) {
      const closed = await isClosed(placed.key)
      if (closed === undefined) return
      if (!closed) return pay(placed.key)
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
