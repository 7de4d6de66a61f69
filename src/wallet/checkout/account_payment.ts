import { fireRefreshEvent } from '@/core/from_data'
import { onSyncUserDataSucceed, type UserSyncAnswer } from '@/core/login'
import { getWalletBalance } from '@/core/user_records'
import { askServer, openPage, popUp } from '@/navigation/openers/common'
import { OpenExchangeView } from '@/navigation/openers/wallet'
import { runtime } from '@/runtime'
import { PaymentRun } from '../payment/payment_run'
import type { AccountPayRequest } from './checkout_records'

/** Asks for the pay password, or offers a top-up when the balance doesn't cover the price. */
export async function OpenVexaAccountPaymentView(
  extras: AccountPayRequest,
  nOrderPrice: number | string,
  nWallBalance: number | string,
) {
  const { PayData, FromData } = extras
  if (!(await new PaymentRun(PayData.unique_key, { paid: () => fireRefreshEvent(FromData) }).isDue())) return
  const price = Number(nOrderPrice)
  function open(left_amount: number | string) {
    openPage('payment/pay_password_verify_main', { ...extras, PayData: { ...PayData, left_amount } }, popUp)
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
