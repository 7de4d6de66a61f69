/*
 * Runs the page statistics and the usage messages against a simulated phone, with a mocked `fetch`
 * and fake timers, so that delays pass by moving the clock. Before each test the phone is reset
 * and the agreement to the privacy policy is stored, because usage messages are dropped without
 * it. Results are read from two traces: `phone.calls` holds counted events and reports handed to
 * the phone, while `server` holds the requests that an open page makes through `fetch`.
 */
import { phone, runtime, TestWindow } from '../../tests/phone'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { startPageStatistics } from './page_statistics'
import { HTTP_APP_STATIS_URL, HTTP_BASE_URL } from './settings'
import {
  STATISTICS_LOGIN_COUNT,
  STATISTICS_NEWS_CLICK,
  STATISTICS_REGISTER_COUNT,
  STATISTICS_SHARE_COUNT,
  STATISTICS_STARTUP_COUNT,
  STATISTICS_SUBJECT,
  VexaStatisticsMsg,
} from './statistics'

const server = vi.fn<typeof fetch>()

beforeEach(() => {
  vi.useFakeTimers()
  // The `Response` is built inside the mock, once per call, because the body of a response can be
  // read only once.
  vi.stubGlobal(
    'fetch',
    server.mockReset().mockImplementation(async () => Response.json({ code: 0, data: null })),
  )
  phone.reset()
  runtime.storage.setItem('PrivacyPolicy', 'true')
})
afterEach(() => void vi.useRealTimers())

const requests = () => server.mock.calls.map(([url, init]) => [url, init?.body])
/**
 * Parsing the addresses lets the tests compare decoded parameters, so a title with "&" shows
 * whether it was encoded properly.
 */
const reports = () =>
  phone.calls.filter(([service]) => service === 'report').map(([, address]) => new URL(address as string))

// The title changes after the start but before the report at two seconds, and the first title is
// expected, so it has to be taken at the start. The child window lies in the index window, and the
// referrer is the latter's address. Of the 97 seconds that pass, the 95 after the first report
// count as the stay.
test('a page reports that it was shown and how long it stayed', () => {
  phone.windows.unshift(new TestWindow('vexa_index?v=1', 'vexa_index'))
  const child = new TestWindow('news/list_sub', 'list_sub')
  phone.windows.unshift(child)
  phone.windows[1]!.append(child)
  phone.page.title = '赛事 & 新闻'
  const extras = { unique_key: 'ss2601', AssocNumber: 110000, GameID: 7, Cate: 'worldcup' }
  // Personal details lie on the page beside the harmless extras; the expected `etp` holds `extras`
  // alone.
  const untold = {
    cardid: '11010519491231002X',
    TelNumber: '13900000001',
    userName: 'Chen',
    addressData: { id: 3, name: '陈远翔', address: '幸福路1号' },
    SearchKey: 'ChenYuanxiang',
    second_key: '陈远翔',
  }
  Object.assign(phone.page.extras, extras, untold)
  runtime.storage.setItem('UserAccountId', 'a&b')
  runtime.storage.setItem('LoginState', 'true')
  startPageStatistics()
  phone.page.title = '陈远翔'
  vi.advanceTimersByTime(2000)
  phone.windows.push(new TestWindow('next', 'next'))
  vi.advanceTimersByTime(95000)
  phone.page.close()

  const [shown, hidden] = reports()
  expect(shown!.href.startsWith(`${HTTP_APP_STATIS_URL}r.php?platform=app&rid=`)).toBe(true)
  expect(Object.fromEntries(shown!.searchParams)).toEqual({
    platform: 'app',
    rid: 'test_page',
    title: '赛事 & 新闻',
    url: 'test_page',
    refer: 'vexa_index?v=1',
    la: 'a&b',
    etp: JSON.stringify({ id: 'test_page', extras }),
  })
  expect(hidden!.href).toBe(`${HTTP_APP_STATIS_URL}h.php?&rid=test_page&ate=95`)
})

// The name in `MatchInfo` has two spaces where the title has one, so the comparison must not
// depend on the spacing.
test('a title that the page was given is not told', () => {
  phone.page.title = '陈远翔 "飞鹰"'
  phone.page.extras.MatchInfo = { name: '陈远翔  "飞鹰"' }
  startPageStatistics()
  vi.advanceTimersByTime(2000)
  expect(reports()[0]!.searchParams.get('title')).toBe('')
})

// The parent is set after the start, yet no report follows: whether the page is a child must be
// decided when the time is up, not at the start.
test('a page that closes at once reports its end only, a child page nothing', () => {
  startPageStatistics()
  phone.page.parent = new TestWindow('main', 'main')
  vi.advanceTimersByTime(2000)
  expect(reports()).toEqual([])
  phone.page.parent = null
  startPageStatistics()
  vi.advanceTimersByTime(1000)
  phone.page.close()
  vi.advanceTimersByTime(5000)
  expect(reports().every(({ pathname }) => pathname.endsWith('h.php'))).toBe(true)
})

test('usage messages become events three seconds later', () => {
  VexaStatisticsMsg(STATISTICS_LOGIN_COUNT)
  VexaStatisticsMsg(STATISTICS_REGISTER_COUNT)
  VexaStatisticsMsg(STATISTICS_SHARE_COUNT, { Channel: '微信' })
  // Without options a news click has nothing to name, so it leaves no event.
  VexaStatisticsMsg(STATISTICS_NEWS_CLICK)
  vi.advanceTimersByTime(2999)
  expect(phone.calls).toEqual([])
  vi.advanceTimersByTime(1)
  const events = [
    ['countEvent', 'AccLoginCount'],
    ['countEvent', 'AccRegisterCount'],
    ['countEvent', 'ShareCount', { channel: '微信' }],
  ]
  expect(phone.calls).toEqual(events)
  // Closing calls `send` a second time for each message; its `sent` flag keeps the events from
  // being counted twice.
  phone.page.close()
  expect(phone.calls).toEqual(events)
})

test('news clicks and auction topics are also told to the server', async () => {
  VexaStatisticsMsg(STATISTICS_NEWS_CLICK, { unique_key: 'a&b' })
  VexaStatisticsMsg(STATISTICS_SUBJECT, { unique_key: 'topic' })
  // The asynchronous variant also lets pending promises run on between the timers.
  await vi.advanceTimersByTimeAsync(4000)
  expect(requests()).toEqual([
    [`${HTTP_BASE_URL}data-browse.html`, 'browse_type=3&type_id=a%26b'],
    [`${HTTP_BASE_URL}data-subject.html`, 'type_id=topic'],
  ])
  expect(phone.calls).toEqual([
    ['countEvent', 'NewsClickCount'],
    ['countEvent', 'TotalClickCount', { channel: '新闻' }],
    ['countEvent', 'subject'],
  ])
})

// No time passes here: closing alone sends both messages. As the page is then closed, the request
// goes through the phone's `report` with its headers and body instead of `fetch`.
test('a message outlives its page', () => {
  VexaStatisticsMsg(STATISTICS_LOGIN_COUNT)
  VexaStatisticsMsg(STATISTICS_SUBJECT, { unique_key: 'topic' })
  phone.page.close()
  expect(phone.calls).toEqual([
    ['countEvent', 'AccLoginCount'],
    [
      'report',
      `${HTTP_BASE_URL}data-subject.html`,
      expect.objectContaining({ '--token--': '' }),
      'type_id=topic',
    ],
    ['countEvent', 'subject'],
  ])
})

test('the first start is told until the server has taken it', async () => {
  const start = async () => {
    VexaStatisticsMsg(STATISTICS_STARTUP_COUNT)
    await vi.advanceTimersByTimeAsync(4000)
    return server.mock.calls.length
  }
  vi.spyOn(console, 'log').mockReturnValueOnce()
  server.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  // The counts add up over the starts: the first request fails and leaves the flag unset, the
  // second succeeds and sets it, and the third start sends none.
  expect([await start(), await start(), await start()]).toEqual([1, 2, 2])
  expect(runtime.storage.getItem('FirstOpenApp')).toBe('true')
})
