import { plusStorageGetItem } from '@/core/storage'
import { getCommonSuyStyle, VexaCreateWebview } from '@/core/windows'
import { openPage, popUp } from '@/navigation/openers/common'
import { runtime } from '@/runtime'
import type { SupportBank } from './bank_pay_data'

/** Lays what to check after a refused card payment over this page. */
export function showCardFailure() {
  runtime.window.append(
    VexaCreateWebview('wallet/bank_card_payment_fail', undefined, getCommonSuyStyle(0, 0)),
  )
}

/** The same for the older checkout, whose channel list has stored the banks. */
export function showOlderCardFailure(BindFail: boolean, banks?: SupportBank[]) {
  const BankList = banks ?? JSON.parse(plusStorageGetItem('SupportBankList') ?? '[]')
  openPage('bank_payment/bind_bank_card_fail', { BankList, BindFail }, popUp)
}
