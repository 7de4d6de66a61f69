/*
 * Tests the page of a single lot: how it loads, polls, moves to the next lot, takes follows and
 * reminders, and opens other pages. The tests work on both sides at once, tapping on the test
 * phone while they change the lot in the sample or hold back an answer to fix the order of events.
 * Many check that a late or failed answer leaves the page with the lot it shows. Holds and
 * refusals are set before the tap or the opening that sends the request, or the answer could slip
 * through.
 */
import { expect, test } from 'vitest'
import { lotOf, nextPrice, rivalBids } from '../../../../sample/auction/house'
import { ADVERTISED_LOT } from '../../../../sample/auction/lots'
import { listedLot } from '../../../../sample/auction/records'
import { lotKey, named } from '../../../../sample/auction/sessions'
import { MINUTE } from '../../../../sample/kit'
import type { PhotoItem } from '../../../../src/widgets/pictures/pages'
import { framesAdvance, videoOf } from '../../live/video'
import { eventually, startPhone, type PhoneOptions, type TestPhone } from '../../phone'
import { doubleTap, holdBack, isInSight } from '../../steps'

const PAGE = 'mall/sc_auction_goods_detail'
const as = '10026001'

/**
 * Returns once the lot's name is on the page, so a test that looks at the loading itself opens the
 * page on its own. The lot it returns is the sample's record, so a change to it shows in later
 * answers.
 */
async function openLot(GoodsId = ADVERTISED_LOT, options?: PhoneOptions) {
  const phone = await startPhone(options)
  const page = await phone.open(PAGE, { GoodsId })
  await page.locator('.lot-name').waitFor()
  return { phone, page, lot: lotOf(phone.sample, GoodsId)! }
}

const opens = (phone: TestPhone, page: string) => eventually(phone.pages).toContain(page)
/**
 * The function runs in the browser, where phone is the page's global and not the test's object.
 */
const extrasOfTop = ({ host }: TestPhone) => host.evaluate(() => phone.windows.list.at(-1)!.extras)
/**
 * Fires the page's own refresh event, so a test needn't wait for the next poll. The page has to be
 * open, or find yields nothing to fire on.
 */
const refresh = ({ host }: TestPhone) =>
  host.evaluate(() => phone.windows.find('sc_auction_goods_detail')!.fire('RefreshMallAuctionDetails'))

test('a poll changes the price, and leaves the video and the place alone; a move closes the video', async () => {
  const { phone, page, lot } = await openLot()
  await page.getByLabel('播放视频').click()
  const video = videoOf(page).first()
  await framesAdvance(video)
  // Looped, so that the video can't reach its end before its frames are checked a second time.
  await video.evaluate((element: HTMLVideoElement) => (element.loop = true))
  await page.locator('main').evaluate((main) => (main.scrollTop = 90))

  // The price has to be worked out before the rival bids, because that bid changes what comes
  // next.
  const price = nextPrice(lot)
  rivalBids(phone.sample, lot)
  await page.getByText(`当前最高出价：￥${price}`).waitFor()
  await framesAdvance(video)
  expect(await page.locator('main').evaluate((main) => main.scrollTop)).toBe(90)

  await page.getByText('下一羽').click()
  await page.locator('.lot-name', { hasText: '决赛亚军' }).waitFor()
  expect(await page.getByText('退出视频').count()).toBe(0)
})

test('the way into the hall keeps its room until the answer; a refusal is told, and the next lot asks again', async () => {
  const phone = await startPhone()
  const arrive = holdBack(phone, /current-info/)
  phone.sample.answer(/current-info/, { code: 108 })
  const page = await phone.open(PAGE, { GoodsId: ADVERTISED_LOT })
  // The card lies below the way into the hall, so its top tells whether room is kept above it.
  const top = () => page.locator('.base').evaluate((card) => card.getBoundingClientRect().top)
  // Measured while the answer is held back, so this is the place of the card with the room still
  // empty.
  const before = await top()
  arrive()
  await phone.toast('操作失败')
  // After the refusal there is nothing to fill the room, so the card has to move up.
  await eventually(top).toBeLessThan(before)

  phone.sample.answer(/current-info/)
  await page.getByText('下一羽').click()
  await page.getByText('即将结拍').waitFor()
  // The same number as before shows that the way into the hall fits exactly into the room kept for
  // it, and nothing jumps when it arrives.
  expect(await top()).toBe(before)
})

test('cards keep the page loaded: it asks nothing before the tap, and shows the tapped lot each time', async () => {
  const phone = await startPhone()
  const lots = [ADVERTISED_LOT, lotKey(named.parent, 1)].map((key) => lotOf(phone.sample, key)!)
  const list = await phone.mount('lot_cards', { lots: lots.map((lot) => listedLot(phone.sample, lot)) })
  // Counts the pages that are loaded ahead and wait for a lot.
  const waiting = () =>
    phone.host.evaluate(() => globalThis.phone.windows['spares'].filter(({ start }) => start).length)
  for (const [index, { key }] of lots.entries()) {
    // Checked before each tap, so the page used up by the first card must have been replaced by
    // the second round.
    await eventually(waiting).toBe(1)
    // The page may be loaded early, but the request for this lot may only go out with the tap.
    expect(phone.sent(`auction-detail-${key}.html`)).toEqual([])
    const title = list.locator('h3').nth(index)
    await title.click()
    const name = await phone.screen(PAGE).locator('main .lot-name').innerText()
    expect(await title.textContent()).toContain(name)
    await phone.back()
    // The next round must not start while the old page is still there, or its name could be read
    // in place of the new one.
    await eventually(phone.pages).not.toContain(PAGE)
  }
})

test('what a card has told of its lot stays unseen until the answer is there', async () => {
  const phone = await startPhone()
  const lot = listedLot(phone.sample, lotOf(phone.sample, ADVERTISED_LOT)!)
  const list = await phone.mount('lot_cards', { lots: [lot] })
  const arrive = holdBack(phone, `auction-detail-${lot.unique_key}.html`)
  await list.locator('h3').click()
  const page = phone.screen(PAGE)
  await page.getByText('正在加载中').waitFor()
  // The card has handed the name over already, so it may be in the page, but not in sight.
  expect(await page.getByText(lot.name).isVisible()).toBe(false)
  arrive()
  await page.locator('main .lot-name', { hasText: lot.name }).waitFor()
  // A single name is left, so the answer has replaced what the card told and not added to it.
  expect(await page.locator('.lot-name').count()).toBe(1)
})

test('the floating menu is there before a slow answer, and stays open when that comes', async () => {
  const phone = await startPhone()
  const arrive = holdBack(phone, `auction-detail-${ADVERTISED_LOT}.html`)
  const page = await phone.open(PAGE, { GoodsId: ADVERTISED_LOT })
  await page.getByText('账户/指南').click()
  arrive()
  // This button stands for the arrival of the answer. Without the wait, the check below could pass
  // before anything has changed.
  await page.getByLabel('更多').waitFor()
  expect(await page.getByText('拍卖指南', { exact: true }).isVisible()).toBe(true)
})

test('while a move is under way, taps are for the lot that is shown', async () => {
  const { phone, page } = await openLot(ADVERTISED_LOT, { as })
  // Holds back the second lot, so the page still shows the first while the move is under way.
  const arrive = holdBack(phone, `auction-detail-${lotKey(named.parent, 1)}.html`)
  await page.getByText('下一羽').click()
  await page.getByRole('button', { name: '关注' }).click()
  await page.getByText('已关注').waitFor()
  // The path names the lot on screen, not the one that is being fetched.
  expect(phone.sent(`follow-auction-${ADVERTISED_LOT}-follow.html`)).toHaveLength(1)
  arrive()
  await page.locator('.lot-name', { hasText: '决赛亚军' }).waitFor()
  // The follow belongs to the first lot and must not be carried over to the second.
  expect(await page.getByText('已关注').count()).toBe(0)
})

test('a double tap moves on by one lot, and a failed move returns to the lot that is shown', async () => {
  const { phone, page } = await openLot()
  const [second, third] = [1, 2].map((index) => lotKey(named.parent, index))
  await doubleTap(page.getByText('下一羽'), 100)
  await page.locator('.lot-name', { hasText: lotOf(phone.sample, second)!.name }).waitFor()
  // The second tap comes while the first move is under way. If it counted, the third lot would
  // have been asked for.
  expect(phone.sent(`auction-detail-${third}.html`)).toEqual([])

  phone.sample.lose(`auction-detail-${third}.html`)
  await page.getByText('下一羽').click()
  await page.getByText('信息未更新').waitFor()
  await refresh(phone)
  // A refresh asks for the lot that the page believes it is on. After the failed move that must be
  // the second again, or the page would show one lot and update another.
  await eventually(() => phone.sample.requests.at(-1)!.path).toBe(`auction-detail-${second}.html`)
})

test('the options unfollow only when the server agrees', async () => {
  const { phone, page } = await openLot(ADVERTISED_LOT, { as })
  const menu = phone.screen('mall/auction_opt_view')
  const choose = async (row: string) => {
    await page.getByLabel('更多').click()
    await menu.getByText(row).click()
  }
  await choose('添加关注')
  await page.getByText('已关注').waitFor()
  phone.sample.answer(/-cancel/, { code: 108 })
  await choose('取消关注')
  await phone.toast('操作失败')
  // Takes the refusal back. The menu must still offer 取消关注 then, which shows that the failed try
  // has not changed the state.
  phone.sample.answer(/-cancel/)
  await choose('取消关注')
  await phone.toast('取消关注成功')
  await page.getByText('已关注').waitFor({ state: 'detached' })
})

test('a guest must log in to follow, the seller cannot bid, a manager has no footer', async () => {
  const guest = await openLot()
  await guest.page.getByRole('button', { name: '关注' }).click()
  await opens(guest.phone, 'account_login')

  // The account that owns the session's seller is logged in, so the lot is its own.
  const seller = await openLot(ADVERTISED_LOT, { as: named.parent.seller.owner })
  await seller.page.getByText('我要竞拍').click()
  await seller.phone.toast('商家不能购买自己的商品')

  const manager = await openLot(ADVERTISED_LOT, { as: 'vexa010000' })
  expect(await manager.page.locator('footer').count()).toBe(0)
})

test('the page asks when the time runs out, and then shows the deal', async () => {
  const phone = await startPhone()
  const lot = lotOf(phone.sample, ADVERTISED_LOT)!
  // Without rival times no bid comes in between, which would put off the end.
  Object.assign(lot, { rivalTimes: [], end: phone.sample.clock.now() + 600 })
  const page = await phone.open(PAGE, { GoodsId: lot.key })
  await page.getByText('距结束').waitFor()
  // Of the 600 until the end 2 are left. The refresh tells the page so, and it has to count down
  // the rest and ask for the result by itself.
  phone.sample.clock.advance(598)
  await refresh(phone)
  await page.getByText('成交价￥').waitFor()
  await page.getByText('成交人：').waitFor()
})

test('a bid is possible from the first second on', async () => {
  const phone = await startPhone({ as })
  const lot = lotOf(phone.sample, ADVERTISED_LOT)!
  const { start } = lot
  lot.start = phone.sample.clock.now() + 600
  const page = await phone.open(PAGE, { GoodsId: lot.key })
  await page.getByText('即将开始').waitFor()
  // The start is put back in the sample alone, without a refresh, so the tap may meet a page that
  // still counts down. It has to lead to the bid all the same.
  lot.start = start
  await page.locator('.bid-button').click()
  await opens(phone, 'mall/sc_auction_offer_bid_page')
})

test('a late bid puts off the end in every place of the page', async () => {
  const phone = await startPhone()
  const lot = lotOf(phone.sample, ADVERTISED_LOT)!
  Object.assign(lot, { rivalTimes: [], end: phone.sample.clock.now() + 60 })
  const page = await phone.open(PAGE, { GoodsId: lot.key })
  // The two dots step up to the parent element, so the text covers the whole row, the time as well
  // as its label.
  const row = page.locator('.pigeon-rows').getByText('结束时间').locator('..')
  const before = await row.innerText()
  rivalBids(phone.sample, lot)
  // The end was 60 away, so the rival's bid counts as late. The row further down has to follow
  // too, not just the countdown.
  await eventually(() => row.innerText()).not.toBe(before)
})

test('from the home page to a reminder, which arrives as a push message', async () => {
  const phone = await startPhone({ as, start: '', isOwn: true })
  // Waits until the page has marked itself ready for push messages, since the reminder at the end
  // arrives as one.
  await phone.host.locator('html[data-push]').waitFor()
  const home = phone.screen('vexa_home')
  // The picture's name stands encoded in its address, so the search has to encode it too. Sending
  // the event directly works even where a real click would find the picture out of sight or
  // covered.
  await home
    .locator(`img[src*="${encodeURIComponent('冠军鸽拍卖')}"]`)
    .first()
    .dispatchEvent('click')
  // With notices denied, the dialog has to offer the way to allow them, which is used next.
  await phone.host.evaluate(() => localStorage.setItem('sample:POST_NOTIFICATIONS', 'denied'))
  await phone.screen(PAGE).getByRole('button', { name: '提醒' }).click()

  const dialog = phone.screen('mall/sc_subscribe_remind')
  await dialog.getByText('去开启').click()
  await phone.host.getByRole('button', { name: '允许', exact: true }).click()
  await doubleTap(dialog.getByText('确认'))
  await dialog.getByText('订阅成功，届时将会以手机短信、App通知提醒您').waitFor()
  // The double tap on 确认 may send only one subscription.
  expect(phone.sent(`remind-subscribe-4-${ADVERTISED_LOT}.html`)).toHaveLength(1)
  await dialog.getByText('确认').click()
  await phone.back()
  await eventually(phone.pages).not.toContain(PAGE)

  const { sample } = phone
  // Moves the clock to 19 minutes before the end. With three hours left, that is a jump of two
  // hours and 41 minutes.
  sample.clock.advance(lotOf(sample, ADVERTISED_LOT)!.end - sample.clock.now() - 19 * MINUTE)
  await phone.host.locator('.notice', { hasText: '即将结拍' }).click()
  // The page opened from the notice must know of the subscription, and say so instead of taking a
  // second one.
  await phone.screen(PAGE).getByRole('button', { name: '提醒' }).click()
  await phone.toast('您已经订阅过了')
})

test('a browser that receives no push messages is asked for no notices, and promised none', async () => {
  const { phone, page } = await openLot(ADVERTISED_LOT, { as })
  // Until the push part exists the condition is falsy and is tried again. Once it is there, delete
  // removes it and returns true, which ends the wait.
  await phone.host.waitForFunction(() => window.phone.outside.push && delete window.phone.outside.push)
  // On a phone with push this would bring up the request to allow notices. Here the dialog has to
  // speak of text messages only.
  await phone.host.evaluate(() => localStorage.setItem('sample:POST_NOTIFICATIONS', 'denied'))
  await page.getByRole('button', { name: '提醒' }).click()
  const dialog = phone.screen('mall/sc_subscribe_remind')
  await dialog.getByText('提醒将通过手机短信发送给您').waitFor()
  await dialog.getByText('确认').click()
  await dialog.getByText('届时将会以手机短信提醒您').waitFor()
})

test('a broken picture keeps its place among the photos', async () => {
  const { phone, page, lot } = await openLot(lotKey(named.parent, 21))
  await page.locator('.goods-intro > img').nth(2).click()
  await opens(phone, 'photo_swipe_view')
  const { PhotoItems, OpenIndex } = (await extrasOfTop(phone)) as {
    PhotoItems: PhotoItem[]
    OpenIndex: number
  }
  // Compares the address and not just the index. If a broken picture were dropped from the list,
  // those after it would move up, and index 2 could open the picture that belongs to index 3.
  expect(PhotoItems[OpenIndex]!.src).toContain(lot.pictures[2])
})

test.each([
  [named.oneByOneHall, '进入大厅', { unique_key: named.oneByOneHall.key }],
  [named.parent, '进入查看', { GoodsId: ADVERTISED_LOT }],
  [named.videoHall, '进入直播', { unique_key: named.videoHall.key }],
])('the banner leads on from $0.name', async (session, button, extras) => {
  const { phone, page } = await openLot(lotKey(session, 20))
  // Panels have a parent, so the last window without one is the screen in front. Its extras are
  // compared because the banner may lead to the same page with another lot.
  const extrasOfScreen = () =>
    phone.host.evaluate(() => window.phone.windows.list.findLast(({ parent }) => !parent)!.extras)
  const first = await extrasOfScreen()
  // Two openings of a page within five seconds would be one window.
  await page.locator('main').evaluate(() => {
    const { now } = Date
    Date.now = () => now() + 10000
  })
  await page.getByText(button).click()
  // The old extras could still be read right after the tap, so the test waits for a change before
  // it looks at the content.
  await eventually(extrasOfScreen).not.toEqual(first)
  expect(await extrasOfScreen()).toMatchObject(extras)
})

test('the floating menu is carried by a mouse, and snaps to the nearer side', async () => {
  const { phone, page } = await openLot(ADVERTISED_LOT, { isDesktop: true })
  const handle = page.getByText('账户/指南')
  // On a desktop the page needn't begin at the window's corner, so places are counted from this
  // frame.
  const frame = (await page.locator('main').boundingBox())!
  await handle.hover()
  await phone.host.mouse.down()
  // Moves in four steps, so that the page sees a drag and not one jump.
  await phone.host.mouse.move(frame.x + 120, frame.y + 30, { steps: 4 })
  await phone.host.mouse.up()
  const box = (await handle.boundingBox())!
  // Let go 120 from the left, the handle goes to the left edge. Its top comes to rest at a
  // fifteenth of the frame's width, which is 25 for a width of 375.
  expect([box.x - frame.x, box.y - frame.y].map(Math.round)).toEqual([0, Math.round(frame.width / 15)])
  // Letting go at the end of a drag must not count as a tap that opens the menu.
  expect(await page.getByText('我的账户').count()).toBe(0)
  await handle.click()
  expect((await page.getByText('我的账户').boundingBox())!.y).toBeGreaterThan(box.y)
})

test('the floating menu is carried by a finger', async () => {
  const { phone, page } = await openLot()
  const handle = page.getByText('账户/指南')
  const { x, y } = (await handle.boundingBox())!
  // Playwright's own touchscreen can only tap, so the drag is sent as single touch events through
  // the devtools, which needs a Chromium browser.
  const devtools = await phone.host.context().newCDPSession(phone.host)
  await devtools.send('Input.dispatchTouchEvent', {
    type: 'touchStart',
    touchPoints: [{ x: x + 20, y: y + 20 }],
  })
  // Passes 250 first and is let go at 100, so the last place decides the side, and the handle ends
  // at 0.
  for (const x of [250, 100])
    await devtools.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x, y: 400 }] })
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await eventually(async () => (await handle.boundingBox())!.x).toBe(0)
})

test("a card's owner line shows only the owner asked for last, whose trades it looks up", async () => {
  const phone = await startPhone()
  const lots = [0, 30].map((index) =>
    listedLot(phone.sample, lotOf(phone.sample, lotKey(named.pigeons, index))!),
  )
  const list = await phone.mount('lot_cards', { lots })
  const panel = phone.screen('mall/sc_half_dove_owner_info')
  // Holds back the answer for the first owner, so that it comes after the panel has been closed
  // and opened for the second.
  const arrive = holdBack(phone, /dove-user-info/)
  await list.getByText(lots[0]!.dove_owner!).click()
  await panel.getByLabel('关闭').click()
  await list.getByText(lots[1]!.dove_owner!).click()
  await panel.getByRole('heading', { name: lots[1]!.dove_owner }).waitFor()
  // The late answer must change neither the heading nor the name that the trade search gets, so
  // both are checked after it.
  arrive()
  await panel.getByText('历史成交查询').click()
  await opens(phone, 'tools/half_owner_trade_query_main')
  expect(await extrasOfTop(phone)).toMatchObject({ Keyword: lots[1]!.dove_owner })
  await panel.getByRole('heading', { name: lots[1]!.dove_owner }).waitFor()
})

test('the first-generation page has a guest log in before a purchase, and walks to the next lot', async () => {
  const phone = await startPhone()
  const page = await phone.open('auction_details', { GoodsId: lotKey(named.parent, 3) })
  await page.getByText('下一个').click()
  await page.getByText('一口价购买').click()
  await opens(phone, 'account_login')
  // The guest is stopped before anything is sent, so no purchase may be on record.
  expect(phone.sent('buy.html')).toEqual([])
})

test('after a move the coupon list is that of the lot shown', async () => {
  const { phone, page } = await openLot(ADVERTISED_LOT, { as })
  await page.getByText('领券：').click()
  await eventually(() => extrasOfTop(phone)).toMatchObject({ GoodsId: ADVERTISED_LOT })
  // The list has to be closed to reach the page beneath it. The long form globalThis.phone is for
  // the type checker, to which phone alone would mean the test's own variable.
  await phone.host.evaluate(() => globalThis.phone.windows.find('mall_details_coupons_list_main')!.hide())
  await page.getByText('下一羽').click()
  await page.locator('.lot-name', { hasText: '决赛亚军' }).waitFor()
  await page.getByText('领券：').click()
  // The coupon list has been opened for the first lot already, so this catches extras that are
  // kept from that time.
  await eventually(() => extrasOfTop(phone)).toMatchObject({ GoodsId: lotKey(named.parent, 1) })
})

test('the title tabs lead to their blocks, and follow the scrolling', async () => {
  const { page } = await openLot(lotKey(named.rings, 0))
  const current = () => page.locator('.tabs [aria-current=true]').innerText()
  await page.getByText('同场商品').waitFor()
  await page.getByRole('button', { name: '出价', exact: true }).click()
  // The block has to stop at 80 and not at 0, with room left above it. The value is rounded
  // because scrolling can end on a fraction.
  await eventually(async () => Math.round((await page.locator('[data-tab="1"]').boundingBox())!.y)).toBe(80)
  expect(await current()).toBe('出价')
  expect(await isInSight(page.getByText('查看记录'))).toBe(true)
  await eventually(async () => {
    // Each try changes the position, from 80 to 0, then to 1, then to 0 again. Setting the same
    // value twice would cause no scroll event, and the tabs would have nothing to follow.
    await page.locator('main').evaluate((main) => (main.scrollTop = Number(!main.scrollTop)))
    return current()
  }).toBe('商品')
})

test('the block of a tapped tab stays in view when the pictures above it come late', async () => {
  const phone = await startPhone({ isOwn: true })
  let arrive!: () => void
  // Keeps the promise's resolve function outside, so the test can release all the waiting pictures
  // at once by calling arrive.
  const arrived = new Promise<void>((resolve) => (arrive = resolve))
  const tall = {
    contentType: 'image/svg+xml',
    body: '<svg xmlns="http://www.w3.org/2000/svg" width="300" height="900"/>',
  }
  // The pictures wait until they are released, and then come 900 high, enough to push the block
  // far out of view if the page did nothing.
  await phone.host.route('**/static/**', (route) => arrived.then(() => route.fulfill(tall)))
  const page = await phone.open(PAGE, { GoodsId: lotKey(named.parent, 1) })
  const row = page.getByText('同场商品')
  await row.waitFor()
  // As on an iPhone, which doesn't keep the place by itself.
  await page.locator('main').evaluate((main) => (main.style.overflowAnchor = 'none'))
  await page.getByRole('button', { name: '同场', exact: true }).click()
  // The row counts as in view while its top is above 812, the bottom edge of the screen.
  const isInView = async () => (await row.boundingBox())!.y < 812
  await eventually(isInView).toBe(true)
  // Lets the scrolling come to rest, so that the pictures arrive after the move and not in the
  // middle of it.
  await phone.host.waitForTimeout(300)

  arrive()
  const picture = page.locator('.goods-intro > img').last()
  // The natural width is 0 until a picture has loaded. Without this wait, the check below could
  // pass on the old layout, before anything has been pushed down.
  await eventually(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
  await eventually(isInView).toBe(true)
})
