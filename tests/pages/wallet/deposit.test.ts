/*
 * Plays whole journeys through the wallet pages on a phone from `startPhone`, while the sample
 * association behind it loses, delays or replaces chosen answers. The steps go through the screens
 * as a user's would, and the outcome is read from the screens, from the open pages, from the
 * requests that were sent and from the sample's ledger. The ledger counts in hundredths, so 260000
 * there is 2600.00 on a page. The sums build on the sample user's opening balance of 2680.50, and
 * the steps within a test depend on each other's order.
 */
import { expect, test, vi } from 'vitest'
import { SAMPLE_PASSWORD } from '../../../sample/account/users'
import { lend } from '../../../sample/wallet/credit'
import { DAY } from '../../../sample/kit'
import { balanceOf, book } from '../../../sample/wallet/ledger'
import { eventually, startPhone } from '../phone'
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
} from './paying'

test('from the home page a top-up goes through every kind of payer, and every page shows the new balance', async () => {
  const phone = await startPhone({ as: fancier })
  await tap(await phone.open('vexa_home'), '我的账户')
  await tap(phone.screen('my_wallet'), '账户保证金')
  await tap(phone.screen('wallet_balance'), '交纳拍卖保证金')
  const form = phone.screen('wallet/exchange_money_index')
  const channels = phone.screen('wallet/payment_channel_list')
  // What is typed after the preset counts: "10." is refused with the allowed range, and the 200
  // chosen before doesn't slip through.
  await tap(form, '￥200')
  await form.getByRole('textbox').fill('10.')
  await tap(form, '交纳拍卖保证金')
  await phone.toast('保证金金额范围为0.01~1000000元')

  // Starts and ends on the form, so calls can follow one another. Each adds 10.00 to the balance
  // that the one before left: 2680.50 becomes 2690.50, 2700.50 and 2710.50. `asks` is for payers
  // after which the app asks whether the payment is complete.
  async function topUp(channel: string, balance: string, asks = false) {
    await form.getByRole('textbox').fill('10')
    await tap(form, '交纳拍卖保证金')
    await channels.getByText('选择其他支付方式').click()
    await channels.getByRole('radio', { name: channel }).click()
    await tap(channels, '确认支付')
    await answerPayer(phone, '10.00')
    if (asks) await answerDialog(phone, '是否已完成支付？')
    await tap(phone.screen('wallet/exchange_money_suc'), '继续交纳保证金')
    await see(form, `￥${balance}`)
  }
  await topUp('支付宝', '2690.50')
  await topUp('花呗支付', '2700.50', true)
  phone.sample.play('switch-aggregator')
  await topUp('微信', '2710.50', true)

  await phone.back()
  await see(phone.screen('wallet_balance'), '2710.50')
  await tap(phone.screen('wallet_balance'), '收支明细')
  await phone.screen('wallet/wallet_trade_list').getByText('余额：2710.50').click()
  await see(phone.screen('wallet/wallet_trade_detail'), '+10.00')
  // Listed from the uppermost page down, since each page's back button can be reached once the
  // pages above it are closed.
  for (const page of ['wallet/wallet_trade_detail', 'wallet/wallet_trade_list', 'wallet_balance'] as const)
    await phone.screen(page).getByLabel('返回').click()
  await see(phone.screen('my_wallet'), '2710.50元')
})

test('a lost answer leaves the balance that is known, and is told', async () => {
  const phone = await startPhone({ as: fancier })
  phone.sample.lose('user-sync.html', 100)
  const deposit = await phone.open('wallet_balance')
  await phone.toast(OFFLINE)
  // With the answer of `user-sync.html` lost, this number has to come from what the phone knew
  // already; an empty or zero balance would fail here and on the form below.
  await see(deposit, '2680.50')
  await tap(deposit, '交纳拍卖保证金')
  await see(phone.screen('wallet/exchange_money_index'), '￥2680.50')
})

test('a top-up shows in the balance, and no lost answer is told over its success', async () => {
  const phone = await startPhone({ as: fancier })
  const deposit = await phone.open('wallet_balance')
  await see(deposit, '可领取')
  await tap(deposit, '交纳拍卖保证金')
  const form = phone.screen('wallet/exchange_money_index')
  await see(form, '￥2680.50')
  await tap(form, '￥200')
  await tap(form, '交纳拍卖保证金')
  await tap(phone.screen('wallet/payment_channel_list'), '确认支付')
  // Set only after the form has shown 2680.50, so the loss hits the readings that follow the
  // payment. The 2880.50 expected below is 2680.50 + 200.00 and must appear in spite of it.
  phone.sample.lose('user-sync.html', 100)
  await answerPayer(phone, '200.00')
  await tap(phone.screen('wallet/exchange_money_suc'), '返回')
  await see(deposit, '2880.50')
  // Waits until more than two readings have been sent. Without this the count of toasts could be
  // taken before a failure had a chance to show one, and the test would pass for nothing.
  await eventually(() => phone.sent('user-sync.html').length).toBeGreaterThan(2)
  expect(await phone.host.locator('.van-toast:visible').count()).toBe(0)
})

test('each tab of the movements keeps its rows until they can be renewed', async () => {
  const phone = await startPhone({ as: fancier })
  const page = await phone.open('wallet/wallet_trade_list')
  await page.getByText('余额').first().waitFor()
  const rows = await page.locator('.van-cell').count()
  await tap(page, '支出')
  // No income among the rows proves that the tab has really changed; the row count of the first
  // tab, taken above, can then be compared after the way back.
  await eventually(() => page.locator('.van-cell .income').count()).toBe(0)
  // The renewal is made to fail, so the rows seen at the end can only be those kept from the first
  // reading. The second request is awaited first, which shows that a renewal was tried at all.
  phone.sample.answer('transaction-all-1.html', { code: 108 })
  await tap(page, '全部')
  await eventually(() => phone.sent('transaction-all-1.html')).toHaveLength(2)
  await eventually(() => page.locator('.van-cell').count()).toBe(rows)
})

test('a refund is limited to the balance and to one a day, which is not called a wrong password', async () => {
  const phone = await startPhone({ as: fancier })
  const deposit = await phone.open('wallet_balance')
  const form = phone.screen('wallet/withdrawals_index')
  const verify = phone.screen('wallet/withdrawals_password_verify')
  const field = form.getByRole('textbox')
  // Expects the refund form in front and stops after the password is typed, so that the caller can
  // check whichever outcome follows.
  async function refund(amount: string) {
    await field.fill(amount)
    await tap(form, '确认提交')
    await tap(verify, '密码支付')
    await typeKeys(verify, PAY_PASSWORD)
  }

  await tap(deposit, '退还保证金')
  await field.fill('99999')
  await tap(form, '确认提交')
  await phone.toast('最多可退还￥2680.50')
  // An amount above the balance is replaced in the field by the most that can be refunded, and
  // nothing is sent for it.
  expect([await field.inputValue(), phone.sent('withdrawals-submit.html')]).toEqual(['2680.50', []])
  await see(form, '￥2680.50')
  await field.fill('1.5')
  await tap(form, '确认提交')
  await phone.toast('退还金额必需大于2.00元')
  await field.fill('800')
  // The answer for 800 is delayed so that the field already says 80 when it arrives. Once the
  // button stops loading, `refund` works on the form again, so the late answer must not have led
  // on with the old amount.
  phone.sample.delay('withdrawals-submit.html', 700)
  await tap(form, '确认提交')
  await field.fill('80')
  await eventually(() => form.locator('.van-button--loading').count()).toBe(0)
  // The third decimal is dropped, not rounded up: 80.505 is refunded as 80.50, and 2680.50 - 80.50
  // leaves the 2600.00 seen below. With 80.51 it would be 2599.99.
  await refund('80.505')
  await tap(phone.screen('wallet/withdrawals_success'), '返回账户')
  await see(deposit, '2600.00')

  await tap(deposit, '退还保证金')
  await field.fill('2')
  await tap(form, '确认提交')
  await tap(verify, '密码支付')
  // The wrong password comes first so that its message is on the page when the right one meets the
  // daily limit. The message must then be gone, or the user would go on trying passwords.
  await typeKeys(verify, '111111')
  await see(verify, '支付密码错误，请重试')
  await typeKeys(verify, PAY_PASSWORD)
  await phone.toast('每日最多退还1次')
  // 260000 is the balance after the first refund, so the second one took nothing.
  expect([await verify.getByText('支付密码错误').count(), balanceOf(userOf(phone))]).toEqual([0, 260000])
})

test('while nobody knows whether a refund was made, another is sent only by a user who wants both', async () => {
  const phone = await startPhone({ as: fancier })
  await tap(await phone.open('wallet_balance'), '退还保证金')
  const form = phone.screen('wallet/withdrawals_index')
  const verify = phone.screen('wallet/withdrawals_password_verify')
  await form.getByRole('textbox').fill('80')
  await tap(form, '确认提交')
  await tap(verify, '密码支付')
  // The refund reaches the sample but its answer is lost, and the reading of `transaction-pay` is
  // refused as well. The app therefore has no way to learn whether the money went.
  phone.sample.lose('withdrawals.html')
  phone.sample.answer(/^transaction-pay/, { code: 108 })
  await typeKeys(verify, PAY_PASSWORD)
  await phone.toast(OFFLINE)
  await verify.getByLabel('关闭').click()
  await tap(form, '确认提交')
  await answerDialog(phone, '是否再次提交？', '取消')
  // Declining the question sends nothing: the one submission listed is that of the first attempt.
  expect(phone.sent('withdrawals-submit.html')).toEqual([{ amount: '80' }])

  // Without what there was before, nobody could tell whether it was made.
  phone.sample.clock.advance(DAY)
  // Ends the refusal set above and loses one answer in its place. The first consent thus stops at
  // the offline toast, and the second gets as far as the password. The clock was moved on a day
  // because the sample allows one refund a day.
  phone.sample.answer(/^transaction-pay/)
  phone.sample.lose(/^transaction-pay/)
  await tap(form, '确认提交')
  await answerDialog(phone, '是否再次提交？')
  await phone.toast(OFFLINE)
  await phone.host.locator('.van-toast').waitFor({ state: 'hidden' })
  await tap(form, '确认提交')
  await answerDialog(phone, '是否再次提交？')
  await typeKeys(verify, PAY_PASSWORD)
  await eventually(phone.pages).toContain('wallet/withdrawals_success')
  // Both refunds were booked, the lost one too: 2680.50 - 80 - 80 = 2520.50.
  expect(balanceOf(userOf(phone))).toBe(252050)
})

test("coins are bought in a bank's app, and their balance and records follow", async () => {
  const phone = await startPhone({ as: fancier })
  await tap(await phone.open('vexa_home'), '我的鸽币')
  const coins = phone.screen('pigeon_coin/pigeon_coin_balance')
  const packages = phone.screen('pigeon_coin/pigeon_coin_exchange')
  const channels = phone.screen('wallet/payment_channel_list')
  await coins.locator('.van-button').click()
  await tap(packages, '3000鸽币')
  await tap(packages, '下一步')
  await channels.getByText('账户余额支付').click()
  await channels.getByText('选择其他支付方式').click()
  await tap(channels, '招商银行')
  await tap(channels, '确认支付')
  // Asks only that the dialog exists, not that it can be seen, and does so before the payer is
  // answered; otherwise its absence afterwards would prove nothing.
  await phone.host.locator('.van-dialog').waitFor({ state: 'attached' })
  await answerPayer(phone, '30.00')
  // The question has ended with the payment.
  await tap(phone.screen('mall/order/order_payment_success'), '继续购买')
  // The 3000 coins bought for 30.00 are included here, so 1200 were there before. The page below
  // must show the same sum without being opened anew.
  await see(packages, '4200')
  await packages.getByLabel('返回').click()
  await see(coins, '4200')
  await tap(coins, '收支明细')
  const records = phone.screen('pigeon_coin/pigeon_coin_record_sub')
  await see(records, '+3000')
  await tap(records, '支出')
  await eventually(() => records.locator('.income').count()).toBe(0)
  await see(records, '订单抵扣')
})

test('a manager sees no money buttons', async () => {
  const phone = await startPhone({ as: 'vexa010000' })
  const wallet = await phone.open('my_wallet')
  await tap(wallet, '账户保证金')
  // Has to come before the counts of zero, which a page that is still empty would satisfy too.
  await see(phone.screen('wallet_balance'), '账户保证金(元)')
  expect(await wallet.getByText('我参拍的').count()).toBe(0)
  expect(
    await phone
      .screen('wallet_balance')
      .getByText(/交纳|退还|收支明细/)
      .count(),
  ).toBe(0)
})

test('credit is received once, blocks a refund, and is returned with a card that is bound on the way', async () => {
  const phone = await startPhone({ as: fancier })
  const deposit = await phone.open('wallet_balance')
  await tap(deposit, '可领取：￥5000')
  const offer = phone.screen('credit_limit/credit_limit_receive_main')
  await tap(offer, '领取')
  await phone.toast('请先勾选信用额度使用协议')
  await offer.getByRole('checkbox').click()
  // The credit is granted but its answer is lost. The success page must open all the same, so the
  // app has to find the booking in another way.
  phone.sample.lose('credit-transfer-get.html')
  await tap(offer, '领取')
  await tap(phone.screen('credit_limit/credit_limit_receive_success'), '返回')
  await see(deposit, '需归还：￥5000')
  // Compares the whole list: the pages for receiving the credit must have closed behind the user,
  // not merely lie under the deposit page.
  expect(await phone.pages()).toEqual(['wox_common_error', 'wallet_balance'])

  await tap(deposit, '退还保证金')
  await see(phone.screen('vexa_common_confirm'), '¥5000.00')
  await tap(phone.screen('vexa_common_confirm'), '归还信用额度')
  await tap(phone.screen('credit_limit/credit_limit_repay_main'), '手动归还')
  const payment = phone.screen('credit_limit/credit_limit_repay_payment')
  const form = phone.screen('bank_payment/bind_bank_card_sub')
  // Leads from the payment page through the binding form. `row` is what opens it: the plain bank
  // card entry while no card is bound, the entry for a new card afterwards.
  async function payByNewCard(row: string, number: string) {
    await tap(payment, row)
    await tap(payment, '确认支付')
    await form.getByPlaceholder('请选择具体银行').click()
    await tap(phone.screen('bank_payment/select_bank_card_list_sub'), '工商银行')
    await form.getByPlaceholder('请输入银行卡号').fill(number)
    await form.getByPlaceholder('请输入银行卡预留手机号').fill(fancier.phone)
    await tap(form, '获取验证码')
    await see(form, '秒后重新获取')
    await form.getByPlaceholder('银行预留手机验证码').fill('1234')
    await form.getByRole('checkbox').click()
    await tap(form, '下一步')
  }
  // The binding succeeds though its answer is lost, so the card must turn up by itself, already
  // chosen, and the binding page must be gone.
  phone.sample.lose('adapay-bind.html')
  await payByNewCard('银行卡', '6222020200001234')
  const card = payment.getByRole('radio', { name: '工商银行储蓄卡（1234）' })
  await eventually(() => card.isChecked()).toBe(true)
  // One element in the list means that the code was requested once, although the answer to the
  // binding was lost.
  expect(phone.sent('adapay-bind-sms.html')).toMatchObject([{ cardid: '', type: '1' }])
  expect(await phone.pages()).not.toContain('bank_payment/bind_bank_card_main')
  await payByNewCard('使用新卡支付', '6222020200005678')
  // Whoever comes back leaves a card that is bound.
  for (const page of ['bank_payment/bank_payment_main', 'bank_payment/bind_bank_card_main'] as const) {
    // Each page must be seen open before going back and be gone before the next turn; otherwise
    // the second press could hit the page that is just closing.
    await eventually(phone.pages).toContain(page)
    await phone.back()
    await eventually(phone.pages).not.toContain(page)
  }
  await tap(payment, '工商银行储蓄卡（5678）')
  await tap(payment, '确认支付')
  await phone.screen('bank_payment/bank_payment_main').getByPlaceholder('银行预留手机验证码').fill('1234')
  await tap(phone.screen('bank_payment/bank_payment_main'), '确定')
  await tap(phone.screen('credit_limit/credit_limit_repay_success'), '返回')

  await deposit.getByText('需归还').waitFor({ state: 'detached' })
  // 2680.50 + 5000 = 7680.50: the credit was returned by card, so the 5000 received stays in the
  // balance while nothing is owed any more.
  expect([await phone.pages(), balanceOf(userOf(phone))]).toEqual([
    ['wox_common_error', 'wallet_balance'],
    768050,
  ])
})

test('that the balance cannot be read is told once', async () => {
  // The browser's clock is installed before the page loads, so that the test can jump over a
  // minute of waiting. The jump further down brings on the next reading.
  const phone = await startPhone({ as: fancier, isOwn: true, prepare: (host) => host.clock.install() })
  const read = 'user-sync.html'
  phone.sample.lose(read, 100)
  await phone.open('my_wallet')
  await phone.toast(OFFLINE)
  const toasts = phone.host.locator('.van-toast:visible')
  await eventually(() => toasts.count()).toBe(0)
  // Counted after the first toast has gone, so a higher number can only come from a new reading.
  // The pause of 500 ms then gives a second toast the time to appear, if there were one.
  const before = phone.sent(read).length
  await phone.host.clock.fastForward(60_000)
  await eventually(() => phone.sent(read).length).toBeGreaterThan(before)
  await phone.host.waitForTimeout(500)
  expect(await toasts.count()).toBe(0)
})

test.each(['waits in vain', 'leaves'])(
  'credit whose booking nobody could be told of is found with the next tap of who %s',
  async (how) => {
    const phone = await startPhone({ as: fancier, isOwn: true, prepare: (host) => host.clock.install() })
    const page = 'credit_limit/credit_limit_receive_main'
    const booking = 'credit-transfer-info.html'
    const offer = await phone.open(page)
    await offer.getByRole('checkbox').click()
    // With the booking refused as well as the answer lost, the app can't tell whether the credit
    // was granted. More than one request for the booking shows that it keeps asking.
    phone.sample.answer(booking, { code: 394 })
    phone.sample.lose('credit-transfer-get.html')
    await tap(offer, '领取')
    await eventually(() => phone.sent(booking).length).toBeGreaterThan(1)
    // One user goes away and opens the page anew, which also means ticking the box again; the
    // other stays until the waiting ends offline. What is known of the unfinished request must
    // outlast both.
    if (how === 'leaves') {
      await phone.back()
      await eventually(phone.pages).not.toContain(page)
      await (await phone.open(page)).getByRole('checkbox').click()
    } else {
      await phone.host.context().setOffline(true)
      await phone.host.clock.fastForward(60_000)
      await phone.toast(OFFLINE)
      expect(await offer.locator('main .price').first().textContent()).toBe('￥5000.00')
      await phone.host.context().setOffline(false)
    }
    phone.sample.answer(booking)
    await tap(offer, '领取')
    await see(phone.screen('credit_limit/credit_limit_receive_success'), '返回')
    // The second tap finds the credit that was already granted. A second request here would mean
    // that it had been asked for twice.
    expect(phone.sent('credit-transfer-get.html')).toHaveLength(1)
  },
)

test('credit is returned from the account, and not again before it is booked; an outage is told', async () => {
  const phone = await startPhone({ as: fancier })
  lend(phone.sample, userOf(phone))
  const deposit = await phone.open('wallet_balance')
  await tap(deposit, '需归还：￥5000')
  await tap(phone.screen('credit_limit/credit_limit_repay_main'), '手动归还')
  await see(phone.screen('credit_limit/credit_limit_repay_payment'), '我的账户')
  await tap(phone.screen('credit_limit/credit_limit_repay_payment'), '确认支付')
  await tap(phone.screen('payment/pay_password_verify_sub'), '使用支付密码')
  phone.sample.lose('credit-repayment.html', 100)
  // Work put off with the sample's `after` is recorded but never run, so the return stays unbooked
  // for the rest of the test.
  const bookings = vi.spyOn(phone.sample.clock, 'after').mockReturnValue(() => {})
  await typeKeys(phone.screen('payment/pay_password_verify_sub'), PAY_PASSWORD)
  await see(phone.screen('credit_limit/credit_limit_repay_success'), OFFLINE)
  await phone.back()
  // The return was paid from the account in spite of the lost answer: 7680.50 with the credit,
  // less 5000.
  await see(deposit, '2680.50')

  // Fills the account to 7680.50 again, so that a second return could be paid. That none is made
  // is then not for want of money.
  book(phone.sample, userOf(phone), 500000, '保证金充值')
  await phone.open('credit_limit/credit_limit_repay_payment')
  await see(phone.screen('credit_limit/credit_limit_repay_payment'), '我的账户')
  await tap(phone.screen('credit_limit/credit_limit_repay_payment'), '确认支付')
  await see(phone.screen('credit_limit/credit_limit_repay_success'), '归还信用额度中')
  // The spy has counted since before the first payment, so one call covers both visits; a second
  // return would make it two.
  expect(bookings).toHaveBeenCalledOnce()
})

test('credit is not called returned when the balance has shrunk and covers only a part', async () => {
  const phone = await startPhone({ as: fancier })
  lend(phone.sample, userOf(phone))
  const page = await phone.open('credit_limit/credit_limit_repay_payment')
  await see(page, '账户余额：￥7680.50')
  await see(page, '我的账户')
  // Booked behind the open page, which still shows 7680.50. Only 4000.00 is left, so of the 5000
  // owed 1000 remains to be paid, and the success page must not open.
  book(phone.sample, userOf(phone), -368050, '出价保证金')
  await tap(page, '确认支付')
  await tap(phone.screen('payment/pay_password_verify_sub'), '使用支付密码')
  await typeKeys(phone.screen('payment/pay_password_verify_sub'), PAY_PASSWORD)
  await phone.toast('还需支付￥1000')
  expect(await phone.pages()).not.toContain('credit_limit/credit_limit_repay_success')
})

// The sample's clock counts seconds: 31 minutes let the order run out while the 5000.00 is still
// owed. In the second case the credit is collected before the tap, and a single second passes.
test.each([
  ['has run out', 31 * 60, '订单已超时', '5000.00'],
  ['is void, since the credit has come back otherwise,', 1, '订单已取消', '0.00'],
])(
  'whoever returns credit with an order that %s goes back to what is owed now',
  async (_how, seconds, reason, owed) => {
    const phone = await startPhone({ as: fancier })
    const { sample } = phone
    lend(sample, userOf(phone))
    const summary = await phone.open('credit_limit/credit_limit_repay_main')
    await tap(summary, '手动归还')
    const page = phone.screen('credit_limit/credit_limit_repay_payment')
    await see(page, '我的账户')
    // The balance of 7680.50 covers the whole 5000, so collecting the credit leaves nothing owed
    // and the open order has lost its purpose.
    if (owed === '0.00') sample.play('credit-due', fancier.account)
    sample.clock.advance(seconds)
    await tap(page, '确认支付')
    await phone.toast(reason)
    // The summary was opened before the debt changed, so it has to read the sum again when the
    // payment page closes above it.
    await eventually(() => summary.locator('main .price').first().textContent()).toBe(`￥${owed}`)
    expect(await phone.pages()).not.toContain('credit_limit/credit_limit_repay_payment')
  },
)

test('credit that may have been returned already is returned from a page opened anew only after a question', async () => {
  const phone = await startPhone({ as: fancier })
  lend(phone.sample, userOf(phone))
  const path = 'credit_limit/credit_limit_repay_payment'
  const page = phone.screen(path)
  async function pay() {
    await tap(page, '微信')
    await tap(page, '确认支付')
  }
  await phone.open(path)
  // The payer is told yes, but this request is refused and the order reads as status 1 whenever it
  // is asked for. The payment thus ends in doubt, which the page opened anew has to remember.
  phone.sample.answer('outside-payment.html', { code: 108 })
  phone.sample.answer(/^order-pay/, { code: 0, data: { status: 1 } })
  await pay()
  await answerPayer(phone, '5000.00')
  await phone.toast('暂未查到支付结果')
  // Its last reading of the order may still be under way.
  await phone.host.waitForTimeout(700)
  await phone.back()
  await eventually(phone.pages).not.toContain(path)
  await phone.open(path)
  // Holds the reading of the order so that the second tap on the pay button falls while the first
  // is still waiting for it.
  const release = holdBack(phone, /^order-pay/)
  await pay()
  await tap(page, '确认支付')
  release()
  await answerDialog(phone, '是否继续支付', '取消')
  await phone.host.waitForTimeout(700)
  // Held again to change the way of paying in the meantime: the tap is made for the account, then
  // 微信 is chosen. That the outside payer appears after the question shows that the later choice is
  // used.
  const answer = holdBack(phone, /^order-pay/)
  await tap(page, '我的账户')
  await tap(page, '确认支付')
  await tap(page, '微信')
  answer()
  await answerDialog(phone, '是否继续支付')
  await answerPayer(phone, '5000.00', '取消支付')
})

test('the login tells of credit that fell due, and leads to the return of the rest', async () => {
  const phone = await startPhone()
  // The phone has no user yet, so all this happens before the login. Of 7680.50 the booking leaves
  // 1000.00, which is collected when the credit falls due; 4000 of the 5000 is still owed.
  lend(phone.sample, userOf(phone))
  book(phone.sample, userOf(phone), -668050, '出价保证金')
  phone.sample.play('credit-due', fancier.account)
  await tap(await phone.open('vexa_my_center_main'), '登录/注册')
  const login = phone.screen('account_login_sub')
  await login.getByText('密码登录').click()
  await login.getByPlaceholder('手机号').fill(fancier.account)
  await login.getByPlaceholder('密码').fill(SAMPLE_PASSWORD)
  await login.locator('.van-checkbox__icon').click()
  await tap(login, '登录')
  await eventually(phone.pages).not.toContain('account_login')
  await see(phone.screen('vexa_common_confirm'), '归还了信用额度¥1000，还需归还信用额度：¥4000')
  await tap(phone.screen('vexa_common_confirm'), '归还信用额度')
  const summary = phone.screen('credit_limit/credit_limit_repay_main')
  await see(summary, '4000.00')
  await tap(summary, '手动归还')
  await tap(phone.screen('credit_limit/credit_limit_repay_payment'), '微信')
  await tap(phone.screen('credit_limit/credit_limit_repay_payment'), '确认支付')
  await answerPayer(phone, '4000.00')
  await tap(phone.screen('credit_limit/credit_limit_repay_success'), '返回')
  await eventually(phone.pages).not.toContain('credit_limit/credit_limit_repay_payment')
  // The summary stayed open beneath the payment, so it must drop the old sum once the rest is
  // returned.
  await summary.getByText('4000.00').waitFor({ state: 'detached' })
})

test('the account for a transfer is offered for copying once it is there, and a voucher is sent again only on request', async () => {
  const phone = await startPhone({ as: fancier })
  phone.sample.answer('recharge-explain.html', { code: 108 })
  const help = await phone.open('wallet/exchange_help_main')
  await see(help, '重试')
  // While the account can't be read there is nothing to copy, so the page may offer a retry but no
  // copy button.
  expect(await help.getByText('复制').count()).toBe(0)

  async function sendVoucher() {
    await tap(help, '+ 提交转账凭证')
    // The wait begins before the tap that opens the chooser and is awaited after it; begun later,
    // it could miss the event.
    const chooser = phone.host.waitForEvent('filechooser')
    await phone.host.getByText('从手机相册选择').click()
    await (await chooser).setFiles('public/images/bank_logo/01020000.png')
    await tap(help, '提交')
  }
  // Only the answer is lost, so the first voucher may have arrived. The second attempt must
  // therefore ask before it sends, and goes through once the user agrees.
  phone.sample.lose('recharge-record.html')
  await sendVoucher()
  await phone.toast(OFFLINE)
  await sendVoucher()
  await answerDialog(phone, '可能已经送达')
  await phone.toast('凭证提交成功')
})
