/*
 * Takes viewers through a seller's live room: chat, bidding, buying, the goods list and the video,
 * each against state that the test changes in the sample. The overlay, with talk and goods, and
 * the player below it are separate screens. Most tests get handles from stillLive, change the lot,
 * stream or broker through them, and wait for the room to follow by poll or message. Lost, failing
 * and held-back answers check that the room recovers and that an older answer does not undo a
 * newer state.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { SAMPLE_PASSWORD } from '../../../../sample/account/users'
import { HOUR } from '../../../../sample/kit'
import { loseBroker } from '../../../../sample/live/broker'
import { say, withdraw } from '../../../../sample/live/chat_rooms'
import { SELLER_LIVES } from '../../../../sample/live/seller_lives'
import { setStreamState, streamOf } from '../../../../sample/live/streams'
import { articleOf } from '../../../../sample/mall/catalogue'
import { as, bidBy, press, proposes, RIVAL, UNASKED } from '../../auction/bidding/bidder'
import { plain } from '../../mall/orders/ordering'
import { eventually, startPhone, type TestPhone } from '../../phone'
import { holdBack, setHidden } from '../../steps'
import { answerPayer, OFFLINE, PAY_PASSWORD, see, tap, typeKeys } from '../../wallet/paying'
import { framesAdvance, refuseSound, videoOf } from '../video'
import { overlayOf, playerOf, ROOM, stillLive } from './viewer'

const { onAir, announced } = SELLER_LIVES
const LIST = 'seller_live/seller_live_list_sub'
const LIST_FRAME = 'seller_live/seller_live_list_main'

/**
 * Returns the overlay, where the talk and the goods are; tests that watch the video ask for the
 * player separately.
 */
async function enter(phone: TestPhone, unique_key = onAir) {
  await phone.open(ROOM, { unique_key })
  return overlayOf(phone)
}

/**
 * Zero means that the log stands at its newest line; callers accept anything below 2 pixels
 * because scroll positions can be fractional.
 */
const hiddenBelow = (log: Locator) =>
  log.evaluate((area) => area.scrollHeight - area.clientHeight - area.scrollTop)

/** A playing video costs more than all the rest of a room. */
const cutVideo = ({ sample }: TestPhone) => setStreamState(streamOf(sample, onAir), 'cut')

test('a guest comes from the home page, sees the video, logs in and chats', async () => {
  const phone = await startPhone({ start: 'vexa_home' })
  const { live } = stillLive(phone)
  await tap(phone.screen('vexa_home'), '商家直播')
  await tap(phone.screen(LIST), live.title)
  // The comparison covers the whole record: the list was asked for once, and from the home page
  // with an empty filter.
  expect(phone.sent('live-seller-list-1.html')).toEqual([{ show: '' }])
  const room = overlayOf(phone)
  await framesAdvance(videoOf(playerOf(phone)))

  await tap(room, '说点什么')
  const login = phone.screen('account_login_sub')
  await tap(login, '密码登录')
  await login.locator('.van-checkbox__icon').click()
  await login.getByPlaceholder('手机号').fill(as)
  await login.getByPlaceholder('密码').fill(SAMPLE_PASSWORD)
  await login.getByPlaceholder('密码').press('Enter')
  // The tags must be shown as text, so the same string is looked for in the room.
  await room.getByPlaceholder('说点什么').fill('<b>好鸽</b>')
  await tap(room, '发送')
  await see(room, '<b>好鸽</b>')
  await eventually(() => room.getByPlaceholder('说点什么').inputValue()).toBe('')
})

test('the malls’ banners lead to the lives, and a heartbeat keeps a viewer counted', async () => {
  const phone = await startPhone({ isOwn: true, prepare: (host) => host.clock.install() })
  const { live } = stillLive(phone)
  cutVideo(phone)
  await press(await phone.open('vexa_shopping_famous_pigeon_mall'), /场直播正在进行/)
  await see(phone.screen(LIST), '直播中')
  await phone.back()
  // Without this wait, the next look at the list could still find the one that is just closing.
  await eventually(phone.pages).not.toContain(LIST)
  await press(await phone.open('vexa_online_mall_new'), /场直播正在进行/)
  await tap(phone.screen(LIST), live.title)
  // The two malls ask for different lists: the first banner sends auth, the second an empty
  // filter.
  expect(phone.sent('live-seller-list-1.html')).toEqual([{ show: 'auth' }, { show: '' }])
  await see(overlayOf(phone), '1人正在观看')

  // Forgets the viewer on the sample side while another page covers the room. A heartbeat within
  // the next 25 seconds has to count him again.
  live.viewers.clear()
  await phone.open('wox_common_error')
  await phone.host.clock.fastForward(25000)
  await eventually(() => live.viewers.size).toBe(1)
  expect(phone.sent(`live-heart-${onAir}.html`)).not.toEqual([])

  // He is elsewhere, and can do nothing about it.
  phone.sample.answer(/^live-heart/, { code: 108 })
  // Started before the clock moves, since the answer could otherwise be over before anyone waits
  // for it. The 500 ms after it give a message the chance to appear before the test finds that
  // there is none.
  const refused = phone.host.waitForResponse(/live-heart/)
  await phone.host.clock.fastForward(25000)
  await (await refused).finished()
  await phone.host.clock.runFor(500)
  expect(await phone.host.locator('.van-toast').filter({ visible: true }).count()).toBe(0)
})

test('two viewers see each other’s lines and bids, and one wins', async () => {
  const phone = await startPhone({ as, storage: { AuctionLetter: '1' } })
  // Stands beside the first phone, so both share one sample and see the same lot. The first viewer
  // has to confirm each bid on a page of its own, while this one bids with the press alone.
  const other = await startPhone({ as: RIVAL, storage: UNASKED, beside: phone })
  const { callUp, listeners } = stillLive(phone)
  const lot = callUp()
  cutVideo(phone)
  const [room, otherRoom] = await Promise.all([enter(phone), enter(other)])
  await Promise.all([see(room, '2人正在观看'), see(otherRoom, '2人正在观看')])
  await room.getByPlaceholder('说点什么').fill('好鸽')
  await room.getByPlaceholder('说点什么').press('Enter')
  await see(otherRoom, '好鸽')

  const bid = async () => {
    await press(room, '我要出价')
    await tap(phone.screen('auction_offer_price_confirm'), '确定')
    await see(room, '当前价（出价人：您）')
  }
  await bid()
  await otherRoom.getByRole('log').getByText(`参拍${lot.name}出价1000元`).waitFor()
  // The price climbs by 200: the first bid is 1000, the rival is offered 1200, and the first
  // viewer then wins with 1400.
  await proposes(otherRoom, 1200)
  // Whoever bids on a lot that has just come up is asked.
  await other.host.waitForTimeout(1250)
  await press(otherRoom, '我要出价')
  // Other bidders appear with a masked number, here a 1, two more digits and a star.
  await see(room, /当前价（出价人：1\d\d\*/)
  await proposes(room, 1400)
  await bid()

  // Ends the lot at the sample's present moment; neither viewer does anything, and both rooms have
  // to find out.
  lot.end = phone.sample.clock.now()
  await Promise.all([see(room, '祝贺您中拍'), see(room, '成交价￥1400'), see(otherRoom, /祝贺1.*中拍/)])
  await see(room, '成交价（出价人：您）')
  // Read after the win is on screen: the log may announce it only once.
  expect(await room.getByRole('log').getByText('成功拍得').count()).toBe(1)

  await other.back()
  await see(room, '1人正在观看')
  await press(room, '关闭')
  await eventually(listeners).toBe(0)
  // Both viewers' requests land in the shared sample, so two departures are recorded, one by going
  // back and one by the close button.
  await eventually(() => phone.sent(`live-exit-${onAir}.html`)).toHaveLength(2)
})

test('from a lot, the banner leads back into the room that is open', async () => {
  const phone = await startPhone({ as, start: LIST_FRAME })
  const { live, callUp } = stillLive(phone)
  cutVideo(phone)
  const lot = callUp()
  await tap(phone.screen(LIST), live.title)
  await tap(overlayOf(phone), lot.name)
  await tap(phone.screen('mall/sc_auction_goods_detail'), '进入直播')
  await eventually(phone.pages).not.toContain('mall/sc_auction_goods_detail')
  // Exactly one room in the stack shows that the banner went back to the open one and did not put
  // a second on top.
  expect((await phone.pages()).filter((page) => page === ROOM)).toHaveLength(1)
  await overlayOf(phone).getByLabel('关闭').click()
  await eventually(phone.pages).toEqual([LIST_FRAME, LIST])
})

test('goods go into the cart, or are bought and paid at once', async () => {
  const phone = await startPhone({ as })
  const { show } = stillLive(phone)
  cutVideo(phone)
  // The reduced price of 0.3 begins only in an hour and lasts for one, so the room has to show the
  // ordinary 0.5.
  const start = phone.sample.clock.now() + HOUR
  // No coupon is for so little.
  const article = Object.assign(articleOf(phone.sample, plain(phone).key)!, {
    price: 0.5,
    activity: { price: 0.3, start, end: start + HOUR },
  })
  // One object serves as the current item and as an entry of the list, so the two cannot differ.
  // It is set before the room is entered.
  show.items.push((show.current = { rank: 1234, key: article.key }))
  const room = await enter(phone)
  await see(room, '￥0.5')
  await tap(room, '购物车')
  await phone.toast('添加成功，请到购物车查看')
  await room.getByRole('button', { name: '购物车 1' }).waitFor()

  // Makes the purchase fail with status 5, which the room reports as a purchase limit. The call
  // without a result restores the normal answer for the second try.
  phone.sample.answer('buy.html', { code: 0, data: { product: [{ status: 5 }] } })
  await tap(room, '去抢购')
  await phone.toast('超过限购数量')
  phone.sample.answer('buy.html')
  const confirmation = 'mall/order/order_submit_by_normal'
  // A tap right after the last one counts as its double.
  await eventually(async () => {
    // Sent straight to the element, so a repeat does not wait for the button to be free when the
    // confirmation page already covers it.
    await room.getByText('去抢购').dispatchEvent('click')
    return phone.pages()
  }).toContain(confirmation)
  await tap(phone.screen(confirmation), '提交订单')
  await tap(phone.screen('vexa_common_confirm'), '确认')
  await tap(phone.screen('wallet/payment_channel_list'), '确认支付')
  const verify = phone.screen('wallet/payment_password_verify')
  await tap(verify, '密码支付')
  await typeKeys(verify, PAY_PASSWORD)
  await see(phone.screen('mall/order/order_payment_success'), '支付成功')
  await phone.back()
  await room.getByRole('log').getByText(`正在去买 ${article.name}`).waitFor()
})

test('the goods list opens at the current item, pages both ways, and outlasts a failure', async () => {
  const phone = await startPhone({ as, storage: UNASKED })
  const { callUp, turnTo } = stillLive(phone)
  cutVideo(phone)
  callUp()
  const room = await enter(phone)
  const panel = phone.screen('seller_live/seller_live_goods_list_main')
  const list = phone.screen('seller_live/seller_live_goods_list_sub')
  const scroller = list.locator('[data-scroller]')
  const ranks = () => list.locator('.rank').allTextContents()
  const current = list.locator('.product-item', { hasText: /正在热拍|正在讲解/ })
  // Measured from the top of the list's own frame, and rounded so that it can be compared with a
  // whole number.
  const currentTop = () => current.evaluate((card) => Math.round(card.getBoundingClientRect().top))
  async function gapBelowHead() {
    const [head, below] = [await panel.locator('header').boundingBox(), await list.owner().boundingBox()]
    return below!.y - head!.y - head!.height
  }
  await see(room, '正在热拍')
  await press(room, '商品列表')
  await see(panel, '账户余额：￥2680.50')
  await eventually(currentTop).toBe(12)
  // A precision of -1 allows a difference of less than 5 pixels between the head and the list.
  expect(await gapBelowHead()).toBeCloseTo(0, -1)
  // The first page begins some items before the current one, 010, so that there is something to
  // see above it.
  expect((await ranks()).slice(0, 4)).toEqual(['006', '007', '009', '010'])

  await current.getByText('我要出价').click()
  await see(list, '当前价（出价人：您）')
  await scroller.evaluate((area) => {
    // A pull counts only with the list at its top. The hand-made touches then move the finger from
    // 20 to 220, which is 200 pixels downwards.
    area.scrollTop = 0
    const target = area.querySelector('.van-pull-refresh__track')!
    for (const [type, clientY] of Object.entries({ touchstart: 20, touchmove: 220, touchend: 220 })) {
      const touches = [new Touch({ identifier: 1, target, clientX: 100, clientY })]
      target.dispatchEvent(new TouchEvent(type, { touches, bubbles: true, cancelable: true }))
    }
  })
  await eventually(async () => (await ranks())[0]).toBe('001')
  // Putting the earlier items in front must not replace the current card with a state from before
  // the bid.
  expect(await current.textContent()).toContain('出价人：您')
  await eventually(async () => {
    // Scrolls again at each poll, because every page that arrives moves the bottom further down.
    await scroller.evaluate((area) => area.scrollTo({ top: area.scrollHeight }))
    return list.getByText('没有更多了').count()
  }).toBe(1)
  expect(await ranks()).toHaveLength(44)

  // Rows that have just come to other places take no tap.
  await phone.host.waitForTimeout(600)
  await current.getByText('查鸽主').click()
  await phone.screen('auction_topic/half_dove_owner_info').getByLabel('关闭').click()
  await panel.getByLabel('关闭').click()
  // The current item changes while the list is closed. Opened again, the list has to start at 030,
  // although its first request is lost and has to be repeated by hand.
  turnTo(30)
  await see(room, '030')
  phone.sample.lose(`live-seller-goods-list-next-${onAir}.html`)
  await press(room, '商品列表')
  await press(list, /重试|刷新|重新加载/)
  await eventually(currentTop).toBe(12)
  expect(await current.locator('.rank').textContent()).toBe('030')
  expect(await gapBelowHead()).toBeCloseTo(0, -1)
})

test('a lot whose time is up in the goods list says how it ended, also when the first reading was lost', async () => {
  const prepare = (host: Page) => host.clock.install()
  const phone = await startPhone({ as, storage: UNASKED, isOwn: true, prepare })
  const lot = stillLive(phone).callUp()
  cutVideo(phone)
  const room = await enter(phone)
  await press(room, '商品列表')
  const card = phone
    .screen('seller_live/seller_live_goods_list_sub')
    .locator('.product-item', { hasText: '010' })
  await card.getByText('我要出价').waitFor()
  // Loses one reading of the lot, so that the card has to ask again before it can tell how the lot
  // ended.
  phone.sample.lose(`auction-detail-${lot.key}.html`)
  lot.end = phone.sample.clock.now()
  // HOUR counts in seconds and the browser's clock in milliseconds, hence the factor. The sample's
  // clock stays where it is; there the lot is already over.
  await phone.host.clock.fastForward((HOUR / 2) * 1000)
  await card.getByText('我要出价').waitFor({ state: 'detached' })
})

test('at a computer, the lot stays while the user chats in a window that gets lower', async () => {
  const phone = await startPhone({ as, isDesktop: true })
  stillLive(phone).callUp()
  cutVideo(phone)
  const room = await enter(phone)
  await room.getByPlaceholder('说点什么').click()
  await see(room, '我要出价')
  await phone.host.setViewportSize({ width: 1366, height: 600 })
  // That nothing happens cannot be waited for, so half a second gives the lot time to vanish
  // before the check that it is still visible.
  await phone.host.waitForTimeout(500)
  expect(await room.getByText('我要出价').isVisible()).toBe(true)
})

test('a top-up returns to the goods list with the new balance, and the chat has followed meanwhile', async () => {
  const phone = await startPhone({ as, storage: { AuctionLetter: '1' } })
  const { room: chat, callUp } = stillLive(phone)
  cutVideo(phone)
  callUp()
  const room = await enter(phone)
  const panel = phone.screen('seller_live/seller_live_goods_list_main')
  const list = phone.screen('seller_live/seller_live_goods_list_sub')
  const form = phone.screen('wallet/exchange_money_index')
  await see(room, '1人正在观看')
  await see(room, '正在热拍')
  await press(room, '商品列表')
  await tap(panel, '充值')
  await tap(form, '￥100')
  // The lines arrive while the goods list and the payment form lie over the room. At the end the
  // log must stand at the newest line without having been scrolled.
  for (let index = 0; index < 20; index++) say(phone.sample, chat, `第${index}条`)
  await tap(form, '交纳拍卖保证金')
  await tap(phone.screen('wallet/payment_channel_list'), '确认支付')
  await answerPayer(phone, '100.00')
  await tap(phone.screen('wallet/exchange_money_suc'), '返回')
  // The balance was 2680.50 and the payment adds 100.
  await see(panel, '账户余额：￥2780.50')

  await list.locator('.product-item', { hasText: '正在热拍' }).getByText('我要出价').click()
  await tap(phone.screen('auction_offer_price_confirm'), '确定')
  await see(list, '当前价（出价人：您）')
  // The bid was made in the goods list; after the return the room's own card has to know of it
  // too.
  await phone.back()
  await see(room, '当前价（出价人：您）')
  await eventually(() => hiddenBelow(room.getByRole('log'))).toBeLessThan(2)
})

test('the card says when it is out of date, and no older answer takes back a bid', async () => {
  const phone = await startPhone({ as, storage: UNASKED })
  const lot = stillLive(phone).callUp()
  cutVideo(phone)
  const poll = `live-seller-current-goods-${onAir}.html`
  const room = await enter(phone)
  await proposes(room, 1000)
  phone.sample.answer(poll, { code: 108 })
  await see(room, '信息未更新')
  // The rival takes the price of 1000 while the card is out of date, so the first good answer has
  // to move the offer on to 1200.
  bidBy(phone, RIVAL, lot, 1000)
  phone.sample.answer(poll)
  await proposes(room, 1200)
  expect(await room.getByText('信息未更新').count()).toBe(0)

  const asked = phone.sent(poll).length
  // The first hold catches the next poll, the second the one after it. Only the first is ever
  // released, so no fresh answer can put the card right behind the test's back.
  const [answerOld] = [holdBack(phone, poll), holdBack(phone, poll)]
  // The poll must be out before the bid is made; that is what makes its answer older than the bid.
  await eventually(() => phone.sent(poll)).toHaveLength(asked + 1)
  await press(room, '我要出价')
  await see(room, '当前价（出价人：您）')
  answerOld()
  // The following poll going out shows that the old answer has been dealt with, so the card can
  // now be read.
  await eventually(() => phone.sent(poll)).toHaveLength(asked + 2)
  expect(await room.locator('.lot-block').textContent()).toContain('（出价人：您）￥1200')
})

test('an announced live plays once it starts, keeps 50 lines and a refused text, and ends with figures', async () => {
  const phone = await startPhone({ as })
  const { sample } = phone
  const { room: chat, listeners } = stillLive(phone, announced)
  // The first reading of the live is lost, so the room starts with its retry button.
  phone.sample.lose(`live-seller-detail-${announced}.html`)
  const room = await enter(phone, announced)
  await press(phone.screen(ROOM), /重试|刷新|重新加载/)
  await see(room, '开播时间：')
  await eventually(() => phone.sent(`live-enter-${announced}.html`)).toHaveLength(1)
  expect(await room.getByText('正在观看').count()).toBe(0)

  await press(room, '商品列表')
  await see(phone.screen('seller_live/seller_live_goods_list_sub'), '001')
  await phone.back()
  sample.play('seller live started')
  await framesAdvance(videoOf(playerOf(phone)))
  await see(room, '1人正在观看')

  const log = room.getByRole('log')
  const keys = Array.from({ length: 53 }, (_, index) => say(sample, chat, `第${index}条`))
  // Of the 50 lines kept from 53, the withdrawn one falls away and leaves 49.
  withdraw(sample, chat, keys[51]!)
  await eventually(() => log.locator('.system').count()).toBe(49)
  await eventually(() => hiddenBelow(log)).toBeLessThan(2)

  const field = room.getByPlaceholder('说点什么')
  await field.fill('还在吗')
  // Holds a reading made while the live still runs, to be let in after it has ended.
  const answerOld = holdBack(phone, `live-seller-detail-${announced}.html`)
  loseBroker(sample, 1)
  await eventually(listeners).toBe(0)
  await field.press('Enter')
  await phone.toast(OFFLINE)
  expect(await field.inputValue()).toBe('还在吗')
  // Coming back after the loss, the room announces its viewer a second time.
  await eventually(() => phone.sent(`live-enter-${announced}.html`)).toHaveLength(2)

  sample.clock.advance(26 * 3600)
  sample.play('announced seller live ended')
  // The duration goes on past 24 hours and does not start again at 0 or turn into days.
  await see(room, /^26:00:\d\d$/)
  const answered = phone.host.waitForResponse(/live-seller-detail/)
  // The late answer still describes a running live; the closing figures must stay when it comes
  // in.
  answerOld()
  await (await answered).finished()
  await phone.host.waitForTimeout(100)
  await see(room, /^26:00:\d\d$/)
  await tap(room, '离开直播间')
  await eventually(phone.pages).not.toContain(ROOM)

  // With a key that has no live, the room gives its reason and closes itself, and still reports
  // the departure once.
  await enter(phone, 'zb0')
  await phone.toast('直播不存在')
  await eventually(phone.pages).not.toContain(ROOM)
  await eventually(() => phone.sent('live-exit-zb0.html')).toHaveLength(1)
})

test('a live that starts in the background plays after the return, and a tap in the room gives it its sound', async () => {
  const phone = await startPhone({ isOwn: true })
  const { listeners } = stillLive(phone, announced)
  const room = await enter(phone, announced)
  await eventually(listeners).toBe(1)
  // Set while nothing plays yet, so that the first attempt to play already meets it.
  await refuseSound(playerOf(phone))
  await phone.host.clock.install()
  await setHidden(phone, true)
  phone.sample.play('seller live started')
  // The room has learned of the start although it is hidden. Three seconds later there is still no
  // video element; it comes only with the return.
  await room.getByText('开播时间：').waitFor({ state: 'detached' })
  await phone.host.clock.runFor(3000)
  expect(await playerOf(phone).locator('video').count()).toBe(0)
  await setHidden(phone, false)
  const video = videoOf(playerOf(phone))
  await framesAdvance(video)
  await see(playerOf(phone), '点击开启声音')
  // The tap goes to the chat and not to the offer in the player: touching the room anywhere in its
  // log is enough.
  await room.getByRole('log').click()
  expect(await video.evaluate((element: HTMLVideoElement) => element.muted)).toBe(false)
})

test('who stays sees a live go on after its end, also when the notice of it was lost', async () => {
  const phone = await startPhone({ as })
  const { callUp, listeners } = stillLive(phone)
  callUp()
  cutVideo(phone)
  const room = await enter(phone)
  const isOver = room.getByText('直播已结束')
  // In the second round the broker is lost before the live resumes, so the room cannot rely on
  // being told and has to find out by itself.
  for (const isLost of [false, true]) {
    await eventually(listeners).toBe(1)
    phone.sample.play('seller live ended')
    await isOver.waitFor()
    if (isLost) {
      loseBroker(phone.sample, 1)
      await eventually(listeners).toBe(0)
    }
    phone.sample.play('seller live resumed')
    await isOver.waitFor({ state: 'detached' })
    // The notice going away is not enough; bidding has to work again as well. Going back closes
    // what the press opened, ready for the next round.
    await press(room, '我要出价')
    await phone.back()
  }
})

test('a picture that has broken off comes back with the network, also if the viewer has tapped meanwhile', async () => {
  const phone = await startPhone()
  stillLive(phone)
  const room = await enter(phone)
  const player = playerOf(phone)
  await framesAdvance(videoOf(player))
  // Pulled headphones leave it silent until a tap.
  await videoOf(player).evaluate((video: HTMLVideoElement) => video.pause())
  await see(player, '点击开启声音')
  cutVideo(phone)
  await see(player, '暂无画面，请稍候…')
  // Taps while there is no picture, which must not use up the player's readiness to start again
  // later.
  await room.getByRole('log').click()
  await phone.host.context().setOffline(true)
  // The stream returns while the viewer is offline, so the picture has to come back through the
  // network's return, with no further tap.
  setStreamState(streamOf(phone.sample, onAir), 'on')
  await phone.host.context().setOffline(false)
  await framesAdvance(videoOf(player))
})
