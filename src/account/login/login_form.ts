import { resumeLogin, VexaLoginAccount } from '@/core/login'
import type { FailHandler } from '@/core/exchange'
import * as Code from '@/core/result_codes'
import { post, unusable } from '@/core/server'
import { VEXA_NETWORK_ERROR } from '@/core/settings'
import { getLoginState, loginNow } from '@/core/user_records'
import { isPhoneNumber } from '@/core/validators'
import { parentExtras } from '@/core/windows'
import { runtime } from '@/runtime'
import { passes } from '@/widgets/forms/form'
import { ref } from 'vue'

export const mayGetCode = (tel: string) =>
  passes([!tel, '请输入手机号码'], [!isPhoneNumber(tel), '手机号码格式错误'])

/** The server holds a login whose answer never reached this phone: it ends, so that the user can log in anew. */
export const endLostLogin: FailHandler = (code) => {
  if (code !== Code.loggedInBefore || getLoginState()) return false
  void post('passport-logout.html').then(({ ok }) => ok && runtime.dialogs.toast('登录异常，请重试'))
  return true
}

/**
 * Logs in by what a form says. Its button is locked until the login fails; a success is remembered and leads away from
 * the form. So does a login from elsewhere, such as the automatic one. The user may type on until the answer comes.
 */
export function useLogin(
  remember: (account: string, password?: string) => void,
  leave: () => void,
  onFail: (code: number, data: any, account: string) => boolean = () => false,
) {
  const loggingIn = ref(false)
  const { LoginBefore: before = loginNow() } = parentExtras('account_login')
  /** The server may hold a login whose answer was lost. */
  let inDoubt = false

  runtime.on('UpdateLoginState', followLogin)
  runtime.on('WindowOnTop', followLogin)

  /** The form's own login has the last word. A page above this one, such as the registration, leads on by itself. */
  function followLogin() {
    if (loggingIn.value || !runtime.window.onTop || !getLoginState() || loginNow() === before) return
    loggingIn.value = true
    leave()
  }

  async function logIn(account: string, proof: { password?: string; captcha?: string }) {
    const succeed = () => {
      remember(account, proof.password)
      leave()
    }
    loggingIn.value = true
    if (inDoubt && (await resumeLogin(account))) return succeed()
    VexaLoginAccount(
      account,
      proof.password,
      succeed,
      async (fault) => {
        inDoubt ||= fault !== 'offline'
        if (inDoubt && (await resumeLogin(account, { silent: true }))) return succeed()
        loggingIn.value = false
        runtime.dialogs.toast(fault === 'unusable' ? unusable().text : VEXA_NETWORK_ERROR)
      },
      (code, data) => {
        loggingIn.value = false
        return onFail(code, data, account)
      },
      true,
      proof.captcha,
    )
  }

  return { loggingIn, logIn }
}
