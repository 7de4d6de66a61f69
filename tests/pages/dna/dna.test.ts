/*
 * Drives the gene testing pages from the product list to the reports, against a sample that the
 * tests also change directly. A form is opened from a product or by its key, formOf confirms the
 * dialog before it and returns its helpers, submit goes through the letter to the payment list,
 * and payByWechat pays there. Orders, coupons, balances and the clock live in the sample, so a
 * test can move them while a page still shows the old state. testOrdersOf gives the newest order
 * first: index 0 is the one just placed.
 */
import { expect, test } from 'vitest'
import { addOrder, pastRing, testOrdersOf } from '../../../sample/dna/laboratory'
import { enquiriesOf, productOf } from '../../../sample/dna/products'
import { Failure } from '../../../sample/feature'
import { heldCouponsOf } from '../../../sample/wallet/coupons'
import { balanceOf, book } from '../../../sample/wallet/ledger'
import { cancelOrder, ordersOf, receivePayment } from '../../../sample/wallet/order_book'
import { PaymentChannelId } from '../../../src/wallet/payment/payment_records'
import { eventually, startPhone, type TestPhone } from '../phone'
import { holdBack } from '../steps'
import {
  answerDialog,
  answerPayer,
  fancier,
  OFFLINE,
  PAY_PASSWORD,
  see,
  tap,
  typeKeys,
  userOf,
} from '../wallet/paying'

/**
 * Asked with a ring and the type of the product; the answer decides whether the ring is marked as
 * free.
 */
const CHECK = 'genetesting-report-dna-exists.html'
/**
 * Stands in for an answer by throwing, so the page gets a refusal with code 108 rather than a lost
 * connection.
 */
const refuse = () => {
  throw new Failure(108)
}

/**
 * The type is the number at the end of the page's name and must fit the product: family is 2,
 * identity 1, flight 5. The dialog has to be confirmed before the form can be filled.
 */
async function formOf(phone: TestPhone, type: 1 | 2 | 3 | 5 | 6) {
  await tap(phone.screen('vexa_common_confirm'), '确定')
  const form = phone.screen(`dna/dna_confirm_order_sub${type}`)
  const name = form.getByLabel('客户名称')
  await name.fill('张三')
  return {
    form,
    name,
    // The label must match exactly, or '足环号2' would also find the button '删除足环号2'. Moving the
    // focus to the name leaves the ring field, as a user does when done with it.
    async enter(label: string, ring: string) {
      await form.getByLabel(label, { exact: true }).fill(ring)
      await name.focus()
    },
    shows: (amount: string) => eventually(() => form.locator('.payable').textContent()).toBe(amount),
    // Works only for a form that passes its own checks, since it waits for the letter. Tests that
    // expect a refusal tap '提交订单' themselves.
    async submit() {
      await tap(form, '提交订单')
      await tap(phone.screen('dna/dna_letter_attorney'), '同意')
    },
  }
}

async function openForm(unique_key: string, type: 1 | 2 | 5) {
  const phone = await startPhone({ as: fancier })
  await phone.open('dna/dna_confirm_order_main', { unique_key })
  return { phone, ...(await formOf(phone, type)) }
}

/**
 * Expects the payment list to be open and the balance to cover the whole price. The tap on the
 * balance switches it off, so that the payer is asked for the full amount. A button such as '取消支付'
 * ends the payment in another way.
 */
async function payByWechat(phone: TestPhone, amount: string, button?: string) {
  const channels = phone.screen('wallet/payment_channel_list')
  await see(channels, '余额可支付全部货款')
  await channels.getByText('账户余额支付').click()
  await tap(channels, '确认支付')
  await answerPayer(phone, amount, button)
}

test('a parent-child test is ordered once, paid at the second try, and its report is read', async () => {
  const phone = await startPhone({ as: fancier })
  await tap(await phone.open('dna/dna_common_ad'), '我的鸽子也想做基因检测')
  await phone.screen('dna/dna_home').locator('article', { hasText: '亲子检测' }).getByText('个人购买').click()
  expect(phone.sent('dna-jump.html')).toEqual([{ key: '', type: '0' }])
  const { form, enter, shows, submit } = await formOf(phone, 2)
  await tap(form, '+我还要再增加一个新的亲代')
  // The space at the end must not reach the order: the purchase below is sent with 'CHILD'.
  await enter('子代', 'CHILD ')
  await enter('亲代1', pastRing(0))
  await enter('亲代2', 'MOTHER')
  // Both parents offer this choice, and the last one belongs to 亲代2. It is what gives MOTHER the
  // relation '2' below, while the untouched first parent keeps '1'.
  await form.getByText('母', { exact: true }).last().click()
  // Three rings of which one was tested before leave 2 * 120 = 240, and the coupon giftdna takes
  // off 30, which makes 210.
  await see(form, '(需对比3-已检测1) * 120')
  await shows('￥210')

  await submit()
  await payByWechat(phone, '210.00', '取消支付')
  // The form is unchanged since the cancelled payment, so this goes back to the waiting order. The
  // single purchase expected below proves that no second one was placed.
  await submit()
  await payByWechat(phone, '210.00')
  const success = phone.screen('wallet/common_payment_success')
  await tap(success, '查看订单')
  await phone.screen('dna/dna_order_list_sub').locator('article').first().click()
  await see(phone.screen('dna/dna_order_detail'), '样本送检地址')
  // The detail lies on top of the list, so they close in this order. Waiting for one to go keeps
  // the next step back from coming too early.
  for (const page of ['dna/dna_order_detail', 'dna/dna_order_list_main']) {
    await phone.back()
    await eventually(phone.pages).not.toContain(page)
  }
  await tap(success, '返回')
  await eventually(async () => (await phone.pages()).at(-1)).toBe('dna/dna_home')
  const compare = [
    { flag: pastRing(0), relation: '1' },
    { flag: 'MOTHER', relation: '2' },
  ]
  expect(phone.sent('genetesting-product-buy-family.html')).toEqual([
    { name: '张三', mail: '', remarks: '', coupon: 'giftdna', data: [{ flag: 'CHILD', compare }] },
  ])

  // Finishes the tests in the sample, without which the order would have no reports to open.
  phone.sample.play('finish-dna-tests')
  const { payment, reports } = testOrdersOf(phone.sample)[0]!
  const detail = await phone.open('dna/dna_order_detail', { unique_key: payment.key })
  await see(detail, `比对报告编号：${reports[1]!.report_no}`)
  await tap(detail, '查看')
  await see(phone.screen('photo_swipe_view'), '信鸽亲子检测报告')
})

test('from the home page: a sex test, an individual identification and an order that costs nothing', async () => {
  const phone = await startPhone({ as: fancier })
  await tap(await phone.open('vexa_home'), '信鸽检测')
  async function choose(title: string, type: 1 | 3 | 6) {
    await phone.screen('dna/dna_home').locator('article', { hasText: title }).getByText('个人购买').click()
    return formOf(phone, type)
  }
  async function returnToProducts() {
    // The next product can be chosen only when the product list is the last page again.
    await tap(phone.screen('wallet/common_payment_success'), '返回')
    await eventually(async () => (await phone.pages()).at(-1)).toBe('dna/dna_home')
  }

  const sex = await choose('性别检测', 6)
  await tap(sex.form, '+我还要再增加一个新的检测信鸽')
  await sex.enter('足环号1', pastRing(0))
  await sex.enter('足环号2', 'A')
  // One of two rings is new: 1 * 19.9 = 19.9, less a coupon of 5.5, is 14.4.
  await see(sex.form, '(总羽数2-已检测1) * 19.9')
  await sex.shows('￥14.4')
  await sex.submit()
  await payByWechat(phone, '14.40')
  await returnToProducts()

  const { form, enter, shows, submit } = await choose('个体识别', 3)
  await enter('本鸽', 'B')
  // Differs from 本鸽 by a space alone, and still counts as the same ring, so the form refuses
  // before the letter.
  await enter('比对鸽', 'B ')
  await tap(form, '提交订单')
  await phone.toast('同一组检测中本鸽和比对鸽存在相同的足环号：B，')
  await enter('比对鸽', pastRing(1))
  await shows('￥120')
  await submit()
  await payByWechat(phone, '120.00')
  await returnToProducts()
  expect(phone.sent('genetesting-product-buy-individual.html')).toMatchObject([
    { data: [{ flag: 'B', compare: [{ flag: pastRing(1), relation: '1' }] }] },
  ])
  // Compared as a set, because it matters which types were asked for and not how often a ring was
  // checked.
  expect(new Set(phone.sent(CHECK).map(({ type }) => type))).toEqual(new Set(['6', '3']))

  // A ring tested before costs nothing here, so the list offers no payer. payByWechat would wait
  // in vain for the line about the balance.
  const free = await choose('DNA身份证', 1)
  await free.enter('足环号', pastRing(0))
  await free.submit()
  await see(phone.screen('wallet/payment_channel_list'), '本单无需付款')
  await tap(phone.screen('wallet/payment_channel_list'), '确认支付')
  await returnToProducts()
})

test('the success page leads to the orders, and to a fresh index in place of the old one', async () => {
  const phone = await startPhone({ as: fancier })
  await see(await phone.open('dna/dna_index'), '基因检测')
  const home = phone.screen('dna/dna_home')
  await see(home, '个人购买')
  // The id of a window ends in its time stamp in seconds, after the last underscore. The success
  // page gets this id to find the window it was reached from.
  const FromViewId = await phone.host.evaluate('phone.windows.list.at(-1).id').then(String)
  // As after any purchase, new windows have a later stamp than the old.
  await eventually(() => Date.now() / 1000).toBeGreaterThan(Number(FromViewId.split('_').at(-1)))
  const success = await phone.open('dna/dna_payment_success', { FromData: { From: 'dnaHome', FromViewId } })
  await tap(success, '返回我的订单')
  await see(phone.screen('dna/dna_order_list_sub'), '等待付款')
  await phone.back()
  await eventually(phone.pages).not.toContain('dna/dna_order_list_main')
  await tap(success, '继续购买')
  // Exactly one index and one home may remain. A second pair would mean that the old index was
  // kept, and the success page must be gone as well.
  await eventually(async () => (await phone.pages()).filter((page) => page.startsWith('dna/'))).toEqual([
    'dna/dna_index',
    'dna/dna_home',
  ])
  await see(home, '个人购买')
})

test('a mark belongs to its ring, and the letter waits for the checks and for its own text', async () => {
  const { phone, form, enter, shows } = await openForm('identity', 1)
  // Keeps the answer for the first ring on its way until the field already holds NEW. The late
  // mark must not make NEW free, so its price stays at 94.5.
  const release = holdBack(phone, CHECK)
  await enter('足环号', pastRing(0))
  await eventually(() => phone.sent(CHECK)).toEqual([{ flag: pastRing(0), type: '1' }])
  await enter('足环号', 'NEW')
  release()
  await shows('￥94.5')
  // Back at the first ring, the mark applies again.
  await enter('足环号', pastRing(0))
  await see(form, '此羽免费')

  phone.sample.answer(CHECK, refuse)
  await enter('足环号', 'OTHER')
  await shows('￥94.5')
  expect(await form.getByText('此羽免费').count()).toBe(0)
  await tap(form, '提交订单')
  // The first check ran when the field was left and failed, so the submission asks once more. As
  // that fails too, the letter stays closed.
  await eventually(() => phone.sent(CHECK).filter(({ flag }) => flag === 'OTHER').length).toBe(2)
  await see(form, '提交订单')
  expect(await phone.pages()).not.toContain('dna/dna_letter_attorney')

  // Without a handler the path gets its usual answer again.
  phone.sample.answer(CHECK)
  const letter = phone.screen('dna/dna_letter_attorney')
  // First the page of the letter itself cannot load, and after the step back only its text is
  // refused. These are separate failures, each with its own way to retry.
  await phone.host.route('**/dna_letter_attorney*', (route) => route.abort())
  await tap(form, '提交订单')
  await see(letter, '网络不给力，点击屏幕重试')
  await phone.back()
  await phone.host.unrouteAll()
  phone.sample.answer('genetesting-promise.html', refuse)
  await tap(form, '提交订单')
  const retry = letter.locator('main button')
  await retry.waitFor()
  // Nobody can agree to a text that was not shown, so the button stays disabled until the retry
  // brings it.
  expect(await letter.getByRole('button', { name: '同意' }).isDisabled()).toBe(true)
  phone.sample.answer('genetesting-promise.html')
  await retry.click()
  await see(letter, '检测委托书及承诺')
})

test('a coupon belongs to its total: a choice lasts with it, a late or failed offer brings none', async () => {
  const { phone, form, enter, shows, submit } = await openForm('flight', 5)
  const OFFER = 'genetesting-product-coupon-flight.html'
  await enter('足环号', pastRing(0))
  await shows('￥254.5')
  await tap(form, '平台优惠券')
  const picker = phone.screen('dna/dna_confirm_order_coupons_list')
  await tap(picker, '不使用优惠券')
  await picker.getByLabel('关闭').click()
  // The full price; the 254.5 before it had a coupon of 5.5 taken off.
  await shows('￥260')
  // Another ring but the same total of 260, so the choice to use no coupon has to survive.
  await enter('足环号', 'A')
  await see(form, '不使用优惠券')

  await tap(form, '+我还要再增加一个新的检测信鸽')
  const release = holdBack(phone, OFFER)
  await enter('足环号2', 'B')
  // One question for each total: 0.00 before a ring was entered, 260.00 for one and 520.00 for
  // two. The change to ring A adds no second 260.00.
  await eventually(() => phone.sent(OFFER).map(({ amount }) => amount)).toEqual(['0.00', '260.00', '520.00'])
  phone.sample.answer(OFFER, refuse)
  // Brings the total back to 260, whose offer is now refused, while the offer for 520 is still
  // held back.
  await form.getByLabel('删除足环号2').click()
  await phone.toast('操作失败')
  // The offer for 520 arrives after its total is gone. The purchase below carries no coupon, so
  // neither the late offer nor the failed one was used.
  release()
  await submit()
  await eventually(() => phone.sent('genetesting-product-buy-flight.html')).toEqual([
    { name: '张三', mail: '', remarks: '', data: ['A'] },
  ])
  // This product does not ask whether a ring was tested before.
  expect(phone.sent(CHECK)).toEqual([])
})

test('an order that ran out frees its coupon and is placed anew; a changed one goes without the bound coupon', async () => {
  const { phone, form, name, enter, shows, submit } = await openForm('identity', 1)
  const BUY = 'genetesting-product-buy-identity.html'
  const leavePayment = () => phone.screen('wallet/payment_channel_list').getByLabel('关闭').click()
  const coupon = heldCouponsOf(userOf(phone)).find(({ offer }) => offer.unique_key === 'giftshop')!
  await enter('足环号', 'A')
  await submit()
  await leavePayment()
  // An unpaid order already holds its coupon; giving up the payment does not free it.
  expect(coupon.usedBy).toBeDefined()
  // Seconds, enough for the order to run out. The coupon is free again, so the unchanged form
  // places a new order with it.
  phone.sample.clock.advance(1801)
  expect(coupon.usedBy).toBeUndefined()
  await submit()
  await leavePayment()
  expect(phone.sent(BUY).map(({ coupon }) => coupon)).toEqual(['giftshop', 'giftshop'])

  // A changed buyer needs a new order, but the last one is still waiting and holds the coupon. The
  // form says so and shows the full 100 before the user submits again.
  await name.fill('李四')
  await tap(form, '提交订单')
  await phone.toast('优惠券已用于上一笔订单')
  await shows('￥100')

  await submit()
  await leavePayment()
  // As for another account, after a new login.
  ordersOf(phone.sample).delete(testOrdersOf(phone.sample)[0]!.payment.key)
  await submit()
  // Placed were the first order, the one after the timeout, the one for the new name and now one
  // more, since the order that the form remembered is gone.
  await eventually(() => phone.sent(BUY).length).toBe(4)

  await leavePayment()
  const { payment } = testOrdersOf(phone.sample)[0]!
  // The money arrives while the form still takes the order for unpaid. Submitting must then lead
  // to success and not to a second payment.
  receivePayment(phone.sample, payment, PaymentChannelId.wechat, payment.cents)
  await submit()
  await see(phone.screen('wallet/common_payment_success'), '恭喜您，支付成功')
})

test('an order whose answer was lost is paid from the next form for the same pigeon', async () => {
  const { phone, enter, shows, submit } = await openForm('identity', 1)
  const placed = testOrdersOf(phone.sample).length
  await enter('足环号', 'A')
  await shows('￥94.5')
  const [BUY, WAITING] = ['genetesting-product-buy-identity.html', 'genetesting-order-wait-1.html']
  // The sample places the order, but the phone never hears of it.
  phone.sample.lose(BUY)
  // Refuses the waiting orders only once the purchase was sent, so the form cannot find the lost
  // order at once and has to report the network.
  phone.sample.answer(WAITING, () => (phone.sent(BUY).length ? { code: 108 } : undefined))
  await submit()
  await phone.toast(OFFLINE)
  phone.sample.answer(WAITING)
  const sexTest = { product: productOf('sex'), groups: [{ flag: 'B', compare: [] }], buyer: { name: '张三' } }
  // A newer waiting order for another product, which the next form must not mistake for its own.
  addOrder(phone.sample, testOrdersOf(phone.sample), userOf(phone), sexTest, [])
  await phone.screen('dna/dna_confirm_order_main').getByLabel('返回').click()
  await eventually(phone.pages).not.toContain('dna/dna_confirm_order_main')

  await phone.open('dna/dna_confirm_order_main', { unique_key: 'identity' })
  const next = await formOf(phone, 1)
  await next.enter('足环号', 'A')
  // The order holds the coupon.
  await next.shows('￥100')
  await next.submit()
  // The form showed 100, yet the payment asks 94.50, the price of the lost order with its coupon.
  await payByWechat(phone, '94.50')
  await phone.screen('wallet/common_payment_success').getByText('恭喜您，支付成功').waitFor()
  // The lost order and the sex test; the second form added none.
  expect(testOrdersOf(phone.sample)).toHaveLength(placed + 2)
})

test('a part payment and an order that has run out show at once, in the detail and in the list', async () => {
  const phone = await startPhone({ as: fancier })
  // Sets the balance to 5000 cents whatever it was. Of the 240.00 due it can pay 50.00, which
  // leaves 190.00.
  book(phone.sample, userOf(phone), 5000 - balanceOf(userOf(phone)), '出价保证金')
  await phone.open('dna/dna_order_list_main')
  const list = phone.screen('dna/dna_order_list_sub')
  const detail = phone.screen('dna/dna_order_detail')
  const second = list.locator('article').nth(1)
  await second.getByText('等待付款').waitFor()
  // On another phone.
  cancelOrder(phone.sample, testOrdersOf(phone.sample)[1]!.payment)
  await second.click()
  await see(detail, '订单已取消')
  await phone.back()
  // The list was loaded before the cancellation, so it has to take over what the detail found out.
  await second.getByText('订单已取消').waitFor()

  await list.locator('article').first().click()
  const due = () => detail.locator('.foot-bar .price').textContent()
  await eventually(due).toBe('￥240.00')
  await tap(detail, '付款')
  await tap(phone.screen('wallet/payment_channel_list'), '确认支付')
  await tap(phone.screen('wallet/payment_password_verify'), '密码支付')
  await typeKeys(phone.screen('wallet/payment_password_verify'), PAY_PASSWORD)
  await see(phone.screen('vexa_common_confirm'), '还需支付：￥190')
  await phone.back()
  await eventually(due).toBe('￥190.00')
  // When it was opened, when a part was paid, and perhaps when the payment was left.
  const path = `genetesting-order-detail-${testOrdersOf(phone.sample)[0]!.payment.key}.html`
  expect(phone.sent(path).length).toBeLessThan(4)

  // The detail still offers the payment, and only the refusal tells it that the time is over.
  phone.sample.clock.advance(1801)
  await tap(detail, '付款')
  await phone.toast('订单已超时')
  await see(detail, '支付超时')
  await phone.back()
  await list.locator('article').first().getByText('支付超时').waitFor()
})

test('orders are cancelled, deleted and paid in the list', async () => {
  const phone = await startPhone({ as: fancier })
  await phone.open('dna/dna_order_list_main')
  const list = phone.screen('dna/dna_order_list_sub')
  const first = list.locator('article').first()
  await first.getByText('取消订单').waitFor()
  // Loses three answers to cancellations or readings of the list. The first try ends in a network
  // message, and the second must still lead to the cancelled state.
  phone.sample.lose(/^genetesting-order-(cancel|all)/, 3)
  await first.getByText('取消订单').click()
  await answerDialog(phone, '您确认要取消订单吗？')
  await phone.toast(OFFLINE)
  await first.getByText('取消订单').click()
  await answerDialog(phone, '您确认要取消订单吗？')
  await first.getByText('订单已取消').waitFor()
  await first.getByText('删除订单').click()
  await answerDialog(phone, '您确认要删除订单吗？')
  await phone.toast('删除订单成功')
  // After the deletion the next order is the first. The exact match keeps '等待付款' from being found
  // as well.
  await first.getByText('付款', { exact: true }).click()
  await payByWechat(phone, '100.00')
  await tap(phone.screen('wallet/common_payment_success'), '返回')
  await first.getByText('交易成功').waitFor()
})

test('an order runs out while its detail counts down, and is deleted there', async () => {
  // The clock of the browser must be installed before the pages start their timers, or fastForward
  // could not move the countdown.
  const phone = await startPhone({ as: fancier, isOwn: true, prepare: (host) => host.clock.install() })
  await phone.open('dna/dna_order_list_main')
  const { payment } = testOrdersOf(phone.sample)[0]!
  // Only what the detail is told: the order itself runs out when the clock is moved.
  payment.expires = phone.sample.clock.now() + 60
  await phone.screen('dna/dna_order_list_sub').getByText('信鸽亲子检测').first().click()
  const detail = phone.screen('dna/dna_order_detail')
  // The remaining time changes while the test runs, so a pattern leaves it open.
  await see(detail, /应付金额:￥240.00， 剩.+自动取消订单/)
  // The sample goes first: when the countdown of 60 seconds ends in the browser after 61, the
  // order must already have run out there.
  phone.sample.clock.advance(1801)
  await phone.host.clock.fastForward(61_000)
  await see(detail, '支付超时')
  await tap(detail, '删除订单')
  await answerDialog(phone, '您确认要删除订单吗？')
  // The list under the detail has dropped the deleted order, and the one after it moved up.
  await eventually(() =>
    phone.screen('dna/dna_order_list_sub').locator('article').first().textContent(),
  ).toContain('信鸽DNA身份证')
})

test('reports are found by tab, ring and number', async () => {
  const phone = await startPhone({ as: fancier })
  const frame = await phone.open('dna/dna_report_list_main')
  const reports = phone.screen('dna/dna_report_list_sub').locator('article')
  await reports.first().waitFor()
  await tap(frame, '个体识别')
  await eventually(() => reports.count()).toBe(2)
  await frame.locator('.search-box').click()
  const field = phone.screen('dna/dna_report_list_search').locator('input')
  const { report_no } = testOrdersOf(phone.sample).findLast(({ isCertified }) => !isCertified)!.reports[0]!
  for (const [keyword, count] of [
    [pastRing(0), 4],
    ['none', 0],
    [report_no, 1],
  ] as const) {
    await field.fill(keyword)
    await field.press('Enter')
    // The request holds the keyword alone, so the chosen tab does not narrow the search: the ring
    // finds four reports where the tab had two.
    await eventually(() => phone.sent('genetesting-report-all-1.html').at(-1)).toEqual({ keyword })
    await eventually(() => reports.count()).toBe(count)
  }
})

test('without a real name the enquiry is sent, and nothing is bought', async () => {
  const phone = await startPhone({ as: fancier })
  userOf(phone).data.cardid = ''
  await phone.open('dna/dna_index')
  // The sample was changed after the phone had started, so the test waits until the stored user
  // follows.
  await eventually(async () => JSON.parse((await phone.stored('UserData'))!).cardid).toBe('')
  const home = phone.screen('dna/dna_home')
  await tap(home, '购买咨询')
  const form = phone.screen('dna/dna_confirm_order_sub4')
  await tap(form, '提交')
  await phone.toast('请先选择服务对象')
  await tap(form, '服务对象')
  // Confirms without turning, which takes the option already shown; it is sent as category 1.
  await form.locator('.van-picker__confirm').click()
  for (const [label, text] of [
    ['单位名称', '泰岳公棚'],
    ['联系人', '张三'],
    ['联系电话', '分机8'],
  ])
    await form.getByLabel(label!).fill(text!)
  await tap(form, '提交')
  await tap(phone.screen('vexa_common_confirm'), '确定')
  await eventually(phone.pages).not.toContain('dna/dna_confirm_order_main')
  expect(enquiriesOf(phone.sample)).toMatchObject([{ category: '1', name: '泰岳公棚', tel: '分机8' }])

  await tap(home, '个人购买')
  // The same user could send the enquiry, but buying leads to the real name page in place of the
  // form.
  await eventually(phone.pages).toContain('personal/account_real_name_auth')
  expect(await phone.pages()).not.toContain('dna/dna_confirm_order_main')
})
