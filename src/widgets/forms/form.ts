import { encodeForm, onTheirWay, refused, type HttpBody } from '@/core/exchange'
import { post, type Change, type ChangeOptions, type PlainChange, type Reply } from '@/core/server'
import { runtime } from '@/runtime'
import { DOUBLE_TAP } from '@/runtime/taps'
import { computed, onMounted, ref, watch, type Ref } from 'vue'
import { agrees } from '../dialogs/agrees'

const holds = new Set<[failed: true, text: string]>()

/** Lets no form of the page pass until the returned function is called. */
export function holdSubmit(reason: string) {
  const hold: [true, string] = [true, reason]
  holds.add(hold)
  return () => void holds.delete(hold)
}

/** Checks in order, after any upload under way: the user reads the text of the first one that fails. */
export function passes(...checks: [failed: boolean, text: string][]): boolean {
  const failure = [...holds, ...checks].find(([failed]) => failed)
  if (failure) runtime.dialogs.toast(failure[1])
  return !failure
}

/** Of pickers, regions, chips, boxes and switches. */
const CHOICES =
  '.van-picker__confirm, .choice-chip, [aria-pressed], [role$=radio], [role=checkbox], [role=switch]'
/** Of a count's buttons. */
const STEPS = '.van-icon-plus, .van-icon-minus'

/** What takes texts but no searches and passwords. */
const TEXTS = ['[type=text]', '[type=tel]', ':not([type])']
  .map((type) => `input${type}:not([autocomplete*=password])`)
  .concat('textarea')
  .join()
type TextField = HTMLInputElement | HTMLTextAreaElement

/** The fields that the user has written in, and the files and people that he has added, since the form was last sent. */
const written = new Set<TextField>()
export const added = new Set<string>()
export const forgetWritten = () => [written, added].forEach((work) => work.clear())

/** More than a line, or many short ones: it took time. */
const LONG_TEXT = /\n|.{20}/
const LONG_FORM = 30

/** Gives whether the user is asked first. */
export function askBeforeLeaving() {
  const fields = [...written].filter(({ offsetParent }) => offsetParent)
  const isLong = fields.some((field) => field.matches('textarea') && LONG_TEXT.test(field.value.trim()))
  const isWork = isLong || added.size || holds.size
  if (!isWork && fields.reduce((sum, { value }) => sum + value.length, 0) < LONG_FORM) return
  const question = onTheirWay.value ? '正在提交，离开后看不到结果' : '写好的内容不会保留'
  const ends = new Promise((resolve) => {
    watch(onTheirWay, resolve, { once: true })
    runtime.onClose(() => resolve(null))
  })
  void agrees(`${question}，是否离开？`, ends).then((leaves) => {
    if (!leaves) return
    forgetWritten()
    holds.clear()
    runtime.back()
  })
  return true
}

/** The app doesn't start anew over what the user has typed or chosen, nor does he lose a long form by going back. */
export const keepTyped = () =>
  onMounted(() => {
    runtime.onBack(askBeforeLeaving)
    document.addEventListener('input', ({ target }) => {
      runtime.window.busy = true
      if ((target as Element).matches(TEXTS)) written.add(target as TextField)
    })
    const noteChoice = ({ target }: MouseEvent) => {
      const tapped = target as Element
      if (tapped.closest(CHOICES) || tapped.closest('button:not(.van-button)')?.querySelector(STEPS))
        runtime.window.busy = true
    }
    // A control can keep its taps from the row that it lies in.
    document.addEventListener('click', noteChoice, true)
  })

/** A code is good for one try: it goes with the refusal of what it was sent with. */
export const emptyWhenRefused = (code: Ref<string>) =>
  watch(refused, ({ body }) => {
    const sent = body instanceof FormData ? body : new URLSearchParams(encodeForm(body))
    if ([...sent.values()].includes(code.value)) code.value = ''
  })

/** `run` for a button that stays as it is: the same again only once it has ended, and not by a double tap's second tap. */
export function oncePerTap<Given extends unknown[], Result>(run: (...given: Given) => Promise<Result>) {
  let last: string | undefined
  return async (...given: Given) => {
    // A button may add its own event, which no other tap has.
    const mine = JSON.stringify(given.filter((value) => !(value instanceof Event)))
    if (last === mine) return
    last = mine
    try {
      return await run(...given)
    } finally {
      setTimeout(() => last === mine && (last = undefined), DOUBLE_TAP)
    }
  }
}

/** The second tap of a double tap: the first one's flow goes on. */
const repeated = { ok: false, kind: 'repeated', code: undefined } as const
type Sent<Data> = Promise<Reply<Data> | typeof repeated>

/**
 * `send` is `post` for what the user taps: `sending` locks the button until the request has ended, a double tap
 * sends nothing twice, and different requests all go out, in the order of their taps. What may be sent only once locks the form
 * until it has failed.
 */
export function useSending() {
  const underWay = ref(0)
  let last: { path: string; fields: string; isOnce: boolean } | undefined
  /** Those that wait for the one under way. A page that closes leaves none behind. */
  const waiting: (() => void)[] = []
  runtime.onClose(() => waiting.splice(0).forEach((go) => go()))
  keepTyped()

  function send(path: string, body?: HttpBody, options?: ChangeOptions): Sent<unknown>
  function send<Data>(path: string, body: HttpBody, options: PlainChange<Data>): Sent<Data>
  function send<Data>(path: string, body: HttpBody, options: Change<Data>): Sent<Data | null>
  async function send(path: string, body: HttpBody = null, options: ChangeOptions = {}) {
    const fields = encodeForm(body)
    if (last?.isOnce || (last?.path === path && last.fields === fields)) return repeated
    const isOnce = Boolean(options.adds || options.isDone)
    const mine = (last = { path, fields, isOnce })
    const forget = () => last === mine && (last = undefined)
    // What isn't ready yet would be lost with the page.
    const release = options.isReady && holdSubmit('正在提交，请耐心等待')
    const go = () => post(path, options.isReady ? body : fields, { asksForLogin: true, ...options })
    let reply: Reply | undefined
    try {
      const isFirst = !underWay.value++
      return (reply = await (isFirst
        ? go()
        : new Promise<Reply>((resolve) => waiting.push(() => resolve(go())))))
    } finally {
      release?.()
      waiting.shift()?.()
      if (!reply?.ok) forget()
      // A code that is sent to his phone leaves the form as it is.
      else if (options.changes !== false) forgetWritten()
      if (!reply?.ok || !isOnce) {
        underWay.value--
        // A fast answer comes between the taps of a double tap.
        setTimeout(forget, DOUBLE_TAP)
      }
    }
  }
  return { sending: computed(() => underWay.value > 0), send }
}
