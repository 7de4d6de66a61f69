import { runtime, type EventName, type ShowMode } from '@/runtime'
import { GetFromData, type FromData } from './from_data'
import { getAccountInfoData, getLoginState, isAssocManagerAccount, loginNow } from './user_records'
import { getCommonShowMode, openFixedWindow, VexaOpenWindow, type PageExtras } from './windows'

/** Either an event to fire at a window after the login, or a page to open. */
export interface LoginExtras {
  UpdateEventName?: EventName
  UpdateViewId?: string
  OpenViewUrl?: string
  OpenViewId?: string
  ShowMode?: ShowMode
  FromData?: FromData | null
  /** Who was logged in when it was opened: a login may come while it loads. */
  LoginBefore?: string
}

let forget: (() => void) | undefined

/** With an event to fire at this page, `goOn` follows the login. */
export function OpenLoginView(extras?: LoginExtras, goOn?: () => void) {
  const given = extras ?? { UpdateEventName: 'VexaLoginSucceed', UpdateViewId: runtime.window.id }
  forget?.()
  forget = goOn && runtime.on(given.UpdateEventName!, goOn)
  const FromData = given.FromData ?? GetFromData('login', given.UpdateEventName)
  openFixedWindow(
    'account_login',
    'account_login',
    getCommonShowMode({ ...given, FromData, LoginBefore: loginNow() }),
  )
}

let opening: (() => unknown) | undefined

/** Opens what has been tapped, and once more after a login that it asks for. */
export function openAlsoAfterLogin(open: () => unknown) {
  opening = open
  try {
    return open()
  } finally {
    opening = undefined
  }
}

/** Whether a user is logged in; if not, the login page has been opened instead. */
export function checkLogin(): boolean {
  if (getLoginState()) return true
  OpenLoginView(undefined, opening)
  return false
}

/** An association's account needs no real name. */
export const isAuthentication = () =>
  getLoginState() && (isAssocManagerAccount() || Boolean(getAccountInfoData().cardid))

/** Whether the user may go on; if not, the login or the real-name page has been opened instead. */
export function checkAuthenticationState(
  extras: PageExtras['personal/account_real_name_auth'] = {},
): boolean {
  if (!checkLogin()) return false
  if (!isAuthentication()) {
    VexaOpenWindow('personal/account_real_name_auth', undefined, getCommonShowMode(extras))
    return false
  }
  return true
}
