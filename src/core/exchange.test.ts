/*
 * Drives the request layer through its entry points, the callback clients, the awaited `get` and
 * `post`, and `exchange` itself, with `fetch` replaced by a scripted server. A test lists its
 * `answers`, which are used up from the front, and finds in `asked` what was sent. The clock is
 * faked, so that time-outs, the pause of the queue and the waiting dialog can be checked to the
 * millisecond. The queue and its late addresses are state of the module and last from test to
 * test, so a test has to let its queued requests end.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { phone, runtime } from '../../tests/phone'
import { FetchingUpload } from '../../tests/upload'
import { LoginSucceedSaveData, onOutlivedPage } from './login'
import { AppHttpReqSend, HTTP_ERROR_NETWORK, HTTP_SUCCEED, HTTP_WAIT, HttpAjaxRequest } from './http_handlers'
import { AppHttpReqStop, exchange } from './exchange'
import { get, post, type DataForm } from './server'
import { plusStorageGetItem, plusStorageSetItem } from './storage'
import { getLoginState } from './user_records'

/**
 * Either a response, whose `code` and `data` make up the body while `headers` and `status` go
 * beside it, or a broken line, or silence until the request is aborted.
 */
type Answer =
  { code: number; data?: unknown; headers?: Record<string, string>; status?: number } | 'fails' | 'never'

/**
 * `beforeEach` doesn't empty this. A test that counts on silence without listing answers needs the
 * one before to have used up all of its own.
 */
let answers: Answer[] = []
const asked: { url: string; init: RequestInit & { headers: Record<string, string> } }[] = []

beforeEach(() => {
  phone.reset()
  asked.length = 0
  vi.useFakeTimers()
  vi.stubGlobal('fetch', async (url: string, init: (typeof asked)[0]['init']) => {
    asked.push({ url, init })
    const answer = answers.shift() ?? 'never'
    if (answer === 'fails') throw new TypeError('Failed to fetch')
    if (answer === 'never') {
      // Ends only by the signal, as a real fetch would. Without this listener, neither a time-out
      // nor a stop could end the request, and whoever awaits it would hang.
      return new Promise((_, reject) =>
        init.signal!.addEventListener('abort', () => reject(init.signal!.reason as Error)),
      )
    }
    const { headers, status = 200, ...body } = answer
    return new Response(JSON.stringify(body), { headers, status })
  })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/**
 * Lets pending promises and timers that are already due run without moving the clock, so an answer
 * is dealt with while no patience is used up.
 */
const settled = () => vi.advanceTimersByTimeAsync(0)

describe('the main client', () => {
  it('sends the session and keeps what the answer renews, also with a failure', async () => {
    plusStorageSetItem('HttpToken', 'old')
    plusStorageSetItem('DeviceInfo', '小米 14&15')
    answers = [
      { code: 302, headers: { __token__: 'new' } },
      { code: 0, headers: { __token__: '' } },
    ]
    HttpAjaxRequest('POST', 'https://x/a.html', { name: '信鸽', ids: [1, 2] })
    // The first failed answer loads the texts by a dynamic import, which the faked clock doesn't
    // drive. So this polls instead of settling once.
    await vi.waitFor(() => expect(phone.toasts).toEqual(['账号在其他设备登录，请重新登录']))
    // Only runs of characters outside printable ASCII are encoded in the header; the space, the
    // digits and the ampersand stay as they are.
    expect(asked[0]!.init.headers).toMatchObject({
      '--token--': 'old',
      DeviceInfo: '%E5%B0%8F%E7%B1%B3 14&15',
    })
    expect(decodeURIComponent(asked[0]!.init.body as string)).toBe('name=信鸽&ids[0]=1&ids[1]=2')
    HttpAjaxRequest('GET', 'https://x/b.html?a=1', { page: 2 })
    await settled()
    expect(asked[1]!.url).toBe('https://x/b.html?a=1&page=2')
    // The token came with a 302, so it is stored even from an answer that ends the login. The
    // empty token of the second answer is ignored, and `new` stays.
    expect(asked[1]!.init.headers['--token--']).toBe('new')
    expect(plusStorageGetItem('HttpToken')).toBe('new')
  })

  it.each([
    { returns: undefined, shown: [] },
    { returns: true, shown: [] },
    { returns: false, shown: ['赛事不存在'] },
  ])('shows the text of a code that its handler answers with $returns', async ({ returns, shown }) => {
    answers = [{ code: 1000, data: { price: 5 } }]
    const onFail = vi.fn(() => returns)
    HttpAjaxRequest('GET', 'https://x/race.html', null, null, null, onFail)
    await vi.waitFor(() => expect(onFail).toHaveBeenCalledWith(1000, { price: 5 }))
    // Gives a text that is shown after the handler has returned the time to appear; else the two
    // empty cases could pass too early.
    await settled()
    expect(phone.toasts).toEqual(shown)
  })

  it('logs out on every page when the server ends the login', async () => {
    plusStorageSetItem('LoginState', 'true')
    plusStorageSetItem('UserData', '{"name":"林远翔"}')
    plusStorageSetItem('Account', '10026001')
    answers = [{ code: 345 }]
    HttpAjaxRequest('GET', 'https://x/order.html')
    await vi.waitFor(() => expect(getLoginState()).toBe(false))
    expect(plusStorageGetItem('UserData')).toBeNull()
    // The end of a login removes the user's data but keeps the account.
    expect(plusStorageGetItem('Account')).toBe('10026001')
    expect(phone.fired.map(({ event }) => event)).toEqual(['VexaLogoutSucceed', 'UpdateLoginState'])
  })

  it('leaves the next login of the same user when the answer belongs to the last one', async () => {
    const logIn = () => LoginSucceedSaveData({ user: { account: '10026001' } })
    logIn()
    answers = [{ code: 302 }]
    HttpAjaxRequest('GET', 'https://x/order.html')
    // The faked clock stands still by itself, so without this step both logins of the same account
    // would fall on the same millisecond.
    vi.advanceTimersByTime(1)
    logIn()
    await vi.waitFor(() => expect(phone.toasts).toHaveLength(1))
    expect(plusStorageGetItem('LoginState')).toBe('true')
  })

  // The other login comes while the request is under way, so the login noted at the sending no
  // longer matches. A success with `logsIn` counts all the same and stores its token; a refusal
  // fails both conditions in `conclude`, and the old token stays.
  it.each([
    ['counts', 0, 'new', 'true'],
    ['ends nothing when it is refused', 344, 'old', 'true'],
  ])('a login by hand, beside which another one comes, %s', async (_, code, token, state) => {
    plusStorageSetItem('HttpToken', 'old')
    answers = [{ code, headers: { __token__: 'new' } }]
    HttpAjaxRequest('POST', 'https://x/login.html', null, null, null, null, { logsIn: true })
    LoginSucceedSaveData({ user: { account: '10026001' } })
    await settled()
    expect([plusStorageGetItem('HttpToken'), plusStorageGetItem('LoginState')]).toEqual([token, state])
  })

  it('a login that the user has left for another one leaves that its session', async () => {
    plusStorageSetItem('HttpToken', 'his')
    // A promise that never settles leaves the page without its answer, as if it had closed. The
    // answer is then handed in below, together with the note that `ask` gave as third argument:
    // who was logged in at the sending, and that it `logsIn`. Unheard, such a success no longer
    // outweighs a newer login.
    const carryOut = vi.spyOn(runtime, 'carryOut').mockReturnValueOnce(new Promise(() => {}))
    void post('passport-register.html', null, { logsIn: true })
    LoginSucceedSaveData({ user: { account: '10026001' } })
    const answered = { status: 200, headers: { __token__: 'new' }, text: '{"code":0}' }
    onOutlivedPage({ answered, note: carryOut.mock.lastCall![2] })
    expect(plusStorageGetItem('HttpToken')).toBe('his')
  })

  // A rejected fetch leaves no answer at all and counts as `error`. A status of 500 is an answer
  // that can't be used, even though its body says code 0, and counts as `server`.
  it.each<[Answer, string]>([
    ['fails', 'error'],
    [{ code: 0, status: 500 }, 'server'],
  ])('ends every request: %s', async (answer, kind) => {
    answers = [answer]
    const onNetworkFail = vi.fn()
    HttpAjaxRequest('GET', 'https://x/a.html', null, null, onNetworkFail)
    await vi.waitFor(() => expect(onNetworkFail).toHaveBeenCalledWith(kind))
  })

  it('sends nothing while the phone is offline, and says so', async () => {
    phone.connection = 'none'
    const onNetworkFail = vi.fn()
    expect(HttpAjaxRequest('GET', 'https://x/a.html', null, null, onNetworkFail)).toBe(false)
    await settled()
    expect(onNetworkFail).toHaveBeenCalledWith('offline')
    expect(asked).toEqual([])
  })
})

it('says nothing of what ends because the user leaves the page', async () => {
  answers = ['fails', 'fails']
  HttpAjaxRequest('POST', 'https://x/a.html')
  AppHttpReqSend('GET', 'https://x/b.html')
  // Both requests are out by now. `exchange` looks at the closed window only after the answer, and
  // then returns a promise that never settles, so no handler runs. The queue has moved on before
  // that and is free for the next test.
  phone.page.close()
  await settled()
  expect(phone.toasts).toEqual([])
  expect(phone.windows).toEqual([])
})

it.each([
  { queued: false, patience: 1000 },
  { queued: true, patience: 500 },
])(
  'shows the waiting dialog from $patience ms after the sending to the end',
  async ({ queued, patience }) => {
    const close = vi.fn()
    const waiting = vi.spyOn(runtime.dialogs, 'waiting').mockReturnValue({ setText() {}, close })
    // The first request is answered at once, which must clear its dialog timer; the second hangs
    // and is the one whose dialog is counted.
    answers = [{ code: 0 }, 'never']
    const quick = get('a.html', { queued })
    if (queued) AppHttpReqSend('GET', '/slow', null, null, null, true)
    await quick
    // The queued request goes out only after the pause of 300 ms. Its 500 ms count from there and
    // not from when it joined the queue, as `send` sets the timer.
    if (queued) await vi.advanceTimersByTimeAsync(300)
    else void get('b.html')
    await vi.advanceTimersByTimeAsync(patience - 1)
    expect(waiting).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    expect(waiting).toHaveBeenCalledOnce()
    expect(close).not.toHaveBeenCalled()
    // Long enough for either request to time out, 3 s for a queued first try and 20 s for the
    // other, and the end of the request closes the dialog.
    await vi.advanceTimersByTimeAsync(20000)
    expect([waiting.mock.calls.length, close.mock.calls.length]).toEqual([1, 1])
    waiting.mockRestore()
  },
)

it('asks once for owed credit, in place of the text and also for whoever asks silently', async () => {
  answers = Array<Answer>(4).fill({ code: 5203, data: { balance: '4000.00' } })
  const handled = vi.fn(() => false)
  // False would normally let the user read the code's text. For owed credit the prompt takes its
  // place, so no toast may follow.
  HttpAjaxRequest('POST', 'https://x/a.html', null, null, null, handled)
  AppHttpReqSend('POST', 'https://x/a.html')
  await vi.advanceTimersByTimeAsync(0)
  for (const silent of [true, false])
    expect(await post('a.html', null, { silent })).toMatchObject({ code: 5203 })
  await vi.waitFor(() => expect(handled).toHaveBeenCalledOnce())
  // `exchange` opens the prompt before the answer reaches any client, so each of the four requests
  // brings one, whether it is silent or not.
  const prompts = phone.windows.filter(({ extras }) => extras.CreditLimitData)
  expect(prompts.map(({ extras }) => extras.CreditLimitData)).toEqual(Array(4).fill({ balance: '4000.00' }))
  expect(phone.toasts).toEqual([])
})

it('leads whoever is refused a change for want of a login to one, unless nobody waits for it', async () => {
  answers = Array<Answer>(4).fill({ code: 300 })
  await get('a.html')
  await post('a.html', null, { silent: true })
  await post('a.html', null, { waiting: false, changes: false })
  expect(phone.windows).toHaveLength(1)
  // True says that the caller has dealt with the failure, yet the login page is opened all the
  // same, as the second window in the list.
  await post('a.html', null, { onFail: () => true })
  expect(phone.windows[1]?.address).toBe('account_login')
})

describe('the queued client', () => {
  // Sent at 0, 300 and 600 ms. Successes push their data and failures their code into one list,
  // which thereby shows the order as well; the lost request doesn't hold up the one behind it.
  it('sends one request at a time, each 300 ms after the end of the one before', async () => {
    answers = [{ code: 0, data: 'a' }, 'fails', { code: 0, data: null }]
    const got: unknown[] = []
    const send = (url: string) =>
      AppHttpReqSend(
        'GET',
        url,
        null,
        (data) => got.push(data),
        (code) => void got.push(code),
      )
    expect([send('/a'), send('/b'), send('/c')]).toEqual([HTTP_SUCCEED, HTTP_WAIT, HTTP_WAIT])
    await settled()
    expect(got).toEqual(['a'])
    await vi.advanceTimersByTimeAsync(299)
    expect(asked).toHaveLength(1)
    await vi.advanceTimersByTimeAsync(1)
    expect(got).toEqual(['a', -100])
    await vi.advanceTimersByTimeAsync(300)
    expect(got).toEqual(['a', -100, null])
  })

  // `/b` finds the queue empty at 100 ms and goes out at once, but never gets an answer. It is
  // given up at 3100 ms, so `/c` follows at 3400 and `/d` at 3700, within the 4100 ms that pass
  // here.
  it('keeps the order of requests that follow soon after another one', async () => {
    answers = [{ code: 0 }, 'never', { code: 0 }, { code: 0 }]
    AppHttpReqSend('GET', '/a')
    await vi.advanceTimersByTimeAsync(100)
    for (const url of ['/b', '/c', '/d']) AppHttpReqSend('GET', url, null, null, null, false, false)
    await vi.advanceTimersByTimeAsync(4000)
    expect(asked.map(({ url }) => url)).toEqual(['/a', '/b', '/c', '/d'])
  })

  it('lets no tap overtake during the pause, but what a handler asks', async () => {
    answers = [{ code: 0 }, { code: 0 }, { code: 0 }, { code: 0 }, { code: 0 }]
    AppHttpReqSend('GET', '/a', null, () => AppHttpReqSend('GET', '/a2'))
    AppHttpReqSend('GET', '/b')
    AppHttpReqSend('GET', '/c')
    await vi.advanceTimersByTimeAsync(100)
    // Nothing is in flight during the pause, but `/b` and `/c` still wait, so `isItsTurn` is false
    // for a newcomer. `/a2` was asked inside the handler of `/a` and could go ahead of them.
    expect(AppHttpReqSend('GET', '/d')).toBe(HTTP_WAIT)
    await vi.advanceTimersByTimeAsync(1000)
    expect(asked.map(({ url }) => url)).toEqual(['/a', '/a2', '/b', '/c', '/d'])
  })

  // `sendNow` repeats it at once within the same turn, so the caller hears only the second answer.
  // A second 302 would be handed on as it is.
  it('repeats a request once after the server has ended the login', async () => {
    answers = [{ code: 302 }, { code: 0, data: 'fresh' }]
    const onSuccess = vi.fn()
    const onFail = vi.fn()
    AppHttpReqSend('GET', '/a', null, onSuccess, onFail)
    await vi.waitFor(() => expect(onSuccess).toHaveBeenCalledWith('fresh'))
    expect(onFail).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(300)
  })

  it('tells nobody of a request that was stopped, and goes on', async () => {
    answers = ['never', { code: 0, data: 'b' }]
    const told = vi.fn()
    AppHttpReqSend('GET', '/a', null, told, told)
    AppHttpReqSend('GET', '/b', null, told, told)
    // The abort carries the reason `stopped`, for which `exchange` never settles. `/a` still frees
    // its turn, and `/b` goes out 300 ms later.
    AppHttpReqStop()
    await vi.advanceTimersByTimeAsync(300)
    expect(told.mock.calls).toEqual([['b']])
    expect(phone.windows).toHaveLength(1)
  })

  it('gives up a first try after three seconds, and waits longer for a retry', async () => {
    const onFail = vi.fn()
    for (const patience of [3000, 20000]) {
      onFail.mockClear()
      // The address must be one that hasn't timed out in an earlier test: late ones are remembered
      // for as long as the module lives and get 20 s from the start. The first round puts it
      // there, the second relies on it.
      AppHttpReqSend('GET', 'https://x/slow.html', null, null, onFail)
      await vi.advanceTimersByTimeAsync(patience - 1)
      expect(onFail).not.toHaveBeenCalled()
      await vi.advanceTimersByTimeAsync(1)
      expect(onFail).toHaveBeenCalledWith(-100, null)
    }
  })

  it('ends every waiting request when the network goes away', async () => {
    answers = [{ code: 0 }]
    const onFail = vi.fn()
    for (const url of ['/a', '/b', '/c']) AppHttpReqSend('POST', url, null, null, onFail)
    await settled()
    phone.connection = 'none'
    // `/b` comes up at 300 ms and `/c` at 600, and each finds the phone offline when its turn
    // comes. `/a` had succeeded before, hence two failures and not three.
    await vi.advanceTimersByTimeAsync(700)
    expect(onFail.mock.calls).toEqual([
      [-100, null],
      [-100, null],
    ])
  })

  it('covers the page while the phone is offline, unless the request is to stay silent', async () => {
    phone.connection = 'none'
    expect(AppHttpReqSend('GET', '/a', null, null, null, false, false)).toBe(HTTP_ERROR_NETWORK)
    await settled()
    expect(phone.windows).toHaveLength(1)
    AppHttpReqSend('GET', '/a')
    await settled()
    // Only the second request adds this window; after the silent one the list had a single entry.
    expect(phone.windows[1]).toMatchObject({ id: 'test_page_network', extras: { WebviewId: 'test_page' } })
  })
})

describe('an awaited request', () => {
  // Null is sent as an empty value, while an undefined field is left out altogether: `note`
  // appears and `gone` doesn't.
  it('sends lists and records in brackets', async () => {
    answers = [{ code: 0 }]
    await post('a.html', {
      key: ['g1', 'g2'],
      transport: { g1: 2 },
      data: [{ compare: [{ flag: 0 }, { flag: 1, note: null, gone: undefined }] }],
    })
    expect(decodeURIComponent(asked[0]!.init.body as string).split('&')).toEqual([
      'key[0]=g1',
      'key[1]=g2',
      'transport[g1]=2',
      'data[0][compare][0][flag]=0',
      'data[0][compare][1][flag]=1',
      'data[0][compare][1][note]=',
    ])
  })

  it.each<[Answer, string, string]>([
    ['fails', 'lost', '网络连接异常，请检查网络。'],
    [{ code: 1000 }, 'refused', '赛事不存在'],
    [{ code: 0 }, 'unusable', '数据异常，请稍后再试'],
  ])('tells how it failed, and the user too unless it is silent: %j', async (answer, kind, text) => {
    // Both ways of sending must report alike. Each round needs two answers, one for the silent
    // request and one for the request that the user hears of.
    for (const queued of [false, true]) {
      phone.reset()
      answers = [answer, answer]
      const failure = { ok: false, kind, text }
      expect(await get('a.html', { expect: 'record', silent: true, queued })).toMatchObject(failure)
      expect(phone.toasts).toEqual([])
      expect(await get('a.html', { expect: 'record', queued })).toMatchObject(failure)
      expect(phone.toasts).toEqual([text])
    }
  })

  // An empty list passes for an empty record, and null for an empty list, but nothing else is
  // converted. Names in a list ask for members that are records, so a null `user` fails and an
  // empty one passes. A function fails the answer by throwing, as reading `name` of the absent
  // `user` does here.
  it.each<[DataForm<{ user: object }>, unknown, unknown]>([
    ['record', [], {}],
    ['record', [1], 'unusable'],
    ['record', null, 'unusable'],
    ['list', null, []],
    ['list', { 0: 1 }, 'unusable'],
    [['user'], [], 'unusable'],
    [['user'], { user: null }, 'unusable'],
    [['user'], { user: {} }, { user: {} }],
    [(data) => data.user.name, {}, 'unusable'],
    ['any', null, null],
  ])('takes for the form %s the data %j as %j', async (form, data, taken) => {
    answers = [{ code: 0, data }]
    const reply = await get<{ user: object }>('a.html', { expect: form })
    expect(reply.ok ? reply.data : reply.kind).toEqual(taken)
  })

  it('takes a record with places for keys as a list, and leaves what is looked up by numbers', async () => {
    // None of these may become a list: the member of `groups` is itself a list, that of `modes` is
    // a number, and the key in `cards` has five digits where places have at most four. `rows` and
    // `birds` hold records under small numbers and do become lists, the null at place 3 being
    // dropped.
    const lookups = { groups: { 1: [{ id: 5 }] }, modes: { 1: 2 }, cards: { 10026: { id: 7 } } }
    answers = [{ code: 0, data: { rows: { 0: lookups, 2: { birds: { 1: { id: 9 } } }, 3: null } } }]
    expect(await get('a.html')).toMatchObject({ data: { rows: [lookups, { birds: [{ id: 9 }] }] } })
    answers = [{ code: 0, data: { rows: [{ id: 9 }, null] } }]
    expect(await get('a.html')).toMatchObject({ data: { rows: [{ id: 9 }] } })
  })

  it('leaves to the caller only the codes that it names', async () => {
    answers = [{ code: 316, data: { left: 2 } }, { code: 1000 }]
    const codes = { 316: vi.fn() }
    await post('a.html', null, { codes })
    await post('a.html', null, { codes })
    expect(codes[316]).toHaveBeenCalledExactlyOnceWith({ left: 2 }, expect.any(String))
    expect(phone.toasts).toEqual(['赛事不存在'])
  })

  it('takes for a success what says, after a lost answer, that it is done already', async () => {
    const expel = () => post('expel.html', null, { doneCodes: [211], silent: true })
    // The first 211 is a plain refusal, as nothing is in doubt. The lost answer starts a doubt, so
    // the next 211 means that the change was made. That answer also ends the doubt, and the fourth
    // is a refusal again.
    answers = [{ code: 211 }, 'fails', { code: 211 }, { code: 211 }]
    const replies = [await expel(), await expel(), await expel(), await expel()]
    expect(replies.map(({ ok }) => ok)).toEqual([false, false, true, false])

    const carryOut = vi.spyOn(runtime, 'carryOut').mockReturnValueOnce(new Promise(() => {}))
    void expel()
    const note = carryOut.mock.lastCall![2]
    // The change succeeded, but its page never heard of it. `conclude` therefore keeps the doubt,
    // and the user's next try counts as done, once.
    onOutlivedPage({ answered: { status: 200, headers: {}, text: '{"code":0}' }, note })
    answers = [{ code: 211 }, { code: 211 }]
    expect([(await expel()).ok, (await expel()).ok], 'its page had closed').toEqual([true, false])
  })

  // A POST has 20 s, or 60 s if it changes something, and 1 ms more for every ten characters of
  // its body: 2,000,000 characters add 200 s to the 20. The characters around the picture add a
  // little, which the 100 ms below allow for.
  it.each([
    ['what only reads', { changes: false }, '', 20_000],
    ['a change', {}, '', 60_000],
    ['a cropped picture', { changes: false }, 'x'.repeat(2_000_000), 220_000],
  ])('gives a POST up in its own time: %s', async (_, options, myfile, patience) => {
    let reply: unknown
    void post('a.html', { myfile }, options).then((given) => (reply = given))
    await vi.advanceTimersByTimeAsync(patience - 1)
    expect(reply).toBeUndefined()
    await vi.advanceTimersByTimeAsync(100)
    expect(reply).toMatchObject({ kind: 'lost', detail: 'timeout' })
  })

  it('gives an upload up only when nothing of it moves any more', async () => {
    vi.stubGlobal('XMLHttpRequest', FetchingUpload)
    let reply: unknown
    void exchange('video.html', { method: 'POST', body: new FormData() }).then((given) => (reply = given))
    // Progress every 59 s restarts the 60 s of patience just in time. The upload so lives for 590
    // s, far longer than a fixed limit would let it, and ends 60 s after the last movement.
    for (let minutes = 0; minutes < 10; minutes++) {
      await vi.advanceTimersByTimeAsync(59_000)
      FetchingUpload.latest.upload.onprogress!()
    }
    expect(reply).toBeUndefined()
    await vi.advanceTimersByTimeAsync(60_000)
    expect(reply).toEqual({ code: -100, data: 'timeout' })
  })
})
