import { useSending } from '@/widgets/forms/form'

/** What the server says of somebody who is no applicant, or no member, any more. */
export const PERSON_GONE = 211

/** Whether the row goes: the server has taken the manager's answer, or a colleague's came before it. */
export const isSettled = ({ ok, code }: { ok: boolean; code?: number }) => ok || code === PERSON_GONE

/** A manager's two answers to an application. */
export function useReview() {
  const { send, sending } = useSending()
  const ask = (path: string) => send(path, null, { queued: true, doneCodes: [PERSON_GONE] })
  return {
    sending,
    agree: (account: string) => ask(`ass-manager-agree-${encodeURIComponent(account)}.html`),
    refuse: (account: string) => ask(`ass-manager-refuse-${encodeURIComponent(account)}.html`),
  }
}
