import { endsLogin, LOGIN_NEEDED } from '@/core/request'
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

  function follow() {
    if (login === loginNow() || !(ofUser || (refused && getLoginState()))) return
    login = loginNow()
    load()
  }
  onScopeDispose(runtime.on('UpdateLoginState', follow), true)

  return {
    asking: () => void (login = loginNow()),
    answered(reply: Reply) {
      refused = !reply.ok && (reply.code === LOGIN_NEEDED || endsLogin(reply.code))
      // The login may have changed while the answer was under way.
      setTimeout(follow)
    },
  }
}
