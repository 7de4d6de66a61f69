/*
 * Drives a simulated phone through the life of mall orders: won or bought, edited, paid,
 * cancelled, received, deleted and searched for. The tests start their own phone and log in where
 * needed, then change the simulated backend through `phone.sample`: they move its clock, book
 * money, can or lose answers, or pay behind the screen's back. They then check that the order
 * list, the unpaid page and the detail page agree with that state. Order of steps matters
 * throughout, since many checks depend on a screen having loaded old data before the backend
 * changes, or on a listener being set before an answer is released.
 */
import { expect, test } from 'vitest'
import { allLots, statusOf, nextPrice } from '../../../../sample/auction/house'
import { offer } from '../../../../sample/auction/offers'
import { fullOrder } from '../../../../sample/mall/orders/order_records'
import { balanceOf, book } from '../../../../sample/wallet/ledger'
import { heldCouponsOf } from '../../../../sample/wallet/coupons'
import { receivePayment } from '../../../../sample/wallet/order_book'
import { associations } from '../../../../sample/world'
import { press } from '../../auction/bidding/bidder'
import { fire, logIn } from '../../news/steps'
import { eventually, startPhone, type TestPhone } from '../../phone'
import { doubleTap, holdBack } from '../../steps'
import {
  answerDialog,
  answerPayer,
  fancier,
  PAY_PASSWORD,
  see,
  tap,
  typeKeys,
  userOf,
} from '../../wallet/paying'
import { ask, buy, ordersOf, payFromDeposit, pickMode, plain } from './ordering'

const [LIST, UNPAID, DETAIL] = [
  'mall/order/order_list_normal',
  'mall/order/wait_payment_order',
  'mall/order/order_detail_by_finish',
] as const
/**
 * The non-null assertion means a key without an order yields undefined, which fails only where the
 * caller reads a property of it.
 */
const orderOf = (phone: TestPhone, key: string) => ordersOf(phone).find(({ payment }) => payment.key === key)!
/**
 * Rows are found by the trade number they show, not by the key. The order is looked up when this
 * is called, while the returned locator searches the page anew at each use, so a row taken early
 * can still be waited on after its order has gone.
 */
const rowOf = (phone: TestPhone, key: string) =>
  phone.screen(LIST).locator('article', { hasText: orderOf(phone, key).payment.out_trade_no })

/**
 * Makes the logged-in user win a lot and returns the lot's key; the resulting order has that key
 * with `dd` in front. Amounts are in cents, so the deposit booked first is ￥90,000.
 */
function winLot(phone: TestPhone) {
  const { sample } = phone
  const user = userOf(phone)
  book(sample, user, 9000000, '交纳保证金')
  const now = sample.clock.now()
  // Takes the lot that ends soonest, yet more than 60 after now, so the clock jumps no further
  // than needed. If no lot qualifies, `lot` is undefined and the next statement throws.
  const [lot] = allLots(sample)
    .filter((lot) => lot.bird && !lot.showOnly && lot.end > now + 60 && statusOf(lot, now) === 2)
    .sort((one, other) => one.end - other.end)
  // The user's offer must still lead at the end for an order to arise, so the rival times are
  // emptied before the offer is made and the clock moves.
  lot!.rivalTimes = []
  offer(sample, user, lot!, nextPrice(lot!))
  // Lands one unit past the end: a lot ending 100 from now moves the clock by 101.
  sample.clock.advance(lot!.end - now + 1)
  return lot!.key
}

test('who has won a bird is led to its order, and reads where to fetch it before and after he pays', async () => {
  const phone = await startPhone({ as: fancier })
  const GoodsId = winLot(phone)
  await press(await phone.open('mall/sc_auction_goods_detail', { GoodsId }), /恭喜您竞拍成功/)
  await rowOf(phone, `dd${GoodsId}`).getByText('支付订单').click()
  const page = phone.screen(UNPAID)
  await page.locator('.bill-row', { hasText: '运输方式' }).click()
  await page.locator('.van-picker').getByText('上门自取').click()
  await page.locator('.van-picker__confirm').click()
  // The same pattern is looked for on the unpaid page once self-pickup is picked, and on the
  // detail page after payment.
  const place = /信鸽文化产业园/
  await see(page, place)
  await page.getByRole('button', { name: '支付订单' }).click()
  await payFromDeposit(phone)
  await tap(phone.screen('mall/order/order_payment_success'), '返回我的订单')
  await rowOf(phone, `dd${GoodsId}`).getByText('订单详情').click()
  await see(phone.screen(DETAIL), place)
  await tap(phone.screen(DETAIL), '联系客服')
  await see(phone.screen('vexa_mall_customer_service'), '客服电话1')
})

test('the winner of a lot edits and pays its order, and registers a pickup', async () => {
  const phone = await startPhone({ as: fancier })
  const { sample } = phone
  const user = userOf(phone)
  const key = `dd${winLot(phone)}`
  await phone.open('mall/order/order_list_main')
  await rowOf(phone, key).getByText('支付订单').click()

  const page = phone.screen(UNPAID)
  await page.getByRole('button', { name: '支付订单' }).click()
  await phone.toast('请选择运输方式')
  // `count()` does not wait, but the toast before it shows that the page is already up and
  // responding, so zero means this order offers no cancelling.
  expect(await page.getByText('取消订单').count()).toBe(0)
  // The canned refusal stands until `answer` is called again without a body. In between, the page
  // must drop the chosen transport and show its prompt again; afterwards the very same choice goes
  // through.
  sample.answer(`order-wait-${key}.html`, { code: 407 })
  await pickMode(page, '汽运：￥60.00')
  await phone.toast('该收货地址不支持配送')
  await see(page, '选择运输方式')
  sample.answer(`order-wait-${key}.html`)
  await pickMode(page, '汽运：￥60.00')
  await tap(page, '平台优惠券')
  await tap(phone.screen('mall_order_coupons_select_list'), '满任意金额')
  await phone.screen('mall_order_coupons_select_list').getByLabel('关闭').click()
  // Freight of ￥60.00 is added and the ￥5.50 coupon taken off, in cents: an order of 100000 comes
  // to 100000 + 6000 - 550 = 105450, shown as ￥1054.50.
  const due = orderOf(phone, key).payment.cents + 6000 - 550
  await see(page, `应付总额：￥${(due / 100).toFixed(2)}`)
  // Read after the deposit and the bid are settled, so the later difference holds this payment
  // alone.
  const balance = balanceOf(user)
  await page.getByRole('button', { name: '支付订单' }).click()
  await tap(phone.screen('vexa_common_confirm'), '确认')
  await payFromDeposit(phone)
  expect(balance - balanceOf(user)).toBe(due)

  await eventually(phone.pages).not.toContain(UNPAID)
  await tap(phone.screen('mall/order/order_payment_success'), '返回我的订单')
  await rowOf(phone, key).getByText('订单详情').click()
  await tap(phone.screen(DETAIL), '现场取鸽')
  const form = phone.screen('mall/order/order_site_fetch')
  await form.getByPlaceholder('请输入取鸽人姓名').fill('李明')
  // A number starting with 128 is turned down for its format; the same number starting with 138 is
  // accepted below.
  await form.getByPlaceholder('请输入取鸽人手机号').fill('12800001001')
  await tap(form, '提交')
  await phone.toast('取鸽人手机号格式错误')
  await form.getByPlaceholder('请输入取鸽人手机号').fill('13800001001')
  await tap(form, '提交')
  await see(phone.screen(DETAIL), /重发\d+s/)
  // `pickup` is read only now because the order gets its code through the submission above.
  await see(phone.screen(DETAIL), `取鸽验证码：${orderOf(phone, key).pickup!.captcha}`)
  // The list lies beneath the detail page here, so the row's countdown need only be in the
  // document, not visible.
  await rowOf(phone, key)
    .getByText(/重发\d+s/)
    .waitFor({ state: 'attached' })
})

test('a coupon that was used up meanwhile holds up no payment', async () => {
  const phone = await startPhone({ as: fancier })
  const page = await phone.open(UNPAID, { orderKey: 'dd9002' })
  await pickMode(page, '汽运：￥60.00')
  await tap(page, '平台优惠券')
  await tap(phone.screen('mall_order_coupons_select_list'), '满任意金额')
  await phone.screen('mall_order_coupons_select_list').getByLabel('关闭').click()
  await see(page, '-￥5.50')
  // Spends the coupons after one has been chosen, so the page still counts on a discount that the
  // backend will refuse.
  for (const held of heldCouponsOf(userOf(phone))) held.usedBy = 'another'
  const pay = async () => {
    await page.getByRole('button', { name: '支付订单' }).click()
    await tap(phone.screen('vexa_common_confirm'), '确认')
  }
  await pay()
  await phone.toast('优惠券不存在')
  // The second attempt must wait until the page has dropped the coupon, or it could send the
  // refused one again.
  await page.getByText('-￥5.50').waitFor({ state: 'detached' })
  await pay()
  // This is the sum without the discount; with the ￥5.50 still taken off it would read 7854.50.
  await see(phone.screen('wallet/payment_channel_list'), '￥7860')
})

test('the time to pay runs out only after a payment under way has ended', async () => {
  const phone = await startPhone({ as: fancier })
  const order = orderOf(phone, 'dd9001')
  // Keeps the order's real data and shortens only the time left, so the countdown reaches zero
  // while the payment is still open.
  phone.sample.answer('order-wait-dd9001.html', () => ({
    code: 0,
    data: { ...fullOrder(phone.sample, order), interval_times: 5 },
  }))
  const page = await phone.open(UNPAID, { orderKey: 'dd9001' })
  // Two quick taps must start one payment; the single entry in `payment.parts` checked below
  // proves it.
  await doubleTap(page.getByRole('button', { name: '支付订单' }))
  await see(page, '00：00')
  await payFromDeposit(phone)
  await eventually(phone.pages).not.toContain(UNPAID)
  // An expired order would lead to the detail page, as the second half of this test shows. This
  // one was paid in the end, so that page must not have opened.
  expect(await phone.pages()).not.toContain(DETAIL)
  expect(order.payment.parts).toEqual([{ channel: 2, cents: order.bill.cents }])

  await phone.open('mall/order/order_list_main')
  const row = rowOf(phone, 'dd9003')
  // The row has to load as unpaid before the clock moves, otherwise it would show the timeout from
  // the start and prove nothing about the list catching up.
  await row.getByText('待付款').waitFor()
  phone.sample.clock.advance(orderOf(phone, 'dd9003').payment.expires - phone.sample.clock.now())
  await row.getByText('订单详情').click()
  await eventually(phone.pages).toContain(DETAIL)
  await phone.back()
  await row.getByText('支付超时').waitFor()
})

test('an unpaid order shows what is left after a part payment, also when it is read in vain at first', async () => {
  const phone = await startPhone({ as: fancier })
  const user = userOf(phone)
  buy(phone, plain(phone))
  const { unique_key: orderKey } = ask(phone, 'trade.html') as { unique_key: string }
  // Books whatever brings the balance to exactly 300 cents: a balance of 10000 gets -9700. The
  // order costs ￥9.50, so ￥3.00 comes from the balance and 6.50 is left for the outside payer.
  book(phone.sample, user, 300 - balanceOf(user), '提现')
  const page = await phone.open(UNPAID, { orderKey })
  await page.getByRole('button', { name: '支付订单' }).click()
  await tap(phone.screen('wallet/payment_channel_list'), '确认支付')
  const verify = phone.screen('wallet/payment_password_verify')
  await tap(verify, '密码支付')
  // Set after the page has loaded and before the password goes in, so the two lost requests are
  // the readings that follow the part payment. The page has to ask again to learn of the ￥3.00.
  phone.sample.lose(`order-wait-${orderKey}.html`, 2)
  await typeKeys(verify, PAY_PASSWORD)
  await tap(phone.screen('vexa_common_confirm'), '继续支付')
  await answerPayer(phone, '6.50', '取消支付')
  await see(page, '账户余额已支付¥3.00')
})

test('a cancelled order is counted out once, also when the list has heard of it before the answer', async () => {
  const phone = await startPhone({ as: fancier })
  await phone.open('mall/order/order_list_main', { OrderStatus: 'wait' })
  const row = rowOf(phone, 'dd9001')
  // Holds the answer, not the request: the backend has already cancelled the order when the list
  // reloads on the event, so the row vanishes before the answer arrives.
  const answer = holdBack(phone, 'order-cancel-dd9001.html')
  await row.getByText('取消订单').click()
  await answerDialog(phone, '您确认要取消订单吗？')
  await eventually(() => phone.sent('order-cancel-dd9001.html')).toHaveLength(1)
  await fire(phone, LIST, 'ServerChanged')
  await row.waitFor({ state: 'detached' })
  // The wait is set up before the answer is released, since a response that came earlier would be
  // missed.
  const arrives = phone.host.waitForResponse(/order-cancel/)
  answer()
  await arrives
  // Gives the page time to handle the late answer. The count is already 2 from the reload, so
  // without the pause the check would pass before a second subtraction to 1 could show.
  await phone.host.waitForTimeout(300)
  await see(phone.screen(LIST), '待付款(2)')
})

test('a cancelled order is counted out also when the user has gone on to another tab first', async () => {
  const phone = await startPhone({ as: fancier })
  await phone.open('mall/order/order_list_main', { OrderStatus: 'wait' })
  const list = phone.screen(LIST)
  let release = () => {}
  // The executor runs at once, so `release` is the real resolver before anything can call it; the
  // empty function only gives the variable a first value.
  const isFree = new Promise<void>((resolve) => (release = resolve))
  // Here the request itself is held back, so the backend does not know of the cancelling yet and
  // the other tab still counts 3 unpaid orders. The count may fall to 2 only after the release.
  await phone.host.route(/order-cancel/, (route) => isFree.then(() => route.continue()))
  await rowOf(phone, 'dd9001').getByText('取消订单').click()
  await answerDialog(phone, '您确认要取消订单吗？')
  await list.getByText('待收货(').click()
  await rowOf(phone, 'dd9001').waitFor({ state: 'detached' })
  await see(list, '待付款(3)')
  release()
  await see(list, '待付款(2)')
})

test('the list pays, cancels and deletes the right rows, and follows what the detail has done', async () => {
  const phone = await startPhone({ as: fancier })
  await phone.open('mall/order/order_list_main', { OrderStatus: 'wait' })
  const list = phone.screen(LIST)
  await rowOf(phone, 'dd9001').getByText('取消订单').click()
  await answerDialog(phone, '您确认要取消订单吗？')
  await see(list, '待付款(2)')
  await rowOf(phone, 'dd9003').getByText('支付订单').click()
  await payFromDeposit(phone)
  await phone.back()
  await see(list, '待发货(4)')
  await rowOf(phone, 'dd9003').waitFor({ state: 'detached' })

  await tap(list, '全部')
  await rowOf(phone, 'dd9001').waitFor()
  // What has only just come under the finger takes no tap.
  await phone.host.waitForTimeout(600)
  // Refuses the deletion of this one order; the row must survive the refusal. The deletion of
  // dd9007 further down is not affected.
  phone.sample.answer('order-waitDel-dd9001.html', { code: 394 })
  await rowOf(phone, 'dd9001').getByText('删除订单').click()
  await answerDialog(phone, '您确认要删除订单吗？')
  await phone.toast('支付系统繁忙')
  expect(await rowOf(phone, 'dd9001').count()).toBe(1)

  orderOf(phone, 'dd9007').rewards = []
  // Taken before the deletion below, because `rowOf` needs the order to exist when it is called.
  const row = rowOf(phone, 'dd9007')
  await row.locator('.several button').click()
  await phone.screen('mall/order/half_order_goods_list').locator('.goods-row').first().click()
  await tap(phone.screen(DETAIL), '确认收货')
  await answerDialog(phone, '您是否确认收货？')
  // The detail page covers the list, so the new count is only required to be attached. It shows
  // that the list follows a receipt confirmed elsewhere.
  await list.getByText('待收货(2)').waitFor({ state: 'attached' })
  await tap(phone.screen(DETAIL), '删除订单')
  await answerDialog(phone, '您确认要删除订单吗？')
  await row.waitFor({ state: 'detached' })
  await phone.screen('mall/order/half_order_goods_list').getByText('商品清单').waitFor({ state: 'hidden' })
})

test('an order that was paid on another phone is reported in place of being paid; the list follows a refusal', async () => {
  const phone = await startPhone({ as: fancier })
  await phone.open('mall/order/order_list_main')
  const row = rowOf(phone, 'dd9001')
  // Makes sure the list has loaded the unpaid state before the payment is booked directly in the
  // backend, so that its pay button is out of date when tapped.
  await row.getByText('待付款').waitFor()
  const { payment } = orderOf(phone, 'dd9001')
  receivePayment(phone.sample, payment, 3, payment.cents)
  await row.getByText('支付订单').click()
  await see(phone.screen('mall/order/order_payment_success'), payment.out_trade_no)
  await phone.back()
  await row.getByText('已支付，待发货').waitFor()

  phone.sample.play('sellerRefuses', fancier.account)
  await row.getByText('订单详情').click()
  await see(phone.screen(DETAIL), '商家拒单')
  await phone.back()
  await row.getByText('商家拒单').waitFor()

  const other = orderOf(phone, 'dd9003').payment
  // Again paid without the list's knowledge. The cancelling is refused, and that refusal must make
  // the row show the paid state.
  receivePayment(phone.sample, other, 3, other.cents)
  await rowOf(phone, 'dd9003').getByText('取消订单').click()
  await answerDialog(phone, '您确认要取消订单吗？')
  await phone.toast('操作失败')
  await rowOf(phone, 'dd9003').getByText('已支付，待发货').waitFor()
})

test('a points order is received and deleted; without time left it is asked for only once more', async () => {
  const phone = await startPhone({ as: fancier })
  await phone.open('mall/order/order_list_main', { OrderCate: 'integral' })
  const list = phone.screen('mall/order/order_list_integral')
  // Borrows the full data of another order and sets its time left to zero, the state in which a
  // page could keep asking for fresh data without end.
  const data = { ...fullOrder(phone.sample, orderOf(phone, 'dd9007')), sendout_interval_times: 0, seller: [] }
  phone.sample.answer('order-point-jf8004.html', { code: 0, data })
  await list.locator('article', { hasText: '确认收货' }).getByText('订单详情').click()
  await eventually(() => phone.sent('order-point-jf8004.html')).toHaveLength(2)
  const detail = phone.screen('mall/order/order_detail_by_integral')
  // Lets 1.5 seconds pass in the detail page so that further requests would have time to go out;
  // the last check still expects the two counted above.
  await detail.locator('body').evaluate(() => new Promise((resolve) => setTimeout(resolve, 1500)))
  await tap(detail, '确认收货')
  await answerDialog(phone, '您是否确认收货？')
  await tap(detail, '删除订单')
  await answerDialog(phone, '您确认要删除订单吗？')
  await eventually(() => list.locator('article').count()).toBe(4)
  expect(phone.sent('order-point-jf8004.html')).toHaveLength(2)
})

test('the personal centre of a visitor, a fancier and a manager', async () => {
  const visitor = await startPhone()
  let page = await visitor.open('mall/sc_my_center_main')
  await see(page, '￥--')
  await tap(page, '登录/注册')
  await eventually(visitor.pages).toContain('account_login')
  await visitor.back()
  await tap(page, '银行卡')
  await logIn(visitor, fancier.account)
  await eventually(visitor.pages).toContain('bank_payment/my_bank_card_list_main')
  // Logging in must carry on to the bank cards the visitor had tapped, not to the account page.
  expect(await visitor.pages()).not.toContain('personal/personal_account_info')

  const phone = await startPhone({ as: fancier })
  page = await phone.open('mall/sc_my_center_main')
  // The button's name holds the number before the label, so the pattern checks the count of 3 as
  // well.
  await page.getByRole('button', { name: /3.*待发货/ }).click()
  await eventually(() => phone.sent('order-payed-1.html')).toHaveLength(1)

  const manager = await startPhone({ as: `vexa${associations[0]!.number}` })
  page = await manager.open('mall/sc_my_center_main')
  await tap(page, '交纳')
  await manager.toast('您是协会管理员，暂无此功能')
  // Compares the complete list in order, so an extra button for a manager fails the test too.
  expect(await page.locator('section.grid button').allInnerTexts()).toEqual([
    '联系客服',
    '服务协议',
    '系统设置',
  ])
})

test('the older search with its pickup page, the older goods blocks and the signed tracking query', async () => {
  const phone = await startPhone({ as: fancier })
  const field = (await phone.open('order_myorder_search')).getByPlaceholder('请输入关键字')
  const list = phone.screen('order_myorder_search_sub')
  // The keyword contains both separators of a query string. Sent unescaped, `keyword=a&b=c` would
  // arrive as keyword `a` and a second field `b`; the check below expects one whole keyword. It
  // comes before the next search, which would add another entry.
  await field.fill('a&b=c')
  await field.press('Enter')
  await see(list, '没有相关的订单信息')
  expect(phone.sent('order-all-1.html')).toEqual([{ keyword: 'a&b=c' }])
  await field.fill(orderOf(phone, 'dd9006').payment.out_trade_no)
  await field.press('Enter')
  await tap(list, '现场取鸽')
  const form = phone.screen('auction_scene_receive_sub')
  await form.getByPlaceholder('请输入取鸽人姓名').fill('李明')
  await form.getByPlaceholder('请输入取鸽人手机号').fill('13800001001')
  await tap(form, '提交')
  await see(list, /重发\(\d+\)/)

  const blocks = await phone.mount('order_product')
  await see(blocks, '共4件商品合计:￥50.50')
  expect((await blocks.locator('h2').allInnerTexts()).map((text) => text.trim())).toEqual([
    '卖家:7',
    '卖家:甲',
    '卖家:乙',
  ])

  // Listens before the tap, so a quick answer cannot slip by.
  const answered = phone.host.waitForResponse('**/express/query')
  await tap(await phone.open('kdniao'), '查看物流')
  expect(await (await answered).json()).toMatchObject({ Success: true, LogisticCode: '1234561' })
})

test('the older search closes the steps of a purchase, and pays an order once', async () => {
  const phone = await startPhone({ as: fancier })
  await phone.open('shopping_cart')
  // Reads the id of the last window in the list, which is the cart only as long as nothing else
  // has been opened after it.
  const FromViewId = await phone.host.evaluate<string>('phone.windows.list.at(-1).id')
  await phone.open('kdniao')
  await see(await phone.open('mall_payfor_success', {}), '恭喜您，支付成功!')
  const search = await phone.open('order_myorder_search', { From: 'shopping_cart', FromViewId })
  await eventually(phone.pages).not.toContain('kdniao')
  // `arrayContaining` ignores order and further pages: the cart and the success page must remain,
  // while the page opened between them has been closed.
  expect(await phone.pages()).toEqual(expect.arrayContaining(['shopping_cart', 'mall_payfor_success']))

  const { payment, bill } = orderOf(phone, 'dd9001')
  const list = phone.screen('order_myorder_search_sub')
  await search.getByPlaceholder('请输入关键字').fill(payment.out_trade_no)
  await search.getByPlaceholder('请输入关键字').press('Enter')
  // Names match by substring unless `exact` is set, so this keeps other buttons whose names merely
  // contain these characters out.
  await doubleTap(list.getByRole('button', { name: '付款', exact: true }))
  await payFromDeposit(phone)
  await phone.back()
  await see(list, '已付款，等待发货')
  expect(payment.parts).toEqual([{ channel: 2, cents: bill.cents }])
})
