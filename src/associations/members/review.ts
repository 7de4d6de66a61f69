import { useSending } from '@/widgets/forms/form'

/** A manager's two answers to an application; each tells whether the server has taken it. */
export function useReview() {
  const { send, sending } = useSending()
  const ask = async (path: string) => (await send(path, null, { queued: true })).ok
  return {
    sending,
    agree: (account: string) => ask(`ass-manager-agree-${encodeURIComponent(account)}.html`),
    refuse: (account: string) => ask(`ass-manager-refuse-${encodeURIComponent(account)}.html`),
  }
}
