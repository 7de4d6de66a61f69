/*
 * Runs `spendOnce` against a stubbed `fetch` that notes each body in `sent`, then loses the answer
 * or replies with `code`. `send` makes a new `spendOnce` every time and finds out by searching
 * `sent`, so a doubt reaches the next call only through what is kept outside it. `beforeEach`
 * leaves `losesAnswer` and `code` as the test before has set them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { phone, TestWindow } from '../../tests/phone'
import { plusStorageSetItem } from '@/core/storage'
import { spendOnce } from './spend_once'

// There is no page around them here.
vi.mock('vue', async (vue) => ({ ...(await vue()), onMounted() {} }))

const sent: string[] = []
let losesAnswer = false
let code = 0

beforeEach(() => {
  phone.reset()
  phone.windows.push(new TestWindow('list', 'list'))
  plusStorageSetItem('UserAccountId', '1')
  sent.length = 0
  vi.stubGlobal('fetch', async (_address: string, { body }: RequestInit) => {
    sent.push(`${body}`)
    // The body is noted first: the request has arrived, and only its answer is lost.
    if (losesAnswer) throw new TypeError('lost')
    return Response.json({ code })
  })
})
afterEach(() => vi.unstubAllGlobals())

/** What a form does that finds its text in the list behind it. */
const send = (text: string) => spendOnce(async () => sent.includes(`text=${text}`))('letter.html', { text })
const told = () => phone.fired.flatMap(({ window, event }) => (event === 'ServerChanged' ? window : []))

test('a change is told to the other pages, a lost one to its own, too', async () => {
  losesAnswer = false
  await send('a')
  expect(told()).toEqual(['list'])
  losesAnswer = true
  await send('b')
  // The first 'list' comes from 'a'; the lost 'b' adds both 'test_page' and 'list'.
  expect(told()).toEqual(['list', 'test_page', 'list'])
})

test('what was lost to a form that has closed is not sent again by the next one', async () => {
  losesAnswer = true
  // Nobody has looked yet when the user leaves.
  await spendOnce(async () => undefined)('letter.html', { text: 'a' })
  losesAnswer = false
  expect(await send('a')).toMatchObject({ ok: true, data: null })
  expect(sent).toEqual(['text=a'])
  // The success above has ended the doubt, so this one is sent without finding out.
  await spendOnce(async () => expect.fail('nothing is in doubt any more'))('letter.html', { text: 'a' })
  expect(sent).toHaveLength(2)
})

test('whoever is refused for want of a login can log in, and send it again', async () => {
  code = 300
  expect(await send('a')).toMatchObject({ ok: false, text: '请先登录账号' })
  expect(phone.windows.at(-1)!.address).toBe('account_login')
  code = 0
  // A refusal leaves no doubt, or `send` would find the text in `sent` and succeed without a
  // second request.
  expect(await send('a')).toMatchObject({ ok: true })
  expect(sent).toHaveLength(2)
})

test('a form that still slides away hears no answer any more, and leaves it in doubt', async () => {
  losesAnswer = false
  const reply = vi.fn()
  void send('a').then(reply)
  phone.page.close()
  // Once the list is told, the answer has come in; before that, a silent `reply` would prove
  // nothing.
  await vi.waitFor(() => expect(told()).toEqual(['list']))
  expect(reply).not.toHaveBeenCalled()
  phone.page = new TestWindow('next_form', 'next_form')
  expect(await send('a')).toMatchObject({ ok: true, data: null })
  expect(sent).toEqual(['text=a'])
})

test('it is in doubt for its own user, and for a while only', async () => {
  losesAnswer = true
  await spendOnce(async () => undefined)('letter.html', { text: 'a' })
  losesAnswer = false
  plusStorageSetItem('UserAccountId', '2')
  await send('a')
  expect(sent).toHaveLength(2)
  plusStorageSetItem('UserAccountId', '1')
  vi.setSystemTime(Date.now() + 11 * 60_000)
  await send('a')
  // Were it still in doubt, `send` would find the text in `sent`, and the count would stay at 2.
  expect(sent).toHaveLength(3)
  vi.useRealTimers()
})
