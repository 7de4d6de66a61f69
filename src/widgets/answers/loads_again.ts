import { oncePerPage, useInSight } from '@/core/in_sight'
import { endsLogin, LOGIN_NEEDED } from '@/core/request'
import type { Reply } from '@/core/server'
import { getAccountId, getLoginState, loginNow } from '@/core/user_records'
import { runtime } from '@/runtime'
import { onScopeDispose, ref, watch } from 'vue'

const userNow = () => getLoginState() && getAccountId()

/** Counts what was changed at the server behind the page's back. */
const useChanges = oncePerPage(() => {
  const changes = ref(0)
  runtime.on('ServerChanged', () => void changes.value++)
  return changes
})

/** How long after a failure what is out of date is asked for again, in ms. */
const RETRY = 3000

/**
 * An answer loads again, once the page is in sight, when something was changed on another page or a change was lost;
 * after a login when it was refused for want of one; and after every login and logout when it says something of the user.
 */
export function useLoadingAgain(renew: () => unknown, ofUser = false) {
  const changes = useChanges()
  const { inSight } = useInSight()
  let wasAsked = false
  let login = loginNow()
  /** The changes that the last question, and what shows, came after. */
  let known = changes.value
  let shown = known
  let refused = false
  let asker = userNow()
  /** Whose data shows. */
  let owner = asker
  let timer: ReturnType<typeof setTimeout> | undefined

  function followLogin() {
    if (login === loginNow() || !((ofUser && wasAsked) || (refused && getLoginState()))) return
    login = loginNow()
    renew()
  }
  function followChanges() {
    if (wasAsked && inSight.value && known !== changes.value) renew()
  }
  onScopeDispose(runtime.on('UpdateLoginState', followLogin), true)
  watch([inSight, changes], followChanges)
  // A failure would ask on for what has gone.
  onScopeDispose(() => (wasAsked = false), true)

  return {
    /** `more`: what shows stays as it is, and may still be out of date. */
    asking(more = false) {
      wasAsked = true
      login = loginNow()
      asker = userNow()
      if (more) return
      clearTimeout(timer)
      known = changes.value
    },
    answered(reply: Reply) {
      if (reply.ok) owner = asker
      refused = !reply.ok && (reply.code === LOGIN_NEEDED || endsLogin(reply.code))
      // The login may have changed while the answer was under way.
      setTimeout(followLogin)
      if (reply.ok || reply.kind !== 'offline') return void (shown = known)
      known = shown
      clearTimeout(timer)
      timer = setTimeout(followChanges, RETRY)
    },
    /** What shows says something of a user who has logged out. */
    isOutlived: () => ofUser && Boolean(owner) && owner !== userNow(),
  }
}
