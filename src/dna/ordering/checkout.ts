import { get, post, type RequestOptions } from '@/core/server'
import { openPage } from '@/navigation/openers/common'
import { OpenCommonPaymentSuccess } from '@/navigation/openers/payment'
import { keepOrder, lastOrderFor } from '@/wallet/payment/last_orders'
import { readOrderState } from '@/wallet/payment/order_state'
import type { PaidExtras } from '@/wallet/payment/pages'
import { OrderPayStatus } from '@/wallet/payment/payment_records'
import { agreesToPayAnother } from '@/wallet/payment/payment_run'
import { VexaPaymentLogic } from '@/wallet/payment/vexa_payment_logic'
import { forgetWritten, keepTyped } from '@/widgets/forms/form'
import type { DnaOrder } from '../orders/dna_order'
import type { DnaProduct } from '../products'
import type { DnaBuyRequest } from './rings'

/**
 * Places the order and pays it. While the form is unchanged, it pays the order that it already has; one for the same pigeons
 * that turns out to be paid is reported, also to a form that is opened anew.
 */
export function useCheckout({ unique_key: productKey, title }: DnaProduct, onRefused: () => void) {
  const payment = new VexaPaymentLogic()
  const path = `genetesting-product-buy-${encodeURIComponent(productKey)}.html`
  let placed: { key: string; request: DnaBuyRequest } | undefined
  keepTyped()

  const isPlaced = (request: DnaBuyRequest) => JSON.stringify(request) === JSON.stringify(placed?.request)
  const onPaid = (paid: PaidExtras) => OpenCommonPaymentSuccess({ ...paid, awaitsSample: true })
  const pay = (orderKey: string) => payment.startPayment({ orderKey, paySuccess: onPaid })

  async function readUnpaid(options: RequestOptions) {
    const waiting = await get<DnaOrder[]>('genetesting-order-wait-1.html', { ...options, expect: 'list' })
    if (!waiting.ok) return
    return waiting.data
      .filter(({ product_name }) => product_name === title)
      .map(({ unique_key }) => unique_key)
  }

  async function buy(request: DnaBuyRequest) {
    const purchase = `${productKey} ${JSON.stringify(request.data)}`
    const last = isPlaced(request) ? placed!.key : lastOrderFor(purchase)
    if (last) {
      const state = await readOrderState(last)
      if (!state) return
      const { paid, waiting } = OrderPayStatus
      if (state.status === paid) return onPaid({ unique_key: last, orderInfo: state })
      if (state.status === waiting && isPlaced(request)) return pay(last)
      if (state.status === waiting && !(await agreesToPayAnother(last))) return
    }
    // A form that is opened anew isn't offered the coupon of the order that it has lost.
    const subject = JSON.stringify({ ...request, coupon: undefined })
    const reply = await post<{ unique_key: string }>(path, request, {
      expect: ['unique_key'],
      adds: readUnpaid,
      needsPage: true,
      subject,
    })
    if (!reply.ok) return reply.kind === 'refused' ? onRefused() : undefined
    const key = reply.added ? await paymentKeyOf(reply.added) : reply.data!.unique_key
    if (!key) return openPage('dna/dna_order_detail', { unique_key: reply.added! })
    placed = { key, request }
    forgetWritten()
    keepOrder(purchase, key)
    pay(key)
  }

  async function paymentKeyOf(orderKey: string) {
    const payPath = `genetesting-order-pay-${encodeURIComponent(orderKey)}.html`
    const reply = await post<{ unique_key: string }>(payPath, null, { expect: ['unique_key'] })
    return reply.ok ? reply.data.unique_key : undefined
  }

  return {
    buy,
    /** Whether it would be another order with the coupon of the last. */
    reusesCoupon: (request: DnaBuyRequest) =>
      Boolean(request.coupon) && request.coupon === placed?.request.coupon && !isPlaced(request),
  }
}
