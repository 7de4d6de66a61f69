import { onSyncUserDataSucceed, type UserSyncAnswer } from '@/core/login'
import { getWalletBalance } from '@/core/user_records'
import type { PageExtras } from '@/core/windows'
import { type EventName, runtime } from '@/runtime'
import { GetFromData, type FromData } from '@/core/from_data'
import { askServer, openPage, popUp } from './common'
import { OpenExchangeView } from './wallet'

export function OpenCommonPaymentView(
  extras?: PageExtras['common_payment_main'] | null,
  strFrom?: string,
  strRefreshEvent?: EventName,
) {
  if (!extras) return
  const FromData = extras.FromData ?? GetFromData(strFrom, strRefreshEvent)
  openPage('common_payment_main', { ...extras, FromData })
}

/** Asks for the pay password, or offers a top-up when the balance doesn't cover the price. */
export async function OpenVexaAccountPaymentView(
  extras: PageExtras['payment/pay_password_verify_main'],
  nOrderPrice: number | string,
  nWallBalance: number | string,
) {
  const price = Number(nOrderPrice)
  function open(left_amount: number | string) {
    const PayData = { ...extras.PayData, left_amount }
    openPage('payment/pay_password_verify_main', { ...extras, PayData }, popUp)
  }
  if (!price || Number(nWallBalance) >= price) return open(nWallBalance)
  // The top-up may have been made since the balance was read.
  await askServer<UserSyncAnswer>('GET', 'user-sync.html', async (answer) => {
    onSyncUserDataSucceed(answer)
    if (Number(getWalletBalance()) >= price) return open(getWalletBalance())
    // With the page's own return record, the top-up would pass for the payment of the order.
    if ((await runtime.dialogs.confirm('账户余额不足，是否前往充值')) === 1)
      OpenExchangeView('account_payment', 'RefreshAccountInfo')
  })
}

export interface PayResult {
  orderInfo?: PageExtras['mall/order/order_payment_success']['orderInfo']
  /** Set when the payment repaid the credit limit. */
  credit_type?: number | string | null
}

export function OpenPaymentSucceedView(
  strOrderaKey: string,
  payResultData?: PayResult | null,
  fromData?: FromData | null,
) {
  const extras = {
    FromData: fromData ?? GetFromData(),
    unique_key: strOrderaKey,
    ...(payResultData && { orderInfo: payResultData.orderInfo ?? {} }),
  }
  if (payResultData?.credit_type || fromData?.From === 'credit_limit') {
    openPage('credit_limit/credit_limit_repay_success', extras)
  } else if (fromData?.From === 'dnaHome' || fromData?.From === 'dnaOrderList') {
    openPage('dna/dna_payment_success', { ...extras, Balance: true })
  } else {
    OpenOrderPaymentSuccess(extras)
  }
}

export function OpenCommonPaymentSuccess(extras?: PageExtras['wallet/common_payment_success'] | null) {
  openPage('wallet/common_payment_success', { ...extras, FromData: extras?.FromData ?? GetFromData() })
}

export function OpenOrderPaymentSuccess(extras: PageExtras['mall/order/order_payment_success']) {
  openPage('mall/order/order_payment_success', extras)
}
