/*
 * Sends the requests to cancel, delete or pay an order and tells the rest of the app when a reply
 * carries a code. Cancelling and deleting share one path: the user's consent, the request, then
 * the result. Paying has no question and goes on to the payment only after a good reply.
 */
import { tellOfChange } from '@/core/exchange'
import * as Code from '@/core/result_codes'
import { OpenCommonPaymentSuccess } from '@/navigation/openers/payment'
import { VexaPaymentLogic } from '@/wallet/payment/vexa_payment_logic'
import { agrees } from '@/widgets/dialogs/agrees'
import { useSending } from '@/widgets/forms/form'

/** What the list and the detail do with an order; `cancel` and `remove` tell whether it is done. */
export function useOrderActions() {
  const { send, sending } = useSending()
  const payment = new VexaPaymentLogic()

  async function settle(question: string, path: string, doneCode: number) {
    if (!(await agrees(question))) return false
    const { ok, code } = await send(path, null, { doneCodes: [doneCode] })
    // The order has run out, or was settled elsewhere.
    if (code) tellOfChange()
    return ok
  }

  return {
    sending,
    cancel: (key: string) =>
      settle(
        '您确认要取消订单吗？',
        `genetesting-order-cancel-${encodeURIComponent(key)}.html`,
        Code.orderCancelled,
      ),
    remove: (key: string) =>
      settle('您确认要删除订单吗？', `genetesting-order-del-${encodeURIComponent(key)}.html`, Code.orderGone),
    async pay(key: string, onPaid?: () => void) {
      const path = `genetesting-order-pay-${encodeURIComponent(key)}.html`
      // The payment runs on the key from this reply, not on the one passed in.
      const reply = await send<{ unique_key: string }>(path, null, { expect: ['unique_key'] })
      // Stands before the check of `ok`, or a refusal with a code would return without telling of
      // the change.
      if (reply.code) tellOfChange()
      if (!reply.ok) return
      payment.startPayment({
        orderKey: reply.data.unique_key,
        paySuccess(result) {
          // The caller's callback runs before the success page opens.
          onPaid?.()
          OpenCommonPaymentSuccess(result)
        },
      })
    },
  }
}
