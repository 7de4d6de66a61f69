/*
 * Checks how points are spent: the order of the mall's list, the exchange of goods, coupons and
 * tickets, and the older pages that lead to the same steps. Goods go from the detail over a
 * confirmation to a question, while coupons and raffle tickets are asked about at once on the
 * detail. The account starts with 860 points, so costs and remainders can be followed by number.
 * Many tests lose an answer after the server has acted, to see that the page finds out what
 * happened and doesn't exchange twice.
 */
import { expect, test } from 'vitest'
import { addressesOf } from '../../../../sample/account/personal'
import { usableRaffleTicketsOf } from '../../../../sample/activities/raffles/tickets'
import { bookPoints, pointsOf } from '../../../../sample/points/ledger'
import { usableCouponsOf } from '../../../../sample/wallet/coupons'
import { fire } from '../../news/steps'
import { eventually, startPhone, type TestPhone } from '../../phone'
import { holdBack } from '../../steps'
import { fancier, OFFLINE, see, tap, userOf } from '../../wallet/paying'

const DETAIL = 'mall/integral/integral_goods_detail'
const CONFIRMATION = 'mall/integral/integral_exchange_confirm'

/**
 * Answers the last question before an exchange, but only if it names the expected cost and
 * balance. Both numbers are thus checked at every call. The \s* allows for the line break between
 * the two parts.
 */
async function agree(phone: TestPhone, cost: number, held: number) {
  const question = phone.screen('vexa_common_confirm')
  await see(question, new RegExp(`是否确定使用${cost}积分兑换此物\\s*（账户当前积分：${held}）`))
  await tap(question, '确定')
}

test('the mall turns its order at the second tap, and keeps the direction for the other tab', async () => {
  const phone = await startPhone()
  const mall = await phone.open('mall/integral/integral_mall_index')
  const first = () => mall.locator('.points-card .price').first().innerText()
  const tabs = mall.locator('.sort-bar button')
  // The first tap on tab 1 sorts upwards, with 20 points on top, and the second downwards, with
  // 16800. Tab 0 is then tapped once and stays downwards, with 300 on top.
  for (const [tab, points] of [
    [1, 20],
    [1, 16800],
    [0, 300],
  ] as const) {
    await tabs.nth(tab).click()
    await eventually(first).toBe(`${points}积分`)
  }
  // Four requests for three taps, as the first comes from opening the mall.
  expect(phone.sent('point-market-1.html').map((form) => Object.values(form).join(' '))).toEqual([
    'default asc',
    'point asc',
    'point desc',
    'default desc',
  ])
})

test('goods are exchanged for the count and the address that the server holds, and only once', async () => {
  const phone = await startPhone({ as: fancier })
  const detail = await phone.open(DETAIL, { GoodsId: 'jf4005' })
  await tap(detail, '立即兑换')
  const page = phone.screen(CONFIRMATION)
  const [more, button] = [page.getByLabel('增加'), page.getByRole('button', { name: '立即兑换' })]
  await see(page, '应付积分：150')
  const build = 'point-market-build-dh1.html'

  // The server refuses the change, so the count has to stay 1. The call without an answer, further
  // down, gives the path back to the sample.
  phone.sample.answer(build, { code: 4807 })
  await more.click()
  await phone.toast('超过商品限购数量')
  expect(await page.locator('output').innerText()).toBe('1')
  phone.sample.answer(build)

  let answer!: () => void
  // The answer waits for a promise that the test settles, which leaves time to look at the page in
  // between.
  phone.sample.delay(build, new Promise<void>((resolve) => (answer = resolve)))
  await more.click()
  // While the server hasn't answered, neither another change nor the exchange may start, since the
  // count isn't settled.
  expect([await more.isDisabled(), await button.isDisabled()]).toEqual([true, true])
  answer()
  await see(page, '应付积分：300')
  // The server counts this one, but the page doesn't hear of it and has to read again: 3 times 150
  // is 450.
  phone.sample.lose(build)
  await more.click()
  await see(page, '应付积分：450')
  await page.getByLabel('减少').click()
  await see(page, '应付积分：300')
  // The page may read it again at any time.
  expect(phone.sent(build).flatMap(({ count }) => count ?? [])).toEqual(['1', '1', '1', '-1'])

  const other = addressesOf(userOf(phone)).find(({ is_default }) => !Number(is_default))!
  await page.locator('.address-block').click()
  await phone.screen('address/select_address').getByText(other.address).click()
  await see(page, other.address)

  // The order is taken but its answer is lost; the page still has to reach the success page by
  // asking.
  phone.sample.lose('point-market-order-dh1.html')
  await button.click()
  // The address can't be changed any more while the question about the exchange is open.
  expect(await page.locator('.address-block').isDisabled()).toBe(true)
  await agree(phone, 300, 860)
  const success = phone.screen('mall/integral/integral_exchange_success')
  // 860 less 300 is 560. The success page has the points but no order number to show.
  await see(success, '560积分')
  expect(await success.getByText('订单号').count()).toBe(0)
  // A single request, with the id of the address that was picked: the lost answer didn't lead to a
  // second order.
  expect(phone.sent('point-market-order-dh1.html')).toEqual([{ address: `${other.id}` }])
  await eventually(phone.pages).not.toContain(CONFIRMATION)

  await tap(success, '我的订单')
  await eventually(phone.pages).toContain('mall/order/order_list_main')
  const order = phone.screen('mall/order/order_list_integral').locator('article').first()
  await order.getByText('共2件').waitFor()
  const records = await phone.open('mall/integral/my_integral_transaction_detail')
  await eventually(() => records.locator('.record-row').first().innerText()).toMatch(
    /纪念版彩色足环.*-300.*剩余：560/s,
  )
})

test('an older answer leaves the count, and what it costs, as the server holds them', async () => {
  const phone = await startPhone({ as: fancier })
  await tap(await phone.open(DETAIL, { GoodsId: 'jf4005' }), '立即兑换')
  const page = phone.screen(CONFIRMATION)
  await see(page, '应付积分：150')
  const build = 'point-market-build-dh1.html'
  // Holds the answer to the reading that the event below sets off. The step to 2 is sent later but
  // answered sooner.
  const answer = holdBack(phone, build)
  await fire(phone, CONFIRMATION, 'ServerChanged')
  await eventually(() => phone.sent(build)).toHaveLength(2)
  await page.getByLabel('增加').click()
  await see(page, '应付积分：300')
  answer()
  // The opening, the event and the step make three requests. The fourth follows the late answer,
  // as the page reads again instead of going back to the older count.
  await eventually(() => phone.sent(build)).toHaveLength(4)
  await page.getByRole('button', { name: '立即兑换' }).click()
  await agree(phone, 300, 860)
})

test('a coupon and a raffle ticket are exchanged at once; a lost answer is found out, not repeated', async () => {
  const phone = await startPhone({ as: fancier })
  const { sample } = phone
  const user = userOf(phone)
  const coupon = await phone.open(DETAIL, { GoodsId: 'jf5001' })
  await tap(coupon, '立即兑换')
  await agree(phone, 50, 860)
  await phone.toast('积分兑换成功')
  await see(coupon, /已购数量：\s*1/)
  expect(usableCouponsOf(sample, user)[0]!.offer.unique_key).toBe('points5')
  await phone.back()
  await eventually(phone.pages).not.toContain(DETAIL)

  const tickets = usableRaffleTicketsOf(sample, user).length
  const raffle = await phone.open(DETAIL, { GoodsId: 'jf6001' })
  await see(raffle, '幸运大转盘抽奖券')
  // The pattern fits both the order and the detail, and both answers are lost. The page can't tell
  // then whether the exchange took place, and says it is offline.
  sample.lose(/^point-market-(order-)?jf6001/, 2)
  await tap(raffle, '立即兑换')
  await agree(phone, 20, 810)
  await phone.toast(OFFLINE)
  // The second tap finds that the first one had worked, and sends no new order. 810 less 20 is
  // 790, with one ticket more; a repeated exchange would leave 770 and two.
  await tap(raffle, '立即兑换')
  await phone.toast('积分兑换成功')
  await eventually(() => phone.stored('UserData')).toContain('"integral":790')
  expect([pointsOf(user), usableRaffleTicketsOf(sample, user).length]).toEqual([790, tickets + 1])

  await see(await phone.open('raffle/raffle_ticket_list_main'), `可用(${tickets + 1})`)
  await phone.screen('raffle/raffle_ticket_list_sub').locator('.ticket').first().click()
  await phone.screen('raffle/raffle_activity_detail').getByAltText('立即抽奖').click()
  await phone.screen('raffle/raffle_draw_turntable').getByAltText('开始抽奖').waitFor()
})

test('too few points are told before an address is asked for', async () => {
  const phone = await startPhone({ as: fancier })
  const user = userOf(phone)
  // Leaves 60 of the 860 points, fewer than the 150 needed.
  bookPoints(phone.sample, user, -800, '兑换')
  const detail = await phone.open(DETAIL, { GoodsId: 'jf4005' })
  await tap(detail, '立即兑换')
  await phone.toast('账户积分不足')
  expect(await phone.pages()).not.toContain(CONFIRMATION)
  // The points are back at the server, and the same page has to go on without being opened again.
  bookPoints(phone.sample, user, 800, '签到')
  await tap(detail, '立即兑换')
  await see(phone.screen(CONFIRMATION), '应付积分：150')
})

test('goods whose confirmation was left without an answer are not exchanged again', async () => {
  const phone = await startPhone({ as: fancier })
  // Afterwards he has too few for another.
  bookPoints(phone.sample, userOf(phone), 150 - 860, '兑换')
  const detail = await phone.open(DETAIL, { GoodsId: 'jf4005' })
  await tap(detail, '立即兑换')
  // With the points unread as well, the page can't see that the 150 are gone and has to give up
  // for now.
  phone.sample.lose('point-market-order-dh1.html')
  phone.sample.lose('personal-point.html')
  await phone.screen(CONFIRMATION).getByRole('button', { name: '立即兑换' }).click()
  await agree(phone, 150, 150)
  await phone.toast(OFFLINE)
  await phone.back()
  await eventually(phone.pages).not.toContain(CONFIRMATION)
  // The goods page is left, too.
  await phone.back()
  await eventually(phone.pages).not.toContain(DETAIL)
  // A page opened afresh has to know of the unanswered exchange. It reports success though the
  // points are at 0, where a new attempt would fail for too few.
  await tap(await phone.open(DETAIL, { GoodsId: 'jf4005' }), '立即兑换')
  await phone.toast('积分兑换成功')
  expect(await phone.pages()).not.toContain(CONFIRMATION)
  expect(pointsOf(userOf(phone))).toBe(0)
})

test('an exchange is counted also when the detail cannot be read again', async () => {
  const phone = await startPhone({ as: fancier })
  const page = await phone.open(DETAIL, { GoodsId: 'jf5001' })
  await see(page, /已购数量：\s*0/)
  // The new count can't be read, so the page has to add the 1 itself.
  phone.sample.lose('point-market-jf5001.html')
  await tap(page, '立即兑换')
  await agree(phone, 50, 860)
  await see(page, /已购数量：\s*1/)
  await phone.toast('积分兑换成功')
})

test('the older pages sign in, ask with the synchronised points, and confirm an entry ticket', async () => {
  const phone = await startPhone({ as: fancier })
  const points = await phone.open('personal_integral_active')
  await tap(points, '签到')
  await see(points, '已经连续签到1天')
  // Signing in brings 5 points to the 860.
  await see(points, '865')
  expect(await points.getByRole('button', { name: '已签到' }).isDisabled()).toBe(true)

  // 35 points come at the server, unseen by the page. The question below has to name 900, not the
  // 865 shown last.
  bookPoints(phone.sample, userOf(phone), 35, '参与竞猜')
  await phone.open('integral_product_detail_main', { GoodsId: 'jf6001' })
  await tap(phone.screen('integral_coupons_details'), '立即兑换')
  await agree(phone, 20, 900)
  const success = phone.screen('mall/integral/integral_exchange_success')
  await see(success, '880积分')
  expect(await success.getByText(/订单/).count()).toBe(0)

  await phone.open('integral_product_detail_main', { GoodsId: 'jf7001' })
  await see(phone.screen('integral_coupons_details'), '100元公棚参赛券')
  await tap(phone.screen('integral_coupons_details'), '立即兑换')
  await see(phone.screen(CONFIRMATION), '应付积分：300')
})

test('"去阅读" leads back to the home tab', async () => {
  const phone = await startPhone({ start: '' })
  const tabs = phone.screen('vexa_index').locator('.tab-bar')
  // Leaves the home tab first; otherwise its being active at the end would prove nothing.
  await tabs.getByText('赛事').click()
  await tap(await phone.open('personal_integral_active'), '去阅读')
  await eventually(phone.pages).not.toContain('personal_integral_active')
  await tabs.locator('.active', { hasText: '首页' }).waitFor()
})
