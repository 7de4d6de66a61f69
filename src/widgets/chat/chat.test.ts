/*
 * Drives VexaChat with a fake MQTT client, a fake clock and a replaced server module, so no test
 * touches a network. Each connection the chat opens is kept in a list, and the tests play the
 * broker by emitting events on its entries: connect, error, close, message or a raw packet. The
 * length of the list then tells whether the chat has connected again. Page events and toasts go
 * through the phone helper.
 */
import { EventEmitter } from 'node:events'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { phone } from '../../../tests/phone'
import { plusStorageSetItem } from '@/core/storage'
import { VexaChat, type ChatOption } from './vexa_chat'

class Connection extends EventEmitter {
  connected = false
  topics: string[] = []
  pings = 0
  constructor(
    readonly address: string,
    readonly options: object,
  ) {
    super()
  }
  accept() {
    this.connected = true
    this.emit('connect')
  }
  /**
   * Answers at once, and refuses a topic that ends in secret, so that one subscription can fail
   * among others.
   */
  subscribe(topic: string, answer: (error: Error | null) => void) {
    this.topics.push(topic)
    answer(topic.endsWith('secret') ? new Error('refused') : null)
  }
  sendPing() {
    this.pings++
  }
  end() {
    this.connected = false
    this.emit('close')
  }
}

let connections: Connection[]
// Vitest lifts vi.mock above the imports. The factory may still name Connection and the list, as
// it reads them only when connect is called.
vi.mock('mqtt', () => ({
  default: {
    // push gives the new length, so one less is the index of the connection just made.
    connect: (...given: [string, object]) => connections[connections.push(new Connection(...given)) - 1],
  },
}))
/**
 * Made with vi.hoisted because the lifted mock of the server module needs it before the other
 * constants exist.
 */
const server = vi.hoisted(() => ({
  post: vi.fn(async () => ({ ok: true, kind: '' })),
  reportFailure: vi.fn(),
}))
vi.mock('@/core/server', () => server)
vi.mock('@/core/settings', async (original) => ({ ...(await original()), DEBUG: false }))

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('location', { protocol: 'http:' })
  phone.reset()
  connections = []
})
afterEach(() => void vi.useRealTimers())

async function start(option: Partial<ChatOption> = {}) {
  const chat = new VexaChat({ endPoint: 'broker', parentTopic: 'top', clientid: '', password: 'p' }, option)
  // The client is loaded by a dynamic import; without this wait the list could still be empty when
  // a test reads it.
  await vi.dynamicImportSettled()
  return chat
}

test.each([
  ['http:', {}, 'ws://broker:80/mqtt'],
  ['http:', { useTLS: true, port: 8443 }, 'wss://broker:8443/mqtt'],
  ['https:', {}, 'wss://broker:443/mqtt'],
])('under %s with %o it connects to %s', async (protocol, option, address) => {
  vi.stubGlobal('location', { protocol })
  await start({ ...option, clientId: 'own', password: 'own' })
  // Page or option can each ask for TLS, which moves the default port from 80 to 443. The option's
  // clientId wins, but its password doesn't replace the given one.
  expect(connections).toMatchObject([{ address, options: { clientId: 'own', username: '', password: 'p' } }])
})

test.each([
  [{}, 4],
  [{ reconnectCount: 30 }, 31],
])(
  'with %o an unreachable broker is tried %i times, and anew when there is hope',
  async (option, attempts) => {
    const chat = await start(option)
    // The first three must each open a connection, since the next round starts from the newest
    // one. The last closes the chat, so the resume after the loop opens none.
    for (const renew of [
      () => phone.page.fire('online'),
      () => phone.page.fire('resume'),
      () => chat.sendChatMsg('好'),
      () => chat.closeConnect(),
    ]) {
      for (let turn = 0; turn < 40; turn++) {
        connections.at(-1)!.emit('error', new Error('unreachable'))
        vi.advanceTimersByTime(2999)
        // The next try comes 3000 ms after an error, not at 2999. The first try isn't counted as a
        // reconnect: 30 of them make 31 connections.
        expect(connections).toHaveLength(Math.min(turn + 1, attempts))
        vi.advanceTimersByTime(1)
      }
      connections = []
      expect(phone.calls.splice(0)).toContainEqual(['lost'])
      phone.findServer()
      await vi.dynamicImportSettled()
      expect(connections).toEqual([])
      void renew()
      await vi.dynamicImportSettled()
    }
    phone.page.fire('resume')
    await vi.dynamicImportSettled()
    expect(connections).toEqual([])
  },
)

test('every connection subscribes all topics and renews the count, until the page closes it', async () => {
  const success = vi.fn()
  const chat = await start({ childTopic: ['a', '', 'null', 'secret', undefined, 'b/c'], success })
  // Six connections are more than the four tries of an unreachable broker, so this passes only if
  // each success renews the count. The last turn stops 1000 ms after the close, while the next try
  // is still pending.
  for (let turn = 1; turn <= 6; turn++) {
    const connection = connections.at(-1)!
    connection.accept()
    expect(connection.topics).toEqual(['top/a', 'top/secret', 'top/b/c'])
    expect(success).toHaveBeenCalledTimes(turn)
    connection.end()
    vi.advanceTimersByTime(turn < 6 ? 3000 : 1000)
  }
  chat.closeConnect()
  new VexaChat(null, {}).closeConnect()
  await vi.dynamicImportSettled()
  vi.advanceTimersByTime(10000)
  expect(connections).toHaveLength(6)
})

test.each(['resume', 'online'] as const)(
  'after %s, a connection that only hands over what has waited makes room for another',
  async (event) => {
    await start()
    connections[0]!.accept()
    // A pingresp keeps the connection. A mere publish doesn't answer the ping, so within 10
    // seconds a second one replaces it. That one is still opening: it gets no ping, and its
    // connack is enough.
    for (const [cmd, count] of [
      ['pingresp', 1],
      ['publish', 2],
      ['connack', 2],
    ] as const) {
      phone.page.fire(event)
      connections.at(-1)!.emit('packetreceive', { cmd })
      vi.advanceTimersByTime(10000)
      await vi.dynamicImportSettled()
      expect(connections).toHaveLength(count)
    }
    expect(connections).toMatchObject([{ connected: false, pings: 2 }, { pings: 0 }])
  },
)

test('messages arrive with their whole child topic; what is no message is dropped', async () => {
  const publishData = vi.fn()
  await start({ publishData })
  // Broken JSON and a bare null are dropped; the type arrives as a number although it was sent as
  // a string.
  for (const payload of ['{', 'null', '{"type":"102","data":{"key":"k"}}'])
    connections[0]!.emit('message', 'top/b/c', Buffer.from(payload))
  await Promise.resolve()
  expect(publishData.mock.calls).toEqual([['b/c', { type: 102, data: { key: 'k' } }]])
})

// Each row but the last breaks one condition: connection, key, content, length. Exactly 40
// characters still pass.
test.each([
  ['k', false, '好', '网络连接异常，请检查网络。'],
  ['', true, '好', '直播间内不允许聊天'],
  ['k', true, '', '不能发送空消息'],
  ['k', true, '好'.repeat(41), '聊天消息不能超过40个文字'],
  ['k', true, '好'.repeat(40), undefined],
])(
  'key "%s", connected %s: the line "%s" is refused with %s',
  async (chatKey, isConnected, line, refusal) => {
    const chat = await start({ chatKey })
    if (isConnected) connections[0]!.accept()
    expect([await chat.sendChatMsg(line), phone.toasts[0]]).toEqual([!refusal, refusal])
  },
)

test.each([true, false])(
  'a line whose answer is lost counts as sent if it comes back: %s',
  async (isBack) => {
    plusStorageSetItem('UserData', JSON.stringify({ encode_account: 'me' }))
    server.post.mockResolvedValueOnce({ ok: false, kind: 'lost' })
    const chat = await start({ chatKey: 'k' })
    connections[0]!.accept()
    const sending = chat.sendChatMsg('好')
    const say = (account: string) =>
      JSON.stringify({ type: 101, data: { role: 1, account, nickname: '', content: '好' } })
    // Arrives while the sending is still pending. Only the same content from the user's own
    // account proves that the line got through; otherwise the failure is reported once.
    connections[0]!.emit('message', 'top/a', Buffer.from(say(isBack ? 'me' : 'another')))
    await vi.runAllTimersAsync()
    expect([await sending, server.reportFailure.mock.calls.length]).toEqual([isBack, isBack ? 0 : 1])
  },
)
