/*
 * Drives the quick browsing feed as a user would, with touches, a mouse or a touch pad, and checks
 * both what the screen shows and which requests the sample server got. Most tests open a session
 * through `openSession`, act with `fingers`, and call `restsOn` before the next step, because a
 * turn takes time. Answers that must come late are tied to a `held` promise and released at a
 * chosen moment. Bids and other changes by the server are made straight on the phone's sample
 * data.
 */
import { expect, test } from 'vitest'
import { lotOf, lotsOf } from '../../../../sample/auction/house'
import { sharesOf } from '../../../../sample/auction/quick_browse'
import { lotKey, named } from '../../../../sample/auction/sessions'
import { woxGetStateID } from '../../../../src/widgets/places/region_tables'
import { framesAdvance, videoOf } from '../../live/video'
import { eventually, startPhone, type PhoneOptions, type TestPhone } from '../../phone'
import { see, tap } from '../../wallet/paying'
import { as, bidBy, plain, press, RIVAL, UNASKED } from '../bidding/bidder'
import { fingersOn, inView, restsOn } from './fingers'

const MAIN = 'mall/sc_quick_browse_list_main'
const FEED = 'mall/sc_quick_browse_list_sub'

/**
 * The feed sets the theme colour to black and other pages don't, so this tells whose bars are in
 * force.
 */
const hasDarkBars = ({ host }: TestPhone) =>
  host.evaluate(
    () => document.querySelector<HTMLMetaElement>('meta[name="theme-color"]')!.content === '#000000',
  )

/**
 * Gives a promise together with the function that resolves it, so that a test decides when an
 * answer arrives. `release` is set at once, since a promise runs its executor while it is being
 * constructed.
 */
function held() {
  let release!: () => void
  return { answer: new Promise<void>((resolve) => (release = resolve)), release }
}

/**
 * Opens the feed at lot number `first` of a session and returns once that lot is at rest. The lots
 * are cut to start there, so `lots[0]` is the one in view and `lots[1]` the next one down. The
 * page that is opened is `MAIN`, but the lots are in `FEED`.
 */
async function openSession(session = named.parent, first = 0, options?: PhoneOptions) {
  const phone = await startPhone(options)
  const lots = lotsOf(phone.sample, session).slice(first)
  await phone.open(MAIN, { TableType: 'subject', second_key: session.key, three_key: lots[0]!.key })
  const feed = phone.screen(FEED)
  await restsOn(feed, lots[0]!.name)
  return { phone, lots, feed, screen: inView(feed), fingers: await fingersOn(phone) }
}

test('the screen follows the finger, snaps back or turns, and each page of lots comes once', async () => {
  const { phone, lots, feed, screen, fingers } = await openSession()
  const top = () => screen.evaluate((screen) => screen.getBoundingClientRect().top)
  // The finger is still down after 70 pixels, so the screen is caught midway, more than 20 above
  // its place. Lifting it here brings the same lot back.
  await fingers.drag(0, -70)
  await eventually(top).toBeLessThan(-20)
  await fingers.up()
  await restsOn(feed, lots[0]!.name)

  const next = held()
  // The next page of lots is held back, so that the end of the first one is reached while its
  // answer is still due.
  phone.sample.delay('shuping.html', next.answer)
  // Nine turns lead from the first lot to `lots[9]`. A swipe of 90 is enough for a turn, where the
  // drag of 70 above was not.
  for (const lot of lots.slice(1, 10)) {
    await fingers.swipe(0, -90)
    await restsOn(feed, lot.name)
  }
  await eventually(() => phone.sent('shuping.html')).toHaveLength(2)
  await feed.locator('.quick-feed > .van-loading').waitFor()
  next.release()
  await feed.locator('.quick-feed > .van-loading').waitFor({ state: 'detached' })
  // However many lots have been passed, just three screens are in the document: the one in view
  // and its neighbours.
  await eventually(() => feed.locator('.lot-screen').count()).toBe(3)
  await fingers.swipe(0, -200)
  await restsOn(feed, lots[10]!.name)
  await fingers.swipe(0, 200)
  await restsOn(feed, lots[9]!.name)
  // The first request names the lot to start from and the second has an empty key. That there are
  // still two shows that going back and forth asked for no page again.
  expect(phone.sent('shuping.html').map(({ key }) => key)).toEqual([lots[0]!.key, ''])
})

test('who swipes on before a turn has ended finds the next screen there', async () => {
  const { lots, feed, fingers } = await openSession()
  // Listening in the capture phase stops the event before handlers in the bubbling phase get it,
  // so the feed can't rely on it to prepare the next screen.
  await feed.locator('.quick-feed > .swiper-wrapper').evaluate((screens) => {
    // However slow the machine, no turn ends.
    screens.addEventListener('transitionend', (event) => event.stopImmediatePropagation(), true)
  })
  for (const lot of lots.slice(1, 5)) {
    await fingers.swipe(0, -200)
    await restsOn(feed, lot.name)
    // The screens must still be recycled, although no turn has reported its end.
    expect(await feed.locator('.lot-screen').count()).toBeLessThanOrEqual(3)
  }
})

test('photos swipe sideways and zoom, a long press hides the text, and the video plays', async () => {
  // The lot at index 7 has two photos, which the check of the dots below needs.
  const { lots, feed, screen, fingers } = await openSession(named.parent, 7)
  const dot = () => screen.locator('.dots i').evaluateAll((dots) => dots.map(({ className }) => className))
  await screen.locator('.lot-photos.shown').waitFor()
  // The finger stays down without moving until the text has gone, and the text comes back when it
  // is lifted.
  await fingers.down()
  await screen.locator('.info.away').waitFor()
  await fingers.up()
  await screen.locator('.info:not(.away)').waitFor()

  const before = await dot()
  // The stroke is slanted, 150 to the left and 20 down. It must turn the photo and leave the lot
  // where it is.
  await fingers.swipe(-150, 20)
  // With two dots, moving on by one photo is the same as reversing their classes: active, plain
  // becomes plain, active.
  await eventually(dot).toEqual(before.toReversed())
  await restsOn(feed, lots[0]!.name)

  const photo = screen.locator('.lot-photos .swiper-slide-active img')
  const width = () => photo.evaluate((photo) => Math.round(photo.getBoundingClientRect().width))
  // The pinch must wait until the sideways slide has ended, which is when the photo's left edge is
  // at 0.
  await eventually(async () => (await photo.boundingBox())!.x).toBe(0)
  // The two fingers start about 78 pixels apart and end about 297 apart, which must widen the
  // photo to more than 600. Once they are lifted, it shrinks back to 375, the width of the screen.
  await fingers.down([150, 350], [210, 400])
  await fingers.move([130, 300], [230, 420])
  await fingers.move([100, 200], [260, 450])
  await eventually(width).toBeGreaterThan(600)
  await feed.locator('.title-bar').waitFor({ state: 'hidden' })
  await fingers.up()
  await eventually(width).toBe(375)
  await restsOn(feed, lots[0]!.name)

  await fingers.swipe(0, -200)
  await restsOn(feed, lots[1]!.name)
  await press(inView(feed), '播放视频')
  await framesAdvance(videoOf(feed))
  await tap(feed, '关闭视频')
  await feed.locator('video').waitFor({ state: 'detached' })
})

test('a fancier comes from a lot, likes, follows, bids, is outbid and finds the lot again', async () => {
  // The user comes from the page of a lot, so the feed has to open at that very lot.
  const phone = await startPhone({ as, storage: UNASKED })
  const lot = plain(lotOf(phone.sample, lotKey(named.parent, 3))!)
  lot.views = 400
  await tap(await phone.open('mall/sc_auction_goods_detail', { GoodsId: lot.key }), '快速浏览')
  const feed = phone.screen(FEED)
  const screen = inView(feed)
  const fingers = await fingersOn(phone)
  await restsOn(feed, lot.name)
  await screen.getByText('当前价').waitFor()

  // A refused like must leave the heart empty and the count at 100.
  phone.sample.answer('shuping-like.html', { code: 108 })
  await press(inView(feed), '点赞')
  await phone.toast('操作失败')
  await screen.locator('.like:not(.liked)', { hasText: '100' }).waitFor()
  phone.sample.answer('shuping-like.html')
  await fingers.doubleTap()
  await screen.locator('.liked', { hasText: '101' }).waitFor()
  // The lot is liked already, so this press sends nothing. The count of requests further down is
  // therefore 2: the refused like and the double tap.
  await press(inView(feed), '点赞')

  // The answer to the follow is held until the user is two lots further on, to show that it is
  // still credited to the lot it was asked for.
  const follow = held()
  phone.sample.delay(`follow-auction-${lot.key}-follow.html`, follow.answer)
  await screen.getByText('关注').click()
  // From lot 3 the first two swipes go on to 4 and 5, and the other two go back to 4 and 3. The
  // answer is released at lot 5.
  for (const [turn, index] of [4, 5, 4, 3].entries()) {
    await fingers.swipe(0, turn < 2 ? -200 : 200)
    await restsOn(feed, lotOf(phone.sample, lotKey(named.parent, index))!.name)
    if (turn === 1) follow.release()
  }
  await screen.getByText('取关').waitFor()
  await screen.locator('.liked', { hasText: '101' }).waitFor()
  // Leaving the lot and coming back must keep the like without sending it again.
  expect(phone.sent('shuping-like.html')).toHaveLength(2)

  await press(inView(feed), '竞拍')
  await press(phone.screen('mall/sc_auction_offer_bid_page'), /^出价竞拍/)
  await screen.locator('.current-price', { hasText: /￥1000\s*您/ }).waitFor()
  // The bid page must have closed by itself, leaving the feed on top.
  await eventually(async () => (await phone.pages()).at(-1)).toBe(FEED)
  // The rival's 1200 beats the user's 1000, so the lists opened next have to show that bid as out.
  bidBy(phone, RIVAL, lot, 1200)
  for (const tab of ['参拍', '关注']) {
    await feed.locator('.feed-tabs').getByText(tab).click()
    await screen.locator('.my-bid', { hasText: /￥1000\s*出局/ }).waitFor()
    await screen.locator('.liked', { hasText: '101' }).waitFor()
    // The user has bid on and followed this one lot, so each of the two lists holds a single
    // screen.
    expect(await feed.locator('.lot-screen').count()).toBe(1)
  }
})

test('photos load one at a time, and no more of a lot that he has left', async () => {
  const phone = await startPhone()
  const [, lot, next] = lotsOf(phone.sample, named.parent)
  const asked: string[] = []
  // Must be listening before the feed opens, or the first photo's request would be missed. The
  // addresses are decoded to compare them with the names in the sample data.
  phone.host.on('request', (request) => asked.push(decodeURI(request.url())))
  const isAsked = (photo: number) => asked.some((url) => url.includes(lot!.pictures[photo]!))
  const second = held()
  // A held request still counts as asked, since the browser reports it before the route lets it go
  // on.
  await phone.host.route(
    (url) => decodeURI(url.href).includes(lot!.pictures[1]!),
    (route) => second.answer.then(() => route.continue()),
  )
  await phone.open(MAIN, { TableType: 'subject', second_key: named.parent.key, three_key: lot!.key })
  const feed = phone.screen(FEED)
  await inView(feed).locator('.lot-photos.shown').waitFor()
  // The first photo has loaded and the second is under way, so the third must not have been asked
  // for yet.
  expect([0, 1, 2].map(isAsked)).toEqual([true, true, false])
  await (await fingersOn(phone)).swipe(0, -200)
  await restsOn(feed, next!.name)
  // The second photo arrives only now that the user is at the next lot. Were its arrival still to
  // start the third, the check at the end would find that request.
  second.release()
  await inView(feed).locator('.lot-photos.shown').waitFor()
  expect(isAsked(2)).toBe(false)
})

test('a broken photo gives way to the default one, and the half screens open over the feed', async () => {
  const { phone, lots, feed, screen } = await openSession(named.parent, 21)
  // Waits only for the mark in the document, not for the picture to be visible.
  await screen.locator('.lot-photos img[data-missing]').waitFor({ state: 'attached' })
  await press(screen, '基因认证')
  await see(phone.screen('auction_topic/half_dna_prove_exhibition'), lots[0]!.name)
  await phone.back()
  // The focus, too, brings a control into view.
  const owner = screen.getByRole('button', { name: '鸽主：' })
  // Scrolling the button to the middle could shift the whole feed along with it. The lot must be
  // back at the top before the click.
  await owner.evaluate((button) => button.scrollIntoView({ block: 'center' }))
  await restsOn(feed, lots[0]!.name)
  await owner.click()
  await see(phone.screen('mall/sc_half_dove_owner_info'), lots[0]!.bird!.owner)
})

test('a lot that was reached without a network comes when that is back', async () => {
  const { phone, lots, feed, screen, fingers } = await openSession()
  // The network goes before the swipe, so the turn itself must work without it, and only the lot's
  // details are lacking.
  await phone.offline()
  await fingers.swipe(0, -200)
  await restsOn(feed, lots[1]!.name)
  await phone.toast('网络连接异常')
  await phone.offline(false)
  // Nobody touches the screen between the network's return and this check: the feed has to ask
  // again by itself.
  await screen.getByText('当前价').waitFor()
})

test('who comes back to a lot reads that he is outbid, and finds the photo that he has left', async () => {
  const { phone, lots, feed, screen, fingers } = await openSession(named.parent, 7, { as })
  const lot = plain(lots[0]!)
  // The bid is made behind the feed's back. Opening another page and going back is what makes the
  // lot be read again.
  bidBy(phone, as, lot, 1000)
  await phone.open('mall/sc_quick_search_list_main')
  await phone.back()
  await screen.locator('.current-price', { hasText: /￥1000\s*您/ }).waitFor()
  await screen.locator('.lot-photos.shown').waitFor()
  // Moves to the second photo, so that the return further down can be checked to keep it and not
  // start again at the first.
  await fingers.swipe(-150, 20)
  await screen.locator('.dots i:nth-child(2).active').waitFor()

  await phone.open('mall/sc_quick_search_list_main')
  bidBy(phone, RIVAL, lot, 1200)
  await phone.back()
  await screen.locator('.my-bid', { hasText: /￥1000\s*出局/ }).waitFor()
  await screen.locator('.current-price', { hasText: '￥1200' }).waitFor()
  // The last dot is still the active one, so the new price came in without resetting the photos.
  expect(await screen.locator('.dots i').last().getAttribute('class')).toBe('active')
  await restsOn(feed, lot.name)
})

test('a coming lot takes no bid, and is shared only with its detail', async () => {
  const phone = await startPhone({ as })
  // While the detail is held, a press on the share button can't be carried out. It must wait and
  // then be sent once, not be lost.
  const detail = held()
  phone.sample.delay('shuping-detail.html', detail.answer, 2)
  await phone.open(MAIN, { TableType: 'subject', second_key: named.coming.key })
  const feed = phone.screen(FEED)
  await press(inView(feed), '转发')
  await press(inView(feed), '竞拍')
  await phone.toast('拍卖暂未开始，敬请关注')
  // The toast of the bid has shown by now, so the earlier press on the share button has had its
  // turn and yet sent nothing.
  expect(phone.sent('shuping-share.html')).toEqual([])
  detail.release()
  await eventually(() => [...sharesOf(phone.sample)]).toEqual([[lotKey(named.coming, 0), 1]])
})

test('every reset starts at the first lot, an overtaken list is dropped, and the bars follow', async () => {
  // Starts at the third lot, so that a reset can be told from staying in place: the pull must lead
  // to the first lot of the session, not back to this one.
  const { phone, feed, fingers } = await openSession(named.parent, 2)
  await eventually(() => hasDarkBars(phone)).toBe(true)
  await fingers.drag(0, 150)
  // The list is reset on lifting the finger, so the pull must first have gone far enough to be
  // marked.
  await feed.locator('.pull.pulled').waitFor()
  await fingers.up()
  await restsOn(feed, lotsOf(phone.sample, named.parent)[0]!.name)

  // Today's list is held while the user goes on to a live session. When it arrives at last, it
  // must not replace the lots in view.
  const today = held()
  phone.sample.delay('shuping.html', today.answer)
  await tap(feed, '热门')
  await feed.locator('.feed-menu').getByText('今日结拍').click()
  await feed.locator('.more[aria-current="true"]', { hasText: /^今日$/ }).waitFor()
  await tap(feed, '专题')
  await eventually(() => hasDarkBars(phone)).toBe(false)
  await tap(feed, named.live.name)
  const [first, second] = lotsOf(phone.sample, named.live)
  await restsOn(feed, first!.name)
  today.release()
  // Four lists have been asked for, each from its start: the opening one, the pull, today's and
  // the live session.
  expect(phone.sent('shuping.html').map(({ cursor }) => cursor)).toEqual(['0', '0', '0', '0'])

  await press(inView(feed), '收起直播')
  await fingers.swipe(0, -200)
  // The second lot of the live session follows the first, so the late list has not got in between.
  await restsOn(feed, second!.name)
  // Collapsing the tip on one lot holds for the next lot too, where it is opened again.
  await inView(feed).locator('.live-tip.collapsed').getByLabel('展开直播').click()
  await inView(feed).getByText('直播中').click()
  await eventually(phone.pages).toContain('seller_live/seller_video_live_main')
  await phone.back()
  await eventually(phone.pages).not.toContain('seller_live/seller_video_live_main')
  // Coming back from the live page must not fetch the list anew.
  expect(phone.sent('shuping.html')).toHaveLength(4)

  // The bars follow the page on top: light over the search, dark again over the feed, and light
  // once the feed is closed.
  await press(feed, '搜索')
  await eventually(() => hasDarkBars(phone)).toBe(false)
  await press(phone.screen('mall/sc_quick_search_list_main'), '返回')
  await eventually(() => hasDarkBars(phone)).toBe(true)
  await press(feed, '返回')
  await eventually(() => hasDarkBars(phone)).toBe(false)
})

test('同城 takes the default province without a position, the own with one, or a picked one', async () => {
  const phone = await startPhone()
  const feed = phone.screen(FEED)
  // The menu opens from the label at the top, so each choice takes two clicks.
  async function choose(entry: string) {
    await feed.locator('.more').click()
    await feed.locator('.feed-menu').getByText(entry).click()
  }
  // Checks the label, the state in the latest request and that a lot is in view. The request is
  // polled, as the label may change before it is sent.
  async function shows(name: string, state: string) {
    await feed.locator('.more', { hasText: name }).waitFor()
    await eventually(() => phone.sent('shuping.html').at(-1)).toMatchObject({ type: 'address', state })
    await inView(feed).waitFor()
  }
  // Makes the sample phone refuse its position until the key is removed below.
  await phone.host.evaluate(() => localStorage.setItem('sample:position', 'refused'))
  await phone.open(MAIN, { TableType: 'address' })
  await shows('同城', '0')
  await choose('同城')
  // With the position refused, the choice falls to 河北; with one, the same entry leads to 北京 at the
  // end.
  await shows('河北', woxGetStateID('河北'))
  // Choosing the province that is already set opens the list of regions, where 全部 goes back to
  // state 0.
  await choose('河北')
  await tap(phone.screen('vexa_common_region_select'), '全部')
  await shows('同城', '0')
  await phone.host.evaluate(() => localStorage.removeItem('sample:position'))
  await choose('同城')
  await shows('北京', woxGetStateID('北京'))
})

test('a search that failed or found nothing is sent again, and a card leads into the feed', async () => {
  const phone = await startPhone()
  const search = await phone.open('mall/sc_quick_search_list_main')
  const grid = phone.screen('mall/sc_quick_search_list_sub')
  await see(search, '搜索历史')
  // The first search finds nothing and the second fails. Neither may be kept as the answer for
  // this word, so the same word is sent again each time.
  phone.sample.answer('search-shupingAuction-1.html', { code: 0, data: [] })
  await tap(search, '决赛')
  await see(grid, '未找到相关商品')
  phone.sample.answer('search-shupingAuction-1.html', { code: 108 })
  await press(search, '搜索')
  await see(grid, '操作失败')
  phone.sample.answer('search-shupingAuction-1.html')
  await press(search, '搜索')
  const names = grid.locator('h3')
  // Scrolling to the twentieth card makes the grid load more, which brings the twenty-fifth.
  await names.nth(19).scrollIntoViewIfNeeded()
  await names.nth(24).waitFor()
  // This word now has results, so the press sends nothing more: three requests are counted below,
  // for four searches.
  await press(search, '搜索')
  const name = await names.nth(24).innerText()
  await names.nth(24).click()

  const feed = phone.screen('mall/sc_quick_browse_search_sub')
  await restsOn(feed, name)
  expect(phone.sent('search-shupingAuction-1.html')).toHaveLength(3)
  // The word was searched for four times but is kept once in the history.
  expect(await phone.stored('QuickBrowseSearchHistory')).toBe('["决赛"]')
  const fingers = await fingersOn(phone)
  // The chosen card is at index 24, so the feed goes on with 25. Seventeen swipes lead to lot 41,
  // beyond the cards that the grid was seen to load.
  for (const lot of lotsOf(phone.sample, named.parent).slice(25, 42)) {
    await fingers.swipe(0, -200)
    await restsOn(feed, lot.name)
  }

  const open = await phone.pages()
  await press(feed, '搜索')
  // The search opens on top of the pages already there, and going back must restore exactly those.
  await eventually(phone.pages).toEqual([...open, 'mall/sc_quick_search_list_main'])
  await phone.back()
  await eventually(phone.pages).toEqual(open)
})

test('a mouse turns the lots and likes', async () => {
  const { phone, lots, feed, screen } = await openSession(named.parent, 0, { as, isDesktop: true })
  const { mouse } = phone.host
  // On a desktop the phone need not start at the window's corner, so the mouse is placed relative
  // to the screen.
  const { x, y } = (await screen.boundingBox())!
  await mouse.move(x + 180, y + 400)
  await mouse.down()
  await mouse.move(x + 180, y + 200, { steps: 5 })
  await mouse.up()
  await restsOn(feed, lots[1]!.name)
  await press(inView(feed), '点赞')
  await eventually(() => phone.sent('shuping-like.html')).toEqual([{ key: lots[1]!.key }])
  // A touch pad tells of a stroke for a second, and the next one ends that.
  const stroke = [1, 4, 12, 25, 40, 50, ...Array.from({ length: 60 }, (_, index) => 50 * 0.95 ** index)]
  // The stroke has 66 steps of 16 ms, 1056 ms in all, rising to 50 and fading to about 2.4. The
  // second one starts 36 ms after the last step of the first, too short a pause to tell them
  // apart. Its rise must do that, and each stroke must turn one lot only.
  for (const [start, lot] of [
    [1e6, lots[2]!],
    [1e6 + stroke.length * 16 + 20, lots[3]!],
  ] as const) {
    await screen.evaluate(
      (screen, { start, stroke }) => {
        for (const [index, deltaY] of stroke.entries()) {
          const event = new WheelEvent('wheel', { deltaY, bubbles: true })
          // An event's own time can't be assigned, so it is defined over. The steps are dispatched
          // in one go and yet appear 16 ms apart.
          Object.defineProperty(event, 'timeStamp', { value: start + index * 16 })
          screen.dispatchEvent(event)
        }
      },
      { start, stroke },
    )
    await restsOn(feed, lot.name)
  }
})

test('a visitor comes from the home page to the hot lots and on to a label of the server', async () => {
  const phone = await startPhone({ start: 'vexa_home' })
  // The event is dispatched straight to the element, without waiting for it to be in view or free
  // of others above it.
  await phone.screen('vexa_home').getByText('快速看鸽').dispatchEvent('click')
  const feed = phone.screen(FEED)
  await inView(feed).waitFor()
  await tap(feed, '热门')
  await feed.locator('.feed-menu').getByText('直播中').click()
  // The live lots come with the most viewed first. `toSorted` leaves the sample's own order as it
  // was.
  await restsOn(feed, lotsOf(phone.sample, named.live).toSorted((a, b) => b.views - a.views)[0]!.name)
  expect(phone.sent('shuping.html').map(({ type }) => type)).toEqual(['hot', 'live'])
  // A visitor has no account to follow with, so the press leads to the login.
  await press(inView(feed), '关注')
  await eventually(phone.pages).toContain('account_login')
})
