/*
 * Drives useDrive through whole journeys on a simulated phone, with fake timers and a small server
 * made of a stubbed fetch. The tests move the phone by `east`, let five seconds pass with tickAt,
 * and compare what the server has recorded in `taken`. `code` and `troubles` make the server
 * refuse or fail. Opening the page again hands the recorded track back, as a real reopening would.
 * All this state is shared by the module, so beforeEach has to set it anew.
 */
import { runtime, type MapPoint } from '@/runtime'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import { phone } from '../../../tests/phone'
import { useDrive, type DriveExtras } from './drive'

const STARTED = '定位成功，开启司放路线实时监测'
const ARRIVED = '已到达放飞地，关闭路线监测'

/**
 * A lost post never reaches the track. The other two are recorded, but their answer doesn't come:
 * a hanging one rejects once it is aborted, the last one never settles at all.
 */
type Trouble = 'hangs' | 'is lost' | 'ends with the page'

let page: EffectScope
/** The server's track, as "phase longitude apart". */
let taken: string[]
let code: number
/** What happens to the next posts. One that hangs has been carried out. */
let troubles: (Trouble | undefined)[]
/** The phone's longitude; nothing without satellites. */
let east: number | undefined
let isRough: boolean

/**
 * The drive lives in an effect scope, so page.stop() ends it as closing the page would. The extras
 * are copied here.
 */
const open = (extras: Partial<DriveExtras> = {}) => page.run(() => useDrive({ GameID: 7, ...extras }))!
const tickAt = (longitude?: number) => {
  east = longitude
  return vi.advanceTimersByTimeAsync(5000)
}
/**
 * Turns the records into the PathData form: "point 2 5" becomes long "2", lat "40", apart "5". The
 * first point of a track carries its time in Unix seconds instead of the 5.
 */
const track = () =>
  taken.map((point) => {
    const [, long, apart] = point.split(' ')
    return { long: long!, lat: '40', apart: apart! }
  })
/**
 * The default track is read before the old page stops.
 */
const openAgain = (PathData = track()) => {
  page.stop()
  page = effectScope()
  return open({ PathData })
}

beforeEach(() => {
  phone.reset()
  // The 900 milliseconds show that the start's time is rounded down: it is expected as 1800000000.
  vi.useFakeTimers({ now: 1_800_000_000_900 })
  page = effectScope()
  ;[taken, troubles, code, east, isRough] = [[], [], 0, 1, false]
  vi.spyOn(runtime.location, 'position').mockImplementation(async () => {
    // Longitude 0 would count as no fix too, so the tests begin at 1.
    if (!east) throw new Error('no fix')
    return { lng: east, lat: 40, isRough }
  })
  // A GET answers with the track and uses up no trouble; each post takes the next one. The address
  // must name game 7, or the match below fails.
  vi.stubGlobal('fetch', async (address: string, { method, body, signal }: RequestInit) => {
    if (method === 'GET')
      return Response.json({
        code,
        data: { list: track(), point_end: taken.at(-1)?.startsWith('end') },
      })
    const form = new URLSearchParams(body as string)
    const trouble = troubles.shift()
    if (trouble === 'is lost') throw new TypeError('Failed to fetch')
    // Recorded before the troubles that withhold an answer, and only while `code` is 0. A refused
    // post thus leaves no trace.
    if (!code) taken.push(`${/release-(\w+)-7/.exec(address)![1]} ${form.get('long')} ${form.get('apart')}`)
    if (trouble === 'ends with the page') await new Promise(() => {})
    if (trouble) await new Promise((_resolve, reject) => (signal!.onabort = () => reject(signal!.reason)))
    return Response.json({ code })
  })
})
afterEach(() => {
  // Stopped first, while the fake clock and the stubs still stand, so that nothing of the drive
  // runs on into the next test.
  page.stop()
  vi.useRealTimers()
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

test('points taken without network follow in order, and a parked car arrives', async () => {
  const drive = open()
  await drive.start()
  phone.connection = 'none'
  for (const longitude of [2, 3, 3]) await tickAt(longitude)
  expect(phone.page.busy).toBe(true)
  // The map service is down: the line is the raw track.
  expect(drive.path.value.map(({ lng }) => lng)).toEqual([1, 2, 3])

  // The second tap adds no second end: 2, 3 and the one arrival wait.
  await drive.arrive()
  await drive.arrive()
  expect([drive.isFinished.value, drive.unsent.length]).toEqual([false, 3])
  expect(phone.toasts).not.toContain(ARRIVED)

  phone.connection = 'wifi'
  // The arrival already waits, so place 9 must not appear in the track.
  await tickAt(9)
  expect(taken).toEqual(['start 1 1800000000', 'point 2 5', 'point 3 5', 'end 3 5'])
  expect([phone.toasts.at(-1), phone.page.busy]).toEqual([ARRIVED, false])
})

test('points that wait for a network outlive their page, and the drive goes on behind them', async () => {
  const settle = () => vi.advanceTimersByTimeAsync(15_000)
  troubles = ['is lost']
  await open().start()
  const first = openAgain()
  // A start that was lost isn't kept as an unsent point; the user has to start again.
  expect(first.unsent).toHaveLength(0)
  await first.start()
  phone.connection = 'none'
  for (const longitude of [2, 3]) await tickAt(longitude)
  // An answer can be older than the last point that the association has taken.
  expect(openAgain([]).unsent).toHaveLength(2)
  const second = openAgain()
  expect(second.unsent).toHaveLength(2)
  // The track has its start already, so place 4 is added as a further point.
  east = 4
  await second.start()
  phone.connection = 'wifi'
  // The server gets point 2, but the page never learns of it. The next page has to find that out
  // from the track, or it would send the point twice.
  troubles = ['ends with the page']
  await tickAt(5)
  expect(taken).toHaveLength(2)

  // A phone that dies forgets what it has stored last.
  taken.push('point 3 5')
  const third = openAgain()
  await settle()
  // The waiting points go up although nobody has started this third drive, so its phase stays
  // empty.
  expect([third.phase.value, third.unsent.length]).toEqual(['', 0])
  expect(taken.slice(1)).toEqual(['point 2 5', 'point 3 5', 'point 4 5', 'point 5 5'])
  expect(openAgain().unsent).toHaveLength(0)
})

test('what another tab keeps of its drive stays', async () => {
  const drive = open()
  await drive.start()
  // Storage already holds a drive of another tab. Saving has to add to the newest content; writing
  // only its own entry would delete the other.
  vi.spyOn(runtime.storage, 'getNewest').mockReturnValue('{"another 8":{"known":1,"points":[]}}')
  phone.connection = 'none'
  await tickAt(2)
  expect(Object.keys(JSON.parse(runtime.storage.getItem('UnsentDrives')!))).toEqual(['another 8', '0 7'])
})

test.for([0, 1, 2, 3])(
  'behind an old track follows what the server lacks: it has %i of three',
  async (sent) => {
    await open().start()
    await tickAt(2)
    phone.connection = 'none'
    for (const longitude of [3, 4, 5]) await tickAt(longitude)
    // A phone that dies forgets what it has stored last.
    taken.push(...['point 3 5', 'point 4 5', 'point 5 5'].slice(0, sent))
    east = 6
    await openAgain([]).start()
    // This track ends with the start, so the page still counts 3, 4, 5 and 6 as unsent. If the
    // server has two of them, only 5 and 6 may follow.
    const drive = openAgain(track().slice(0, 1))
    expect(drive.unsent).toHaveLength(4)
    phone.connection = 'wifi'
    await vi.advanceTimersByTimeAsync(15_000)
    expect(taken.slice(2)).toEqual(['point 3 5', 'point 4 5', 'point 5 5', 'point 6 5'])
  },
)

test('that other apps interrupt the drive is said once, at its start', async () => {
  const drive = open()
  await drive.start()
  for (const longitude of [2, 3]) await tickAt(longitude)
  expect(phone.dialogs.filter((text) => text.includes('锁屏'))).toHaveLength(1)
})

test('a track at hand is drawn while the association still has to answer', async () => {
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  taken = ['start 5 1700000000', 'point 6 5']
  const drive = open({ PathData: track() })
  // Not awaited, since the request never settles and the test would hang.
  void drive.onInitPathData()
  await tickAt(1)
  expect(drive.path.value.map(({ lng }) => lng)).toEqual([5, 6])
})

test('who only looks on reads where the truck is, and where he is once he drives it', async () => {
  const addressesOf = vi.spyOn(runtime.location, 'addressesOf').mockResolvedValue([])
  taken = ['start 5 1700000000', 'point 6 5']
  const extras: DriveExtras = { GameID: 7 }
  // Not through open(), which copies the extras: the drive has to see is_allow change in this very
  // object.
  const drive = page.run(() => useDrive(extras))!
  await Promise.all([drive.onInitPathData(), drive.locate()])
  extras.is_allow = true
  await drive.locate()
  // 6 is the end of the track, 1 the phone's own place.
  expect(addressesOf.mock.calls.map(([[place]]) => place!.lng)).toEqual([6, 1])

  taken = []
  const early = open()
  await Promise.all([early.onInitPathData(), early.locate()])
  expect(addressesOf).toHaveBeenCalledTimes(3)
})

test('the start is asked for until it has a fix and an answer; a refusal leaves it to the user', async () => {
  // Recorded since the page was opened first.
  taken = ['start 5 1700000000']
  const drive = open({ PathData: [] })
  // The same code first refuses the reading of the track, then, once that has been read, the start
  // itself. The tick after each refusal proves that nothing is retried without a tap.
  for (const refused of ['track', 'start']) {
    code = 5517
    await drive.start()
    code = 0
    await tickAt(1)
    expect([drive.phase.value, phone.toasts.splice(0)], refused).toEqual(['', ['请先进行现场登记']])
    await drive.onInitPathData()
  }

  east = undefined
  await drive.start()
  phone.connection = 'none'
  await tickAt(1)
  // Without a fix or a network the phase stays "start", and the following ticks ask again.
  expect(drive.phase.value).toBe('start')
  expect(phone.toasts).not.toContain(STARTED)
  phone.connection = 'wifi'
  await tickAt(1)
  await tickAt(2)
  // The server had a start before, so this one carries 5 and no Unix time.
  expect(taken.slice(1)).toEqual(['start 1 5', 'point 2 5'])
})

test('a lost answer is told once for each tap, also when the start is just asked for again', async () => {
  const loseLate = () => new Promise((_resolve, reject) => setTimeout(reject, 3000, new TypeError()))
  vi.stubGlobal('fetch', loseLate)
  const drive = open()
  for (const taps of [1, 2]) {
    void drive.start()
    // Long enough for several attempts that each fail after 3 seconds, yet each tap adds one
    // toast.
    await vi.advanceTimersByTimeAsync(16_000)
    expect(phone.toasts).toHaveLength(taps)
  }
})

test('a rough place is shown, but is no start, way or end', async () => {
  const addressesOf = vi.spyOn(runtime.location, 'addressesOf').mockResolvedValue([])
  const drive = open({ is_allow: true })
  isRough = true
  await drive.start()
  isRough = false
  await tickAt(2)
  isRough = true
  await tickAt(3)
  await drive.arrive()
  // One hint each for the start, the way and the end. The places are still looked up, but the
  // track starts at 2, five seconds late, with the first precise fix.
  expect(phone.toasts.filter((text) => text.includes('打开“精确位置”'))).toHaveLength(3)
  expect(addressesOf.mock.calls.map(([[place]]) => place!.lng)).toEqual([1, 2, 3])
  isRough = false
  east = 4
  await drive.arrive()
  expect(taken).toEqual(['start 2 1800000005', 'end 4 5'])
})

test('a late point is no arrival, and none follows the arrival', async () => {
  const drive = open()
  await drive.start()
  const fixes: ((point: MapPoint) => void)[] = []
  vi.mocked(runtime.location.position).mockImplementation(() => new Promise((resolve) => fixes.push(resolve)))
  await vi.advanceTimersByTimeAsync(10000)
  void drive.arrive()
  // Requests 0 and 1 come from the ticks, 2 from the arrival. The arrival is answered before
  // request 1, so place 3 comes too late and is dropped.
  for (const [asked, lng] of [
    [0, 2],
    [2, 4],
    [1, 3],
  ]) {
    fixes[asked!]!({ lng: lng!, lat: 40 })
    await vi.advanceTimersByTimeAsync(10)
  }
  expect(taken.slice(1)).toEqual(['point 2 5', 'end 4 5'])
})

test('a refused point is sent again, but not for ever', async () => {
  const drive = open()
  await drive.start()
  code = 108
  await tickAt(2)
  code = 0
  await tickAt(2)
  code = 108
  // Point 2 went through at its second attempt. Point 3 is refused through three ticks and given
  // up, so that it doesn't hold back point 4.
  for (const longitude of [3, 3, 3]) await tickAt(longitude)
  code = 0
  await tickAt(4)
  expect(taken.slice(1)).toEqual(['point 2 5', 'point 4 5'])
})

test('points wait for the next login of the driver, who is led to it once for each tap', async () => {
  const logIn = (account: string) => {
    runtime.storage.setItem('UserAccountId', account)
    runtime.storage.setItem('LoginTime', `${Date.now()}`)
  }
  const askedFor = () => phone.windows.filter(({ id }) => id === 'account_login').length
  logIn('his')
  const drive = open()
  await drive.start()
  code = 300
  // While another page lies on top, the login mustn't open over it.
  phone.page.onTop = false
  await tickAt(2)
  expect(askedFor()).toBe(0)
  phone.page.onTop = true
  for (const longitude of [3, 4]) await tickAt(longitude)
  expect([askedFor(), phone.toasts.slice(1)]).toEqual([1, ['请先登录账号']])
  // Arriving is a new tap, so the login may open once more.
  await drive.arrive()
  await tickAt(4)
  expect(askedFor()).toBe(2)

  code = 0
  // Another account's login must not send his points; they stay until he is back.
  logIn('hers')
  await tickAt(5)
  expect(taken).toHaveLength(1)
  logIn('his')
  await tickAt(5)
  expect(taken.slice(1)).toEqual(['point 2 5', 'point 3 5', 'point 4 5', 'end 4 5'])
})

test('a lost arrival is none, though somebody else has added to the track meanwhile', async () => {
  const drive = open()
  await drive.start()
  troubles = ['is lost']
  // The track has grown, but not by the arrival. Growth alone is no proof that the end was stored.
  taken.push('point 9 5')
  await drive.arrive()
  expect([drive.isFinished.value, phone.toasts.includes(ARRIVED)]).toEqual([false, false])
  await tickAt(1)
  expect([drive.isFinished.value, taken.at(-1)]).toEqual([true, 'end 1 5'])
})

test('who arrives after a stretch without network sees the map while the points go up', async () => {
  const drive = open()
  await drive.start()
  phone.connection = 'none'
  for (const longitude of [2, 3]) await tickAt(longitude)
  phone.connection = 'wifi'
  troubles = ['hangs']
  // Returns while the first post still hangs; if it waited for the answer, the test would stop
  // here.
  await drive.arrive()
  expect(drive.unsent).toHaveLength(3)
  await vi.advanceTimersByTimeAsync(15_000)
  expect(phone.toasts.at(-1)).toBe(ARRIVED)
})

test('each point is corrected once, after those that wait to be sent, and one question at a time', async () => {
  const asked: string[] = []
  let answer!: () => void
  vi.spyOn(runtime.location, 'correctTrack').mockImplementation((track) => {
    asked.push(track.map(({ lng, apart }) => `${lng} ${apart}`).join())
    // Corrected points get latitude 41 and raw ones keep 40, so the path shows which have been
    // corrected.
    return new Promise((resolve) => (answer = () => resolve(track.map(({ lng }) => ({ lng, lat: 41 })))))
  })
  const drive = open()
  await drive.start()
  for (const longitude of [2, 3]) await tickAt(longitude)
  expect(asked).toEqual(['1 1800000000'])
  phone.connection = 'none'
  await tickAt(4)
  answer()
  await tickAt(5)
  // No new question while points wait to be sent, though the first one has been answered.
  expect(asked).toHaveLength(1)
  expect(drive.path.value.map(({ lng, lat }) => `${lng} ${lat}`)).toEqual([
    '1 41',
    '2 40',
    '3 40',
    '4 40',
    '5 40',
  ])
  phone.connection = 'wifi'
  await tickAt(6)
  answer()
  await tickAt(7)
  answer()
  await tickAt(7)
  // Each question begins with the last corrected point, to join the pieces. Its time is absolute:
  // point 6 comes 25 seconds after 1800000000.
  expect(asked.slice(1)).toEqual(['1 1800000000,2 5,3 5,4 5,5 5,6 5', '6 1800000025,7 5'])
  expect(drive.path.value.map(({ lat }) => lat)).toEqual([41, 41, 41, 41, 41, 41, 41])
})

test.for(['hangs', 'is lost'] as const)('every point is stored once when a post %s', async (trouble) => {
  // The trouble strikes the start, point 2, point 3 and the end in turn; the undefined entries
  // before it let earlier posts through.
  for (const troubled of [0, 1, 2, 3]) {
    taken = []
    east = 1
    troubles = Array.from({ length: troubled })
    troubles.push(trouble)
    const drive = open()
    // Gives a hanging post time to be aborted and the points behind it time to follow.
    const settle = () => vi.advanceTimersByTimeAsync(15_000)
    void drive.start()
    await settle()
    for (const longitude of [2, 3]) {
      await tickAt(longitude)
      await settle()
    }
    void drive.arrive()
    await settle()
    // The clock runs on from round to round, so only the form of the start's time is checked. A
    // post that hung is stored already and mustn't be repeated, while a lost one must be.
    expect(taken).toEqual([expect.stringMatching(/^start 1 \d{10}$/), 'point 2 5', 'point 3 5', 'end 3 5'])
    expect([drive.isFinished.value, drive.unsent.length]).toEqual([true, 0])
  }
})
