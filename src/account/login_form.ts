import { VexaLoginAccount } from '@/core/login'
import type { FailHandler } from '@/core/request'
import { VEXA_NETWORK_ERROR } from '@/core/settings'
import { runtime } from '@/runtime'
import { ref } from 'vue'

/** Logs in by what a form says. Its button is locked until the login fails; a success leads away from the form. */
export function useLogin(onSuccess: () => void, onFail: FailHandler = () => false) {
  const loggingIn = ref(false)

  function logIn(account: string, proof: { password?: string; captcha?: string }) {
    loggingIn.value = true
    VexaLoginAccount(
      account,
      proof.password,
      onSuccess,
      () => {
        loggingIn.value = false
        runtime.dialogs.toast(VEXA_NETWORK_ERROR)
      },
      (code, data) => {
        loggingIn.value = false
        return onFail(code, data)
      },
      true,
      proof.captcha,
    )
  }

  return { loggingIn, logIn }
}
