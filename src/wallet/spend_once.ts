import {
  reportFailure,
  type Failure,
  type FailureOptions,
  type Reply,
  type RequestOptions,
} from '@/core/server'
import { keepTyped } from '@/widgets/forms/form'
import { ref } from 'vue'

/** Asks the server whether it has carried a request out; gives nothing while that can't be told. */
export type FindOut = (options: RequestOptions) => Promise<boolean | undefined>

/**
 * For a request that takes money or points or sends messages, and has no key against repeats. Once an answer is lost,
 * it finds out what happened before it reports a failure or repeats. What turns out to be done is a success without data.
 */
export function spendOnce(findOut: FindOut) {
  let lost: Failure | undefined

  function succeed<Data>(data: Data) {
    lost = undefined
    return { ok: true, code: 0, data } as const
  }

  return async <Data>(
    send: (options: RequestOptions) => Promise<Reply<Data>>,
    refusals?: FailureOptions,
  ): Promise<Reply<Data | null>> => {
    if (lost) {
      const isDone = await findOut({})
      if (isDone !== false) return isDone ? succeed(null) : lost
    }
    const reply = await send({ reportsLater: true })
    if (reply.ok) return succeed(reply.data)
    if (reply.kind === 'offline') lost = reply
    // A repeat is also refused when the lost request has been carried out meanwhile.
    if (lost && (await findOut({ silent: true, waiting: true }))) return succeed(null)
    reportFailure(reply, refusals)
    return reply
  }
}

/** `spendOnce` for a form. Taps meanwhile send nothing, nor do those after the success, which leaves the form. */
export function useSendingOnce(findOut: FindOut) {
  const spend = spendOnce(findOut)
  const sending = ref(false)
  keepTyped()

  /** Gives nothing unless it has succeeded. */
  async function sendOnce<Data>(send: (options: RequestOptions) => Promise<Reply<Data>>) {
    if (sending.value) return
    sending.value = true
    const reply = await spend(send)
    sending.value = reply.ok
    return reply.ok ? reply : undefined
  }
  return { sending, sendOnce }
}
