/*
 * Plays a bidder's polls, taps and late answers against the offer logic and checks which bids go
 * out and what the user reads. The fetch stub keeps each bid in sent until a test answers it, and
 * serves the lot from detail. Time is a number that only the tests move, so the waits before a
 * fresh price may be bid are exact. Most tests begin with start, which polls once and lets those
 * waits pass.
 */
import { changesMade } from '@/core/exchange'
import { plusStorageSetItem } from '@/core/storage'
import { promiseTimeout } from '@vueuse/core'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { phone } from '../../../../tests/phone'
import { AuctionCommonOffer } from '../older/auction_common_offer'
import { AuctionOfferLogic } from './auction_offer_logic'
import type { AuctionBidRecord, AuctionGoods } from '@/auction/lots/auction_goods'
import type { OfferInfo } from './offer_price'

/**
 * Bids in the order sent. A bid stays under way until its answer is called, which lets a test put
 * polls, taps or a change of lot in between.
 */
const sent: { bid: string; answer(code: number, data?: unknown): void }[] = []
/** The lot, as the server has it. */
let detail: { auction: Partial<AuctionGoods>; record: Partial<AuctionBidRecord>[] }
const STILL_TO_COME = '出价已发出，请在本页等候结果'
/**
 * What performance.now gives. It runs on from test to test, as only differences count.
 */
let now = 0
/**
 * Longer than the longest wait tested here, the 1100 ms after a change of lot.
 */
const pause = () => (now += 1500)
beforeEach(() => {
  vi.spyOn(performance, 'now').mockImplementation(() => now)
  phone.reset()
  sent.length = 0
  plusStorageSetItem('LoginState', 'true')
  // With these set, a tap bids without a question. Tests that want the question empty
  // AuctionOfferConfirm again.
  for (const key of ['AuctionLetter', 'AuctionOfferConfirm']) plusStorageSetItem(key, '1')
  vi.stubGlobal('fetch', (url: string, { body }: RequestInit) => {
    // The lot is read when the request comes, so a test can change detail between two taps.
    if (url.includes('auction-detail-a')) return Promise.resolve(Response.json({ code: 0, data: detail }))
    // Joins the lot's key and the form body, as in "a amount=600".
    const bid = `${/offer-(\w+)/.exec(url)?.[1]} ${body}`
    return new Promise((resolve) =>
      sent.push({ bid, answer: (code, data) => resolve(Response.json({ code, data })) }),
    )
  })
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

/**
 * Makes an offer for lot a at 500 with steps of 100, which proposes 600 unless the given values
 * say otherwise.
 */
function start(given: Partial<OfferInfo> = {}, offer: AuctionOfferLogic = new AuctionOfferLogic()) {
  // Each poll starts from the given values again: after poll({ nCurPrice: 600 }) a bare poll()
  // reports 500, like an older poll that comes late.
  const poll = (changes: Partial<OfferInfo> = {}) => {
    offer.RefreshOfferInfo({
      unique_key: 'a',
      nCurPrice: 500,
      nAddPrice: 100,
      bHaveRecord: true,
      ...given,
      ...changes,
    })
    return offer.entry.price
  }
  // Answers the newest bid, then waits until the button is free, since the reply is handled
  // asynchronously.
  async function answer(code: number, data?: unknown) {
    sent.at(-1)!.answer(code, data)
    await vi.waitFor(() => expect(offer.entry.isSending).toBe(false))
  }
  poll()
  // Without this the first tap would fall into the wait that follows a new price.
  pause()
  return { offer, poll, answer }
}
const bids = () => sent.map(({ bid }) => bid)
/**
 * Answers the question about one lot with yes; the key decides which offer takes it.
 */
const confirm = (key = 'a') =>
  phone.page.fire('AuctionOfferPriceConfirm', { index: 1, OfferConfirm: true, ConfiremGoodsKey: key })

// The two taps raise 700 to 900. At a lot price of 700 the next rung is 800, so 900 stays; at 900
// it moves to 1000. Lot b has no bid yet, so its starting price of 300 is proposed itself.
test('polls move the proposed price, but not one that the user has raised above the lot', () => {
  const { offer, poll } = start()
  expect(poll({ nCurPrice: 600 })).toBe(700)
  offer.onClickAdd()
  offer.onClickAdd()
  expect([700, 900].map((nCurPrice) => poll({ nCurPrice }))).toEqual([900, 1000])
  expect(poll({ unique_key: 'b', nCurPrice: 300, bHaveRecord: false })).toBe(300)
  expect(phone.toasts).toEqual([])
})

// The price has stood for only 800 ms at the tap, but the lot for 1100 ms. After a mere change of
// price 600 ms are enough, as other tests show, so it is the new lot that still brings the
// question.
test("the next lot's price is asked about, too, where it is the same, and for longer: who taps on means the last one", () => {
  const { offer, poll } = start()
  const { price } = offer.entry
  expect(poll({ unique_key: 'b' })).toBe(price)
  now += 300
  poll({ unique_key: 'b', nCurPrice: 700 })
  offer.onClickAdd()
  now += 800
  offer.onClickOfferButton()
  expect([bids(), phone.windows.at(-1)!.address]).toEqual([[], 'auction_offer_price_confirm'])
})

// The tap after 40 ms opens a question, and from then on waiting alone no longer helps: the tap
// after the pause asks, too. Only the confirmation sends 2100. The refusal then sets the price to
// 2600, which goes out unasked after a pause.
test('a price that a poll has just changed is asked about until the user answers, also if he wants no question', async () => {
  const { offer, poll, answer } = start()
  poll({ nCurPrice: 2000 })
  now += 40
  offer.onClickOfferButton()
  pause()
  offer.onClickOfferButton()
  expect([bids(), phone.windows.at(-1)!.address]).toEqual([[], 'auction_offer_price_confirm'])
  confirm()
  await answer(1104, { current_price: 2500 })
  pause()
  offer.onClickOfferButton()
  offer.onClickAdd()
  // A card that comes up under the finger starts with a wait of its own, so this tap sends nothing
  // for b.
  const nextCard = new AuctionOfferLogic({ comesUp: true })
  nextCard.RefreshOfferInfo({ unique_key: 'b', nCurPrice: 300 })
  nextCard.onClickOfferButton()
  expect(bids()).toEqual(['a amount=2100', 'a amount=2600'])
})

// The first tap turns 50 into 600 and sends nothing. The tap 400 ms later is swallowed without a
// question, and the one after 600 ms bids.
test('a price that the phone has corrected at a tap is no aim of its second half', () => {
  const { offer } = start({}, AuctionCommonOffer())
  offer.onType('50')
  pause()
  offer.onClickOfferButton()
  now += 400
  offer.onClickOfferButton()
  expect([offer.entry.price, bids(), phone.windows]).toEqual([600, [], [phone.page]])
  now += 200
  offer.onClickOfferButton()
  expect(bids()).toEqual(['a amount=600'])
})

test('nobody bids against themselves: not by a double tap, nor after an older poll', async () => {
  const { offer, poll, answer } = start({ bHaveRecord: false })
  offer.onClickOfferButton()
  offer.onClickOfferButton()
  await answer(0)
  // The poll still says 500 without a record, but the accepted bid of 500 counts, so 600 is
  // proposed.
  expect(poll()).toBe(600)
  detail = { auction: { unique_key: 'a', curr_price: 500 }, record: [{ self: true }] }
  pause()
  // Having just bid, the user may still lead, so the lot is read first and its record stops the
  // bid.
  await offer.onClickOfferButton()
  expect(phone.toasts).toEqual(['出价成功', '您已经是最高出价者，无法重复出价'])
  poll({ nCurPrice: 600, bHaveRecord: true })
  pause()
  offer.onClickOfferButton()
  expect(bids()).toEqual(['a amount=500', 'a amount=700'])
})

// The first tap reads the lot, finds the rival at 600 and moves the price to 700. The second tap
// follows at once and must not bid a price that the user has hardly seen.
test('who led when the page opened, and was outbid, reads the new price and bids', async () => {
  const { offer } = start({ bSelfFirst: true })
  detail = { auction: { unique_key: 'a', curr_price: 600, add_price: 100 }, record: [{ self: false }] }
  await offer.onClickOfferButton()
  await offer.onClickOfferButton()
  expect([offer.entry.price, phone.toasts, sent]).toEqual([700, ['出价被超过'], []])
  pause()
  await offer.onClickOfferButton()
  expect(bids()).toEqual(['a amount=700'])
})

// Each round bids the price shown and has the lot arrive at just that price, which moves the
// proposal one step: 600, 700, 800. The tap 600 ms after the first change bids; the one 400 ms
// after the second asks. In the third case the poll brings the new price before the refusal does.
test.each([
  ['an accepted proxy bid', true, 0, false],
  ['a bid that came too late', false, 1104, false],
  ['a bid that a poll has overtaken', false, 1104, true],
])('after %s, the new price is asked about for half a second', async (_name, bProxyBid, code, polled) => {
  plusStorageSetItem('AuctionProxyConfirm', '1')
  const { offer, poll, answer } = start({}, new AuctionOfferLogic({ bProxyBid }))
  const bid = async () => {
    const { price } = offer.entry
    offer.onClickOfferButton()
    now += 600
    if (polled) poll({ nCurPrice: price })
    await answer(code, { current_price: price })
  }
  await bid()
  now += 600
  await bid()
  now += 400
  offer.onClickOfferButton()
  expect([bids(), phone.windows.at(-1)?.address]).toEqual([
    ['a amount=600', 'a amount=700'],
    'auction_offer_price_confirm',
  ])
  now += 200
  confirm()
  expect(bids().at(-1)).toBe('a amount=800')
})

// The question opens for 600 and is rewritten to 700 by the poll. A yes 400 ms after that was
// meant for the old price and is dropped; after 600 ms it counts.
test('an open question goes with the price, and is no way to bid what has just come or against oneself', async () => {
  plusStorageSetItem('AuctionOfferConfirm', '')
  const { offer, poll, answer } = start()
  offer.onClickOfferButton()
  poll({ nCurPrice: 600 })
  expect(phone.fired.at(-1)).toMatchObject({
    event: 'RefreshConfirmTipText',
    detail: { ConfirmTipText: '您是否出价 700 元？' },
  })
  now += 400
  confirm()
  expect(bids()).toEqual([])
  now += 200
  confirm()
  expect(bids()).toEqual(['a amount=700'])

  // A bid that was thought lost arrives.
  await answer(1104)
  pause()
  offer.onClickOfferButton()
  poll({ nCurPrice: 700, bSelfFirst: true })
  detail = { auction: { unique_key: 'a', curr_price: 700 }, record: [{ self: true }] }
  pause()
  // The question is still open, but the poll says that the user leads, so the confirmation reads
  // the lot before it sends anything.
  confirm()
  await vi.waitFor(() => expect(phone.toasts.at(-1)).toBe('您已经是最高出价者，无法重复出价'))
  expect(bids()).toEqual(['a amount=700'])
})

// With this type of step 1800 leads to 2000, though nAddPrice would give 1900. The refusal also
// counts as one change of data, so that others read the lot anew.
test('the price of a refusal gives the next rung, and is told to other pages', async () => {
  const { offer, answer } = start({ nAddPriceType: 3, nCurPrice: 1500 })
  const made = changesMade()
  offer.onClickOfferButton()
  await answer(1104, { current_price: 1800 })
  expect([offer.entry.price, phone.toasts]).toEqual([2000, ['出价不能低于当前价格']])
  expect(changesMade()).toBe(made + 1)
  expect(phone.fired.findLast(({ event }) => event === 'RefreshCurPrice')!.detail).toMatchObject({
    unique_key: 'a',
    CurPrice: 1800,
  })
})

// The bid for a is still unanswered when b arrives, and must neither block the button nor touch
// b's price of 300 when its refusal comes.
test('the next lot takes a bid at once, and says nothing of the last one', async () => {
  const { offer, poll, answer } = start()
  offer.onClickOfferButton()
  poll({ unique_key: 'b', nCurPrice: 200 })
  pause()
  await vi.waitFor(() => expect(offer.entry.isSending).toBe(false))
  offer.onClickOfferButton()
  expect(bids()).toEqual(['a amount=600', 'b amount=300'])
  sent[0]!.answer(1138, { current_price: 2200 })
  // Lets the promises behind the late answer run; there is no change to wait for, as nothing may
  // happen.
  await new Promise((resolve) => setTimeout(resolve))
  expect([offer.entry, phone.dialogs]).toMatchObject([{ price: 300, isSending: true }, []])
  await answer(0)
  expect(phone.toasts).toEqual(['出价成功'])
})

// Stopping the scope is what unmounting a component does to its logic. The button is still freed,
// but no toast appears over the next card.
test('what becomes of a bid is not told once its card has given way to another', async () => {
  const scope = effectScope()
  const { offer, answer } = scope.run(() => start())!
  offer.onClickOfferButton()
  scope.stop()
  await answer(0)
  expect(phone.toasts).toEqual([])
})

// The second bid has the same lot and amount as the refused one, so a refusal must not leave it
// marked as under way.
test('whose login has ended at the server can log in, and bid again', async () => {
  const { offer, answer } = start()
  offer.onClickOfferButton()
  await answer(1131)
  expect([phone.toasts, phone.windows.at(-1)?.address]).toEqual([['出价失败，请先登录'], 'account_login'])
  pause()
  offer.onClickOfferButton()
  expect(bids()).toEqual(['a amount=600', 'a amount=600'])
})

// Two offers for one lot, as on two pages. The first one's 600 is unanswered, so the second reads
// the lot before sending 1000: it refuses while the user leads, and bids once a rival stands at
// 900.
test('a bid at a higher price is no repeat of the one under way, unless that leads meanwhile', async () => {
  const { offer } = start()
  offer.onClickOfferButton()
  const rival = { auction: { unique_key: 'a', curr_price: 900, add_price: 100 }, record: [{ self: false }] }
  const again = start({ nCurPrice: 900 }).offer
  detail = { ...rival, record: [{ self: true }] }
  await again.onClickOfferButton()
  expect([bids(), phone.toasts]).toEqual([['a amount=600'], ['您已经是最高出价者，无法重复出价']])
  detail = rival
  pause()
  await again.onClickOfferButton()
  expect([bids(), phone.dialogs]).toEqual([['a amount=600', 'a amount=1000'], []])
})

describe('while the answer to a bid stalls', () => {
  const lot = { unique_key: 'a', add_price: 100 }
  const leads = { auction: { ...lot, curr_price: 600 }, record: [{ self: true, price: 600 }] }
  const trails = { auction: { ...lot, curr_price: 500 }, record: [{ self: false, price: 500 }] }
  // Moves the timers alone; the clock behind performance.now stands still until a test calls
  // pause.
  const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
  // Sends a bid of 600, or what prepare makes of it, and lets six seconds pass without an answer.
  // By then the logic has given up waiting and asked the lot instead. The tap isn't awaited,
  // because nothing has answered it yet.
  async function bid(prepare?: (offer: AuctionOfferLogic) => void) {
    const { offer } = start()
    prepare?.(offer)
    void offer.onClickOfferButton()
    await pass(6000)
    pause()
    return offer
  }
  // Fakes these two only, so that performance.now stays under the control of now.
  beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))
  afterEach(() => void vi.useRealTimers())

  // The record proves the success, so the refusal that arrives afterwards is not shown.
  test('the lot tells that it leads, and its answer says no more', async () => {
    detail = leads
    const offer = await bid()
    expect([offer.entry.isSending, offer.entry.price]).toEqual([false, 700])
    sent[0]!.answer(1104)
    await pass(100)
    expect(phone.toasts).toEqual(['出价成功'])
  })

  const passed = {
    auction: { ...lot, curr_price: 700 },
    record: [{ price: 700 }, { self: true, price: 600 }],
  }
  // At six seconds the lot does not show the bid, so the user is told to wait. When the answer
  // comes, the lot is read again and outweighs it; an empty detail can't be read, and then the
  // answer itself is believed.
  test.each([
    ['reads the answer once it comes', leads, 'a', ['出价成功']],
    ['reads that a rival has passed him meanwhile', passed, 'a', ['出价被超过']],
    ['reads the answer, too, while the lot is not to be read', {} as typeof detail, 'a', ['出价成功']],
    ['reads nothing of it at the next lot', leads, 'b', []],
  ])('who does not lead %s', async (_name, later, unique_key, news) => {
    detail = trails
    const offer = await bid()
    detail = later
    offer.RefreshOfferInfo({ unique_key, nCurPrice: 500, nAddPrice: 100, bHaveRecord: true })
    sent[0]!.answer(0)
    await pass(100)
    expect(phone.toasts).toEqual([STILL_TO_COME, ...news])
  })

  // The lot stops at its fixed price of 600 although 700 was sent, so a record below the bid still
  // means success here.
  test('who bids beyond the fixed price has bought the lot', async () => {
    detail = {
      auction: { ...lot, curr_price: 600, allow_fixed: 1, fixed_price: 600 },
      record: [{ self: true, price: 600 }],
    }
    await bid((offer) => offer.onClickAdd())
    expect([bids(), phone.toasts]).toEqual([['a amount=700'], ['出价成功']])
  })

  // The lot has already given the price of 700, so the next bid leaves within the tap itself,
  // without another request first.
  test('who is passed reads so at once, and no more, and bids on without a wait for the lot', async () => {
    detail = passed
    const offer = await bid()
    sent[0]!.answer(0)
    await pass(100)
    expect([phone.toasts, offer.entry.price]).toEqual([['出价被超过'], 800])
    void offer.onClickOfferButton()
    expect(bids()).toEqual(['a amount=600', 'a amount=800'])
  })

  // The bid of 700 is unanswered and not in the record. Sending 600 beside it could leave the user
  // bound to 700, which the question says, although questions are switched off.
  test('who wants to bid less is asked, since the higher bid may still arrive', async () => {
    detail = trails
    const offer = await bid((offer) => offer.onClickAdd())
    offer.onClickReduce()
    await offer.onClickOfferButton()
    expect([bids(), phone.windows.at(-1)!.extras]).toMatchObject([
      ['a amount=700'],
      { ConfirmTipText: '您刚才出的 700 元可能仍然有效。您是否出价 600 元？' },
    ])
    confirm()
    await pass(100)
    expect(bids()).toEqual(['a amount=700', 'a amount=600'])
  })

  // Zero steps repeats the bid of 600, one step sends 700. Neither may hang on a lot that gives no
  // data.
  test.each([0, 1])('who raises it by %i steps can bid although the lot is not to be read', async (steps) => {
    detail = {} as typeof detail
    const offer = await bid()
    for (let step = 0; step < steps; step++) offer.onClickAdd()
    void offer.onClickOfferButton()
    await pass(100)
    expect([bids().length, phone.dialogs]).toEqual([2, []])
    sent[1]!.answer(0)
    await pass(100)
    expect(phone.toasts).toEqual([STILL_TO_COME, '出价成功'])
  })

  // Leading at the start makes the tap read the lot before it bids, so several requests hang in
  // turn. Twelve seconds must cover them all.
  test('a dead line does not hold the button for long, nor at the next lot', async () => {
    // Settles only when the caller aborts, so a request without a time limit would hang the test.
    const never = (_url: string, { signal }: RequestInit) =>
      new Promise((_resolve, reject) => signal!.addEventListener('abort', () => reject(signal!.reason)))
    vi.stubGlobal('fetch', never)
    const { offer, poll } = start({ bSelfFirst: true })
    void offer.onClickOfferButton()
    await pass(12000)
    expect([offer.entry.isSending, phone.toasts]).toEqual([false, [STILL_TO_COME]])
    await pass(60000)
    expect(phone.toasts).toEqual([STILL_TO_COME])
    pause()
    void offer.onClickOfferButton()
    await pass(100)
    poll({ unique_key: 'b' })
    expect(offer.entry.isSending).toBe(false)
  })

  const NOT_FOUND = '未查到您的出价，拍卖结束前可以重新出价'
  // The user's own 800 stands above the unanswered 600, so neither success nor loss of the 600 is
  // worth telling.
  const leadsWithMore = {
    auction: { ...lot, curr_price: 800 },
    record: [{ self: true, price: 800 }, { price: 700 }],
  }
  test.each([
    ['reads that nothing has come', trails, 'a', [NOT_FOUND]],
    ['reads that the bid leads', leads, 'a', ['出价成功']],
    ['reads nothing while he leads with more, as by a proxy bid', leadsWithMore, 'a', []],
    ['reads nothing of it once he bids for another lot', trails, 'b', []],
    ['does not take its success for that of another lot', leads, 'b', []],
    ['does not take its defeat for that of another lot', passed, 'b', []],
  ])(
    'who has waited a minute for a lost answer %s, also after a dead line',
    async (_name, later, lot, news) => {
      // Kept before the loop, so that the second round wraps the original stub and not the first
      // round's.
      const answering = fetch
      for (const isDead of [false, true]) {
        let isReadable = !isDead
        phone.toasts.length = 0
        detail = trails
        vi.stubGlobal('fetch', (url: string, request: RequestInit) => {
          // Bids never get through here. The lot does from the start in the first round, and in
          // the second only after isReadable is set.
          if (isReadable && url.includes('detail')) return answering(url, request)
          return new Promise((_resolve, reject) =>
            request.signal!.addEventListener('abort', () => reject(request.signal!.reason as Error)),
          )
        })
        await bid()
        // Names the lot tapped last; with b, news of the bid for a is no longer wanted.
        plusStorageSetItem('TappedLot', lot)
        detail = later
        await pass(70000)
        // In the dead round this attempt hangs as well, and the news must still come with the next
        // one.
        phone.findServer()
        await pass(4000)
        isReadable = true
        phone.findServer()
        await pass(100)
        expect(phone.toasts).toEqual([STILL_TO_COME, ...news])
      }
    },
  )

  // The lot's request never ends, not even by an abort, so only the answer can free the button.
  test('an answer that comes while the lot is being asked counts at once', async () => {
    const answering = fetch
    vi.stubGlobal('fetch', (url: string, request: RequestInit) =>
      url.includes('auction-detail') ? new Promise(() => {}) : answering(url, request),
    )
    const offer = await bid()
    expect(offer.entry.isSending).toBe(true)
    sent[0]!.answer(0)
    await pass(100)
    expect([offer.entry.isSending, phone.toasts]).toEqual([false, ['出价成功']])
  })

  // The tap for 700 reads the lot while the answer to 600 arrives. Nothing more is sent, and the
  // two toasts belong to the two bids: one stops the tap, the other settles the 600.
  test.each([
    ['has been passed', passed, ['出价被超过', '出价被超过']],
    ['leads with less', leads, ['您已经是最高出价者，无法重复出价', '出价成功']],
  ])('who bids more meanwhile, and %s, reads no success of that', async (_name, later, news) => {
    detail = trails
    const offer = await bid()
    detail = later
    offer.onClickAdd()
    void offer.onClickOfferButton()
    sent[0]!.answer(0)
    await pass(100)
    expect([bids(), phone.toasts.slice(1)]).toEqual([['a amount=600'], news])
  })

  // The proxy limit is 700. Leading at 600 is a success below the limit, while a rival at 700
  // means defeat even though the server accepted the bid.
  test.each([
    ['has won the lot for less', leads, '系统代理出价成功'],
    ['was passed', passed, '出价被超过'],
  ])('whose late proxy bid %s hears so', async (_name, later, news) => {
    plusStorageSetItem('AuctionProxyConfirm', '1')
    detail = trails
    const { offer } = start({}, new AuctionOfferLogic({ bProxyBid: true }))
    offer.onClickAdd()
    void offer.onClickOfferButton()
    await pass(6000)
    detail = later
    sent[0]!.answer(0)
    await pass(100)
    expect(phone.toasts).toEqual([STILL_TO_COME, news])
  })

  test('who reads why it failed while he taps again has not sent it again', async () => {
    detail = trails
    const offer = await bid()
    const answering = fetch
    // Holds each reply back by 50 ms of faked time, so that the refusal overtakes the reading of
    // the lot.
    vi.stubGlobal('fetch', (url: string, request: RequestInit) =>
      promiseTimeout(50).then(() => answering(url, request)),
    )
    void offer.onClickOfferButton()
    sent[0]!.answer(1105)
    await pass(100)
    expect([bids(), phone.toasts.length]).toEqual([['a amount=600'], 2])
  })

  // The unanswered bid of one offer doesn't hold back an equal one from a new offer when the lot
  // shows that the user trails.
  test('who has left the page can send it again on a new one', async () => {
    detail = trails
    void start().offer.onClickOfferButton()
    void start().offer.onClickOfferButton()
    await pass(100)
    expect([bids(), phone.dialogs]).toEqual([['a amount=600', 'a amount=600'], []])
  })

  test('who does not lead can send it again, and reads what has become of that', async () => {
    detail = trails
    const offer = await bid()
    void offer.onClickOfferButton()
    await pass(100)
    // The first bid has been replaced by its repeat, so its answer is not told.
    sent[0]!.answer(0)
    await pass(100)
    expect([bids(), phone.toasts]).toEqual([['a amount=600', 'a amount=600'], [STILL_TO_COME]])
    detail = leads
    // A refusal, but the record shows the user in the lead at 600, and the record decides.
    sent[1]!.answer(1104)
    await pass(100)
    expect([phone.toasts.slice(1), phone.dialogs]).toEqual([['出价成功'], []])
  })
})

// Both questions hear the same event, so each must compare the key. After one has moved on to c, a
// yes for a has no taker.
test('of several in a window only the one that has asked bids, and not once its lot has gone', () => {
  plusStorageSetItem('AuctionOfferConfirm', '')
  const [one, other] = [start(), start({ unique_key: 'b' })]
  one.offer.onClickOfferButton()
  other.offer.onClickOfferButton()
  confirm('b')
  one.poll({ unique_key: 'c' })
  confirm('a')
  expect(bids()).toEqual(['b amount=600'])
})

// The first offer must read its lot before it can ask or refuse, and meanwhile the second opens
// its question. The late result is dropped, so the yes for a bids nothing and no toast covers the
// question about b.
test.each([
  ['a question', false],
  ['a refusal', true],
])('%s that the lot has held up gives way to the question about the next lot', async (_, self) => {
  plusStorageSetItem('AuctionOfferConfirm', '')
  const [one, other] = [start({ bSelfFirst: true }), start({ unique_key: 'b' })]
  detail = { auction: { unique_key: 'a', curr_price: 500, add_price: 100 }, record: [{ self }] }
  const late = one.offer.onClickOfferButton()
  other.offer.onClickOfferButton()
  await late
  for (const key of ['a', 'b']) confirm(key)
  expect([bids(), phone.toasts]).toEqual([['b amount=600'], []])
})

// A typed 550 below the next rung stays while the lot stands at 500, and gives way to 700 when it
// moves. Likewise 650 holds at 600 but not at 620.
test('the first generation keeps a typed amount within the fixed price, and sends no zero', () => {
  const typed = start({ nFixedPrice: 2000 }, AuctionCommonOffer())
  typed.offer.onType('550')
  expect([typed.poll(), typed.poll({ nCurPrice: 600 })]).toEqual([550, 700])
  typed.offer.onType('650')
  expect([typed.poll({ nCurPrice: 600 }), typed.poll({ nCurPrice: 620 })]).toEqual([650, 720])
  typed.offer.onType('9000')
  expect(typed.offer.entry.price).toBe(2000)

  const { offer } = start({ nAddPriceType: 3, nCurPrice: 0, bHaveRecord: false }, AuctionCommonOffer())
  offer.onClickReduce()
  offer.onClickOfferButton()
  expect([phone.toasts, sent]).toEqual([['出价不能超过一口价', '价格须要大于0'], []])
})

// One step from 1950 would be 2050, so the fixed price of 2000 is proposed. The 2 is the beginning
// of a new amount, and with the focus in the field the refusal must not overwrite it.
test('a lot one step below its fixed price takes that price, and what is typed on outlasts the answer', async () => {
  const { offer, answer } = start({ nCurPrice: 1950, nFixedPrice: 2000 }, AuctionCommonOffer())
  offer.onClickOfferButton()
  offer.entry.hasFocus = true
  offer.onType('2')
  await answer(1104, { current_price: 1960 })
  expect([bids(), offer.entry.price]).toEqual([['a amount=2000'], 2])
})
