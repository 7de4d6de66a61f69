import { doubtsAbout, endDoubt, endOtherDoubts, isInDoubt } from '@/core/doubts'
import { encodeForm, type HttpBody } from '@/core/request'
import {
  post,
  reportFailure,
  unusable,
  type DataForm,
  type Failure,
  type Reply,
  type RequestOptions,
} from '@/core/server'
import { VEXA_NETWORK_ERROR } from '@/core/settings'
import { runtime } from '@/runtime'
import { ref } from 'vue'
import { agreesToRepeat } from '../dialogs/agrees'
import { forgetWritten, keepTyped } from './form'

/** Asks the server what tells whether a request was carried out; gives nothing when that can't be told. */
type Read<Known> = (options: RequestOptions) => Promise<Known | undefined>

type Key = string | number
/** Where others add to the same list, `isOwn` tells the user's by what he has sent. */
type Known = (Key | { key: Key; isOwn: boolean })[]

interface SendOptions<Data> extends RequestOptions {
  expect?: DataForm<Data>
  /** The last word before anything is sent; it may complete the body. */
  isReady?(): Promise<boolean>
  /** Whoever leaves before it is sent has sent it all the same: nothing, such as its payment, follows on the page. */
  outlives?: boolean
}

/** What turns out to be done is a success without data; `added` is the key of what it has made. */
type Sent<Data> = Promise<Reply<Data | null> & { added?: string }>

const keyOf = (known: Known[number]) => `${typeof known === 'object' ? known.key : known}`
const keysOf = (known: Known) => known.map(keyOf)

/**
 * What has come since: the first of the user's own, and whether there is anything. When one was taken away, older ones move up from the next page: then it is new
 * only above those that were there.
 */
function addedTo(before: string[], now: Known) {
  const isOld = (known: Known[number]) => before.includes(keyOf(known))
  const isWhole = before.every((key) => keysOf(now).includes(key))
  const others = now.findIndex(isOld)
  const added = (isWhole || others < 0 ? now : now.slice(0, others)).filter((known) => !isOld(known))
  const own = added.find((known) => typeof known !== 'object' || known.isOwn)
  return { own: own && keyOf(own), isAny: added.length > 0 }
}

/** The user has read why, or has decided so. */
const nothingSent = (): Failure => ({ ok: false, kind: 'offline', text: VEXA_NETWORK_ERROR })

/**
 * `post` for what makes something new each time, such as a letter or an order. `readKeys` gives the keys of what there is of
 * its kind. After a lost answer, also one to a page that has closed since, the same again has succeeded when one of his has come.
 * Whoever has changed it meanwhile is asked whether he wants both, and so is everybody where nothing lists what has come.
 */
export function addOnce(
  readKeys?: (options: RequestOptions, sent: URLSearchParams) => Promise<Known | undefined>,
) {
  return async function send<Data = unknown>(
    path: string,
    given: HttpBody,
    { isReady, outlives, ...options }: SendOptions<Data> = {},
  ): Sent<Data> {
    const sent = new URLSearchParams(encodeForm(given))
    async function read(options: RequestOptions) {
      try {
        return readKeys ? await readKeys(options, sent) : []
      } catch (error) {
        reportFailure(unusable(), options)
        reportError(error)
      }
    }
    // The user may type on while the server is asked.
    const body = isReady ? given : encodeForm(given)
    const doubts = doubtsAbout(path)
    const isRepeat = isInDoubt(path, options.subject ?? encodeForm(body))
    // Else what has come may be another's.
    const isAlone = doubts.length === Number(isRepeat)
    const succeed = (added: string) => {
      endDoubt(path)
      return { ok: true, code: 0, data: null, added } as const
    }
    let { before } = options
    if (doubts.length) {
      const now = await read({ asksForLogin: true })
      if (!now) return nothingSent()
      const { own } = addedTo(doubts[0]!.before ?? [], now)
      if (own && doubts[0]!.before && isAlone) return succeed(own)
      const mayBeThere = doubts.some((doubt) => doubt.underWay || addedTo(doubt.before ?? [], now).isAny)
      if ((!readKeys || mayBeThere) && !(await agreesToRepeat(path))) return nothingSent()
      before = keysOf(now)
    }
    if (isReady && !(await isReady())) return nothingSent()
    const go = () => post<Data>(path, body, { expect: 'any', ...options, before, reportsLater: true })
    let isReading = outlives && !before
    runtime.onClose(() => isReading && go())
    if (!before) {
      const now = await read({ reportsLater: true })
      before = now && keysOf(now)
    }
    isReading = false
    const reply = await go()
    // A repeat is also refused when the lost request has been carried out meanwhile.
    const mayBeDone = !reply.ok && before && isAlone && (isRepeat || reply.kind === 'offline')
    const now = mayBeDone && (await read({ silent: true, waiting: true }))
    const { own } = addedTo(before ?? [], now || [])
    if (own) return succeed(own)
    if (reply.ok) endOtherDoubts(path)
    else reportFailure(reply, { changes: true, ...options })
    return reply
  }
}

/**
 * `post` for what is done once and for all, whatever is sent for it: the payment of an order, with one code or another. After
 * a lost answer it first finds out whether it is done.
 */
export function spendOnce(isDone: Read<boolean>) {
  const send = addOnce(async (options) => {
    const done = await isDone(options)
    return done === undefined ? undefined : done ? ['done'] : []
  })
  return <Data = unknown>(path: string, body: HttpBody, options: SendOptions<Data> = {}): Sent<Data> =>
    send(path, body, { subject: '', ...options, before: [] })
}

/** `addOnce` or `spendOnce` for a form. Taps meanwhile send nothing, nor do those after the success, which leaves the form. */
export function useSendingOnce(send: ReturnType<typeof addOnce>) {
  const sending = ref(false)
  keepTyped()

  /** Gives nothing unless it has succeeded. */
  async function sendOnce<Data = unknown>(path: string, body: HttpBody, options?: SendOptions<Data>) {
    if (sending.value) return
    sending.value = true
    let reply: Awaited<Sent<Data>> | undefined
    try {
      reply = await send<Data>(path, body, { outlives: true, ...options })
    } finally {
      sending.value = Boolean(reply?.ok)
    }
    if (!reply.ok) return
    forgetWritten()
    return reply
  }
  return { sending, sendOnce }
}
