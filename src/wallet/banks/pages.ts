/*
 * Adds the bank card pages and their events to two interfaces of the windows module, through
 * declaration merging. A page's address or an event's name is the key, and the value is what
 * travels with it; the small aliases keep shapes shared by several pages in one place. Nothing
 * here exists at run time. These imports also make the file a module, without which the block
 * below would declare '@/core/windows' afresh instead of extending it.
 */
import type { FromData } from '@/core/from_data'
import type { FormFields } from '@/core/exchange'
import type { PayOrderData, SupportBank } from './bank_pay_data'

type NoExtras = Record<never, never>
/**
 * Absent and null both stand for no return record.
 */
type Return = { FromData?: FromData | null }
type Banks = { BankList?: SupportBank[] }
type QuickPay = Return & { PayOrderData: PayOrderData }
/**
 * Shared by the unbinding page and the event ShowUnbindInputCardIDView, so a change here reaches
 * both.
 */
type CardToUnbind = { unique_key: number | string; name: string }

declare module '@/core/windows' {
  interface PageExtras {
    'wallet/bind_new_bank_card': Return
    'wallet/bind_bank_card_select': Return
    'wallet/bind_bank_card_success': Return
    'wallet/bank_card_support': NoExtras
    'wallet/bank_card_payment': QuickPay & { unique_key?: string; OrderKey: string }
    'wallet/bank_card_payment_fail': NoExtras
    'bank_payment/my_bank_card_list_main': NoExtras
    'bank_payment/unbind_input_cardid_sub': CardToUnbind

    // Those of the older checkout. The form pays the order at `url` with the new card.
    'bank_payment/bind_bank_card_main': Return &
      Banks & { url: string; platform: 'bank'; bodyData: FormFields }
    'bank_payment/bind_bank_card_sub': NoExtras
    'bank_payment/select_bank_card_list_main': Return & Banks
    'bank_payment/select_bank_card_list_sub': NoExtras
    'bank_payment/bank_card_list_main': Banks
    'bank_payment/bind_bank_card_fail': Banks & { BindFail: boolean }
    'bank_payment/bind_bank_agreement': NoExtras
    'bank_payment/bank_payment_main': QuickPay & { unique_key: string } & { unique_key: string }
  }
  interface PageEvents {
    UpdateSelectBankCardInfo: { name: string; cardType: number }
    BankPaymentSuccess: unknown
    BankPaymentTimeout: void
    RefreshMyBankCardList: void
    ShowUnbindInputCardIDView: CardToUnbind
    InputSIDUnbindSuccess: void
    BankTypeSelectResult: { Name: string; Code: string; Type: number }
    SearchBankCardList: { Keyword: string }
  }
}
