import { plusStorageGetItem, plusStorageSetItem } from './storage'
import { getAccountId } from './user_records'

/** How long something is in doubt, in ms: whoever wants the same later on means it. */
const LASTS = 10 * 60 * 1000
const KEY = 'UnansweredChanges'

type Doubts = Record<string, number>
const nameOf = (path: string) => `${getAccountId()} ${path}`
const read = (): Doubts => JSON.parse(plusStorageGetItem(KEY) ?? '{}')

/** Whether the user has sent a change there of which nobody knows whether it was made, also from a page that has closed. */
export const isInDoubt = (path: string) => Date.now() - (read()[nameOf(path)] ?? 0) < LASTS

/** From now on, until the returned function is called. It may leave what was in doubt before. */
export function startDoubt(path: string) {
  const name = nameOf(path)
  const before = read()[name]
  function write(time?: number) {
    const others = Object.entries(read()).filter(
      ([other, since]) => other !== name && Date.now() - since < LASTS,
    )
    plusStorageSetItem(KEY, JSON.stringify(Object.fromEntries(time ? [...others, [name, time]] : others)))
  }
  write(Date.now())
  return (wasSent: boolean) => write(wasSent ? undefined : before)
}

/** For who has found out what became of a change. */
export const endDoubt = (path: string) => startDoubt(path)(true)
