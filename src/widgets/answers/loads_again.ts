import { oncePerPage, useInSight } from '@/core/in_sight'
import { endsLogin, hearOfChange, LOGIN_NEEDED } from '@/core/request'
import type { Reply } from '@/core/server'
import { getAccountId, getLoginState, loginNow } from '@/core/user_records'
import { runtime } from '@/runtime'
import { useEventListener } from '@vueuse/core'
import { hasInjectionContext, inject, onScopeDispose, ref, watch, type InjectionKey, type Ref } from 'vue'

const userNow = () => getLoginState() && getAccountId()

/** Counts what was changed at the server behind the page's back. */
const useChanges = oncePerPage(() => {
  const changes = ref(0)
  runtime.on('ServerChanged', (by) => {
    hearOfChange(by)
    changes.value++
  })
  return changes
})

/** Provided by tabs within a page: whether the part around a list or an answer shows. */
export const PART_SHOWS: InjectionKey<Readonly<Ref<boolean>>> = Symbol()

/** In ms. Who walks back through pages doesn't look at each of them. */
const LOOKS = 500
/** In ms: how long after a failure what is out of date is asked for again, at first and at most. */
const RETRY = 3000
const LAST_RETRY = 60000

/**
 * An answer loads again, once the user looks at it, when something was changed on another page or a change was lost; after a
 * login when it was refused for want of one; and after every login and logout when it says something of the user.
 */
export function useLoadingAgain(renew: () => unknown, ofUser = false) {
  const changes = useChanges()
  const { inSight } = useInSight()
  const partShows = hasInjectionContext() ? inject(PART_SHOWS, undefined) : undefined
  let wasAsked = false
  let login = loginNow()
  /** The changes that the last question, and what shows, came after. */
  let known = changes.value
  let shown = known
  let refused = false
  let asker = userNow()
  /** Whose data shows. */
  let owner = asker
  let retry = RETRY
  let timer: ReturnType<typeof setTimeout> | undefined

  function followLogin() {
    if (login === loginNow() || !((ofUser && wasAsked) || (refused && getLoginState()))) return
    login = loginNow()
    renew()
  }
  function followChanges(ms = LOOKS) {
    clearTimeout(timer)
    if (wasAsked && inSight.value && partShows?.value !== false && known !== changes.value)
      timer = setTimeout(renew, ms)
  }
  onScopeDispose(runtime.on('UpdateLoginState', followLogin), true)
  watch([inSight, () => partShows?.value, changes], () => followChanges())
  useEventListener('online', () => followChanges())
  // A failure would ask on for what has gone.
  onScopeDispose(() => {
    wasAsked = false
    clearTimeout(timer)
  }, true)

  return {
    /** `more`: what shows stays as it is, and may still be out of date. */
    asking(more = false) {
      wasAsked = true
      login = loginNow()
      asker = userNow()
      clearTimeout(timer)
      known = more ? shown : changes.value
    },
    answered(reply: Reply) {
      if (reply.ok) owner = asker
      refused = !reply.ok && (reply.code === LOGIN_NEEDED || endsLogin(reply.code))
      // The login may have changed while the answer was under way.
      setTimeout(followLogin)
      if (reply.ok || reply.kind !== 'offline') {
        shown = known
        retry = RETRY
        return followChanges()
      }
      known = shown
      followChanges(retry)
      retry = Math.min(2 * retry, LAST_RETRY)
    },
    /** What shows says something of a user who has logged out. */
    isOutlived: () => ofUser && Boolean(owner) && owner !== userNow(),
  }
}
