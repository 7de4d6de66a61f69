/*
 * Opens the wallet, top-up, withdrawal, credit limit and pigeon coin pages. Apart from the credit
 * limit's repayment, each opener stops when its login or authentication check fails. The
 * withdrawal also fetches its amounts from the server before its page opens.
 */
import { checkAuthenticationState, checkLogin } from '@/core/authentication'
import { runtime, type EventName } from '@/runtime'
import { GetFromData, type FromData } from '@/core/from_data'
import { askServer, openPage } from './common'

export function OpenMyWalletView() {
  if (checkAuthenticationState()) openPage('my_wallet')
}

export function OpenWalletBalanceView() {
  if (checkLogin()) openPage('wallet_balance', { FromViewId: runtime.window.id })
}

export function OpenWalletPaymentListView() {
  if (checkLogin()) openPage('wallet/wallet_trade_list')
}

/** The top-up of the deposit balance. */
export function OpenExchangeView(strFrom?: string, strRefreshEvent?: EventName) {
  if (!checkLogin()) return
  openPage('wallet/exchange_money_index', { FromData: GetFromData(strFrom, strRefreshEvent) })
}

/** What can be returned, and the earlier top-up, since a deposit goes back the way it came. */
interface WithdrawalStart {
  left_amount: number | string
  free_amount: number | string
  /**
   * The earlier top-up sits under the key 0, beside the named amounts.
   */
  0?: { channel?: number | string; account?: string; name?: string }
}

const ALIPAY_CHANNEL = '4'

export function OpenWithdrawalView(strRefreshEvent?: EventName) {
  if (!checkAuthenticationState()) return
  askServer<WithdrawalStart | null>(
    'POST',
    'withdrawals-start.html',
    (start) => {
      // The negated `>=` also catches NaN, so an amount that can't be read gets the toast as well,
      // which `< 2` would let through. "2.00" passes, "1.99" doesn't.
      if (!start || !(Number(start.left_amount) >= 2))
        return runtime.dialogs.toast('您的保证金余额不足2.00元，无法退还')
      // When there is no earlier top-up, the page starts with the Alipay channel and an empty
      // account and name.
      const topUp = start[0]
      openPage('wallet/withdrawals_index', {
        ChooseChannel: topUp?.channel ?? ALIPAY_CHANNEL,
        ChooseAccount: topUp?.account ?? '',
        ChooseName: topUp?.name ?? '',
        left_amount: start.left_amount,
        free_amount: start.free_amount,
        FromData: GetFromData('withdrawal', strRefreshEvent),
      })
    },
    { expect: 'any' },
  )
}

export function OpenCreditLimitReceive(strFrom?: string, refreshEvent?: EventName) {
  if (!checkAuthenticationState()) return
  openPage('credit_limit/credit_limit_receive_main', { FromData: GetFromData(strFrom, refreshEvent) })
}

export function OpenCreditLimitRepayView(strFrom?: string, refreshEvent?: EventName) {
  openPage('credit_limit/credit_limit_repay_main', { FromData: GetFromData(strFrom, refreshEvent) })
}

export function OpenPigeonCoinBalance(fromData?: FromData | null) {
  if (checkLogin()) openPage('pigeon_coin/pigeon_coin_balance', { FromData: fromData ?? GetFromData() })
}
