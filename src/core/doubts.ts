import { plusStorageGetItem, plusStorageSetItem } from './storage'
import { getAccountId } from './user_records'

/** How long something is in doubt, in ms: whoever wants the same later on means it. */
const LASTS = 10 * 60 * 1000
const KEY = 'UnansweredChanges'

const nameOf = (path: string) => `${getAccountId()} ${path}`
const read = (): Record<string, number> => JSON.parse(plusStorageGetItem(KEY) ?? '{}')

function write(name: string, since?: number) {
  const isRecent = ([, time]: [string, number]) => Date.now() - time < LASTS
  const all = Object.entries({ ...read(), [name]: since ?? 0 }).filter(isRecent)
  plusStorageSetItem(KEY, JSON.stringify(Object.fromEntries(all)))
}

/** Whether the user has sent a change there of which nobody knows whether it was made, also from a page that has closed. */
export const isInDoubt = (path: string) => Date.now() - (read()[nameOf(path)] ?? 0) < LASTS

export const endDoubt = (path: string) => write(nameOf(path))

/** Gives a function for a change that was not even sent: what was in doubt before is so again. */
export function startDoubt(path: string) {
  const name = nameOf(path)
  const before = read()[name]
  write(name, Date.now())
  return () => write(name, before)
}
