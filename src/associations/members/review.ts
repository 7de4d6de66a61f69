import { useSending } from '@/widgets/forms/form'

/** What the server says of somebody who is no applicant, or no member, any more. */
export const PERSON_GONE = 211

/** A manager's two answers to an application; each tells whether the server has taken it. */
export function useReview() {
  const { send, sending } = useSending()
  const ask = async (path: string) => (await send(path, null, { queued: true, doneCodes: [PERSON_GONE] })).ok
  return {
    sending,
    agree: (account: string) => ask(`ass-manager-agree-${encodeURIComponent(account)}.html`),
    refuse: (account: string) => ask(`ass-manager-refuse-${encodeURIComponent(account)}.html`),
  }
}
