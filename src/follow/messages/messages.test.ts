/*
 * Runs the notice receiver and its store on a real SQL engine in memory, while the chat connection
 * and the server are mocked. Batches enter through the `publishData` callback of the newest chat,
 * and the results are read from the stored unread total, the ids posted to the server and the
 * store's own queries. The chats, databases and the full-disk switch are shared by all tests and
 * reset before each.
 */
import { logoutClearUserData } from '@/core/logout'
import { plusStorageGetItem, plusStorageSetItem } from '@/core/storage'
import type { ChatOption } from '@/widgets/chat/vexa_chat'
import type { NativePlugin, SqlStatement } from '@/runtime/types'
import initSqlJs, { type Database } from 'sql.js'
import { beforeEach, expect, test, vi } from 'vitest'
import { phone, runtime } from '../../../tests/phone'
import { VexaLocationNotification } from './notice_receiver'
import { openUserStore } from './notice_store'

let chats: { option: ChatOption; closed: boolean }[]
// The factory is hoisted above the declarations, which works because `chats` is touched only when
// a connection is constructed.
vi.mock('@/widgets/chat/vexa_chat', () => ({
  VexaChat: class {
    closed = false
    constructor(
      _config: unknown,
      readonly option: ChatOption,
    ) {
      chats.push(this)
    }
    closeConnect = () => (this.closed = true)
  },
}))
/**
 * Needs `vi.hoisted`, since the hoisted mock of the server module refers to it directly.
 */
const server = vi.hoisted(() => ({
  get: vi.fn(async () => ({ ok: true, data: { all_topic: 'all', user_topic: 'own' } })),
  post: vi.fn(async (_path: string, _body: { ids: number[] }) => ({ ok: true })),
}))
vi.mock('@/core/server', () => server)

const SQL = await initSqlJs()
let files: Record<string, Database>
let isFull: boolean
vi.stubGlobal('addEventListener', () => {})
/**
 * Its promise never settles, so nothing that waits for it goes on.
 */
const displayNotification = vi.fn(() => new Promise<void>(() => {}))

/**
 * The first successful write creates the database. While `isFull` is set, a write answers with
 * code 1 and leaves no database behind, so reads fail as well if none was there before.
 */
async function write(dbName: string, statements: SqlStatement[]) {
  if (isFull) return { code: 1 }
  for (const { sql, params } of statements) (files[dbName] ??= new SQL.Database()).run(sql, params)
  return { code: 0 }
}
Object.assign(runtime.plugin, {
  displayNotification,
  createDatabaseTable: ({ dbName, createSql }) => write(dbName, [{ sql: createSql }]),
  execSQL: (option) => write(option.dbName, 'sqlList' in option ? option.sqlList : [option]),
  async selectSQL({ dbName, sql, params }) {
    if (!files[dbName]) return { code: 1, selectDataList: [] }
    const statement = files[dbName].prepare(sql, params)
    const selectDataList: any[] = []
    while (statement.step()) selectDataList.push(statement.getAsObject())
    return { code: 0, selectDataList }
  },
} satisfies Partial<NativePlugin>)

// Clearing the mocks forgets their calls but keeps their implementations, so the server still
// answers with its topics.
beforeEach(() => {
  phone.reset()
  vi.clearAllMocks()
  chats = []
  files = {}
  isFull = false
})

/**
 * A timer fires only after the pending promise callbacks have run, so chained writes and counts
 * are done by then.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve))
const unread = () => plusStorageGetItem('FollowUnreadMsgTotal')
const acknowledged = () => server.post.mock.calls.map(([, { ids }]) => ids)

/**
 * The storage is filled before the event fires, because the listener reads the account from it.
 */
function logIn(account: string) {
  plusStorageSetItem('LoginState', 'true')
  plusStorageSetItem('UserData', JSON.stringify({ account }))
  phone.page.fire('UpdateLoginState', { LoginState: true })
}

async function start() {
  new VexaLocationNotification()
  logIn('a')
  await settled()
}

/**
 * Each call makes only one half of the trip: the first covers the page, the next brings it back.
 */
const goAndComeBack = () => phone.page.fire(phone.page.onTop ? 'WindowCovered' : 'WindowOnTop')

const message = (id: number, sender: number | string = 1, create_time = id) => ({
  id,
  type: 1,
  create_time,
  source: { type: 1, id: sender },
  message: { title: `It's ${id}` },
})

async function receive(type: number, data: unknown) {
  chats.at(-1)!.option.publishData!('own', { type, data } as never)
  await settled()
}

test('a conversation is summed up by its newest message, is read and deleted alone, and its key is only a value', async () => {
  await start()
  // As a bound value it matches its own conversation alone; pasted into the SQL it would make the
  // deletion hit every row.
  const odd = "' OR '1'='1"
  // Sender 1 has ids 3 and 1 at second 50 and id 9 at second 10, so the greater id makes 3 the
  // newest although 9 arrived later.
  await receive(202, [
    message(3, 1, 50),
    message(1, 1, 50),
    message(9, 1, 10),
    message(4, odd, 60),
    message(5, 2),
  ])
  const store = openUserStore()!
  const summaries = async () =>
    (await store.SelectMsgBodyList()).selectDataList.map((row) => [
      row.message.title,
      row.last_time,
      row.total_unread,
    ])
  expect(await summaries()).toEqual([
    ["It's 4", 60, 1],
    ["It's 3", 50, 3],
    ["It's 5", 5, 1],
  ])
  expect([unread(), acknowledged()]).toEqual(['5', [[1, 3, 4, 5, 9]]])

  await store.DeleteNoticeData({ bodyType: `1_${odd}` })
  await store.MarkAsRead({ bodyType: '1_1' })
  expect(await summaries()).toEqual([
    ["It's 3", 50, 0],
    ["It's 5", 5, 1],
  ])
  // Message 1 was read, but arriving again makes it unread; with message 5 the total is 2.
  await receive(202, [message(1, 1, 50)])
  expect([unread(), acknowledged().at(-1)]).toEqual(['2', [1]])
})

test('pages are counted from the message that they began with', async () => {
  await start()
  await receive(
    202,
    Array.from({ length: 12 }, (_, index) => message(index + 1, 1, 100)),
  )
  const store = openUserStore()!
  const first = await store.SelectMsgDetail({ bodyType: '1_1', page: 1, pageSize: 10 })
  expect([first.totalCount, first.selectDataList.at(-1)!.id]).toEqual([12, 3])
  await receive(202, [message(13, 1, 100), message(14, 1, 200)])
  // Counted from id 12 at second 100, both 13 and 14 are left out, so skipping ten leaves 2 and 1.
  // Without `newest`, the second page would start with 4 and 3 again.
  const second = await store.SelectMsgDetail({
    bodyType: '1_1',
    page: 2,
    pageSize: 10,
    newest: first.selectDataList[0],
  })
  expect([second.totalCount, second.selectDataList.map(({ id }) => id)]).toEqual([null, [2, 1]])
})

test('a batch that could not be written is acknowledged with the next; what is no message stops nothing', async () => {
  isFull = true
  await start()
  // Only the first can be stored: the others are null, lack a source or have an id that isn't
  // digits.
  await receive(202, [message(2), null, { id: 7 }, { ...message(8), id: 'x' }])
  expect([unread(), acknowledged()]).toEqual([null, []])
  isFull = false
  // All three arrive before any write starts, so the waiting message 2 and the new 1 share one
  // write and one acknowledgement.
  await Promise.all([receive(202, [message(1)]), receive(202, {}), receive(101, [message(3)])])
  expect([unread(), acknowledged()]).toEqual(['2', [[1, 2]]])
})

test('a logout ends the connection, and nothing unwritten reaches the next account', async () => {
  await start()
  await receive(202, [message(1)])
  isFull = true
  await receive(202, [message(2)])
  isFull = false
  // A second login of the same account keeps the connection, hence a single chat in the list
  // below.
  logIn('a')
  logoutClearUserData()
  expect([unread(), chats.map(({ closed }) => closed)]).toEqual(['0', [true]])

  logIn('b')
  await settled()
  await receive(202, [message(3), message(4)])
  // Message 2 failed to be written under the first account and is absent here: it was dropped at
  // the logout.
  expect([unread(), acknowledged()]).toEqual(['2', [[1], [3, 4]]])
  logIn('a')
  await settled()
  expect([unread(), chats.map(({ closed }) => closed)]).toEqual(['1', [true, true, false]])
})

test('a login that has ended before its answers neither connects nor publishes its total', async () => {
  await start()
  await receive(202, [message(1)])
  logoutClearUserData()
  // Logs in and out without a pause, so the count and the question for the address are still under
  // way when the login ends.
  logIn('a')
  logoutClearUserData()
  await settled()
  expect([unread(), chats.length]).toEqual(['0', 1])
})

test.each([
  ['was lost connects once the server answers', 'lost', () => phone.findServer()],
  ['was refused connects with the next login', 'refused', () => logIn('a')],
  ['was refused connects when he is back', 'refused', goAndComeBack],
])('whose question for the address %s', async (_name, kind, comesBack) => {
  server.get.mockResolvedValueOnce({ ok: false, kind } as never)
  await start()
  expect(chats.length).toBe(0)
  // The second round brings the covered page back in the last case; in the others it shows that a
  // connected login doesn't connect again.
  for (const _time of [1, 2]) {
    comesBack()
    await settled()
  }
  expect(chats.length).toBe(1)
})

test('a build from 100000 on counts but does not connect', async () => {
  const versionCode = vi.spyOn(runtime.app, 'versionCode', 'get').mockReturnValue(100000)
  await start()
  // Restored before the assertion, so that a failure doesn't leave the version changed for later
  // tests.
  versionCode.mockRestore()
  expect([unread(), server.get.mock.calls]).toEqual(['0', []])
})

test('a pop-up keeps away from the auction halls', async () => {
  await start()
  const hall = runtime.windows.create('hall', 'auction_hall_onebyone_main_1772942400', {})
  // Dropped, not postponed: it doesn't appear after the hall has closed either.
  await receive(201, { title: 'lost' })
  hall.close()
  await receive(201, { title: 'shown', desc: 'text' })
  expect(displayNotification.mock.calls).toMatchObject([[{ title: 'shown', content: 'text' }]])
})
