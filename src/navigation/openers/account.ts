/*
 * Opens the pages for registering and for looking after an account. Each function checks its own
 * condition first, if it has one, and opens nothing of its own when that fails: registration turns
 * away a logged-in user, the others ask for a login or a checked identity.
 */
import { checkAuthenticationState, checkLogin } from '@/core/authentication'
import { getLoginState } from '@/core/user_records'
import type { PageExtras } from '@/core/windows'
import { type EventName, runtime } from '@/runtime'
import { GetFromData } from '@/core/from_data'
import { openPage } from './common'

export function OpenAccountRegistView(
  bQuick: boolean,
  strFrom?: string,
  strRefreshEvent?: EventName,
  Tel?: string,
) {
  if (getLoginState()) return runtime.dialogs.toast('您已登录')
  openPage('account_register_main', { Quick: bQuick, Tel, FromData: GetFromData(strFrom, strRefreshEvent) })
}

/**
 * GetFromData without a name passes on the current page's own return record, so the success page
 * leads back to where the registration was started from.
 */
export function OpenAccountRegistSucceedView(prizeData: PageExtras['account_register_succeed']['PrizeData']) {
  openPage('account_register_succeed', { PrizeData: prizeData, FromData: GetFromData() })
}

export function OpenPersonalAccountInfo(extras?: PageExtras['personal/personal_account_info']) {
  openPage('personal/personal_account_info', extras)
}

export function OpenChangePayPasswordView() {
  if (!checkAuthenticationState()) return
  openPage('account_security/change_pay_password_1', { FromData: GetFromData('change_password') })
}

export function OpenMyHonorView() {
  if (checkLogin()) openPage('my_honor')
}
