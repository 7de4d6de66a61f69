import { useCountDown } from '@/core/count_down'
import { endDoubt, startDoubt } from '@/core/doubts'
import { CloseCommonWaitingTimer, ShowCommonWaitingTimer } from '@/core/network'
import type { FailHandler } from '@/core/exchange'
import * as Code from '@/core/result_codes'
import { post } from '@/core/server'
import { passes } from '@/widgets/forms/form'
import { runtime } from '@/runtime'
import { ref } from 'vue'
import { isOrderPaid } from '../payment/order_state'
import { orderStatePath } from '../payment/payment_records'

const BANK_TIME = 150000
const BANK_TEXT = '银行处理中，请耐心等待......'
const CODE_WRONG = [Code.wrongPaymentCode, Code.wrongSmsCode]

/** The code of a card payment. The server has sent the first with the payment request. */
export function useQuickPay(orderKey: string, onFail: FailHandler) {
  const sms = ref('')
  const codes = ref(1)
  const wait = useCountDown(() => codes.value && 60)
  let isPending = false
  // The user leaves for the message with the code.
  runtime.window.busy = true
  // Only this page hears the bank's answer.
  runtime.onBack(() => !passes([isPending, BANK_TEXT]))

  /** A mistyped code is nothing to ask the bank about: the user reads so, and types another. */
  const onCodeFail: FailHandler = (code, detail) => !CODE_WRONG.includes(code) && onFail(code, detail)

  /** Gives the bank's answer once it has taken the code; no second one is sent after that. */
  async function confirmPayment() {
    if (!passes([isPending, BANK_TEXT], [!sms.value, '请输入验证码'])) return
    isPending = true
    const doubt = [orderStatePath(orderKey), `${Date.now()}`] as const
    startDoubt(...doubt)
    ShowCommonWaitingTimer(BANK_TEXT, BANK_TIME)
    const reply = await post(
      'payment-adapay-sms-verify.html',
      { sms: sms.value },
      {
        isDone: (options) => isOrderPaid(orderKey, { ...options, waiting: false }),
        onFail: onCodeFail,
        timeout: BANK_TIME,
        waiting: false,
      },
    )
    if (reply.ok) return reply
    // Refused, or never sent.
    if (reply.kind === 'refused' || reply.detail === 'offline') endDoubt(...doubt)
    isPending = false
    CloseCommonWaitingTimer()
  }

  return { sms, wait, restartWait: () => void codes.value++, isPending: () => isPending, confirmPayment }
}
