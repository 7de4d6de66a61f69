/*
 * Starts real servers on free ports and talks to them over HTTP and WebSocket, each time with one
 * extra feature that shows the behaviour in question. Routing and the clock are tested directly,
 * without a server. Every server that `start` opens is closed when its test finishes, and its
 * `post` sends the token of one session, so a test can sign in by changing that session's account.
 */
import { once } from 'node:events'
import { expect, onTestFinished, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { Clock } from './clock'
import { kept, type Feature } from './feature'
import { features } from './find_features'
import { menuItem } from './kit'
import { createRouter } from './router'
import { startServer } from './server'
import { people } from './world'

/** The association with one feature more. */
async function start(feature: Feature = {}) {
  // Port 0 lets the system choose a free port, so several servers can run at once; undefined keeps
  // the default app.
  const { sample, server, address } = await startServer(0, undefined, [...features, feature])
  // `fetch` keeps its connections open for reuse, and the server would wait for them, so they are
  // cut as well.
  onTestFinished(() => void server.close().closeAllConnections())
  const session = sample.session()
  const post = async (path: string, body?: URLSearchParams | FormData, method = 'POST') =>
    (await fetch(`${address}/api/${path}`, { method, body, headers: { '--token--': session.token } })).json()
  return { sample, server, address, session, post }
}

test('no two features answer the same path', async () => {
  // The spy records warnings and still lets them through. The features as they are must cause
  // none; a second pattern for news details, differing just in the name of its key, must cause
  // one.
  const warn = vi.spyOn(console, 'warn')
  await start()
  expect(warn.mock.calls).toEqual([])
  await start({ routes: { 'GET news-detail-{other}.html': () => null } })
  expect(warn).toHaveBeenCalledOnce()
})

/**
 * The place in this list is the handler that the table below expects, so a new route belongs at
 * the end.
 */
const routes = [
  'pay-{ring:any}.html',
  'pay-{key}.html',
  'pay-{page}.html',
  'pay-{way:card|coin}.html',
  'pay-{key}-record-{id:number}.html',
  'pay-password.html',
]

test.each([
  ['pay-password.html', 5, {}],
  ['pay-12.html', 2, { page: '12' }],
  ['pay-a12.html', 1, { key: 'a12' }],
  ['pay-coin.html', 3, { way: 'coin' }],
  ['pay-a-record-3.html', 4, { key: 'a', id: '3' }],
  ['pay-2026-01-7.html', 0, { ring: '2026-01-7' }],
])('%s finds the route that says most about it', (path, handler, keys) => {
  // Each route gets a table of its own that carries its index. Reversing the tables therefore
  // changes the order of registration but not the expected handler, which shows that order does
  // not decide.
  const tables = routes.map((route, index) => ({ [route]: index }))
  expect(createRouter(tables)(path)).toEqual({ handler, keys })
  expect(createRouter(tables.reverse())(path)).toEqual({ handler, keys })
})

test('forms keep their lists and records, and files get their endings', async () => {
  const { post, address } = await start({ routes: { 'POST echo.html': ({ form }) => form } })
  const ids = Array.from({ length: 1200 }, (_, index) => `${index}`)
  // Indices from 0 make a list, but 207 and 1 alone stay keys of a record. `%2B` must be decoded
  // once, to a plus sign, and not again to a space.
  const fields = new URLSearchParams(
    'key[0]=a&key[1]=b&transport[207]=2&data[0][compare][1][flag]=1&word=a%2Bb',
  )
  for (const id of ids) fields.append('ids[]', id)
  expect((await post('echo.html?page=2', fields)).data).toEqual({
    page: '2',
    key: ['a', 'b'],
    transport: { 207: '2' },
    data: [{ compare: { 1: { flag: '1' } } }],
    word: 'a+b',
    ids,
  })

  const form = new FormData()
  form.append('myfile', new Blob(['0123456789'], { type: 'video/mp4' }))
  const { myfile } = (await post('echo.html', form)).data
  // The blob has no file name, so the ending mp4 can come only from its content type.
  expect(myfile).toMatch(/^\/uploads\/\d+\.mp4$/)
  const part = async (range: string) => {
    const response = await fetch(`${address}/static${myfile}`, { headers: { range: `bytes=${range}` } })
    expect(response.headers.get('Content-Security-Policy')).toBe('sandbox')
    return [response.status, await response.text()]
  }
  // The file has ten bytes, 0 to 9, and a range includes both ends: 2-4 is three bytes, -3 the
  // last three, and 10- starts behind the end.
  expect(await Promise.all(['2-4', '8-', '-3', '10-'].map(part))).toEqual([
    [206, '234'],
    [206, '89'],
    [206, '789'],
    [416, ''],
  ])
})

test('a late and a lost answer are carried out once, in this association only', async () => {
  const counterOf = kept(() => ({ count: 0 }))
  const feature: Feature = { routes: { 'POST count.html': ({ sample }) => ++counterOf(sample).count } }
  const { sample, post } = await start(feature)
  let release = () => {}
  sample.delay('count.html', new Promise<void>((resolve) => (release = resolve)))
  const late = post('count.html')
  // The request has been carried out although its answer is still held back; waiting for this
  // makes sure that the next request is the second one.
  await expect.poll(() => counterOf(sample).count).toBe(1)
  // The second request overtakes the first, so the delay holds up one answer and not the path.
  expect(await Promise.race([late, post('count.html')])).toEqual({ code: 0, data: 2 })
  release()
  expect((await late).data).toBe(1)

  sample.lose(/^count/)
  await expect(post('count.html')).rejects.toThrow()
  // The lost request was the third and did count. A 3 here would mean that it was never carried
  // out, a 5 that it was sent twice.
  expect((await post('count.html')).data).toBe(4)
  expect((await (await start(feature)).post('count.html')).data).toBe(1)
})

test('a feature adds to the user records, the home page, the panel and the web pages', async () => {
  const { post, session, address } = await start({
    records: () => ({ user: { integral: 7 }, order: { wait: 9 } }),
    home: { nav: [menuItem('世界杯', 'cup', 1), menuItem('试飞', 'race', 2)] },
    scenes: { 试飞: { greet: { label: '问好', play: (_sample, user) => user?.data.name } } },
    web: { 'trial-{key}.html': ({ keys }) => (keys.key === 'a' ? 'found' : undefined) },
  })
  expect((await post('user-sync.html', undefined, 'GET')).code).toBe(300)
  // The server looks the session up by its token and finds this same object, so setting the
  // account signs the user in.
  session.account = people[0].account
  expect((await post('user-sync.html', undefined, 'GET')).data).toMatchObject({
    user: { integral: 7, name: people[0].name },
    order: { wait: 9 },
  })
  const { nav } = (await post('home-home.html')).data as { nav: { title: string; type: number }[] }
  // The home page already has a 世界杯, which the feature's item replaces in its place, while 试飞 is
  // new and goes to the end.
  expect(nav.filter(({ title }) => /世界杯|试飞/.test(title)).map(({ type }) => type)).toEqual([1, 2])
  const played = await fetch(`${address}/scene/greet?token=${session.token}`)
  expect(await played.json()).toEqual({ said: people[0].name })
  expect(await (await fetch(`${address}/wap/trial-a.html`)).text()).toBe('found')
  expect((await fetch(`${address}/wap/trial-b.html`)).status).toBe(404)
})

test('a link that is shared leads to a page of this server', async () => {
  const { post, address } = await start({
    routes: { 'POST lot.html': () => ({ share: 'https://m.vexa.example/auction-detail-a.html' }) },
  })
  const { share } = (await post('lot.html')).data as { share: string }
  // The port shows that the public address was exchanged for this server's.
  expect(new URL(share).port).toBe(new URL(address).port)
  expect(await (await fetch(share)).text()).toContain('真实的协会网站在这里显示')
})

test('a socket misses no message while its handler starts, and ends with the server', async () => {
  const { address, server } = await start({
    sockets: {
      async echo(socket) {
        // The message 'a' arrives during this wait, before anybody listens for it, and must be
        // kept until then.
        await new Promise((resolve) => setTimeout(resolve, 30))
        socket.on('message', (message) => socket.send(`${message}!`))
      },
    },
  })
  const socket = new WebSocket(`${address.replace('http', 'ws')}/echo`)
  await once(socket, 'open')
  socket.send('a')
  expect(`${(await once(socket, 'message'))[0]}`).toBe('a!')
  server.close()
  await once(socket, 'close')
})

// The clock counts seconds: 5000 ms of timers bring it to 5, and the jump of 995 to 1000. The
// chained job is set at 100 and due at 150, so it comes after the plain one at 120. In a jump the
// repeated job is done once, at 60, and its next turn is 60 after the jump's end, at 1060.
test('the clock does its jobs in order and at their own times, whether it runs or jumps', () => {
  vi.useFakeTimers({ now: 0 })
  onTestFinished(() => void vi.useRealTimers())
  const clock = new Clock()
  const done: string[] = []
  const note = (what: string) => () => void done.push(`${what} ${clock.now()}`)
  clock.after(100, () => clock.after(50, note('chained')))
  clock.after(120, note('plain'))
  // `after` returns the function that calls the job off, and it is called at once.
  clock.after(110, note('called off'))()
  clock.after(5, note('early'))
  clock.every(60, note('turn'))
  vi.advanceTimersByTime(5000)
  clock.advance(995)
  expect(done.splice(0)).toEqual(['early 5', 'turn 60', 'plain 120', 'chained 150'])
  vi.advanceTimersByTime(60_000)
  clock.stop()
  vi.advanceTimersByTime(600_000)
  expect(done).toEqual(['turn 1060'])
})
