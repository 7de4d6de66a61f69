import { checkAuthenticationState } from '@/core/authentication'
import * as Code from '@/core/result_codes'
import {
  isApplyAssociation,
  isFollowAssociation,
  isJoinAssociation,
  type Flag,
  type HouseData,
} from '@/core/user_records'
import { useSending } from '@/widgets/forms/form'
import { readRelationAfter } from '../units/follow'

/** The user's relation to an association, as bits; it may come as a text. */
export type AssocStatus = number | string

export interface AssocData {
  number: string
  name: string
  status?: AssocStatus
  /** These come only with the user's own associations. */
  main?: Flag
  house?: HouseData | null
  cost_end?: number
  cost?: Flag
}

export const relationOf = (status?: AssocStatus) => ({
  joined: isJoinAssociation(Number(status)),
  applied: isApplyAssociation(Number(status)),
  followed: isFollowAssociation(Number(status)),
})

/** Takes the loft that the user has registered with an association. */
export const housePath = (number: string) => `vexa${encodeURIComponent(number)}-house.html`

/** The main association, the other joined ones, those only followed, those applied to. */
export function inListOrder(my: AssocData[]): AssocData[] {
  function rankOf({ status, main }: AssocData) {
    const { joined, applied, followed } = relationOf(status)
    if (!joined && !applied && !followed) return -1
    if (main) return 0
    if (joined) return 1
    return applied ? 3 : 2
  }
  return [0, 1, 2, 3].flatMap((rank) => my.filter((association) => rankOf(association) === rank))
}

/** Both pass the real-name gate first, and give nothing when that or the server has stopped them. */
export function useMembershipRequests() {
  const { send } = useSending()
  async function ask(path: string, doneCodes?: number[]) {
    if (!checkAuthenticationState()) return
    const reply = await send<{ type?: number | string } | null>(path, null, { expect: 'any', doneCodes })
    readRelationAfter(reply.code)
    return reply
  }

  return {
    /** The server decides between admitting and reviewing; where it doesn't say, the state must be read again. */
    async join(number: string) {
      const reply = await ask(`vexa${encodeURIComponent(number)}-join.html`)
      if (!reply?.ok) return
      const type = Number(reply.data?.type)
      if (type === 1) return 'joined'
      return type === 2 ? 'applied' : 'accepted'
    },
    async cancel(number: string) {
      return (await ask(`vexa${encodeURIComponent(number)}-unjoin.html`, [Code.notApplied]))?.ok
    },
  }
}
