/*
 * Drives the page openers on a simulated phone with a stubbed fetch, and checks which windows end
 * up open and with which extras. A test sets the login records and the server's reply, calls an
 * opener and reads the phone's window list. Openers that ask the server open their page later, so
 * their tests wait with nextPage, while the others can be checked straight after the call. The
 * phone and the fetch mock are shared by the whole module and are reset before each test.
 */
import { onSaveUserData, type UserData } from '@/core/user_records'
import { plusStorageSetItem } from '@/core/storage'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { phone, TestWindow } from '../../tests/phone'
import { OpenRaffleView, OpenVoteActivity } from './openers/activities'
import { OpenAssociationInfoView } from './openers/associations'
import { OpenAuctionTopicDetail, OpenAuctionTopicLive, OpenOnebyoneAuctionHall } from './openers/auction'
import { onOpenNewView } from './openers/common'
import { onOpenReadNewsView } from './openers/content'
import { OpenLiveVideoManage, OpenNormalVideoLiveView, OpenSellerLiveVideoView } from './openers/live'
import { OpenMemberCardView } from './openers/member_cards'
import { OpenMallShoppingCart, OpenOrderDetailsView, OpenOrderListView } from './openers/orders'
import { OpenPaymentSucceedView } from './openers/payment'
import { OpenMatchStatisMyJion } from './openers/races'
import { OpenWithdrawalView } from './openers/wallet'

const server = vi.fn<typeof fetch>()
vi.stubGlobal('fetch', server)

// The reset drops the scripted reply as well as the recorded calls, so a test that needs an answer
// has to set it itself.
beforeEach(() => {
  phone.reset()
  server.mockReset()
})

/**
 * Builds a new Response for each call, because a body can be read only once and a shared one would
 * fail on the second request. The result code travels in the JSON; the HTTP status stays 200 even
 * for a refusal.
 */
function answer(data: unknown, code = 0) {
  server.mockImplementation(async () => new Response(JSON.stringify({ code, data })))
}

/**
 * A login takes two records, the flag and the user. Passing {} gives a logged-in user without a
 * cardid, which the real name test relies on.
 */
function logIn(user: UserData = { cardid: '1101' }) {
  plusStorageSetItem('LoginState', 'true')
  onSaveUserData(user)
}

/**
 * The window at index 0 is the page the openers are called from, so it is left out, and the query
 * is cut off to compare bare paths.
 */
const pages = () => phone.windows.slice(1).map((window) => window.address.split('?')[0])
/** Waits for the page that an answer opens. */
const nextPage = () =>
  vi.waitFor(() => {
    // Looks at index 1 only, the first window above the calling page. A test that waits for a
    // second page must first remove the one already there.
    const window = phone.windows[1]
    if (!window) throw new Error('no page was opened')
    return { page: window.address.split('?')[0], extras: window.extras }
  })

describe('gates', () => {
  // Columns two and three are bAuthentication and bLoginGoto; undefined lets their defaults, false
  // and true, apply. The last column is the page that the login page is told to open.
  it.each([
    ['opens the page after the login', undefined, undefined, 'assoc_manager_news_main'],
    ['but not when a real name is needed', true, undefined, undefined],
    ['nor when the caller says so', undefined, false, undefined],
  ])('the login page %s', (_what, realName, goto, page) => {
    onOpenNewView('manager', 'assoc_manager_news_main', true, realName, goto)
    expect(pages()).toEqual(['account_login'])
    expect(phone.windows[1]!.extras.OpenViewUrl).toBe(page)
  })

  it('keeps the look of a page that the login page opens', () => {
    // The stored 20 comes back as a bottom of 20px in the common window style. Logged out, that
    // style has to travel inside the login page's extras; logged in, it goes straight onto the
    // window.
    plusStorageSetItem('SafeDeviceBottom', '20')
    OpenMatchStatisMyJion()
    expect(phone.windows[1]!.extras).toMatchObject({
      OpenViewId: 'my_join_match_main',
      ShowMode: { styles: { bottom: '20px' } },
    })
    logIn()
    OpenMatchStatisMyJion()
    expect(phone.windows[2]!.style.bottom).toBe('20px')
  })

  it('some pages have a way of their own', () => {
    OpenVoteActivity('v')
    expect(phone.windows[1]).toMatchObject({ address: expect.stringMatching(/^account_login/), extras: {} })
    OpenMemberCardView()
    expect(pages()[1]).toBe('member_card/member_login_main')
  })

  it('asks a logged-in user for a real name', () => {
    logIn({})
    expect(OpenMallShoppingCart('g')).toBeUndefined()
    expect(pages()).toEqual(['personal/account_real_name_auth'])
  })
})

describe('return records', () => {
  it("hands on the caller's own one, unless a new one is named", () => {
    // The first opener gets no From, so the page's own record is passed on, as an equal but
    // separate object. The second names "center", so a new record is made with the calling
    // window's id.
    const own = { From: 'home', FromViewId: 'home_1', RefreshEvent: 'RefreshAccountInfo' } as const
    phone.page.extras.FromData = own
    logIn()
    OpenAssociationInfoView(7, { Name: '北京' })
    OpenOrderListView({ OrderCate: 'normal' }, 'center', 'RefreshWalletBalance')
    expect(phone.windows[1]!.extras).toEqual({ AssocNumber: 7, AssocName: '北京', FromData: own })
    expect(phone.windows[1]!.extras.FromData).not.toBe(own)
    expect(phone.windows[2]!.extras.FromData).toEqual({
      From: 'center',
      FromViewId: 'test_page',
      RefreshEvent: 'RefreshWalletBalance',
    })
  })
})

describe('pages chosen by the answer', () => {
  // An introduction wins over the mode: introduce 1 with mode 3 still opens the detail page. The
  // text "1" counts like the number, since the opener converts before it compares.
  it.each([
    [{ introduce: 1, mode: 3 }, 'raffle/raffle_activity_detail'],
    [{ introduce: '1' }, 'raffle/raffle_activity_detail'],
    [{ mode: 1 }, 'raffle/raffle_draw_turntable'],
    [{ mode: 3 }, 'raffle/raffle_draw_tiger'],
  ])('a raffle with %j opens %s', async (raffle, page) => {
    logIn()
    answer(raffle)
    // The slash shows that the key is encoded for the request path but reaches the page unchanged.
    OpenRaffleView('a/b')
    expect(await nextPage()).toMatchObject({ page, extras: { unique_key: 'a/b' } })
    expect(server.mock.lastCall![0]).toBe('https://api.vexa.example/raffle-a%2Fb.html')
  })

  // State 3 alone gives PayType 2 and OrderStatus 1. With 4 passed in by the caller, PayType stays
  // 2 but OrderStatus becomes 4, so the caller's value wins over the derived one.
  it.each([
    [1, undefined, 'mall/order/wait_payment_order', {}],
    ['1', undefined, 'mall/order/wait_payment_order', {}],
    [2, undefined, 'mall/order/order_detail_by_finish', { PayType: 1, OrderStatus: 2 }],
    [3, undefined, 'mall/order/order_detail_by_finish', { PayType: 2, OrderStatus: 1 }],
    [3, 4, 'mall/order/order_detail_by_finish', { PayType: 2, OrderStatus: 4 }],
    [4, undefined, 'mall/order/order_detail_by_finish', { PayType: 1, OrderStatus: 3 }],
  ])('an order in state %j, known as %s, opens %s', async (status, nOrderStatus, page, extras) => {
    answer({ status })
    OpenOrderDetailsView('o', { nOrderStatus })
    expect(await nextPage()).toMatchObject({ page, extras: { orderKey: 'o', ...extras } })
  })

  it('after a login, where the server asks for one', async () => {
    answer(null, 300)
    OpenOrderDetailsView('o')
    const { page, extras } = await nextPage()
    expect([page, extras.UpdateViewId]).toEqual(['account_login', phone.page.id])
    // Puts the phone back as if the login page had closed, which also frees index 1 for nextPage.
    // Firing the event named in that page's extras then makes the opener repeat its request.
    phone.windows.pop()
    answer({ status: 1 })
    phone.page.fire(extras.UpdateEventName as string)
    expect(await nextPage()).toMatchObject({ page: 'mall/order/wait_payment_order' })
  })

  // With both the pay type and the status given, no request is needed and the pages are open as
  // soon as the calls return.
  it("doesn't ask for an order whose state is known", () => {
    OpenOrderDetailsView('o', { nPayType: 1, nOrderStatus: 1 })
    OpenOrderDetailsView('o', { nPayType: 2, nOrderStatus: 1 })
    expect(pages()).toEqual(['mall/order/wait_payment_order', 'mall/order/order_detail_by_finish'])
    expect(server).not.toHaveBeenCalled()
  })

  it('lives are managed, waited for or applied for', async () => {
    logIn()
    // The same code is refused with a toast in the auction test below. Here the opener has a
    // handler of its own for it, so a page opens and no toast appears.
    answer(null, 1924)
    OpenLiveVideoManage()
    expect(await nextPage()).toMatchObject({ page: 'live_manage/live_video_apply_index' })
    expect(phone.toasts).toEqual([])
  })

  it('a double tap asks once, and a lost answer can be asked for again', async () => {
    // Only the first fetch fails. The second tap is dropped while that path is still being asked
    // for; once the request has settled, even by failing, the path is free and the third call goes
    // through.
    server.mockRejectedValueOnce(new TypeError('Failed to fetch'))
    OpenAuctionTopicDetail('s')
    OpenAuctionTopicDetail('s')
    await vi.waitFor(() => expect(phone.toasts).toHaveLength(1))
    expect(server).toHaveBeenCalledTimes(1)
    answer(null)
    OpenAuctionTopicDetail('s')
    expect(await nextPage()).toMatchObject({ page: 'mall/sc_auction_topic_detail_main' })
  })

  it.each([
    ['another page', 'system_set_main', 0],
    ['the advert of the start', 'runtime_full_ad_view', 1],
  ])('an answer that finds %s on top opens so many pages: %s %i', async (_what, id, count) => {
    answer(null)
    OpenAuctionTopicDetail('s')
    // The page loses the top after the request has started, so the opener counts as having been in
    // front when it asked. Only the start's advert may then lie above it without the answer being
    // dropped.
    phone.page.onTop = false
    phone.windows.push(new TestWindow(id, id))
    await vi.waitFor(() => expect(server).toHaveBeenCalled())
    // A page that must not open gives nothing to wait for, so the test allows the answer some time
    // to be handled before it counts.
    await new Promise((resolve) => setTimeout(resolve, 50))
    expect(pages().slice(1)).toHaveLength(count)
  })

  it('a refused request opens nothing and says why', async () => {
    answer(null, 1924)
    OpenAuctionTopicDetail('s')
    await vi.waitFor(() => expect(phone.toasts).toHaveLength(1))
    expect(pages()).toEqual([])
  })
})

describe('money', () => {
  // With credit_type 1 the credit page opens although From is "dnaHome". Without it, From decides
  // in the other rows.
  it.each([
    [{ credit_type: 1 }, 'dnaHome', 'credit_limit/credit_limit_repay_success'],
    [{}, 'credit_limit', 'credit_limit/credit_limit_repay_success'],
    [{}, 'dnaOrderList', 'dna/dna_payment_success'],
    [{}, 'cart', 'mall/order/order_payment_success'],
  ])('a payment with %j from %s ends on %s', (result, From, page) => {
    OpenPaymentSucceedView('o', result, { From, FromViewId: 'x' })
    expect(pages()).toEqual([page])
  })

  it('returns a deposit the way it came, from 2.00 on', async () => {
    const refusal = '您的保证金余额不足2.00元，无法退还'
    // The stored balance is 0 throughout, yet the second call opens the page: the amount in the
    // server's answer decides. 1.99 is refused and exactly 2 is accepted.
    logIn({ cardid: '1101', left_amount: 0 })
    answer({ left_amount: '1.99' })
    OpenWithdrawalView()
    await vi.waitFor(() => expect(phone.toasts).toEqual([refusal]))

    answer({ 0: { channel: 2, account: 'a', name: 'n' }, left_amount: 2, free_amount: 1 })
    OpenWithdrawalView('RefreshAccountInfo')
    expect((await nextPage()).extras).toEqual({
      ChooseChannel: 2,
      ChooseAccount: 'a',
      ChooseName: 'n',
      left_amount: 2,
      free_amount: 1,
      FromData: { From: 'withdrawal', FromViewId: 'test_page', RefreshEvent: 'RefreshAccountInfo' },
    })
  })
})

it('reads all news in one window', () => {
  // The reader is brought up from a timeout, so the clock is moved by hand to run it before the
  // windows are checked.
  vi.useFakeTimers()
  onOpenReadNewsView('a', 9)
  onOpenReadNewsView('b', 9)
  vi.advanceTimersByTime(100)
  vi.useRealTimers()
  expect(phone.windows.slice(1)).toMatchObject([
    { id: 'read_news', shown: true, extras: { unique_key: 'a' } },
  ])
  expect(phone.fired).toMatchObject([{ event: 'OpenReadNewsView', detail: { unique_key: 'b' } }])
})

it.each([OpenNormalVideoLiveView, OpenSellerLiveVideoView, OpenAuctionTopicLive, OpenOnebyoneAuctionHall])(
  '%o leads back into an open room, and takes away what lies over it but a half-filled form',
  async (open) => {
    answer({})
    open('a')
    const { page } = await nextPage()
    for (const id of ['lot', 'form', 'form_sub', 'shop']) phone.windows.push(new TestWindow(id, id))
    // Index 1 is the room and 2 the lot, so this takes the form and its child. Only the child is
    // busy, which must protect the parent form too; the lot and the shop close.
    const [form, content] = phone.windows.slice(3)
    Object.assign(content!, { parent: form, busy: true })
    open('a')
    expect(pages()).toEqual([page, 'form', 'form_sub'])
    open('b')
    // Another key finds no open room, so a second one opens above the form. The wait is for the
    // hall that asks the server first.
    await vi.waitFor(() => expect(pages()).toEqual([page, 'form', 'form_sub', page]))
    // Being busy doesn't keep a room open: on the way back to room a, room b closes while the form
    // stays.
    phone.windows.at(-1)!.busy = true
    open('a')
    expect(pages()).toEqual([page, 'form', 'form_sub'])
  },
)
