import { isInDoubt } from '@/core/doubts'
import { VEXA_WAITING_TEXT } from '@/core/settings'
import { runtime } from '@/runtime'
import type { Answer } from './answer'

/**
 * For what a form takes from an answer and saves as a whole: the next save would bring back what shows although the last
 * one has changed it. Loads the answer if it may lack a change made at that path, and tells whether it can be used.
 */
export async function isUpToDate(answer: Pick<Answer<unknown>, 'loading' | 'load'>, path: string) {
  if (!answer.loading && !isInDoubt(path)) return true
  const waiting = runtime.dialogs.waiting(VEXA_WAITING_TEXT)
  const isLoaded = await answer.load()
  waiting.close()
  return isLoaded
}
