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
  /** Its answer may still come. */
  underWay?: boolean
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

export function startDoubt(path: string, content: string, before?: string[], underWay = false) {
  const isFormer = isAbout(path, content)
  const doubt = { account: getAccountId(), path, sum: sumOf(content), time: Date.now(), before, underWay }
  write([...read().filter((other) => !isFormer(other)), doubt])
}

export function endDoubt(path: string, content?: string) {
  const isOver = isAbout(path, content)
  write(read().filter((doubt) => !isOver(doubt)))
}

/**
 * After a success at that path. What is still under way may yet come, but what has come tells nothing of it any more: whoever
 * repeats it is asked.
 */
export function endOtherDoubts(path: string) {
  const isThere = isAbout(path)
  const left = read().filter((doubt) => !isThere(doubt) || doubt.underWay)
  write(left.map((doubt) => (isThere(doubt) ? { ...doubt, before: undefined } : doubt)))
}

/** Also those of pages that have closed; one for each content. */
export const doubtsAbout = (path: string, content?: string) => read().filter(isAbout(path, content))

export const isInDoubt = (path: string, content?: string) => doubtsAbout(path, content).length > 0
