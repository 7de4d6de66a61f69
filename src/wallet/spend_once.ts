import { endDoubt, isInDoubt } from '@/core/doubts'
import type { HttpBody } from '@/core/request'
import {
  post,
  reportFailure,
  type DataForm,
  type Failure,
  type Reply,
  type RequestOptions,
} from '@/core/server'
import { VEXA_NETWORK_ERROR } from '@/core/settings'
import { plusStorageGetItem, plusStorageSetItem } from '@/core/storage'
import { getAccountId } from '@/core/user_records'
import { keepTyped } from '@/widgets/forms/form'
import { ref } from 'vue'

/** Asks the server whether it has carried a request out; gives nothing while that can't be told. */
export type FindOut = (options: RequestOptions) => Promise<boolean | undefined>

const noAnswer = (): Failure => ({ ok: false, kind: 'offline', text: VEXA_NETWORK_ERROR })

/**
 * `post` for a request that takes money or points or sends messages, and has no key against repeats. Once an answer is
 * lost, also to a page that has closed since, it finds out what happened before it reports a failure or repeats. What
 * turns out to be done is a success without data.
 */
export function spendOnce(findOut: FindOut) {
  let lost: Failure | undefined

  function succeed<Data>(path: string, data: Data) {
    lost = undefined
    endDoubt(path)
    return { ok: true, code: 0, data } as const
  }

  return async <Data = unknown>(
    path: string,
    /** As a function it runs only when something is sent. */
    body: HttpBody | (() => HttpBody),
    options: RequestOptions & { expect?: DataForm<Data> } = {},
  ): Promise<Reply<Data | null>> => {
    if (isInDoubt(path)) lost ??= noAnswer()
    if (lost) {
      const isDone = await findOut({ asksForLogin: true })
      if (isDone !== false) return isDone ? succeed(path, null) : lost
    }
    const reply = await post<Data>(path, typeof body === 'function' ? body() : body, {
      expect: 'any',
      ...options,
      reportsLater: true,
    })
    if (reply.ok) return succeed(path, reply.data)
    if (reply.kind === 'offline') lost = reply
    // A repeat is also refused when the lost request has been carried out meanwhile.
    if (lost && (await findOut({ silent: true, waiting: true }))) return succeed(path, null)
    reportFailure(reply, { changes: true, ...options })
    return reply
  }
}

const KNOWN = 'KnownBeforeChanges'

/**
 * For those who find out by what has come since: what there was before the request that is in doubt at that path, also
 * when a form has sent it that has closed. Without one, what there is now.
 */
export function knownBefore<Known>(path: string, now: Known): Known {
  const name = `${getAccountId()} ${path}`
  const all: Record<string, Known> = JSON.parse(plusStorageGetItem(KNOWN) ?? '{}')
  if (name in all && isInDoubt(path)) return all[name]!
  plusStorageSetItem(KNOWN, JSON.stringify({ ...all, [name]: now }))
  return now
}

/** `spendOnce` for a form. Taps meanwhile send nothing, nor do those after the success, which leaves the form. */
export function useSendingOnce(findOut: FindOut) {
  const spend = spendOnce(findOut)
  const sending = ref(false)
  keepTyped()

  /** Gives nothing unless it has succeeded. */
  async function sendOnce<Data = unknown>(...request: Parameters<typeof spend<Data>>) {
    if (sending.value) return
    sending.value = true
    const reply = await spend<Data>(...request)
    sending.value = reply.ok
    return reply.ok ? reply : undefined
  }
  return { sending, sendOnce }
}
