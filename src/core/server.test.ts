/*
 * Checks what `post` does when an answer gets lost: whether it finds out what became of the
 * request, asks the user, or sends it again. The stubbed `fetch` plays the server: it notes each
 * body in `sent` and, unless `trouble` prevents it, adds a key to `letters`, which the readers
 * given as `adds` list. So `sent` tells what went out, `letters` what arrived, and `phone` what
 * the user was asked or told. Within a test the order of the calls matters, since a lost one
 * leaves a doubt that decides what the next one does.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { phone, TestWindow } from '../../tests/phone'
import { startDoubt } from './doubts'
import { onTheirWay } from './exchange'
import { post } from './server'
import { plusStorageSetItem } from './storage'

/** What the server has, by its keys. */
const letters: string[] = []
const sent: string[] = []
let trouble: 'none' | 'lost on the way' | 'answer lost' | 'refused' = 'none'
/**
 * Holds back the failure of a lost request until it resolves, so that a test can do something
 * while the answer is still awaited.
 */
let whenLost = Promise.resolve()

beforeEach(() => {
  phone.reset()
  phone.windows.push(new TestWindow('list', 'list'))
  plusStorageSetItem('UserAccountId', '1')
  // Emptied in place, as the readers and the stub share this one array. The letter left in it
  // makes the first new key end in 1: `text=a 1`.
  letters.splice(0, Infinity, 'text=a of last week')
  sent.length = 0
  trouble = 'none'
  whenLost = Promise.resolve()
  vi.stubGlobal('fetch', async (_address: string, { body }: RequestInit) => {
    sent.push(`${body}`)
    if (trouble === 'refused') return Response.json({ code: 300 })
    if (trouble !== 'lost on the way') letters.push(`${body} ${letters.length}`)
    // `trouble` and `whenLost` are read when the request is made, so changing them later doesn't
    // affect one that is already waiting.
    if (trouble !== 'none') throw await whenLost.then(() => new TypeError('lost'))
    return Response.json({ code: 0 })
  })
})
afterEach(() => {
  vi.unstubAllGlobals()
  // Also brings back the clock that the last test moves.
  vi.useRealTimers()
})

const readLetters = async () => [...letters]
const send = (text: string, read: () => Promise<string[] | undefined> = readLetters) =>
  post('letter.html', { text }, { adds: read })
/**
 * Undefined means that it can't be told, unlike an empty list, which says that there is nothing.
 */
const cantTell = async () => undefined
const told = () => phone.fired.flatMap(({ window, event }) => (event === 'ServerChanged' ? window : []))

test('a change is told to the other pages, a lost one to its own, too', async () => {
  await send('a')
  expect(told()).toEqual(['list'])
  trouble = 'answer lost'
  await send('b')
  // `phone.fired` isn't cleared in between: the first 'list' is from the first letter, the other
  // two are from the lost one.
  expect(told()).toEqual(['list', 'test_page', 'list'])
})

test('what the user types while the server is asked is not sent', async () => {
  const form = { text: 'a' }
  const sending = post('letter.html', form, { adds: readLetters })
  // `post` has already run to its first await, and encodes the form before that.
  form.text = 'half-typed'
  await sending
  expect(sent).toEqual(['text=a'])
})

test('who leaves a form while it is being read what there is has sent it, once; an order waits for its payment', async () => {
  // This read never ends, so only the close hook can send the letter. With `needsPage`, the hook
  // does nothing for the order.
  const adds = () => new Promise<undefined>(() => {})
  void post('letter.html', { text: 'a' }, { adds })
  void post('order.html', { text: 'b' }, { adds, needsPage: true })
  phone.page.close()
  await vi.waitFor(() => expect(letters).toHaveLength(2))
  phone.reset()
  void send('c')
  await vi.waitFor(() => expect(letters).toHaveLength(3))
  // The read has ended by now, so the hook must not send 'c' a second time.
  phone.page.close()
  expect(sent).toEqual(['text=a', 'text=c'])
})

test('what has come since is what was lost; what was there before is not', async () => {
  trouble = 'lost on the way'
  expect(await send('a')).toMatchObject({ ok: false, kind: 'lost' })
  trouble = 'answer lost'
  // The read before sending finds nothing new, so it goes out unasked; the read after the loss
  // finds `text=a 1`, which turns the failure into a success.
  expect(await send('a')).toMatchObject({ ok: true, added: 'text=a 1' })
  expect(sent).toHaveLength(2)
})

test('it is on its way until its outcome is known', async () => {
  trouble = 'answer lost'
  // The counter is shared, and a post whose read never ends doesn't lower it again, so only the
  // difference counts.
  const before = onTheirWay.value
  const seen: number[] = []
  await send('a', async () => {
    seen.push(onTheirWay.value - before)
    return [...letters]
  })
  expect([...seen, onTheirWay.value - before]).toEqual([1, 1, 0])
})

test("what a colleague has added meanwhile is not taken for the user's own", async () => {
  const toShared = (text: string) =>
    post(
      'letter.html',
      { text },
      {
        // The list is shared with others, so each key says whether it is the user's own, judged by
        // the text that was sent.
        adds: async (_, sent) =>
          letters.map((key) => ({ key, isOwn: key.startsWith(`text=${sent.get('text')} `) })),
      },
    )
  trouble = 'lost on the way'
  whenLost = Promise.resolve().then(() => void letters.push("text=a colleague's"))
  expect(await toShared('mine')).toMatchObject({ ok: false, kind: 'lost' })
  phone.choice = 0
  // The colleague's letter is new since the loss but not the user's own: it can't settle the
  // doubt, yet it is reason enough to ask.
  expect(await toShared('mine')).toMatchObject({ ok: false })
  expect([sent.length, phone.dialogs.length]).toEqual([1, 1])
  phone.choice = 1
  trouble = 'answer lost'
  expect(await toShared('mine')).toMatchObject({ ok: true, added: 'text=mine 2' })
})

test('after two lost letters, the one that has come is not taken for the other', async () => {
  trouble = 'lost on the way'
  await send('a')
  trouble = 'answer lost'
  let reads = 0
  await send('b', async () => (reads++ ? undefined : [...letters]))
  trouble = 'none'
  // Two doubts are open, so `text=b 1` may belong to either and isn't credited to 'a'. The user is
  // asked instead, and the letter goes out.
  await send('a')
  expect(phone.dialogs).toHaveLength(1)
  expect(sent).toEqual(['text=a', 'text=b', 'text=a'])
})

test('what is still under way may yet arrive: it is asked about, and never taken for another', async () => {
  startDoubt('letter.html', 'text=a', [...letters], true)
  trouble = 'lost on the way'
  phone.choice = 0
  // No new letter is listed, but what is under way may still come, so both texts lead to a
  // question, even the one that differs.
  for (const text of ['a', 'b']) expect(await send(text)).toMatchObject({ ok: false })
  expect([sent.length, phone.dialogs.length]).toEqual([0, 2])
  phone.choice = 1
  await send('b')
  letters.push('text=a of the page that was left')
  phone.choice = 0
  expect(await send('b')).toMatchObject({ ok: false })
  expect([sent, phone.dialogs.length]).toEqual([['text=b'], 4])
})

test('what was lost beside a letter that has come is not taken for it', async () => {
  trouble = 'answer lost'
  let lose = () => {}
  // The executor runs at once, so from here on `lose` is what resolves this promise.
  whenLost = new Promise((resolve) => (lose = resolve))
  const first = send('a')
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  trouble = 'lost on the way'
  // This list stays as it was before 'a' arrived, so 'b' finds nothing new after its loss.
  const second = send('b', async () => ['text=a of last week'])
  await vi.waitFor(() => expect(sent).toHaveLength(2))
  lose()
  expect([(await first).ok, (await second).ok]).toEqual([true, false])
  trouble = 'none'
  // Now the list does show `text=a 1`, which the first post has claimed. Taking it for 'b' would
  // report a success without sending.
  await send('b')
  expect(sent).toEqual(['text=a', 'text=b', 'text=b'])
})

test('what is under way while another succeeds is asked about after that, too', async () => {
  startDoubt('letter.html', 'text=a', [...letters], true)
  phone.choice = 1
  expect((await send('b')).ok).toBe(true)
  phone.choice = 0
  // The success of 'b' must leave the doubt about 'a' standing, and `text=b 1` must not pass for
  // 'a', or this would succeed unasked.
  expect(await send('a')).toMatchObject({ ok: false })
  expect([sent, phone.dialogs.length]).toEqual([['text=b'], 2])
})

test('an answer that is lost late brings back no doubt that has ended', async () => {
  trouble = 'answer lost'
  let lose = () => {}
  whenLost = new Promise((resolve) => (lose = resolve))
  let reads = 0
  const left = send('a', async () => (reads++ ? undefined : [...letters]))
  await vi.waitFor(() => expect(letters).toHaveLength(2))
  // Nothing is sent here, or its answer would wait for `lose` as well: the read finds the letter,
  // and that ends the doubt.
  expect(await send('a')).toMatchObject({ ok: true, added: 'text=a 1' })
  lose()
  await left
  trouble = 'none'
  // Had the late loss revived the doubt, `text=a 1` would be found again and this new letter would
  // never go out.
  await send('a')
  expect(sent).toHaveLength(2)
})

test('a letter that moves up when another is deleted is none that has come', async () => {
  let page = ['d', 'c', 'b']
  trouble = 'lost on the way'
  await send('e', async () => page)
  trouble = 'none'
  // 'c' is deleted, so the older 'a' moves into the list of three. It wasn't known before, but it
  // isn't new either.
  page = ['d', 'b', 'a']
  // Undefined data comes from the server's own answer; a letter found by reading would give null.
  expect(await send('e', async () => page)).toMatchObject({ ok: true, data: undefined })
  expect(sent).toHaveLength(2)
})

test('what was lost to a form that has closed is found by the next one, once', async () => {
  trouble = 'answer lost'
  let reads = 0
  // Only the first read can tell. The one after the loss can't, so the post fails and its doubt is
  // left for the next form.
  await send('a', async () => (reads++ ? undefined : [...letters]))
  trouble = 'none'
  expect(await send('a')).toMatchObject({ ok: true, data: null })
  expect(sent).toHaveLength(1)
  await send('a')
  expect(sent).toHaveLength(2)
})

test.each([
  { decision: 'wants both', choice: 1, count: 2 },
  { decision: 'does not', choice: 0, count: 1 },
])('another request is no repeat: whoever $decision has the last word', async ({ choice, count }) => {
  trouble = 'answer lost'
  let reads = 0
  await send('a', async () => (reads++ ? undefined : [...letters]))
  trouble = 'none'
  phone.choice = choice
  // 'b' differs from the lost 'a', so the letter that has come can't count as its success; it only
  // makes `post` ask.
  expect((await send('b')).ok).toBe(count === 2)
  expect(phone.dialogs).toEqual(['刚才提交的内容可能已经送达，是否再次提交？'])
  expect(sent).toHaveLength(count)
})

test('another request goes out unasked when nothing has come of the first', async () => {
  trouble = 'lost on the way'
  await send('a')
  trouble = 'none'
  // The list shows nothing new and nothing is under way, so there is no reason to ask.
  expect(await send('b')).toMatchObject({ ok: true })
  expect([sent.length, phone.dialogs]).toEqual([2, []])
})

test('a read that fails or throws says so, and sends nothing again', async () => {
  trouble = 'answer lost'
  await send('a', cantTell)
  trouble = 'none'
  const reportError = vi.fn()
  vi.stubGlobal('reportError', reportError)
  // The loss above has left a toast of its own.
  phone.toasts = []
  for (const read of [cantTell, () => Promise.reject(new Error('broken'))])
    expect(await send('a', read)).toMatchObject({ ok: false })
  // One toast for two failures: a reader that returns undefined is expected to have told the user
  // itself, while a thrown error is caught, shown and passed to `reportError`.
  expect(phone.toasts).toEqual(['数据异常，请稍后再试'])
  expect([sent.length, reportError.mock.calls.length]).toEqual([1, 1])
})

test('a payment is done whatever code it was sent with', async () => {
  trouble = 'answer lost'
  let isPaid: boolean | undefined
  const pay = (sms: string) => post('pay.html', { sms }, { isDone: async () => isPaid })
  await pay('1234')
  trouble = 'none'
  isPaid = true
  // With `isDone` the subject is empty whatever the body holds, so '5678' counts as a repeat of
  // '1234', and the read settles it without sending.
  expect(await pay('5678')).toMatchObject({ ok: true })
  expect(sent).toHaveLength(1)
})

test('whoever is refused for want of a login can log in, and send it again', async () => {
  trouble = 'refused'
  expect(await send('a')).toMatchObject({ ok: false, text: '请先登录账号' })
  expect(phone.windows.at(-1)!.address).toBe('account_login')
  trouble = 'none'
  // A refusal is an answer, so it leaves no doubt, and the second try goes out like a first one.
  expect(await send('a')).toMatchObject({ ok: true })
})

test('it is in doubt for its own user, and for a while only', async () => {
  trouble = 'answer lost'
  await send('a', cantTell)
  trouble = 'none'
  plusStorageSetItem('UserAccountId', '2')
  await send('a', readLetters)
  expect(sent).toHaveLength(2)
  plusStorageSetItem('UserAccountId', '1')
  // Without fake timers this moves only the date, so awaits and real timers go on as usual.
  vi.setSystemTime(Date.now() + 11 * 60_000)
  await send('a', readLetters)
  expect(sent).toHaveLength(3)
})
