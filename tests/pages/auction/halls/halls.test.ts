/*
 * Plays whole visits to the live auction halls on a test phone, from opening a hall to bidding,
 * reporting and learning the result. The tests change the sample behind the screen, by moving the
 * end of a lot, adding a rival's bid, or losing, refusing or delaying answers, and then wait for
 * the screen to follow. Most of them first push the ends of the waiting lots away, so that no lot
 * closes before the test says so. The helpers that press and propose come from the bidding tests.
 */
import { expect, test } from 'vitest'
import { announcementTopic } from '../../../../sample/auction/halls'
import { currentLot, lotsOf, priceOf } from '../../../../sample/auction/house'
import { further, named, type AuctionSession } from '../../../../sample/auction/sessions'
import { Failure } from '../../../../sample/feature'
import { HOUR } from '../../../../sample/kit'
import { listenersOf, loseBroker } from '../../../../sample/live/broker'
import { streamOf } from '../../../../sample/live/streams'
import { balanceOf, book } from '../../../../sample/wallet/ledger'
import { framesAdvance, videoOf } from '../../live/video'
import { eventually, startPhone, type TestPhone } from '../../phone'
import { loseBoth } from '../../steps'
import { answerDialog, see, tap, userOf } from '../../wallet/paying'
import { as, bidBy, plain, press, proposes, RIVAL, UNASKED } from '../bidding/bidder'

/**
 * Matches by the start of the request's path, so a test can lose, refuse or delay these requests
 * and leave the others alone.
 */
const POLL = /^hall-/

/** The lot that is up stays so, and the next one follows, until the test closes them. */
function holdHall({ sample }: TestPhone, session: AuctionSession) {
  // The session must have a lot up at this moment, or taking its index throws.
  const { index } = currentLot(sample, session)!
  const waiting = lotsOf(sample, session).filter((lot) => lot.index >= index)
  // Each end moves by the same hour, so the lots keep their order and the gaps between them. Lots
  // before the current one stay as they are.
  for (const lot of waiting) plain(lot).end += HOUR
  // Without an argument, close ends the lot that was up at the time of the call to holdHall, even
  // if another has followed since. To end the second lot, pass it in, as in close(next).
  return { lot: waiting[0]!, next: waiting[1]!, close: (lot = waiting[0]!) => (lot.end = sample.clock.now()) }
}

test('through the banner a user watches both cameras, bids, and learns who has won at the last second', async () => {
  const phone = await startPhone({ as, storage: UNASKED })
  const { lot, next, close } = holdHall(phone, named.videoHall)
  await tap(await phone.open('mall/sc_auction_goods_detail', { GoodsId: lot.key }), '进入直播')
  const hall = phone.screen('mall/sc_auction_hall_new_sub')
  const pulls = () =>
    ['rostrum', 'dove'].map((name) => streamOf(phone.sample, `${named.videoHall.key}-${name}`).pulls)
  await framesAdvance(videoOf(hall))
  // The counts stand in the order rostrum, dove. They are read only after the video has moved on,
  // when its stream is surely being pulled.
  expect(pulls()).toEqual([1, 0])
  await press(hall, '切换镜头')
  // The counts must swap to [0, 1]: the first camera's stream is let go, not just hidden behind
  // the second.
  await eventually(pulls).toEqual([0, 1])
  await framesAdvance(videoOf(hall))

  await press(hall, '加价')
  await press(hall, '确认出价')
  await see(hall, '(您)：')
  await see(hall, '可出价额度：￥13402')

  bidBy(phone, RIVAL, lot, 3000)
  // The rival's bid and the close come back to back, so the hall may not have seen the 3000 while
  // the lot was open, and still has to name it as the price.
  close()
  await see(hall, '成交价格：¥3000')
  await see(hall, next.name)
  // The amount starts from 1000 for the new lot and doesn't carry on from the 3000 of the last
  // one.
  await proposes(hall, 1000)
  close(next)
  await phone.toast('当前无人出价竞拍结束')

  // Books off exactly what the account holds, which leaves zero. The next bid then lacks its
  // deposit, and the hall has to ask for one.
  book(phone.sample, userOf(phone), -balanceOf(userOf(phone)), '购物')
  await eventually(() => hall.getByRole('button', { name: '确认出价' }).isEnabled()).toBe(true)
  // Whoever bids on a lot that has just come up is asked.
  await phone.host.waitForTimeout(1250)
  await press(hall, '确认出价')
  await tap(phone.screen('vexa_common_confirm'), '交纳保证金')
  await see(phone.screen('wallet/exchange_money_index'), '交纳拍卖保证金')
})

test('the last lot ends on the screen too, and takes its question with it', async () => {
  const phone = await startPhone({ as, storage: { AuctionLetter: '1' } })
  const { sample } = phone
  const session = further.find(({ kind, start }) => kind === 'on-site' && start > sample.clock.now())!
  // Stops the clock one hour before the session's first end. If that end is five hours off, the
  // clock moves on by four.
  sample.clock.advance(session.firstEnd - HOUR - sample.clock.now())
  const lots = lotsOf(sample, session)
  const last = plain(lots.at(-1)!)
  // With the others ended now, the last lot is up and has no successor whose arrival could clear
  // the screen.
  for (const lot of lots) if (lot !== last) lot.end = sample.clock.now()
  await phone.open('mall/sc_auction_hall_new_main', { unique_key: session.key })
  const hall = phone.screen('mall/sc_auction_hall_new_sub')
  await press(hall, '确认出价')
  await see(phone.screen('auction_offer_price_confirm'), '您是否出价 1000 元？')
  bidBy(phone, RIVAL, last, 1200)
  // The deal has to reach the screen although this answer is lost.
  sample.lose(`auction-${last.key}-1.html`)
  last.end = sample.clock.now()
  await see(hall, '成交价格：¥1200')
  // The question about 1000 must go by itself, since the lot it asks about has ended.
  await eventually(phone.pages).not.toContain('auction_offer_price_confirm')

  // Opened again after its last lot, the hall must still show the deal.
  await phone.back()
  await phone.open('mall/sc_auction_hall_new_main', { unique_key: session.key })
  await see(hall, '成交价格：¥1200')
})

test('a report is called sent only when the association has it', async () => {
  const phone = await startPhone({ as })
  await phone.open('mall/sc_auction_hall_new_main', { unique_key: named.videoHall.key })
  holdHall(phone, named.videoHall)
  await press(phone.screen('mall/sc_auction_hall_new_sub'), '快捷功能')
  await tap(phone.screen('mall/sc_auction_hall_more_menu'), '举报')
  const form = phone.screen('mall/sc_auction_hall_jubao')
  await press(form, '提交')
  await phone.toast('请选择举报原因')
  await press(form, '涉嫌诈骗')
  // One character more than the 200 that are allowed.
  await form.getByRole('textbox').fill('假'.repeat(201))
  await press(form, '提交')
  await phone.toast('举报描述不能多于200个字')
  // A click near the corner meets the overlay and not the form in front of it. This way of closing
  // and the button both have to ask first, and 取消 keeps the form open.
  await form.locator('.van-overlay').click({ position: { x: 20, y: 20 } })
  await answerDialog(phone, '写好的内容不会保留', '取消')
  await form.getByLabel('关闭').click()
  await answerDialog(phone, '写好的内容不会保留', '取消')
  await form.getByRole('textbox').fill('')
  loseBoth(phone, /^proposal-add/, /^proposal-1/)
  await press(form, '提交')
  await phone.toast('网络连接异常')
  await press(form, '提交')
  await phone.toast('举报提交成功')
  // Two presses, the first of which failed, may leave just one report on record. The pattern uses
  // [^]* because a dot would stop at a line break between the topic and the reason.
  expect(phone.sent('proposal-add.html')).toEqual([
    expect.objectContaining({ content: expect.stringMatching(/zt106[^]*涉嫌诈骗/) }),
  ])
})

test('the one-by-one hall announces, outlasts failures, and locks its bid while it is refused', async () => {
  const phone = await startPhone({ as, storage: UNASKED })
  const { sample } = phone
  const session = named.oneByOneHall
  const { lot, next, close } = holdHall(phone, session)
  await phone.open('auction_topic/auction_hall_onebyone_main', { unique_key: session.key })
  const hall = phone.screen('auction_topic/auction_hall_onebyone_sub')
  const button = hall.getByRole('button', { name: '我要出价' })
  // An iPhone lets only an element sound that a tap has started.
  const heard = await button.evaluateHandle(() => {
    // This patch has to be in place before the first tap. An element whose play is called during a
    // click is remembered and may sound again later, and any other is turned down with the error a
    // browser would give.
    const heard: string[] = []
    const started = new WeakSet<HTMLMediaElement>()
    const { play } = HTMLAudioElement.prototype
    HTMLAudioElement.prototype.play = function () {
      if (window.event?.type === 'click') started.add(this)
      if (!started.has(this)) return Promise.reject(new DOMException('', 'NotAllowedError'))
      // A sound counts only once it has played to its end. The fifth character from the end of the
      // address is the one before an ending such as .mp3, so x4.mp3 is noted as 4.
      this.onplaying = () =>
        this.addEventListener('ended', () => heard.push(this.src.at(-5)!), { once: true })
      return play.call(this)
    }
    return heard
  })
  // The handle points to the live array in the page, so each call reads what has been heard up to
  // then.
  const lastHeard = async (count: number) => (await heard.jsonValue()).slice(-count).join()
  const listeners = () => listenersOf(sample, announcementTopic(session))
  await eventually(listeners).toBe(1)
  await button.click()
  await eventually(() => lastHeard(1)).toBe('4')

  loseBroker(sample, 0)
  // With no listener left, the hall has only its polls to go by, and the next steps make these
  // fail too.
  await eventually(listeners).toBe(0)
  sample.lose(POLL, 2)
  await phone.toast('网络连接异常')
  // Unlike a lost answer, this is a refusal with a code, and it has to lock the button until a
  // poll succeeds again.
  sample.answer(POLL, () => {
    throw new Failure(108)
  })
  await eventually(() => button.isDisabled()).toBe(true)
  await see(hall, '信息未更新')
  sample.answer(POLL)
  await eventually(() => button.isDisabled()).toBe(false)
  await eventually(listeners).toBe(1)

  // One answer that gets stuck holds up none of the next.
  sample.delay(POLL, 60000)
  bidBy(phone, RIVAL, lot, 1200)
  // The wait is far shorter than the delay of the stuck answer, so the price must have come
  // another way.
  await hall.getByText('￥1200').first().waitFor({ timeout: 8000 })
  // The second 4 follows the rival's bid without a tap, so it has to come from an element that an
  // earlier tap has started.
  await eventually(() => lastHeard(2)).toBe('4,4')
  const picture = hall.getByAltText('拍品图片')
  const seen = await picture.screenshot()
  // A handler that neither answers nor continues leaves the request open, so the next lot's
  // picture stays on its way during the comparison below.
  await phone.host.route('**/*.svg*', () => {})
  close()
  const sold = hall.locator('main').filter({ hasText: '成交价：￥1200', hasNotText: '距结束' })
  await sold.getByText('拍卖进行中').waitFor()
  await see(hall, next.name)
  // The last lot's picture doesn't stand in for one that is still to come.
  expect(seen.equals(await picture.screenshot())).toBe(false)
  await proposes(hall, 1000)
  await eventually(() => lastHeard(2)).toBe('3,1')
})

test('a hall whose files cannot be had is left with one step', async () => {
  const phone = await startPhone({ as })
  await phone.host.route('**/auction_hall_onebyone_sub*', (route) => route.abort())
  await phone.open('auction_topic/auction_hall_onebyone_main', { unique_key: named.oneByOneHall.key })
  const hall = phone.screen('auction_topic/auction_hall_onebyone_sub')
  await see(hall, '网络不给力，点击屏幕重试')
  await hall.getByRole('button', { name: '返回' }).click()
  // The whole list is compared, so a single press must remove both pages of the hall.
  await eventually(phone.pages).toEqual(['wox_common_error'])
})

test('the first-generation hall plays, takes a bid, and starts anew on request', async () => {
  const phone = await startPhone({ as, storage: UNASKED })
  const { lot } = holdHall(phone, named.videoHall)
  await phone.open('auction_hall_main', { unique_key: named.videoHall.key })
  const hall = phone.screen('auction_hall_sub')
  await press(hall, '我要出价')
  // Looks at the lot in the sample and not at the screen, so the bid has really arrived.
  await eventually(() => lot.bids.length).toBe(1)
  await press(hall, '切换获奖鸽')
  await see(hall, '切换主席台')
  await press(hall, '刷新')
  // The button names the camera one can change to. That it offers 获奖鸽 again shows that the refresh
  // went back to the first camera.
  await see(hall, '切换获奖鸽')
  await framesAdvance(videoOf(hall))
})

test('what floats over the hall gives way to the keyboard, also on a turned phone', async () => {
  const storage = { ...UNASKED, ResolutionWidth: '375', ResolutionHeight: '812' }
  const phone = await startPhone({ as, storage, isOwn: true })
  holdHall(phone, named.videoHall)
  await phone.open('auction_hall_main', { unique_key: named.videoHall.key })
  const hall = phone.screen('auction_hall_sub')
  await hall.getByLabel('出价金额').click()
  // The second and fourth sizes are those with the keyboard open. Height alone can't decide: 375
  // on the turned phone is less than the hidden 476, yet there the full height is free. The width
  // has to tell which full height applies, 812 or 375.
  for (const [width, height, state] of [
    [375, 812, 'visible'],
    [375, 476, 'hidden'],
    [812, 375, 'visible'],
    [812, 175, 'hidden'],
  ] as const) {
    await phone.host.setViewportSize({ width, height })
    await hall.getByText('免费领').waitFor({ state })
  }
})

test('two accounts on two phones bid against each other', async () => {
  const one = await startPhone({ as, storage: UNASKED })
  // The second phone is started beside the first, and both bid on the same lot, which the test
  // reads from the first one's sample.
  const other = await startPhone({ as: RIVAL, storage: UNASKED, beside: one })
  const { lot } = holdHall(one, named.oneByOneHall)
  for (const phone of [one, other])
    await phone.open('auction_topic/auction_hall_onebyone_main', { unique_key: named.oneByOneHall.key })
  for (const [turn, phone] of [one, other, one].entries()) {
    const hall = phone.screen('auction_topic/auction_hall_onebyone_sub')
    // The turns 0, 1 and 2 propose 1000, 1200 and 1400. A phone can only propose the right amount
    // once it has seen the other's bid, so this also waits for that.
    await proposes(hall, 1000 + turn * 200)
    await press(hall, '我要出价')
  }
  await eventually(() => priceOf(lot)).toBe(1400)
  expect(lot.bids.map(({ account }) => account)).toEqual([as, RIVAL, as])
})
