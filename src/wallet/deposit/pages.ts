/*
 * Types the extras of the wallet's pages and one page event, merged into the interfaces of the
 * window module; nothing here runs.
 */
import type { FromData } from '@/core/from_data'
import type { PaidExtras } from '../payment/pages'
import type { PaymentInfo } from '../payment/payment_records'

type NoExtras = Record<never, never>
type Return = { FromData?: FromData | null }

/**
 * The same fields travel as the password page's extras and as the detail of
 * ShowWithdrawalsVerifyView, so a change here reaches both.
 */
interface RefundToVerify {
  tel?: string
  yuan: number
  /** What there was of that amount. */
  refundsBefore: string[]
}

declare module '@/core/windows' {
  interface PageExtras {
    my_wallet: NoExtras
    /** The window to tell of a change. */
    wallet_balance: { FromViewId?: string }
    wallet_balance_disabled: NoExtras
    wallet_balance_disabled_sub: NoExtras
    wallet_balance_disabled_info: NoExtras
    'wallet/wallet_trade_list': NoExtras
    'wallet/wallet_trade_detail': { TradeID: number | string }

    'wallet/exchange_money_index': Return
    'wallet/exchange_money_suc': PaidExtras & { paymentInfo?: PaymentInfo }
    'wallet/exchange_help_main': { Cate?: string }

    'wallet/withdrawals_index': Return & {
      /**
       * The channel and the account are required, unlike the name and the amounts, so whoever
       * opens this page must have both already.
       */
      ChooseChannel: number | string
      ChooseAccount: string
      ChooseName?: string
      left_amount?: number | string
      free_amount?: number | string
    }
    'wallet/withdrawals_password_verify': RefundToVerify
    'wallet/withdrawals_success': Return
  }
  interface PageEvents {
    ShowWithdrawalsVerifyView: RefundToVerify
  }
}
