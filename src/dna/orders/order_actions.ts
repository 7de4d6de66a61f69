import { OpenCommonPaymentSuccess } from '@/navigation/openers/payment'
import { VexaPaymentLogic } from '@/wallet/payment/vexa_payment_logic'
import { agrees } from '@/widgets/dialogs/agrees'
import { useSending } from '@/widgets/forms/form'

/** What the list and the detail do with an order; `cancel` and `remove` tell whether it is done. */
export function useOrderActions() {
  const { send, sending } = useSending()
  const payment = new VexaPaymentLogic()
  return {
    sending,
    cancel: async (key: string) =>
      (await agrees('您确认要取消订单吗？')) &&
      (await send(`genetesting-order-cancel-${encodeURIComponent(key)}.html`)).ok,
    remove: async (key: string) =>
      (await agrees('您确认要删除订单吗？')) &&
      (await send(`genetesting-order-del-${encodeURIComponent(key)}.html`)).ok,
    async pay(key: string, onPaid: () => void) {
      const path = `genetesting-order-pay-${encodeURIComponent(key)}.html`
      const reply = await send<{ unique_key: string }>(path, null, { expect: ['unique_key'] })
      if (!reply.ok) return
      payment.startPayment({
        orderKey: reply.data.unique_key,
        paySuccess(result) {
          onPaid()
          OpenCommonPaymentSuccess(result)
        },
      })
    },
  }
}
