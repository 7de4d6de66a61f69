import { OpenCreditLimitRepayView } from '@/navigation/openers/wallet'
import { runtime } from '@/runtime'
import { confirm } from '@/widgets/dialogs/confirm'

type Yuan = number | string

export interface CreditReceipt {
  /** Of the automatic return. */
  date: string
  transfer: Yuan
  /** The deposit after it. */
  amount: Yuan
}

export interface CreditSummary {
  transfer: Yuan
  repayment: Yuan
  lack: Yuan
  date: string
}

export interface CreditRecord {
  name: string
  amount: Yuan
  /** Set for income. */
  status?: number | boolean
  date: string
  surplus: Yuan
}

/** For a window that carries nothing but this question, and closes with its answer. */
export async function showCreditNotice(ConfirmTipText: string, isOwed: boolean) {
  document.body.style.background = 'none'
  const buttons = isOwed ? ['取消', '归还信用额度'] : ['', '确定']
  const answer = await confirm({ ConfirmTipText, buttons, ShowClose: !isOwed })
  if (isOwed && answer === 1) OpenCreditLimitRepayView()
  runtime.window.close('fade-out', 150)
}
