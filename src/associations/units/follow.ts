import { isFollowSettled } from '@/core/follow_reply'
import { VEXA_FOLLOW_VIEW } from '@/core/settings'
import { checkLogin } from '@/core/authentication'
import { runtime } from '@/runtime'
import { useSending } from '@/widgets/forms/form'
import { ref } from 'vue'
import type { Unit } from './unit'

const paths = {
  association: (number: string, action: string) => `follow-association-${number}-${action}.html`,
  gp: (number: string, action: string) => `follow-gp-${number}-${action}.html`,
  club: (number: string, action: string) => `follow-club-${number}-${action}.html`,
}

export const followPath = ({ kind, number }: Omit<Unit, 'name'>, follows: boolean) =>
  paths[kind](encodeURIComponent(number), follows ? 'follow' : 'cancel')

export const tellFollowTab = () => runtime.windows.find(VEXA_FOLLOW_VIEW)?.fire('RefreshFollowInfo')

const OUTDATED = [701, 800, 805, 806]

/** After a refusal that tells of another relation than the page shows, the page reads its data anew. */
export function readRelationAfter(code = 0) {
  if (OUTDATED.includes(code)) runtime.window.fire('RefreshComponentData')
}

/** Gives a function that follows a unit or ends that, says so, and tells whether it is so now. */
export function useFollowRequest() {
  const { send } = useSending()
  return async (unit: Unit, follows: boolean) => {
    const reply = await send(followPath(unit, follows))
    readRelationAfter(reply.code)
    if (reply.ok) runtime.dialogs.toast(follows ? `您关注了${unit.name}` : `您取消了对${unit.name}的关注`)
    return isFollowSettled(reply, follows)
  }
}

/** The follow button of a portal. The page sets `followed` from every head that arrives. */
export function usePortalFollow(unit: Unit) {
  const followed = ref(false)
  const request = useFollowRequest()

  async function onClickFollowBut() {
    const wanted = !followed.value
    if (!checkLogin() || !(await request(unit, wanted))) return
    followed.value = wanted
    // The head also says how many follow.
    runtime.window.fire('RefreshComponentData')
    tellFollowTab()
  }
  return { followed, onClickFollowBut }
}
