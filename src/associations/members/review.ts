import * as Code from '@/core/result_codes'
import { useSending } from '@/widgets/forms/form'

/** Whether the row goes: the server has taken the manager's answer, or a colleague's came before it. */
export const isSettled = ({ ok, code }: { ok: boolean; code?: number }) => ok || code === Code.memberGone

/** A manager's two answers to an application. */
export function useReview() {
  const { send, sending } = useSending()
  const ask = (path: string) => send(path, null, { queued: true, doneCodes: [Code.memberGone] })
  return {
    sending,
    agree: (account: string) => ask(`ass-manager-agree-${encodeURIComponent(account)}.html`),
    refuse: (account: string) => ask(`ass-manager-refuse-${encodeURIComponent(account)}.html`),
  }
}
