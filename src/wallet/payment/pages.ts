import type { FromData } from '@/core/from_data'
import type { ChannelSelection, OrderChannelInfo, OrderPayState, PaymentInfo } from './payment_records'

interface ChannelSheetExtras {
  orderKey: string
  channelInfo: OrderChannelInfo
  FromData?: FromData | null
}

interface VerifySheetExtras {
  OrderKey: string
  CoinPayAmount?: number
  BalancePayAmount?: number
  /** What is still to be paid before it. */
  DueAmount?: number
  channelId?: number
  Tel?: string
  FromData?: FromData | null
}

export interface PaidExtras {
  unique_key?: string
  orderInfo?: OrderPayState
  FromData?: FromData | null
}

declare module '@/core/windows' {
  interface PageExtras {
    'wallet/payment_channel_list': ChannelSheetExtras
    'wallet/payment_password_verify': VerifySheetExtras
    /** The order of a DNA test says where its sample goes. */
    'wallet/common_payment_success': PaidExtras & { awaitsSample?: boolean }
  }
  interface PageEvents {
    /** Without an order it shows the sheet as it was. */
    ShowPaymentChannelView: Partial<ChannelSheetExtras>
    ChannelSelectComplete: ChannelSelection | undefined
    OrderPaymentCancel: void
    ShowPaymentPasswordVerify: VerifySheetExtras
    PasswordVerifySuccess: PaymentInfo | undefined
    CancelPasswordVerify: void
    ChangePayPasswordSuccess: void
  }
}
