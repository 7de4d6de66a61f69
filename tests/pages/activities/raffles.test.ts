/*
 * Plays the raffles on both drawing screens, the wheel and the slot machine, and follows the
 * prizes to their claim. The next prizes are fixed in the sample beforehand, so a test knows what
 * must come out; it then starts a draw, cuts the motion short and compares the result with the
 * words in the picture. Many tests deal with a draw whose answer is lost or late or whose page was
 * left: its prize must still be told, and the draw must not be sent twice. For that, answers are
 * withheld, lost or replaced before the step that needs them.
 */
import { expect, test } from 'vitest'
import { addressesOf } from '../../../sample/account/personal'
import { fixNextPrizes } from '../../../sample/activities/raffles/draws'
import { prizesOf } from '../../../sample/activities/raffles/prizes'
import { raffleTicketsOf } from '../../../sample/activities/raffles/tickets'
import { balanceOf } from '../../../sample/wallet/ledger'
import { payByBalance } from '../../../sample/wallet/order_book'
import { buy, ordersOf, plain } from '../mall/orders/ordering'
import { eventually, startPhone } from '../phone'
import { doubleTap, holdBack } from '../steps'
import { answerDialog, fancier, see, tap, tapDisabled, userOf } from '../wallet/paying'
import { overlayOf, prizesInSight, skipMotion } from './drawing'

/**
 * Both screens serve several raffles; the unique_key given on opening decides which one is played.
 */
const WHEEL = 'raffle/raffle_draw_turntable'
const TIGER = 'raffle/raffle_draw_tiger'

test('a ticket leads over the introduction to the wheel, whose prize gets an address', async () => {
  const phone = await startPhone({ as: fancier })
  const [first, second] = addressesOf(userOf(phone))
  // With no default left, the claim form starts without an address and has to ask for one. The
  // second address gets a district whose name can be looked for in the form.
  first!.is_default = 0
  Object.assign(second!, { state: 3, city: 33, region: 130102 })
  // The prizes are used up in this order, one for each draw.
  fixNextPrizes(phone.sample, '比赛混合粮', '8.8元现金')
  const tickets = await phone.open('raffle/raffle_ticket_list_main')
  await tap(phone.screen('raffle/raffle_ticket_list_sub'), '即将过期')
  await phone.screen('raffle/raffle_activity_detail').getByAltText('立即抽奖').click()

  const page = phone.screen(WHEEL)
  // A double tap must start a single draw, which the count of requests confirms below.
  await doubleTap(page.getByAltText('开始抽奖'))
  await skipMotion(page)
  await overlayOf(page).getByText('比赛混合粮').waitFor()
  // The key falls on nothing below the result.
  await phone.host.keyboard.press('Enter')
  expect(await prizesInSight(page)).toEqual(['比赛混合粮'])
  expect(phone.sent('raffle-draw-wheel.html')).toHaveLength(1)
  // The ticket list lies beneath the wheel, so its new count is awaited in the document and not on
  // the screen.
  await tickets.getByText('可用(3)').waitFor({ state: 'attached' })

  await tap(page, '前往领奖')
  const form = phone.screen('raffle/raffle_address_info')
  await tap(form, '提交信息')
  await phone.toast('请选择收货地址')
  await tap(form, '选择收货地址')
  await tap(phone.screen('mall_select_address'), second!.addressee)
  await see(form, `长安区${second!.address}`)
  await tap(form, '提交信息')
  await tap(phone.screen('vexa_common_confirm'), '确定')
  await eventually(phone.pages).not.toContain('raffle/raffle_address_info')
  // The newest prize comes first, and it has taken over the addressee from the book.
  expect(prizesOf(userOf(phone))[0]).toMatchObject({ status: 4, receive_name: second!.addressee })

  const balance = balanceOf(userOf(phone))
  await page.getByAltText('开始抽奖').click()
  await skipMotion(page)
  await see(page, '奖励已经发放到您的个人账户')
  expect(await prizesInSight(page)).toEqual(['8.8元现金'])
  // Balances are kept in hundredths, so 8.8 yuan add 880.
  expect(balanceOf(userOf(phone)) - balance).toBe(880)
  await tap(page, '关闭')
  await page.getByAltText('查看奖品').click()
  const results = phone.screen('raffle/raffle_result_sub')
  await see(results, '等待发放')
  expect(await results.locator('h2').allInnerTexts()).toEqual(['8.8元现金', '比赛混合粮'])
})

test('the reels stop on the prize; a won ticket is counted, and goods are confirmed on site', async () => {
  const phone = await startPhone({ as: fancier })
  fixNextPrizes(phone.sample, '抽奖券1张', '纪念足环', '谢谢参与')
  const page = await phone.open(TIGER, { unique_key: 'tiger' })
  // The notice of the running draw is awaited first, so the motion that is cut short belongs to
  // this draw. The reels are read only once the result is up, when they have come to rest.
  async function draw() {
    await tap(page, '开始抽奖')
    await see(page, '抽奖中...')
    await skipMotion(page)
    await overlayOf(page).waitFor()
    return prizesInSight(page)
  }
  await see(page, '开始抽奖')
  // Before the first draw the three windows show three different prizes, so the reels do not look
  // like a win.
  expect(new Set(await prizesInSight(page)).size).toBe(3)
  expect(await draw()).toEqual(Array(3).fill('抽奖券1张'))
  await tap(page, '关闭')
  // One ticket was spent and one was won, so the count is 2 again.
  await see(page, '剩余抽奖券数量：2')

  expect(await draw()).toEqual(Array(3).fill('纪念足环'))
  // The confirmation reaches the server but its answer is lost. The second try therefore learns
  // that the prize was confirmed already, and this too must close the result.
  phone.sample.lose(/prize-confirm/)
  const question = phone.screen('vexa_common_confirm')
  await tap(page, '我已领奖')
  await tap(question, '确定')
  await phone.toast('网络连接异常')
  await tap(page, '我已领奖')
  await tap(question, '确定')
  await phone.toast('已确认领取过该奖励')
  await overlayOf(page).waitFor({ state: 'detached' })

  // Without a prize the three windows must not all agree.
  expect(new Set(await draw()).size).toBeGreaterThan(1)
  await see(page, '很遗憾，您未中奖')
  await tap(page, '关闭')
  // The won ticket allowed this third draw, and now none is left. The button is disabled, yet a
  // tap on it still explains why.
  await see(page, '抽奖券数量不足')
  await tapDisabled(page, '抽奖券数量不足')
  await phone.toast('抽奖券数量不足')
})

test('a lost draw is not sent again but read up, and refusals have their notices', async () => {
  const phone = await startPhone({ as: fancier })
  fixNextPrizes(phone.sample, '谢谢参与')
  const page = await phone.open(WHEEL, { unique_key: 'welcome' })
  await see(page, '剩余抽奖次数：3')
  // The draw counts on the server although its answer is lost. The page reads the raffle again and
  // goes from 3 to 2 instead of sending the draw once more.
  phone.sample.lose('raffle-draw-welcome.html')
  await page.getByAltText('开始抽奖').click()
  await see(page, '剩余抽奖次数：2')
  expect(phone.sent('raffle-draw-welcome.html')).toHaveLength(1)

  const notices = { 3601: '抽奖活动暂未开始', 3602: '抽奖活动已结束', 3604: '抽奖次数已用完' }
  const usedUp = { condition: 2, surplus_count: 0, number_is_empty: true }
  // Keys that are whole numbers come in ascending order, so 3604 is last. Its replaced reading,
  // with no draws left, stays in force for the checks after the loop.
  for (const [code, notice] of Object.entries(notices)) {
    if (code === '3604') phone.sample.answer('raffle-welcome.html', { code: 0, data: usedUp })
    phone.sample.answer('raffle-draw-welcome.html', { code: Number(code) })
    await page.getByAltText('开始抽奖').click()
    await see(page, notice)
    // A refusal offers nothing but to close it, with no prize to claim.
    expect(await overlayOf(page).getByRole('button').allInnerTexts()).toEqual(['关闭'])
    await tap(page, '关闭')
  }
  await page.getByAltText('查看奖品').waitFor()
  await see(page, '剩余抽奖次数：0')
})

test('what a lost draw has won is told once, also to who has left, and back leaves only the result', async () => {
  const phone = await startPhone({ as: fancier })
  fixNextPrizes(phone.sample, '纪念足环')
  const page = await phone.open(WHEEL, { unique_key: 'welcome' })
  await see(page, '剩余抽奖次数：3')
  phone.sample.lose('raffle-draw-welcome.html')
  // The raffle cannot be read either, so after the lost draw the page has no means of telling the
  // prize and can only report the connection.
  phone.sample.answer('raffle-welcome.html', { code: 108 })
  await page.getByAltText('开始抽奖').click()
  await phone.toast('网络连接异常')
  await phone.back()
  await eventually(phone.pages).not.toContain(WHEEL)

  // With the reading restored, the next visit finds the prize that has not been told yet.
  phone.sample.answer('raffle-welcome.html')
  await phone.open(WHEEL, { unique_key: 'welcome' })
  await overlayOf(page).getByText('纪念足环').waitFor()
  await tap(page, '我已领奖')
  await see(phone.screen('vexa_common_confirm'), '现场领取')
  // The first step back takes the question away and the second the result, while the wheel stays
  // open. The question was not confirmed, so the prize keeps its status.
  await phone.back()
  await phone.back()
  await overlayOf(page).waitFor({ state: 'detached' })
  expect(await phone.pages()).toContain(WHEEL)
  expect(prizesOf(userOf(phone))[0]).toMatchObject({ name: '纪念足环', status: 2 })

  await phone.back()
  await phone.open(WHEEL, { unique_key: 'welcome' })
  // The prize has been told once and does not come up again. The wheel can be used at once, and
  // the new draw is only the second one sent.
  await see(page, '剩余抽奖次数：2')
  await page.getByAltText('开始抽奖').click()
  await skipMotion(page)
  expect(phone.sent('raffle-draw-welcome.html')).toHaveLength(2)
})

test('who leaves while the wheel turns is told what it has won on the next visit to that raffle', async () => {
  const phone = await startPhone({ as: fancier })
  fixNextPrizes(phone.sample, '纪念足环', '8.8元现金')
  async function drawAndLeave(unique_key: string) {
    const page = await phone.open(WHEEL, { unique_key })
    await page.getByAltText('开始抽奖').click()
    // The motion is awaited but not cut short, so the page is left while the wheel is still
    // turning and the result has not been shown.
    await skipMotion(page, false)
    await phone.back()
    await eventually(phone.pages).not.toContain(WHEEL)
  }
  // Two raffles are left with a prize untold. Back in the first one, its own prize must come up
  // and not the later one of the other raffle.
  await drawAndLeave('welcome')
  await drawAndLeave('wheel')
  const page = await phone.open(WHEEL, { unique_key: 'welcome' })
  await overlayOf(page).getByText('纪念足环').waitFor()
})

test('who comes back before the draw has ended is told its prize once it has', async () => {
  const phone = await startPhone({ as: fancier })
  fixNextPrizes(phone.sample, '比赛混合粮')
  const page = await phone.open(TIGER, { unique_key: 'tiger' })
  const answer = holdBack(phone, 'raffle-draw-tiger.html')
  await tap(page, '开始抽奖')
  await eventually(() => phone.sent('raffle-draw-tiger.html')).toHaveLength(1)
  // The sample may have booked the prize although the draw's answer is withheld. The empty list
  // makes it look as if the draw had not ended yet.
  phone.sample.answer('my-prize-1.html', { code: 0, data: [] })
  await phone.back()
  await eventually(phone.pages).not.toContain(TIGER)
  // The count is taken before the return, so a higher one proves that the new page has looked for
  // the prize and found none. Only then are the list and the answer let through.
  const reads = phone.sent('my-prize-1.html').length
  await phone.open(TIGER, { unique_key: 'tiger' })
  await eventually(() => phone.sent('my-prize-1.html').length).toBeGreaterThan(reads)
  phone.sample.answer('my-prize-1.html')
  answer()
  await overlayOf(page).getByText('比赛混合粮').waitFor()
})

test('a prize whose draw was left is told also to who has drawn again before it had ended', async () => {
  const phone = await startPhone({ as: fancier })
  fixNextPrizes(phone.sample, '纪念足环', '8.8元现金')
  const path = 'raffle-draw-welcome.html'
  const page = phone.screen(WHEEL)
  phone.sample.answer('my-prize-1.html', { code: 0, data: [] })
  // Opens the wheel and starts a draw whose answer stays withheld. It waits until that many draws
  // have been sent in all, and returns the function that lets the answer go.
  async function draw(count: number) {
    await phone.open(WHEEL, { unique_key: 'welcome' })
    const answer = holdBack(phone, path)
    await page.getByAltText('开始抽奖').click()
    await eventually(() => phone.sent(path)).toHaveLength(count)
    return answer
  }
  // The first draw is left open and the second is started before it has ended, so two answers are
  // outstanding for the same raffle.
  const first = await draw(1)
  await phone.back()
  await eventually(phone.pages).not.toContain(WHEEL)
  const second = await draw(2)
  phone.sample.answer('my-prize-1.html')
  first()
  second()
  await skipMotion(page)
  // The draw on screen comes first with its own prize; the earlier one waits until that result is
  // closed.
  await overlayOf(page).getByText('8.8元现金').waitFor()
  await tap(page, '关闭')
  await overlayOf(page).getByText('纪念足环').waitFor()
})

test('a ticket that a lost draw has won is told, although as many are left as before', async () => {
  const phone = await startPhone({ as: fancier })
  // One ticket spent and one won leave the count unchanged, so the page cannot tell from the count
  // alone that the draw took place.
  fixNextPrizes(phone.sample, '抽奖券1张')
  const page = await phone.open(TIGER, { unique_key: 'tiger' })
  phone.sample.lose('raffle-draw-tiger.html')
  await tap(page, '开始抽奖')
  await overlayOf(page).getByText('抽奖券1张').waitFor()
})

test('a draw tells its prize also when the picture of the wheel gets lost meanwhile', async () => {
  const phone = await startPhone({ as: fancier, isOwn: true })
  fixNextPrizes(phone.sample, '比赛混合粮')
  const answer = holdBack(phone, 'raffle-draw-wheel.html')
  // The promise runs its function at once, so lose is already the real one when the route is set.
  // The picture's request hangs until lose is called and then fails.
  let lose = () => {}
  const isLost = new Promise<void>((resolve) => (lose = resolve))
  await phone.host.route(/static\/raffle\/wheel\/wheel/, (route) => isLost.then(() => route.abort()))
  const page = await phone.open(WHEEL, { unique_key: 'wheel' })
  await page.getByAltText('开始抽奖').click()
  await eventually(() => phone.sent('raffle-draw-wheel.html').length).toBe(1)
  lose()
  // The page must have noticed the loss before the draw's answer arrives; the motion and the
  // result then have to do without the picture.
  await page.locator('.prizes[data-missing]').waitFor()
  answer()
  await skipMotion(page)
  await overlayOf(page).getByText('比赛混合粮').waitFor()
})

test("a raffle's picture that gets lost is offered again", async () => {
  const phone = await startPhone({ as: fancier, isOwn: true })
  let isLost = true
  // The flag is read at every request, so clearing it later lets the retries through while the
  // route stays in place.
  await phone.host.route(/static\/raffle\/(wheel\/(introduction|wheel)|tiger\/strip)/, (route) =>
    isLost ? route.abort() : route.continue(),
  )
  const introduction = await phone.open('raffle/raffle_activity_detail', { unique_key: 'wheel' })
  await see(introduction, '网络不给力')
  const tiger = await phone.open(TIGER, { unique_key: 'tiger' })
  await see(tiger, '网络不给力')
  const wheel = await phone.open(WHEEL, { unique_key: 'wheel' })
  await see(wheel, '网络不给力')
  // Three pages lie on top of each other, all without their picture. They are tried again from the
  // top down, since only the uppermost can be tapped.
  isLost = false
  await tap(wheel, '网络不给力，点击屏幕重试')
  await wheel.getByAltText('开始抽奖').waitFor()
  await phone.back()
  await tap(tiger, '网络不给力，点击屏幕重试')
  await see(tiger, '开始抽奖')
  await phone.back()
  await tap(introduction, '网络不给力，点击屏幕重试')
  await introduction.getByAltText('立即抽奖').waitFor()
})

test('a count that could not be read up after a lost draw is put right with the next draw', async () => {
  const phone = await startPhone({ as: fancier })
  fixNextPrizes(phone.sample, '谢谢参与', '谢谢参与')
  const page = await phone.open(WHEEL, { unique_key: 'welcome' })
  await see(page, '剩余抽奖次数：3')
  phone.sample.lose('raffle-draw-welcome.html')
  phone.sample.answer('raffle-welcome.html', { code: 108 })
  await page.getByAltText('开始抽奖').click()
  await phone.toast('网络连接异常')
  phone.sample.answer('raffle-welcome.html')
  await page.getByAltText('开始抽奖').click()
  await skipMotion(page)
  // The lost draw made 2 of 3 without the page knowing, and this one makes 1. A page that merely
  // counted down from what it showed would say 2.
  await see(page, '剩余抽奖次数：1')
})

test("a slot machine's introduction leads to its reels, whose draw ends also when no frame is drawn", async () => {
  const phone = await startPhone({ as: fancier, isOwn: true, prepare: (host) => host.clock.install() })
  // The ticket is moved to another raffle, and the sample's clock goes on by 21 days, counted in
  // seconds.
  raffleTicketsOf(userOf(phone))[0]!.raffle_key = 'newyear'
  phone.sample.clock.advance(21 * 86400)
  fixNextPrizes(phone.sample, '15元优惠券')
  const introduction = await phone.open('raffle/raffle_activity_detail', { unique_key: 'newyear' })
  await introduction.getByAltText('立即抽奖').click()
  const page = phone.screen(TIGER)
  await tap(page, '开始抽奖')
  await see(page, '抽奖中...')
  // Paused animations do not finish, as if the browser drew no frames. The draw must then end by a
  // timer, which the installed clock runs forward by 9 seconds.
  await page
    .locator('main')
    .evaluate(() => document.getAnimations().forEach((animation) => animation.pause()))
  await phone.host.clock.fastForward(9000)
  await overlayOf(page).getByText('15元优惠券').waitFor()
  expect(await prizesInSight(page)).toEqual(Array(3).fill('15元优惠券'))
})

test('older prizes are claimed from their list', async () => {
  const phone = await startPhone({ as: fancier })
  // The name carries tags and a character reference, 24509 being 徽. The list must show the plain
  // text 协会纪念徽章, by which the entry is found below.
  prizesOf(userOf(phone)).find(({ name }) => name === '协会纪念徽章')!.name = '<b>协会</b>纪念&#24509;章'
  await phone.open('raffle/raffle_result_main')
  const list = phone.screen('raffle/raffle_result_sub')
  await tap(list, '确认领奖')
  await tap(phone.screen('vexa_common_confirm'), '确定')
  await list.locator('article', { hasText: '协会纪念徽章' }).getByText('已发放').waitFor()
  await tap(list, '填写地址')
  await tap(phone.screen('raffle/raffle_address_info'), '提交信息')
  await see(phone.screen('vexa_common_confirm'), '是否确定提交此信息')
  // The address is stored but the answer is lost, so the second try is told that it is filled in
  // already. The form must take that as success and let the list move on.
  phone.sample.lose(/prize-improve/)
  await tap(phone.screen('vexa_common_confirm'), '确定')
  await phone.toast('网络连接异常')
  await tap(phone.screen('raffle/raffle_address_info'), '提交信息')
  await tap(phone.screen('vexa_common_confirm'), '确定')
  await phone.toast('收货地址已填写')
  await tap(list, '等待发放')
  await see(phone.screen('raffle/raffle_result_prize_detail'), fancier.phone)
})

test('an order earns a ticket with its payment and another with its receipt', async () => {
  const phone = await startPhone({ as: fancier })
  const { sample } = phone
  const OrderData = buy(phone, Object.assign(plain(phone), { price: 1200 }))
  await tap(await phone.open('mall/order/order_submit_by_normal', { OrderData }), '提交订单')
  await tap(phone.screen('vexa_common_confirm'), '确认')
  await eventually(phone.pages).toContain('wallet/payment_channel_list')
  const { payment } = ordersOf(phone)[0]!
  // The payment is made in the sample itself, past the payment pages, and the success page is then
  // opened by the payment's key.
  payByBalance(sample, payment)
  const success = await phone.open('mall/order/order_payment_success', {
    orderInfo: { unique_key: payment.key },
  })
  await tap(success, '抽奖券')
  await phone.screen('raffle/raffle_activity_detail').getByAltText('立即抽奖').click()
  const [earned] = raffleTicketsOf(userOf(phone))
  await phone.screen(WHEEL).getByAltText('开始抽奖').click()
  // The ticket was used on another page, and the success page beneath must stop offering it.
  await success.getByText('抽奖券', { exact: true }).waitFor({ state: 'detached' })
  expect(earned!.is_used).toBe(true)

  sample.play('sellersShip')
  await phone.open('mall/order/order_list_main')
  await phone.screen('mall/order/order_list_normal').getByText('确认收货').first().click()
  await answerDialog(phone, '您是否确认收货？')
  await see(phone.screen('vexa_common_confirm'), '抽奖券1张')
  await tap(phone.screen('vexa_common_confirm'), '立即使用')
  // The receipt's ticket comes on top of the two that the fancier has for this raffle from the
  // start.
  await see(phone.screen(TIGER), '剩余抽奖券数量：3')
})

test('the points wheel asks no server, and its form takes an address of the book', async () => {
  const phone = await startPhone({ as: fancier })
  await phone.open('personal_integral_lucky_main')
  const page = phone.screen('personal_integral_lucky_sub')
  await tap(page, '1积分')
  await skipMotion(page)
  await tap(page, '确定')
  const form = phone.screen('personal_integral_lucky_edit_info')
  await see(form, '新增收货地址')
  // Opening the wheel, drawing and reaching the form have sent nothing. This has to be checked
  // before the address picker opens, as that one reads the book from the server.
  expect(phone.sample.requests).toEqual([])
  await tap(form, '新增收货地址')
  await tap(phone.screen('mall_select_address'), fancier.name)
  await see(form, fancier.phone)
})
