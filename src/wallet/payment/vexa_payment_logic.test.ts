/*
 * Runs the payment engine from the chosen channel to its outcome against a simulated phone, a
 * stubbed `fetch` and fake timers. A test adjusts `answers`, starts with `pay`, moves the clock
 * with `pass`, then compares what the callbacks pushed to `heard` with the requests in `sent` and
 * the phone's toasts and dialogs. `beforeEach` rebuilds the answers and records, so changes to
 * them belong inside a test. The durations follow the engine's own delays: one second before the
 * channel request, three before the prompt, half a second between reads, ten seconds for a poll.
 */
import { endDoubt, isInDoubt } from '@/core/doubts'
import { post } from '@/core/server'
import { VEXA_NETWORK_ERROR } from '@/core/settings'
import { plusStorageRemoveItem, plusStorageSetItem } from '@/core/storage'
import { runtime, type PaymentAnswer } from '@/runtime'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { phone } from '../../../tests/phone'
import type { ChannelSelection } from './payment_records'
import { RESULT_UNKNOWN } from './payment_run'
import { endOrder } from './last_orders'
import { VexaPaymentLogic, type PaymentOptions } from './vexa_payment_logic'

// As released: a debug build alerts every failure.
vi.hoisted(() => vi.stubEnv('DEV', false))

/**
 * Hoisted because the mock's factory runs before ordinary module variables exist. `expire` is the
 * very function that the run gets for hiding the mask, so calling it from a test plays the minute
 * running out, `onGone` included.
 */
const mask = vi.hoisted(() => ({ shown: false, expire() {} }))
vi.mock('./payment_mask', () => ({
  showPaymentMask(onGone: () => void) {
    mask.shown = true
    return (mask.expire = () => {
      mask.shown = false
      onGone()
    })
  },
}))

let engine: VexaPaymentLogic
let heard: unknown[]
let sent: [path: string, body: string][]
type Answer = { code?: number; data?: unknown } | 'lost'
/**
 * Keyed by the last part of the address. A promise holds an answer back until the test settles it;
 * 'lost' makes `fetch` throw, as it does when the network fails.
 */
let answers: Record<string, Answer | Promise<Answer>>
let answerBankApp: (answer: PaymentAnswer) => void

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const bodies = (path: string) => sent.filter(([asked]) => asked === path).map(([, body]) => body)
const setStatus = (status: number) => (answers['order-k.html'] = { data: { status, order_key: 'k' } })

beforeAll(() => import('@/core/vexa_http_msg_text'))
beforeEach(() => {
  phone.reset()
  vi.useFakeTimers()
  heard = []
  sent = []
  answers = {
    'order-channel-k.html': { data: { pay_amount: 100 } },
    'payment-k.html': { data: { result: { jump_url: 'x?qrcode=https%3A%2F%2Fqr.example%2F1' } } },
  }
  setStatus(1)
  // A request is recorded before its answer is awaited, so lost and pending ones count too. The
  // answer is looked up at each request, which lets `setStatus` change the next read in the middle
  // of a poll. Code 0 is the default that an answer's own `code` overrides.
  vi.stubGlobal('fetch', async (address: string, { body }: { body: string }) => {
    const path = address.split('/').at(-1)!
    sent.push([path, body])
    const answer = await answers[path]
    if (answer === 'lost') throw new TypeError('Failed to fetch')
    return { status: 200, headers: new Headers(), text: async () => JSON.stringify({ code: 0, ...answer }) }
  })
  runtime.plugin.openFUPay = () => new Promise((resolve) => (answerBankApp = resolve))
  engine = new VexaPaymentLogic()
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

/**
 * The second between start and selection lets the engine get past its pause and ask for the
 * channels. Without deductions in the selection, channels other than the account's skip the
 * verification sheet and go straight to the payment request.
 */
async function pay(selection: Partial<ChannelSelection>, options?: Partial<PaymentOptions>) {
  engine.startPayment({
    orderKey: 'k',
    paySuccess: ({ orderKey }) => heard.push(`paid ${orderKey}`),
    payFail: (code) => void heard.push(code),
    payComplete: () => heard.push('neither'),
    ...options,
  })
  await pass(1000)
  phone.page.fire('ChannelSelectComplete', { orderKey: 'k', totalPayAmount: 100, token_no: '', ...selection })
  await vi.waitFor(() => pass(0))
}

/**
 * What `cover()` and `startPayment` set has to be undone by any ending: the mask, the window's
 * busy flag and `underWay`.
 */
const isAtRest = () => !mask.shown && !phone.page.busy && !engine.underWay.value

// The prompt's answer starts a poll, and the bank app's success calls `poll()` again. The second
// call only renews the ten-second limit while the first loop runs, so there is one report.
test('the prompt and the bank app both lead to the status, and the caller hears of the payment once', async () => {
  await pay({ nChannelId: 14 })
  expect([mask.shown, phone.page.busy]).toEqual([true, true])
  await pass(3100)
  expect(phone.dialogs).toEqual(['是否已完成支付？'])
  answerBankApp({ code: 0 })
  setStatus(3)
  await pass(20000)
  expect([heard, isAtRest()]).toEqual([['paid k'], true])
})

// Reads at 0, 500 and so on up to 9500 ms make 20. At 10000 ms the limit fires first, being the
// older timer, and ends the run without making it over; the read due at that moment is the 21st,
// finds no limit left and stops the loop.
test('an unpaid order is read 21 times; a bank app that succeeds after that still counts', async () => {
  await pay({ nChannelId: 15 })
  await pass(30000)
  expect([bodies('order-k.html').length, heard, isAtRest()]).toEqual([21, ['neither'], true])
  setStatus(3)
  answerBankApp({ code: 0 })
  await pass(0)
  expect(heard).toEqual(['neither', 'paid k'])
})

test('a status that is slow to come holds the page for ten seconds, and still counts after that', async () => {
  let tell!: (answer: Answer) => void
  answers['order-k.html'] = new Promise((resolve) => (tell = resolve))
  await pay({ nChannelId: 3 })
  await pass(10000)
  expect([heard, isAtRest()]).toEqual([['neither'], true])
  tell({ data: { status: 3, order_key: 'k' } })
  await vi.waitFor(() => expect(heard).toEqual(['neither', 'paid k']))
})

// Code -8 leaves open whether money was taken, so the run ends but isn't over. Clearing the poll
// limit is what stops the loop: reads go from the third second to about the fifth instead of on to
// 21.
test('a payer that fails ends the reads of the status', async () => {
  runtime.plugin.openFUPay = () => new Promise((_, reject) => setTimeout(() => reject({ code: -8 }), 5000))
  await pay({ nChannelId: 14 })
  await pass(20000)
  expect([heard, phone.toasts]).toEqual([[-8], []])
  expect(bodies('order-k.html').length).toBeLessThan(8)
})

// Both cases keep the doubt that `handOff` started. The next start therefore reads the status,
// finds the order waiting and asks. The counts add up over the test: declining leaves the channel
// requests at 1, agreeing brings them to 2.
test.each([
  ['says nothing', undefined, [RESULT_UNKNOWN]],
  ['fails for an unclear reason', { code: -8 }, []],
])('an order whose payer %s goes to one again only after a question', async (_name, failure, toasts) => {
  if (failure) vi.spyOn(runtime.payment!, 'request').mockRejectedValue(failure)
  await pay({ nChannelId: 3 })
  await pass(20000)
  expect([phone.toasts, isAtRest()]).toEqual([toasts, true])
  async function payAgain(choice: number) {
    phone.choice = choice
    engine.startPayment({ orderKey: 'k' })
    await pass(2000)
    return [phone.dialogs.length, bodies('order-channel-k.html').length, engine.underWay.value]
  }
  expect([await payAgain(0), await payAgain(1)]).toEqual([
    [1, 1, false],
    [2, 2, true],
  ])
})

// The prompt is held open past the failure at five seconds. When it is answered, `poll()` must
// return before it reaches `startDoubt`, or the cancelled order would be in doubt again.
test('a bank app that was cancelled is in no doubt, also when its prompt is answered after that', async () => {
  let answer = () => {}
  const prompt = new Promise<number>((resolve) => (answer = () => resolve(0)))
  vi.spyOn(runtime.dialogs, 'confirm').mockReturnValue(prompt)
  runtime.plugin.openFUPay = () => new Promise((_, reject) => setTimeout(() => reject({ code: -2 }), 5000))
  await pay({ nChannelId: 14 })
  await pass(6000)
  answer()
  await pass(20000)
  expect([heard, isInDoubt('order-k.html')]).toEqual([[-2], false])
})

// The toasts accumulate, so an unchanged list means that nothing new was said. The first cancel
// tells of the 4 left out of 100; the -8 says nothing and leaves a doubt; the last cancel ends
// only its own doubt, and the older one keeps the toast back.
test('who cancels reads what is left of a part-paid order, unless an earlier try may have paid that', async () => {
  const payer = vi.spyOn(runtime.payment!, 'request').mockRejectedValue({ code: -2 })
  const tryToPay = async () => {
    await pay({ nChannelId: 3, surplusPayAmount: 4 })
    await vi.waitFor(() => expect(isAtRest()).toBe(true))
    return phone.toasts
  }
  const told = ['还差￥4未付，再次支付同一项目时只需付清这部分']
  expect(await tryToPay()).toEqual(told)
  payer.mockRejectedValueOnce({ code: -8 })
  expect(await tryToPay()).toEqual(told)
  expect(await tryToPay()).toEqual(told)
  expect(payer).toHaveBeenCalledTimes(3)
})

// Expiry has to clear the run's `hideMask` through `onGone`; otherwise `showMask` would take the
// mask as still there and `poll()` couldn't cover the page again.
test('the page is covered again while the status is read after a long stay with the payer', async () => {
  let paid = () => {}
  vi.spyOn(runtime.payment!, 'request').mockReturnValue(
    new Promise((resolve) => (paid = () => resolve(undefined!))),
  )
  await pay({ nChannelId: 3 })
  mask.expire()
  paid()
  await pass(1000)
  expect(mask.shown).toBe(true)
  setStatus(3)
  await pass(1000)
  expect([heard, isAtRest()]).toEqual([['paid k'], true])
})

// Each row gives the channel, what goes wrong, what the callbacks hear and the toast, if there is
// one. An empty list means that the user alone is told, as with a lost request, which has no code
// to pass to `payFail`.
test.each<[string, number, () => unknown, unknown[], string?]>([
  ['a timed-out order', 3, () => setStatus(4), ['neither'], RESULT_UNKNOWN],
  ['a lost status', 3, () => (answers['order-k.html'] = 'lost'), ['neither'], RESULT_UNKNOWN],
  ['a lost request', 3, () => (answers['payment-k.html'] = 'lost'), [], VEXA_NETWORK_ERROR],
  ['a refused request', 4, () => (answers['payment-k.html'] = { code: 406 }), [406]],
  ['a refused card', 10, () => (answers['payment-k.html'] = { code: 241 }), []],
  [
    'a missing app',
    3,
    () => vi.spyOn(runtime.payment!, 'channels').mockResolvedValue([]),
    [-10000],
    '您未安装微信',
  ],
  ['a cancelled payer', 4, () => vi.spyOn(runtime.payment!, 'request').mockRejectedValue({ code: -2 }), [-2]],
  [
    'an address that opens nothing',
    11,
    () => vi.spyOn(runtime.device, 'openApp').mockRejectedValue(new Error()),
    [],
    '无法打开支付宝，请选择其他支付方式',
  ],
])('%s ends the payment at once', async (_name, nChannelId, prepare, expected, toast) => {
  prepare()
  await pay({ nChannelId })
  await vi.waitFor(() => expect(isAtRest()).toBe(true))
  // Long enough for the three-second prompt and a whole poll, so a late dialog or second report
  // would show up below.
  await pass(20000)
  expect([heard, phone.toasts, phone.dialogs]).toEqual([expected, toast ? [toast] : [], []])
})

test.each([
  [405, '订单已取消', undefined],
  [300, '请先登录账号', 'account_login'],
])('a channel request refused with %i is told, and opens no sheet', async (code, text, page) => {
  answers['order-channel-k.html'] = { code }
  engine.startPayment({ orderKey: 'k' })
  await pass(1000)
  await vi.waitFor(() => expect(phone.toasts).toEqual([text]))
  expect([phone.windows[1]?.address, isAtRest()]).toEqual([page, true])
})

// The extra engine listens to the same events but isn't the active one; a request from it would
// add a third body to the two expected.
test('the fields of a payment are its own; a free order sends its channel alone; other engines keep out', async () => {
  void new VexaPaymentLogic()
  setStatus(3)
  await pay({ nChannelId: 3, channelPayExtend: 'x' }, { bodyData: { coupon: ['c'] } })
  // A paid run leaves its doubt standing. With that, the next start would read status 3 and report
  // the order without sending a payment request.
  endDoubt('order-k.html')
  // A total of 0 sends the channel without `extend` or `token_no`, and the coupon is gone because
  // each start resets `bodyData`. Channel 2 needs no password here, since the total is checked
  // first.
  await pay({ nChannelId: 2, totalPayAmount: 0 })
  // The event without a selection matches no order key, so it must not lead to another request.
  phone.page.fire('ChannelSelectComplete')
  await pass(1000)
  expect(bodies('payment-k.html')).toEqual(['channel=3&extend=x&token_no=&coupon%5B0%5D=c', 'channel=2'])
  expect(heard).toEqual(['paid k', 'paid k'])
})

// `buy` offers a new key each time, but that key gets a channel request only if no earlier order
// for the same purchase stands in the way. So 'l' and 'o' never appear in `asked()`.
test('an order that was paid unheard is reported to whoever buys the same next, but to nobody after that', async () => {
  const buy = (page: VexaPaymentLogic, unique_key: string, what = 'coins') => {
    answers[`${what}.html`] = { data: { unique_key } }
    void page.buy(post, `${what}.html`, null, { paySuccess: (paid) => heard.push(`paid ${paid.orderKey}`) })
    return pass(2000)
  }
  // Payment and status are both lost, so order 'k' ends with its outcome unknown.
  answers['payment-k.html'] = answers['order-k.html'] = 'lost'
  await buy(engine, 'k')
  phone.page.fire('ChannelSelectComplete', {
    orderKey: 'k',
    totalPayAmount: 100,
    token_no: '',
    nChannelId: 3,
  })
  await vi.waitFor(() => expect(isAtRest()).toBe(true))
  const next = new VexaPaymentLogic()
  await buy(next, 'l')
  expect([phone.toasts.at(-1), isAtRest()]).toEqual([VEXA_NETWORK_ERROR, true])
  // While the status can't be read, nothing is started: first the network error is told, then the
  // refusal with 300 leads to the login page.
  answers['order-k.html'] = { code: 300 }
  await buy(next, 'l')
  await vi.waitFor(() => expect([phone.windows.at(-1)!.address, isAtRest()]).toEqual(['account_login', true]))
  setStatus(3)
  const asked = () => sent.flatMap(([path]) => /^order-channel-(.+)\.html/.exec(path)?.[1] ?? [])
  // Another purchase, and below it another account, must not be told of 'k' although it now counts
  // as paid; both get orders of their own.
  await buy(next, 'm', 'texts')
  plusStorageSetItem('UserAccountId', '2')
  await buy(next, 'n')
  plusStorageRemoveItem('UserAccountId')
  expect([heard, asked()]).toEqual([[], ['k', 'm', 'n']])
  // Until he has read it.
  await buy(next, 'o')
  await buy(next, 'o')
  // Only now is 'k' forgotten, so the same purchase goes on with the new order 'p'.
  endOrder('k')
  await buy(engine, 'p')
  expect([heard, asked()]).toEqual([
    ['paid k', 'paid k'],
    ['k', 'm', 'n', 'p'],
  ])
})
