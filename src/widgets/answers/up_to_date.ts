import { isInDoubt } from '@/core/doubts'
import { reportFailure, type Reply } from '@/core/server'
import { VEXA_WAITING_TEXT } from '@/core/settings'
import { isHere } from '@/navigation/openers/common'
import { runtime } from '@/runtime'
import type { Answer } from './answer'

/** Gives whether it has succeeded, and has told the user if not; or a reply of which he hasn't heard. */
type Read = () => Promise<boolean | Reply | undefined>

/** On a slow line the tap may not seem dead. */
async function readAgain(read: Read) {
  const waiting = runtime.dialogs.waiting(VEXA_WAITING_TEXT)
  const reply = await read()
  waiting.close()
  if (typeof reply !== 'object') return Boolean(reply)
  if (!reply.ok) reportFailure(reply)
  return reply.ok
}

/**
 * For what a form takes from an answer and saves as a whole: the next save would bring back what shows although the last
 * one has changed it. Loads the answer if it may lack a change made at that path, and tells whether it can be used.
 */
export const isUpToDate = async (answer: Pick<Answer<unknown>, 'isCurrent' | 'load'>, path: string) =>
  (answer.isCurrent() && !isInDoubt(path)) || readAgain(answer.load)

/**
 * For what the app refuses because of what it has read: others may have changed that, so it reads it once more before it
 * says no. True: the user has been told why not, or has gone on to another page.
 */
export async function refuses(
  reason: () => string | false | undefined,
  read: Read,
  tell: (reason: string) => unknown = runtime.dialogs.toast,
) {
  if (!reason()) return false
  if (!(await readAgain(read)) || !isHere()) return true
  const text = reason()
  if (text) void tell(text)
  return Boolean(text)
}
