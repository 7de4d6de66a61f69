import type { FromData } from '@/core/from_data'
import type { PaymentInfo } from '../payment/payment_records'
import type { AccountPayRequest, PaymentData } from './checkout_records'

declare module '@/core/windows' {
  interface PageExtras {
    /** Once the order is paid it fires the record's event, and all pages above the record's window close. */
    common_payment_main: { Title?: string; PaymentData: PaymentData; FromData?: FromData | null }
    common_payment_sub: Record<never, never>
    'payment/pay_password_verify_main': AccountPayRequest
    'payment/pay_password_verify_sub': Record<never, never>
  }
  interface PageEvents {
    MallBalancePaySucceed: PaymentInfo | null | undefined
    /** The balance has changed, by credit or by a top-up. */
    RefreshAccountInfo: void
    RefreshPaymentMarketInfo: void
  }
}
