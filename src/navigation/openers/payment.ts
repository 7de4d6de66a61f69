/*
 * Opens the payment page and, after a payment, the success page that fits what was paid.
 * `OpenPaymentSucceedView` chooses among the credit limit, DNA and mall order pages by the pay
 * result and the return record.
 */
import type { PageExtras } from '@/core/windows'
import type { EventName } from '@/runtime'
import { GetFromData, type FromData } from '@/core/from_data'
import { openPage } from './common'

export function OpenCommonPaymentView(
  extras?: PageExtras['common_payment_main'] | null,
  strFrom?: string,
  strRefreshEvent?: EventName,
) {
  if (!extras) return
  // A return record in `extras` goes first; `strFrom` and `strRefreshEvent` then have no effect.
  const FromData = extras.FromData ?? GetFromData(strFrom, strRefreshEvent)
  openPage('common_payment_main', { ...extras, FromData })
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
  // `orderInfo` is added only when there is a pay result, as an empty object if the result lacks
  // one.
  const extras = {
    FromData: fromData ?? GetFromData(),
    unique_key: strOrderaKey,
    ...(payResultData && { orderInfo: payResultData.orderInfo ?? {} }),
  }
  // The credit limit is tested first, so a set `credit_type` wins even when `From` is `dnaHome`.
  if (payResultData?.credit_type || fromData?.From === 'credit_limit') {
    openPage('credit_limit/credit_limit_repay_success', extras)
  } else if (fromData?.From === 'dnaHome' || fromData?.From === 'dnaOrderList') {
    openPage('dna/dna_payment_success', { ...extras, Balance: true })
  } else {
    OpenOrderPaymentSuccess({ ...extras, inMyOrders: false })
  }
}

export function OpenCommonPaymentSuccess(extras?: PageExtras['wallet/common_payment_success'] | null) {
  openPage('wallet/common_payment_success', { ...extras, FromData: extras?.FromData ?? GetFromData() })
}

export function OpenOrderPaymentSuccess(extras: PageExtras['mall/order/order_payment_success']) {
  openPage('mall/order/order_payment_success', extras)
}
