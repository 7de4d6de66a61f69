import { plusStorageGetItem, plusStorageSetItem } from './storage'
import { getAccountId } from './user_records'

/** How long something is in doubt, in ms: whoever wants the same later on means it. */
const LASTS = 10 * 60 * 1000
const KEY = 'ChangesInDoubt'

/** A change that the user has sent, and of which nobody knows whether it was made. */
interface Doubt {
  account: string | number
  path: string
  /** Stands for what was sent, of which nothing is stored. */
  sum: number
  time: number
  /** The keys of all that there was of its kind before. */
  before?: string[]
}

/** Pictures sent as text are long. */
function sumOf(content: string) {
  let sum = 0
  for (let index = 0; index < content.length; index++)
    sum = (Math.imul(sum, 31) + content.charCodeAt(index)) | 0
  return sum
}

const read = (): Doubt[] =>
  JSON.parse(plusStorageGetItem(KEY) ?? '[]').filter(({ time }: Doubt) => Date.now() - time < LASTS)
const write = (doubts: Doubt[]) => plusStorageSetItem(KEY, JSON.stringify(doubts))

/** Without `content`, it is about all that the user has sent to that path. */
function isAbout(path: string, content?: string) {
  const account = getAccountId()
  const sum = content === undefined ? undefined : sumOf(content)
  return (doubt: Doubt) =>
    doubt.account === account && doubt.path === path && (sum === undefined || doubt.sum === sum)
}

export function startDoubt(path: string, content: string, before?: string[]) {
  endDoubt(path, content)
  write([...read(), { account: getAccountId(), path, sum: sumOf(content), time: Date.now(), before }])
}

export function endDoubt(path: string, content?: string) {
  const isOver = isAbout(path, content)
  write(read().filter((doubt) => !isOver(doubt)))
}

/** The newest, also from a page that has closed. */
export const doubtAbout = (path: string, content?: string) => read().findLast(isAbout(path, content))

export const isInDoubt = (path: string, content?: string) => Boolean(doubtAbout(path, content))
