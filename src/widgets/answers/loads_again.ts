import { oncePerPage, useInSight } from '@/core/in_sight'
import { endsLogin, hearOfChange } from '@/core/exchange'
import * as Code from '@/core/result_codes'
import type { Reply } from '@/core/server'
import { getAccountId, getLoginState, loginNow } from '@/core/user_records'
import { runtime } from '@/runtime'
import {
  computed,
  hasInjectionContext,
  inject,
  onScopeDispose,
  ref,
  watch,
  type InjectionKey,
  type Ref,
} from 'vue'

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
/** In ms: what is older may have been changed by others. */
const FRESH = 30000
const LOST = { changes: -1, time: 0 }

/**
 * An answer loads again, once the user looks at it, when something was changed on another page, or the answer was lost; when
 * he comes back to it after a while (`isOld`); after a login when it was refused for want of one; and after every login and
 * logout when it says something of the user.
 */
export function useLoadingAgain(renew: (isOld: boolean) => unknown, ofUser = false) {
  const changes = useChanges()
  const { inSight } = useInSight()
  const partShows = hasInjectionContext() ? inject(PART_SHOWS, undefined) : undefined
  const isSeen = computed(() => inSight.value && partShows?.value !== false)
  const now = () => ({ changes: changes.value, time: Date.now() })
  let wasAsked = false
  let login = loginNow()
  /** What the last question, and what shows, came after. */
  let known = now()
  let shown = known
  let refused = false
  let asker = userNow()
  /** Whose data shows. */
  let owner = asker
  let timer: ReturnType<typeof setTimeout> | undefined

  function followLogin() {
    if (login === loginNow() || !((ofUser && wasAsked) || (refused && getLoginState()))) return
    login = loginNow()
    renew(false)
  }
  function follow() {
    const isOutdated = known.changes !== changes.value
    clearTimeout(timer)
    if (wasAsked && isSeen.value && (isOutdated || Date.now() - known.time > FRESH))
      timer = setTimeout(renew, LOOKS, !isOutdated)
  }
  const catchUp = () => known.changes !== changes.value && follow()
  onScopeDispose(runtime.on('UpdateLoginState', followLogin), true)
  watch([isSeen, changes], follow)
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
      known = more ? shown : now()
    },
    answered(reply: Reply) {
      if (reply.ok) owner = asker
      refused = !reply.ok && (reply.code === Code.loginNeeded || endsLogin(reply.code))
      // The login may have changed while the answer was under way.
      setTimeout(followLogin)
      if (!reply.ok && reply.kind === 'lost') {
        if (known !== shown) known = LOST
        return runtime.network.lost(catchUp)
      }
      shown = known
      catchUp()
    },
    /** Nothing is to load again by itself. */
    isCurrent: () => wasAsked && known === shown,
    /** What shows says something of a user who has logged out. */
    isOutlived: () => ofUser && Boolean(owner) && owner !== userNow(),
  }
}
