/*
 * Checks how answers are loaded, renewed and dropped, and how taps are sent, with a `fetch` that
 * answers only when a test says so. Each request waits in `asked` until its `answer` is called, so
 * a test can let a later question be answered first. Since the mount hooks do nothing here,
 * `useAnswer` asks only when `load` or `renew` is called or an event makes it ask again. Other
 * pages, logins and the connection are played through `phone` and the storage.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { phone } from '../../../tests/phone'
import { post } from '@/core/server'
import { plusStorageSetItem } from '@/core/storage'
import { useSending } from '../forms/form'
import { useAnswer } from './answer'
import { useLoadingAgain } from './loads_again'

// There is no page around them here.
vi.mock('vue', async (vue) => ({ ...(await vue()), onBeforeMount() {}, onMounted() {} }))

const asked: { url: string; body: unknown; answer(code: number, data?: unknown): void }[] = []
beforeEach(() => {
  phone.reset()
  asked.length = 0
  vi.stubGlobal('fetch', (url: string, { body }: RequestInit) => {
    return new Promise((resolve) => {
      asked.push({ url, body, answer: (code, data) => resolve(Response.json({ code, data })) })
    })
  })
})
afterEach(() => vi.unstubAllGlobals())

// The late answer is a success in one run and a refusal in the other; neither may show.
it.each([0, 1000])('drops an overtaken answer with the code %i', async (code) => {
  let path = 'race-1.html'
  const onFail = vi.fn(() => false)
  const race = useAnswer(() => path, { onFail })
  const first = race.load()
  path = 'race-2.html'
  const second = race.load()
  asked[1]!.answer(0, { id: 2 })
  await second
  asked[0]!.answer(code, { id: 1 })
  // The first question is no longer the latest when its answer comes, so it gives the promise of
  // the second.
  expect(await first, 'what has overtaken it has succeeded').toBe(true)
  expect(race).toMatchObject({ data: { id: 2 }, failure: undefined, loading: false })
  expect(onFail).not.toHaveBeenCalled()
})

it('keeps what it shows when renewing fails, but not for another path', async () => {
  let path = 'race-1.html'
  const race = useAnswer(() => path, { initial: { id: 1 } })
  // The order matters: `load` has called `fetch` by the time the second element looks up the last
  // entry of `asked`.
  const refused = () => Promise.all([race.load(), asked.at(-1)!.answer(1000)])
  await refused()
  expect(race).toMatchObject({ data: { id: 1 }, failure: undefined })
  // Another path is another question, so `load` empties the answer before it asks.
  path = 'race-2.html'
  await refused()
  expect(race).toMatchObject({ data: undefined, failure: { text: '赛事不存在' } })
  // Only the first refusal is a toast, since the old data hides it. The second is drawn in place
  // of the data.
  expect(phone.toasts).toEqual(['赛事不存在'])
})

it.each([
  { title: 'the page', asks: ['renew'], told: [] },
  { title: 'the user', asks: ['load'], told: ['赛事不存在'] },
  { title: 'the user, and then the page,', asks: ['load', 'renew'], told: ['赛事不存在'] },
] as const)('when $title asks again in vain, the user reads $told', async ({ asks, told }) => {
  const race = useAnswer('race.html', { initial: { id: 1 } })
  // Both ask before anything is answered, so the renewal overtakes a `load` that the user still
  // waits for, and takes over telling him.
  const answers = asks.map((ask) => race[ask]())
  for (const { answer } of asked) answer(1000)
  expect(await Promise.all(answers)).toEqual(asks.map(() => false))
  expect([phone.toasts, race.data]).toEqual([told, { id: 1 }])
})

it('where nothing shows yet, the page says why also after asking by itself', async () => {
  const race = useAnswer('race.html')
  await Promise.all([race.renew(), asked[0]!.answer(1000)])
  expect([phone.toasts, race.failure?.text]).toEqual([[], '赛事不存在'])
})

it.each([
  { ofUser: true, next: '', kept: false },
  { ofUser: true, next: '2', kept: false },
  { ofUser: true, next: '1', kept: true },
  { ofUser: false, next: '', kept: true },
])(
  'what says something of the user goes with the login, also offline: %o',
  async ({ ofUser, next, kept }) => {
    const logIn = (account: string) => {
      // An empty account is a logout: it stores 'false'.
      plusStorageSetItem('LoginState', `${Boolean(account)}`)
      plusStorageSetItem('UserAccountId', account)
    }
    logIn('1')
    const bids = useAnswer('bids.html', { ofUser })
    await Promise.all([bids.load(), asked[0]!.answer(0, { mine: 5 })])
    logIn(next)
    phone.connection = 'none'
    await bids.load()
    // It also looks whether the login has changed meanwhile.
    await new Promise((resolve) => setTimeout(resolve))
    // When the login is another, the old data goes before the failure is handled, which then has
    // room to show. Otherwise the data stays and hides it.
    expect([bids.data, bids.failure?.kind]).toEqual(kept ? [{ mine: 5 }, undefined] : [undefined, 'lost'])
  },
)

it('what was refused to a visitor loads again once after the login', () => {
  const load = vi.fn()
  const again = useLoadingAgain(load)
  again.answered({ ok: false, kind: 'refused', code: 300, text: '' })
  plusStorageSetItem('LoginState', 'true')
  // The second event finds nothing left to load, though `load` does nothing here and no answer has
  // come.
  for (let turn = 0; turn < 2; turn++) phone.page.fire('UpdateLoginState', { LoginState: true })
  expect(load).toHaveBeenCalledTimes(1)
})

it.each([true, false])('asks again for what is older than a change, of the own page: %s', async (isOwn) => {
  const race = useAnswer('race.html')
  const loaded = race.load()
  if (isOwn) {
    const followed = post('follow.html')
    // `pop` takes the post out again, so that `asked[0]` stays the question and the count below is
    // of questions only.
    asked.pop()!.answer(0)
    await followed
  } else phone.page.fire('ServerChanged')
  asked[0]!.answer(0, { follows: false })
  await vi.waitFor(() => expect(asked).toHaveLength(2))
  // The answer from before the change is never shown: the page goes on loading until the repeat is
  // answered.
  expect(race).toMatchObject({ data: undefined, loading: true })
  asked[1]!.answer(0, { follows: true })
  // The first `load` ends only with the repeat, whose result it gives.
  await loaded
  expect(race.data).toEqual({ follows: true })
})

it.each([
  { title: 'a change', age: 1, changed: true, loads: 1 },
  { title: 'half a minute', age: 31, changed: false, loads: 1 },
  { title: 'a moment', age: 29, changed: false, loads: 0 },
])('after $title it loads $loads times, once the user looks at it', async ({ age, changed, loads }) => {
  vi.useFakeTimers()
  // It notes the question as a real load does. `again` is declared below, but is read only when
  // this runs.
  const load = vi.fn(() => again.asking())
  const again = useLoadingAgain(load)
  again.asking()
  again.answered({ ok: true, code: 0, data: null })
  phone.page.fire('WindowCovered')
  if (changed) phone.page.fire('ServerChanged')
  // Whoever walks back through pages only passes this one.
  phone.page.fire('WindowOnTop')
  // These 400 ms on top are too short to count as looking at the page.
  await vi.advanceTimersByTimeAsync(400)
  phone.page.fire('WindowCovered')
  // The 400 ms are taken off so that the answer is `age` seconds old: for 31, 400 + 30600 = 31000
  // ms.
  await vi.advanceTimersByTimeAsync(1000 * age - 400)
  expect(load).not.toHaveBeenCalled()
  phone.page.fire('WindowOnTop')
  // At 29 seconds nothing loads in this minute either: the age counts when the page comes up, not
  // while it is being shown.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(load).toHaveBeenCalledTimes(loads)
  vi.useRealTimers()
})

it('what was lost loads again when the line works', async () => {
  vi.useFakeTimers()
  const load = vi.fn()
  const again = useLoadingAgain(load)
  again.asking()
  again.answered({ ok: false, kind: 'lost', text: '' })
  await vi.advanceTimersByTimeAsync(60_000)
  // Time alone brings no retry; it takes the sign that the server is reached.
  expect(load).not.toHaveBeenCalled()
  phone.findServer()
  await vi.advanceTimersByTimeAsync(500)
  expect(load).toHaveBeenCalledTimes(1)

  again.asking()
  again.answered({ ok: false, kind: 'lost', text: '' })
  again.asking()
  // The later success settles what was lost, so the next sign of the server loads nothing and the
  // count stays at 1.
  again.answered({ ok: true, code: 0, data: null })
  await vi.advanceTimersByTimeAsync(60_000)
  phone.findServer()
  await vi.advanceTimersByTimeAsync(500)
  expect(load).toHaveBeenCalledTimes(1)
  vi.useRealTimers()
})

it('sends a double tap once, and different requests in the order of their taps', async () => {
  const { send, sending } = useSending()
  // Only the second tap equals the one just before it. The last 1 follows a 2 and is a request of
  // its own.
  const taps = [1, 1, 2, 1].map((count) => send('cart.html', { count }))
  for (const turn of [0, 1, 2]) {
    // Each request goes out only after the one before is answered: one, then two, then three in
    // `asked`.
    await vi.waitFor(() => expect(asked).toHaveLength(turn + 1))
    expect(sending.value).toBe(true)
    asked[turn]!.answer(0)
  }
  expect((await Promise.all(taps)).map(({ ok }) => ok)).toEqual([true, false, true, true])
  // The last request has succeeded, so the same one is still held for a repeat, although nothing
  // is under way.
  expect(await send('cart.html', { count: 1 })).toMatchObject({ kind: 'repeated' })
  expect(asked.map(({ body }) => body)).toEqual(['count=1', 'count=2', 'count=1'])
  expect(sending.value).toBe(false)
})

it('sends the same again at once after a failure', async () => {
  const { send } = useSending()
  await Promise.all([send('cart.html'), asked[0]!.answer(1000)])
  void send('cart.html')
  // Checked without waiting: the failure has left nothing that holds the second one back.
  expect(asked).toHaveLength(2)
})
