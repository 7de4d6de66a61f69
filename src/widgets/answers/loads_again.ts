import { endsLogin, LOGIN_NEEDED } from '@/core/request'
import type { Reply } from '@/core/server'
import { getAccountId, getLoginState, loginNow } from '@/core/user_records'
import { runtime } from '@/runtime'
import { onScopeDispose } from 'vue'

const userNow = () => getLoginState() && getAccountId()

/**
 * An answer loads again after a login when it was refused for want of one, and after every login and logout when it
 * says something of the user.
 */
export function useLoadingAgain(load: () => unknown, ofUser = false) {
  let login = loginNow()
  let refused = false
  let asker = userNow()
  /** Whose data shows. */
  let owner = asker

  function follow() {
    if (login === loginNow() || !(ofUser || (refused && getLoginState()))) return
    login = loginNow()
    load()
  }
  onScopeDispose(runtime.on('UpdateLoginState', follow), true)

  return {
    asking() {
      login = loginNow()
      asker = userNow()
    },
    answered(reply: Reply) {
      if (reply.ok) owner = asker
      refused = !reply.ok && (reply.code === LOGIN_NEEDED || endsLogin(reply.code))
      // The login may have changed while the answer was under way.
      setTimeout(follow)
    },
    /** What shows says something of a user who has logged out. */
    isOutlived: () => ofUser && Boolean(owner) && owner !== userNow(),
  }
}
