/*
 * Types what each credit page is opened with, merged into the window module's PageExtras; nothing
 * here runs. The two tip pages can't be opened without their figures, since TipsData and
 * CreditLimitData are required, though `lack` and `balance` inside them may be missing.
 */
import type { FromData } from '@/core/from_data'
import type { PaidExtras } from '../payment/pages'
import type { CreditReceipt } from './credit'

type Return = { FromData?: FromData | null }

declare module '@/core/windows' {
  interface PageExtras {
    'credit_limit/credit_limit_receive_main': Return
    'credit_limit/credit_limit_receive_success': Return & { CreditData?: CreditReceipt }
    'credit_limit/credit_limit_record_main': Record<never, never>
    'credit_limit/credit_limit_record_sub': Record<never, never>
    'credit_limit/credit_limit_repay_main': Return
    'credit_limit/credit_limit_repay_payment': Return
    'credit_limit/credit_limit_repay_success': PaidExtras
    'credit_limit/credit_limit_auto_repay_tip': Return & {
      TipsData: { repayment: number | string; lack?: number | string }
    }
    'credit_limit/credit_limit_need_repay_tip': Return & { CreditLimitData: { balance?: number | string } }
  }
}
