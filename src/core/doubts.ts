import { runtime } from '@/runtime'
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

const QUESTION = '刚才提交的内容可能已经送达，是否再次提交？'

/** For what no request tells about: after a lost answer, only the user can decide whether to send it again. */
export const agreesToRepeat = async (path: string) =>
  !isInDoubt(path) || (await runtime.dialogs.confirm(QUESTION, 'Vexa协会')) === 1

type Key = string | number
/** Where others add to the same list, `isOwn` tells what looks like what was sent. */
export type Known = Key | { key: Key; isOwn: boolean }

export const keyOf = (known: Known) => `${typeof known === 'object' ? known.key : known}`

/**
 * What has come since: the first of the user's own, and whether there is anything. When one was taken away, older ones move
 * up from the next page: then it is new only above those that were there.
 */
export function addedTo(before: string[] = [], now: Known[] = []) {
  const keys = now.map(keyOf)
  const isWhole = before.every((key) => keys.includes(key))
  const others = keys.findIndex((key) => before.includes(key))
  const added = (isWhole || others < 0 ? now : now.slice(0, others)).filter(
    (known) => !before.includes(keyOf(known)),
  )
  const own = added.find((known) => typeof known !== 'object' || known.isOwn)
  return { own: own && keyOf(own), isAny: added.length > 0 }
}
