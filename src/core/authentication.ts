import { OpenLoginView } from './from_data'
import { getAccountInfoData, getLoginState, isAssocManagerAccount } from './user_records'
import { getCommonShowMode, VexaOpenWindow, type PageExtras } from './windows'

/** An association's account needs no real name. */
export const isAuthentication = () =>
  getLoginState() && (isAssocManagerAccount() || Boolean(getAccountInfoData().cardid))

/** Whether the user may go on; if not, the login or the real-name page has been opened instead. */
export function checkAuthenticationState(
  extras: PageExtras['personal/account_real_name_auth'] = {},
): boolean {
  if (!getLoginState()) {
    OpenLoginView()
    return false
  }
  if (!isAuthentication()) {
    VexaOpenWindow('personal/account_real_name_auth', undefined, getCommonShowMode(extras))
    return false
  }
  return true
}
