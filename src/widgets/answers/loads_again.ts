import { lacksLogin } from '@/core/request'
import type { Reply } from '@/core/server'
import { getLoginState, loginNow } from '@/core/user_records'
import { runtime } from '@/runtime'
import { onScopeDispose } from 'vue'

/**
 * An answer loads again after a login when it was refused for want of one, and after every login and logout when it
 * says something of the user.
 */
export function useLoadingAgain(load: () => unknown, ofUser = false) {
  let login = loginNow()
  let refused = false
  const stop = runtime.on('UpdateLoginState', () => {
    if (refused ? getLoginState() : ofUser && login !== loginNow()) load()
  })
  onScopeDispose(stop, true)
  return {
    asking: () => void (login = loginNow()),
    answered(reply: Reply) {
      refused = !reply.ok && lacksLogin(reply.code)
      const isLate = login !== loginNow()
      login = loginNow()
      if (refused && isLate && getLoginState()) setTimeout(load)
    },
  }
}
