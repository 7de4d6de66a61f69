/*
 * Checks what `usePagedList` holds, shows and asks for, against a server that exists only as a
 * stubbed `fetch`. Each test sets `server`, calls the list's own methods, and often swaps `server`
 * midway, so that the next request meets another answer, a refusal or a lost network. `asked`
 * keeps the requests in order, which shows questions that were spared as well as those that were
 * made. Leaving, returning and changes elsewhere come as events fired at `phone.page`, and
 * `beforeEach` resets all of this before each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import { phone } from '../../../tests/phone'
import { logoutClearUserData } from '@/core/logout'
import { post } from '@/core/server'
import { plusStorageSetItem } from '@/core/storage'
import { usePagedList, type PagedListOptions } from './paged_list'

/** What was asked for, and how each request is answered. */
let asked: string[]
/**
 * It may return data, a promise of it, or a whole `Response`; a rejected promise makes `fetch`
 * itself fail, as without a network.
 */
let server: (path: string) => unknown

beforeEach(() => {
  phone.reset()
  asked = []
  server = (path) => [`${path} a`, `${path} b`]
  vi.stubGlobal('fetch', async (address: string) => {
    // The query stays on the path: a request with a keyword is recorded as "1?k=x".
    const path = address.split('/').at(-1)!
    asked.push(path)
    const data = await server(path)
    // Plain data is wrapped as a success with code 0. A ready `Response` passes as it is, which
    // lets a test choose the result code or the HTTP status.
    return data instanceof Response ? data : Response.json({ code: 0, data })
  })
})
afterEach(() => vi.unstubAllGlobals())

/**
 * With `auto` off a test decides itself when the first page is loaded; its options come last and
 * override these defaults.
 */
const listOf = <Item = string>(options: Partial<PagedListOptions<Item, any>> = {}) =>
  usePagedList<Item>({ path: ({ page }) => `${page}`, auto: false, ...options })
const refusal = (code: number) => () => Response.json({ code })
const offline = () => Promise.reject(new TypeError('offline'))

/**
 * Waits for a load under way before it pulls, and gives up after 20 pages, so that a list that
 * doesn't finish can't keep the test running.
 */
async function toTheEnd(list: ReturnType<typeof listOf<any>>) {
  await vi.waitFor(() => expect(list.state.loading).toBe(''))
  for (let page = 0; page < 20 && !list.state.finished; page++) await list.pullupRefresh()
}

test('pages follow each other; an empty one is asked for again, a pull-down starts from the first', async () => {
  const list = listOf()
  await list.loadHome()
  await list.pullupRefresh()
  expect(list.items.value).toEqual(['1 a', '1 b', '2 a', '2 b'])
  server = () => []
  await list.pullupRefresh()
  expect(list.state.finished).toBe(true)
  server = (path) => [path]
  await list.pullupRefresh()
  await list.pulldownRefresh()
  expect(list.items.value).toEqual(['1'])
  await list.pullupRefresh()
  // Page 3 stands here twice: its first answer was empty, so the list did not move on to 4. Being
  // `finished` does not stop a further pull-up from asking.
  expect(asked).toEqual(['1', '2', '3', '3', '1', '2'])
})

test('a list starts from a given answer, and ends by its own rule', async () => {
  const first = { lots: ['a', 'b', 'c'], tel: '1' }
  // The three given lots count as page 1 and are no last page by this rule, so the list begins
  // with page 2. Its single lot is fewer than three and ends the list without an empty page.
  const list = listOf({ auto: true, initial: first, items: 'lots', isLast: (lots) => lots.length < 3 })
  server = () => ({ lots: ['d'] })
  await toTheEnd(list)
  expect(list.items.value).toEqual(['a', 'b', 'c', 'd'])
  // The answer to page 2 has no `tel`; `answer` still holds the first page's.
  expect(list.answer.value).toEqual(first)
  expect(asked).toEqual(['2'])
})

test('a renewal with unusable data leaves the list as it is, and the next one is made', async () => {
  const onAnswer = vi.fn()
  const list = listOf({ isLast: () => true, onAnswer })
  await list.loadHome()
  // Throws only at the next answer, that of the renewal; the one after it is handled normally
  // again.
  onAnswer.mockImplementationOnce(() => {
    throw new Error('unusable')
  })
  await expect(list.renew()).rejects.toThrow('unusable')
  expect(list.items.value).toEqual(['1 a', '1 b'])
  server = () => ['c']
  await list.renew()
  expect(list.items.value).toEqual(['c'])
})

test('a search is idle without a keyword, and starts anew, once, with each', async () => {
  const keyword = ref('')
  const list = listOf({
    auto: true,
    // An empty path means that there is nothing to ask: neither of the two pulls below leaves a
    // trace in `asked`.
    path: ({ page }) => keyword.value && `${page}`,
    body: () => ({ k: keyword.value }),
  })
  await list.pullupRefresh()
  await list.pulldownRefresh()
  expect(list.shows.value).toBe('idle')
  keyword.value = 'x'
  await vi.waitFor(() => expect(list.shows.value).toBe('items'))
  keyword.value = 'y'
  // The new keyword and this call both want a first page, yet "1?k=y" is asked for once. The
  // keyword is emptied before the answer is used, so the late rows must not show.
  const late = list.loadHome()
  await nextTick()
  keyword.value = ''
  await nextTick()
  await late
  expect(list.shows.value).toBe('idle')
  expect(asked).toEqual(['1?k=x', '1?k=y'])
})

test('a list by time gets newer items in front, and goes on from the oldest', async () => {
  const at = (...times: number[]) => times.map((add_time) => ({ add_time }))
  const list = listOf<object>({
    byTime: true,
    path: ({ kind, newest, oldest }) =>
      kind === 'com_prev' ? `after${newest}` : kind === 'com_next' ? `before${oldest}` : 'first',
  })
  // The rows are out of order on purpose: the newest is 300 and the oldest 100, wherever they
  // stand. The last answer repeats 100, which must not appear twice.
  server = (path) => ({ first: at(200, 300, 100), after300: at(400), before100: at(100, 90) })[path]
  await list.pulldownRefresh()
  await list.pulldownRefresh()
  await list.pullupRefresh()
  expect(list.items.value).toEqual(at(400, 200, 300, 100, 90))
  expect(asked).toEqual(['first', 'after300', 'before100'])
})

// The last column tells whether the server has dropped the rows too, or still lists them while the
// page no longer shows them.
test.each([
  ['one row', [2], true],
  ['more than a page', [1, 2, 4, 5], true],
  ['all rows', [1, 2, 3, 4, 5, 6], true],
  ['a row that the server still lists', [5], false],
])('after removing %s no record is skipped or shown twice', async (_name, gone, deleted) => {
  let rows = Array.from({ length: 14 }, (_, index) => ({ id: index + 1 }))
  const left = rows.filter(({ id }) => !gone.includes(id))
  // Pages of three: two loads bring the rows 1 to 6. Once row 2 is deleted, page 3 holds 8, 9 and
  // 10, because 7 has moved up to page 2; a list that simply went on with page 3 would skip it.
  server = (page) => rows.slice(Number(page) * 3 - 3, Number(page) * 3)
  const list = listOf<{ id: number }>()
  await list.loadHome()
  await list.pullupRefresh()
  if (deleted) rows = left
  list.remove(({ id }) => gone.includes(id))
  // Even with all six loaded rows gone the list may not call itself empty, as the server has eight
  // more.
  expect(list.shows.value).not.toBe('empty')
  await toTheEnd(list)
  expect(list.items.value).toEqual(left)
})

test('a server that repeats its last page is not asked for ever', async () => {
  server = () => ['a']
  const list = listOf()
  await list.loadHome()
  await toTheEnd(list)
  // Page 2 brings nothing that wasn't there, and that ends the list as an empty page would.
  expect([list.items.value, asked]).toEqual([['a'], ['1', '2']])
})

test('records that look alike end no list', async () => {
  // Unlike the repeated page above, the same text stands twice within one page here, so likeness
  // doesn't prove a repeat. Pages 1 to 3 give two rows each and page 4 none: six in all.
  server = (path) => (Number(path) < 4 ? ['ticket', 'ticket'] : [])
  const list = listOf()
  await list.loadHome()
  await toTheEnd(list)
  expect(list.items.value).toHaveLength(6)
})

test('a list that was empty looks so until its next answer, but not while another is asked for', async () => {
  const keyword = ref('x')
  // The path differs at each request because `asked` grows. A pull-down still keeps the empty look
  // while it waits, whereas `loadHome` for another keyword shows loading.
  const list = listOf({ path: () => `${keyword.value}-${asked.length}` })
  server = () => []
  await list.loadHome()
  const reload = list.pulldownRefresh()
  expect(list.shows.value).toBe('empty')
  await reload
  server = offline
  expect(await list.pulldownRefresh()).toBe(false)
  expect(list.shows.value).toBe('empty')
  keyword.value = 'y'
  server = () => ['a']
  const search = list.loadHome()
  expect(list.shows.value).toBe('loading')
  await search
  expect(list.shows.value).toBe('items')
})

test('an overtaken answer is dropped; a refresh of the data around the list overtakes nothing', async () => {
  const onAnswer = vi.fn()
  const list = listOf({ onAnswer, items: 'list' })
  const answers: ((answer: object) => void)[] = []
  server = () => new Promise((resolve) => answers.push(resolve))
  // The second `loadHome` overtakes the first, while the third request only refreshes what
  // surrounds the list.
  const loads = [list.loadHome(), list.loadHome(), list.refreshComponentData()]
  await vi.waitFor(() => expect(answers).toHaveLength(3))
  // The answers arrive in reverse order. The first load's comes last and would replace the newer
  // rows if it were taken; it doesn't even reach `onAnswer`.
  answers[2]!({ list: ['around'], head: 'head' })
  answers[1]!({ list: ['second'] })
  answers[0]!({ list: ['first'] })
  await Promise.all(loads)
  expect(list.items.value).toEqual(['second'])
  expect(list.state).toMatchObject({ loading: '', loaded: true, failure: undefined })
  expect(onAnswer.mock.calls).toEqual([
    [{ list: ['around'], head: 'head' }, 'com_refresh'],
    [{ list: ['second'] }, 'com_home'],
  ])
})

test('the data around a list that could not be had bring the list, too', async () => {
  const list = listOf()
  server = refusal(108)
  await list.loadHome()
  // No first page has been had yet, so this refresh has to fill the list as well as its
  // surroundings.
  server = () => ['a']
  await list.refreshComponentData()
  expect([list.shows.value, list.items.value]).toEqual(['items', ['a']])
})

// The last column is the kind of failure if there is one, else what the list shows.
test.each<[string, Partial<PagedListOptions<string, any>>, () => unknown, string]>([
  ['no network', {}, offline, 'lost'],
  ['a result code', {}, refusal(1603), 'refused'],
  ['a code that means none', { emptyCodes: [802] }, refusal(802), 'empty'],
  ['no data for a list', {}, () => null, 'empty'],
  ['a list with numbers for keys', {}, () => ({ 0: {}, 2: null }), 'items'],
  ['a record for a list', {}, () => ({ count: 3 }), 'unusable'],
  ['no data for a record', { items: 'list' }, () => null, 'unusable'],
  ['a record without the list', { items: 'list' }, () => ({}), 'empty'],
  ['a record that the page trips over', { items: ({ my }) => my.list }, () => ({}), 'unusable'],
])('a first page with %s', async (_name, options, answer, shown) => {
  server = answer
  const list = listOf(options)
  // Some of these loads may reject, and the test looks only at the state they leave.
  await Promise.allSettled([list.loadHome()])
  expect(list.state.failure?.kind ?? list.shows.value).toBe(shown)
  expect(phone.toasts).toEqual([])
})

test('a failed pull-down keeps the items, a new start none; handlers hear of refusals', async () => {
  const onFail = vi.fn(() => false)
  // The path changes with each request, so these rules must hold without an unchanged address.
  const list = listOf({ onFail, path: () => `until-${asked.length}` })
  await list.loadHome()
  server = offline
  expect(await list.pulldownRefresh()).toBe(false)
  // The pull-down reports its failure by `false` alone; the failed next page below also leaves it
  // in `state`, and both keep the two rows.
  expect(list.state).toMatchObject({ loading: '', failure: undefined })
  expect(await list.pullupRefresh()).toBe(false)
  expect(list.state).toMatchObject({ loading: '', failure: { kind: 'lost' } })
  expect(list.items.value).toHaveLength(2)
  server = refusal(1603)
  expect(await list.loadHome()).toBe(false)
  expect(list.shows.value).toBe('failure')
  void list.renew()
  expect(list.shows.value, 'it asks again by itself').toBe('failure')
  void list.pulldownRefresh()
  expect(list.shows.value, 'the user sees that it is asked for again').toBe('loading')
  // The two lost requests did not reach the handler, only the refusal did. The last two calls
  // aren't awaited and have no answer yet.
  expect(onFail.mock.calls).toEqual([[1603, undefined]])
  expect(phone.toasts.at(-1)).toBe('服务费已到期，请登录官网续费')
})

test.each<[string, { once?: boolean }, typeof server, number]>([
  ['was lost comes', {}, offline, 4],
  ['was lost in a list whose questions the server counts waits', { once: true }, offline, 2],
  ['has met a fault of the server comes', {}, () => new Response('', { status: 500 }), 4],
])('once the server answers, a next page that %s', async (_name, options, loss, rows) => {
  vi.useFakeTimers()
  const list = listOf(options)
  await list.loadHome()
  // Keeps the working server, to be put back after the loss.
  const answer = server
  server = loss
  await list.pullupRefresh()
  expect(list.state.failure?.kind).toBe('lost')
  server = answer
  phone.page.fire('WindowCovered')
  // Tells the page that the server can be reached again. As the page is covered, the lost page 2
  // has to wait until `WindowOnTop`.
  phone.findServer()
  await vi.advanceTimersByTimeAsync(600)
  expect(list.items.value, 'not while he looks at another page').toHaveLength(2)
  phone.page.fire('WindowOnTop')
  await vi.advanceTimersByTimeAsync(600)
  expect(list.items.value).toHaveLength(rows)
  vi.useRealTimers()
})

// For a next page or a refresh the code means that nothing is added, so two rows stay; for a
// pull-down it means that the list itself is empty. It is no failure in either case.
test.each([
  ['pullupRefresh', 2],
  ['refreshComponentData', 2],
  ['pulldownRefresh', 0],
] as const)('a code that means none at %s leaves %i items', async (action, left) => {
  const list = listOf({ emptyCodes: [802] })
  await list.loadHome()
  server = refusal(802)
  await list[action]()
  expect([list.items.value.length, list.state.failure, phone.toasts]).toEqual([left, undefined, []])
})

test("a user's records go with the logout, also when the list can't load again", async () => {
  plusStorageSetItem('LoginState', 'true')
  plusStorageSetItem('UserAccountId', '1')
  const list = listOf<object>({ ofUser: true, items: 'bids' })
  server = () => ({ bids: [{ mine: 5 }], total: 5 })
  await list.loadHome()
  // From here on nothing can replace the user's rows, so the list must drop them by itself rather
  // than wait for a new answer.
  server = offline
  logoutClearUserData()
  await vi.waitFor(() => expect(list.shows.value).toBe('failure'))
  expect([list.items.value, list.answer.value]).toEqual([[], undefined])
  await list.refreshComponentData()
  expect(list.shows.value).toBe('failure')
  // Else the answer's last look at the login would come in the next test.
  await new Promise((resolve) => setTimeout(resolve))
})

test('what another page has changed comes in all pages that are there, once the page is in sight', async () => {
  let rows = Array.from({ length: 7 }, (_, index) => ({ id: index + 1, name: '旧' }))
  server = (page) => rows.slice(Number(page) * 3 - 3, Number(page) * 3)
  const list = listOf<{ id: number; name: string }>({ auto: true })
  await vi.waitFor(() => expect(list.items.value).toHaveLength(3))
  await list.pullupRefresh()
  phone.page.fire('WindowCovered')
  // Without row 2 six rows remain, which fill exactly two pages: 7 moves up into page 2, and the
  // new names show that the other rows are fresh as well.
  rows = rows.filter(({ id }) => id !== 2).map(({ id }) => ({ id, name: '新' }))
  phone.page.fire('ServerChanged')
  await nextTick()
  // The change is noted, but nothing is asked while the page is covered.
  expect(asked).toEqual(['1', '2'])
  phone.page.fire('WindowOnTop')
  await vi.waitFor(() => expect(list.items.value).toEqual(rows))
  expect(asked).toEqual(['1', '2', '1', '2'])
  await toTheEnd(list)
  expect(list.items.value).toEqual(rows)
})

test.each([
  ['a list', {}, 2, ['1', '2']],
  ['one that he has read on in', {}, 3, []],
  ['one whose questions the server counts', { once: true }, 1, []],
])('whoever comes back after a while: %s', async (_, options, pages, again) => {
  vi.useFakeTimers()
  const list = listOf(options)
  await list.loadHome()
  for (let page = 1; page < pages; page++) await list.pullupRefresh()
  phone.page.fire('WindowCovered')
  // Half a minute and a second away: enough for the two loaded pages to be asked for again, but
  // not for three pages or for a list with `once`.
  await vi.advanceTimersByTimeAsync(31000)
  phone.page.fire('WindowOnTop')
  await vi.advanceTimersByTimeAsync(600)
  expect(asked.slice(pages)).toEqual(again)
  vi.useRealTimers()
})

test('a renewal brings as many rows as were there, also after a pull-down', async () => {
  // The times run from 100 down to 89, and a page downwards holds three.
  let times = Array.from({ length: 12 }, (_, index) => 100 - index)
  const rowsOf = (kept: number[]) => kept.slice(0, 3).map((add_time) => ({ add_time }))
  server = (path) => {
    const [kind, time] = path.split('-')
    if (kind === 'after')
      return times.filter((add_time) => add_time > Number(time)).map((add_time) => ({ add_time }))
    return rowsOf(times.filter((add_time) => add_time < Number(time)))
  }
  const list = listOf<{ add_time: number }>({
    byTime: true,
    // A first page asks for what is below 1000, which is above all times used here.
    path: ({ kind, newest, oldest }) =>
      kind === 'com_prev' ? `after-${newest}` : `before-${kind === 'com_next' ? oldest : 1000}`,
  })
  await list.loadHome()
  await list.pullupRefresh()
  times = [101, ...times]
  await list.pulldownRefresh()
  await list.pullupRefresh()
  // Three and three rows, then 101 from the pull-down, then three more: ten.
  expect(list.items.value).toHaveLength(10)
  await list.renew()
  // Pages of three reach ten rows only with the fourth, so the renewal gives twelve, 101 to 90.
  // Only 89 is left after that, which makes thirteen at the end.
  expect(list.items.value.map(({ add_time }) => add_time)).toEqual(times.slice(0, 12))
  await toTheEnd(list)
  await list.renew()
  expect([list.items.value.length, list.state.finished]).toEqual([13, true])
})

test("an older page doesn't bring back what the user has removed; ticks wait for a renewal under way", async () => {
  let rows = [1, 2, 3]
  const onAnswer = vi.fn()
  const list = listOf<number>({ onAnswer })
  server = () => rows
  await list.loadHome()
  const answers: ((answer: unknown) => void)[] = []
  server = (path) => (path === 'remove' ? null : new Promise((resolve) => answers.push(resolve)))
  const renewed = list.renew()
  await vi.waitFor(() => expect(answers).toHaveLength(1))
  await post('remove')
  list.remove((row) => row === 1)
  // This answer was asked for before the removal and still has row 1. It is dropped without a call
  // of `onAnswer`, and the list asks anew.
  answers[0]!(rows)
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  expect(list.items.value).toEqual([2, 3])
  expect(onAnswer).toHaveBeenCalledTimes(1)
  // Three more calls while a renewal is under way lead to one further request, not to three.
  for (let tick = 0; tick < 3; tick++) void list.renew()
  answers[1]!((rows = [2, 3, 4]))
  await vi.waitFor(() => expect(list.items.value).toEqual(rows))
  await vi.waitFor(() => expect(answers).toHaveLength(3))
  answers[2]!(rows)
  await renewed
  expect(asked).toEqual(['1', '1', 'remove', '1', '1'])
})

test('while a change hangs, the next page comes, and a row that was renewed since is the same', async () => {
  const list = listOf<{ id: number; votes?: number }>()
  server = (path) => [{ id: Number(path) }]
  await list.loadHome()
  const [row] = list.items.value
  await list.renew()
  // `row` is the object from before the renewal; the change still has to find the row that took
  // its place.
  list.change(row!, { votes: 1 })
  expect(list.items.value).toEqual([{ id: 1, votes: 1 }])
  let answer = (_data: unknown) => {}
  const answered = server
  // The vote stays unanswered until `answer` is called, while other paths are served as before.
  server = (path) => (path === 'vote' ? new Promise((resolve) => (answer = resolve)) : answered(path))
  const voted = post('vote')
  void list.renew()
  // The vote was the last request until now, so a "1" at the end proves that the renewal has gone
  // out in spite of it.
  await vi.waitFor(() => expect(asked.at(-1)).toBe('1'))
  await vi.waitFor(() => expect(list.state.loading).toBe(''))
  await list.pullupRefresh()
  expect(list.items.value.map(({ id }) => id)).toEqual([1, 2])
  answer(null)
  await voted
})

test('a renewal that is due waits for a next page under way', async () => {
  vi.useFakeTimers()
  const list = listOf<number>()
  server = (path) => [Number(path)]
  await list.loadHome()
  phone.page.fire('ServerChanged')
  // Too short for the renewal to have been sent: in `asked`, page 2 comes before the second "1".
  await vi.advanceTimersByTimeAsync(300)
  server = (path) => new Promise((resolve) => setTimeout(() => resolve([Number(path)]), 1000))
  void list.pullupRefresh()
  await vi.advanceTimersByTimeAsync(1100)
  expect(list.items.value).toEqual([1, 2])
  await vi.advanceTimersByTimeAsync(500)
  expect(asked).toEqual(['1', '2', '1'])
})

test('a pull-down for what is newer leaves the renewal due that it overtakes', async () => {
  vi.useFakeTimers()
  const list = listOf<object>({ byTime: true, path: ({ kind }) => kind })
  let name = 'old'
  server = (path) => (path === 'com_home' ? [{ id: 1, name }] : [])
  await list.loadHome()
  name = 'new'
  // The renewal hangs for good, so the pull-down has to overtake it. That one finds nothing newer,
  // and only a renewal made afterwards can bring the new name.
  server = () => new Promise(() => {})
  phone.page.fire('ServerChanged')
  await vi.advanceTimersByTimeAsync(600)
  server = (path) => (path === 'com_home' ? [{ id: 1, name }] : [])
  await list.pulldownRefresh()
  await vi.advanceTimersByTimeAsync(600)
  expect(list.items.value).toEqual([{ id: 1, name }])
  vi.useRealTimers()
})

test('a list that can not be renewed stays as it is, and tries again', async () => {
  vi.useFakeTimers()
  const list = listOf()
  await list.loadHome()
  server = offline
  phone.page.fire('ServerChanged')
  await vi.advanceTimersByTimeAsync(1000)
  // A failed renewal stays quiet: the rows remain, with neither a failure nor a toast.
  expect([list.items.value, list.state.failure, phone.toasts]).toEqual([['1 a', '1 b'], undefined, []])
  server = () => ['c']
  phone.findServer()
  await vi.advanceTimersByTimeAsync(500)
  expect(list.items.value).toEqual(['c'])
  vi.useRealTimers()
})

test.each(['pullupRefresh', 'pulldownRefresh'] as const)(
  'what could not be renewed is tried again, also after a %s',
  async (action) => {
    vi.useFakeTimers()
    const list = listOf()
    await list.loadHome()
    server = () => new Promise((_, reject) => setTimeout(reject, 1000))
    phone.page.fire('ServerChanged')
    // The pull-up gets a working server and succeeds with page 2, which must not pass for the
    // renewal of page 1. The pull-down still meets the failing server and is lost after a second.
    await vi.advanceTimersByTimeAsync(action === 'pullupRefresh' ? 1500 : 500)
    if (action === 'pullupRefresh') server = (path) => [`${path} new`]
    void list[action]()
    await vi.advanceTimersByTimeAsync(1500)
    server = (path) => [`${path} new`]
    phone.findServer()
    await vi.advanceTimersByTimeAsync(500)
    expect(list.items.value[0]).toBe('1 new')
    vi.useRealTimers()
  },
)
