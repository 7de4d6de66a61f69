/*
 * Plays whole payments against the sample, through the payment sheet and the older checkout, and
 * compares what the user reads with what the sample has booked. A shop page opens either of them
 * and writes the outcomes to its output. Tests bend the run through the sample: they lose, delay
 * or replace answers, or change a balance behind an open page. Such a step has to stand after the
 * requests that it should spare and before the tap whose request it should hit. The sample counts
 * in cents and the pages show yuan; one coin pays one cent.
 */
import { expect, test } from 'vitest'
import {
  couponOffer,
  couponsOf,
  giveCoupon,
  heldCouponsOf,
  shownCoupon,
} from '../../../sample/wallet/coupons'
import { balanceOf, book, coinsOf } from '../../../sample/wallet/ledger'
import { paymentDataOf, receivePayment, type OrderTerms } from '../../../sample/wallet/order_book'
import { PaymentChannelId } from '../../../src/wallet/payment/payment_records'
import { eventually, startPhone } from '../phone'
import { changeLogin, doubleTap, isInSight, loseBoth } from '../steps'
import {
  answerDialog,
  answerPayer,
  fancier,
  giveCard,
  OFFLINE,
  order,
  PAY_PASSWORD,
  see,
  tap,
  topUpAsOffered,
  typeKeys,
  userOf,
} from './paying'

/**
 * The order is placed before the shop is mounted, because the shop is handed its payment data. The
 * screens are locators, which look for their elements when used, so they can be made before their
 * pages are open.
 */
async function startShop(terms?: Partial<OrderTerms>) {
  const phone = await startPhone({ as: fancier })
  const placed = order(phone, terms)
  const offers = couponsOf(phone.sample)
    .slice(0, 4)
    .map((offer) => shownCoupon(offer))
  const shop = await phone.mount('shop', { order: paymentDataOf(placed), offers })
  return {
    phone,
    shop,
    placed,
    channels: phone.screen('wallet/payment_channel_list'),
    verify: phone.screen('wallet/payment_password_verify'),
    // The output keeps earlier outcomes, joined by a semicolon. A test therefore passes the whole
    // history, and an outcome that is told twice fails it as well.
    heard: (all: string) => eventually(() => shop.locator('output').textContent()).toBe(all),
  }
}

// The sum in cents: 300000 less 500 coins less 268050 of balance leaves 31450 for WeChat, which is
// the ¥314.50 on the screens.
test('coins, the balance and WeChat pay one order, also when WeChat is cancelled at first', async () => {
  const { phone, shop, placed, channels, verify, heard } = await startShop({ cents: 300000, coinLimit: 500 })
  await tap(shop, 'pay')
  await channels.getByText('鸽币抵扣').click()
  await see(channels, '还需支付¥314.50')
  await tap(channels, '确认支付')
  // Closing the verification must take nothing, so the sheet still offers the 500 coins and the
  // next try deducts the same two amounts.
  await verify.getByLabel('关闭').click()
  await see(channels, '最多使用500鸽币抵扣¥5.00')
  await tap(channels, '确认支付')

  await see(verify, '当前正在使用【鸽币】抵扣支付￥5,【账户余额】抵扣支付￥2680.5,请输入短信验证码')
  // Two quick taps may send one message at most, which the count of requests below proves.
  await doubleTap(verify.getByText('获取验证码', { exact: true }))
  await see(verify, '验证码已发到您的138-0000-1001手机')
  expect(phone.sent(`payment-${placed.key}-sms.html`)).toHaveLength(1)
  await typeKeys(verify, '9999')
  await see(verify, '验证码错误，请重新输入')
  await typeKeys(verify, '1234')
  await see(phone.screen('vexa_common_confirm'), '还需支付：￥314.5')
  await tap(phone.screen('vexa_common_confirm'), '继续支付')
  // Coins and balance are already taken when WeChat is cancelled. The shop hears of a failure, yet
  // the order stays part-paid and goes on from there.
  await answerPayer(phone, '314.50', '取消支付')
  await phone.toast('还差￥314.5未付，再次支付同一项目时只需付清这部分')
  await heard('failed')

  await tap(shop, 'pay')
  await see(channels, '余额：￥0，')
  // The coins have done their part, so they must not be offered again for the rest.
  expect(await channels.getByText('鸽币抵扣').count()).toBe(0)
  await tap(channels, '确认支付')
  await answerPayer(phone, '314.50')
  await heard('failed; paid, 0.00 left')
  // The parts and the coins add up to the order: 500 + 268050 + 31450 = 300000. Of the 1200 coins
  // 700 are left, so the second round has taken none.
  expect([placed.coins, placed.parts, coinsOf(userOf(phone))]).toEqual([
    500,
    [
      { channel: 2, cents: 268050 },
      { channel: 3, cents: 31450 },
    ],
    700,
  ])
})

test('with the phone on its side, a way to pay and all keys are in sight', async () => {
  const { phone, shop, channels, verify } = await startShop({ cents: 300000 })
  // Turned before the sheet opens, so that the sheet is laid out for the low screen from the
  // start.
  await phone.host.setViewportSize({ width: 667, height: 331 })
  await tap(shop, 'pay')
  await eventually(() => isInSight(channels.getByText('微信', { exact: true }))).toBe(true)
  await tap(channels, '确认支付')
  await eventually(() => isInSight(verify.getByText('0', { exact: true }))).toBe(true)
  // Upright again, for whatever uses this host next.
  await phone.host.setViewportSize({ width: 375, height: 812 })
})

// ¥2680.50 can't pay ¥2700, not even after the ¥5 in coins, so the sheet offers a top-up.
// Afterwards the balance is ¥2780.50, and the coins must still be chosen: 2700 − 5 = 2695.
test('after a top-up the sheet offers the new balance and a new card, and leaves what was chosen', async () => {
  const { phone, shop, placed, channels } = await startShop({ cents: 270000, coinLimit: 500 })
  await tap(shop, 'pay')
  await channels.getByText('鸽币抵扣').click()
  const account = channels.getByRole('radio', { name: '使用账户余额' })
  await account.click()
  await see(channels, '余额：￥2680.5，余额不足以支付全部货款')
  await tap(channels, '确认支付')
  await phone.host.locator('.van-dialog').waitFor()
  // Set once the sheet has loaded, so the loss hits a later request for the ways to pay. The new
  // balance and the new card have to show up in spite of it.
  phone.sample.lose(`order-channel-${placed.key}.html`)
  // As if the user had bound it on the way.
  giveCard(phone)
  await topUpAsOffered(phone)

  await see(channels, '余额：￥2780.5，余额可支付全部货款')
  await tap(channels, '选择其他支付方式')
  await see(channels, '工商银行（1234）')
  await channels.getByRole('checkbox', { name: '账户余额支付' }).click()
  await see(channels, '还需支付¥2695.00')
  expect(await account.isChecked()).toBe(true)
})

test('leaving the question about the rest keeps the page, and the next tap carries on the part-paid order', async () => {
  const phone = await startPhone({ as: fancier })
  // Books the difference, which leaves 100 cents whatever the balance was. The package costs ¥6,
  // so the balance pays ¥1 and ¥5 remains.
  book(phone.sample, userOf(phone), 100 - balanceOf(userOf(phone)), '出价保证金')
  const packages = await phone.open('pigeon_coin/pigeon_coin_exchange')
  const channels = phone.screen('wallet/payment_channel_list')
  const verify = phone.screen('wallet/payment_password_verify')
  const question = phone.screen('vexa_common_confirm')
  await tap(packages, '下一步')
  await tap(channels, '确认支付')
  await tap(verify, '密码支付')
  await typeKeys(verify, PAY_PASSWORD)
  await see(question, '还需支付：￥5')
  // Goes back instead of answering. The ¥1 is gone by then, so the user has to be told what is
  // still open.
  await phone.back()
  await question.getByText('还需支付').waitFor({ state: 'hidden' })
  await phone.toast('还差￥5未付，再次支付同一项目时只需付清这部分')

  await tap(packages, '下一步')
  await tap(channels, '确认支付')
  // No verification comes this time: the balance is empty and the outside payer is asked for the
  // rest alone.
  await answerPayer(phone, '5.00')
  await see(phone.screen('mall/order/order_payment_success'), '￥0')
  // 1200 + 600: the package is credited once, although it was paid in two goes.
  expect(coinsOf(userOf(phone))).toBe(1800)
})

// The order costs ¥100 and the sheet has read a balance of ¥2680.50. Once that has shrunk to ¥40,
// the deduction brings in ¥40 and leaves ¥60.
test.each(['comes', 'is lost'])(
  'a deposit that has shrunk since the sheet was opened pays its part, and the sheet asks who pays the rest, when the answer %s',
  async (answer) => {
    const { phone, shop, placed, channels, verify, heard } = await startShop()
    await tap(shop, 'pay')
    await see(channels, '余额可支付全部货款')
    // Must follow the check above, or the sheet would load the small balance and never count on
    // the old one.
    book(phone.sample, userOf(phone), 4000 - balanceOf(userOf(phone)), '出价保证金')
    await tap(channels, '确认支付')
    await tap(verify, '密码支付')
    // The last digit sends the payment, so the loss has to be set before the typing. The ¥40 is
    // taken either way, and the user must read the same words without that answer.
    if (answer === 'is lost') phone.sample.lose(`payment-${placed.key}.html`)
    await typeKeys(verify, PAY_PASSWORD)
    await phone.toast('账户余额不足，还需支付￥60.00，请选择其他支付方式')
    await see(channels, '还需支付¥60.00')
    await channels.getByRole('radio', { name: '支付宝' }).click()
    await tap(channels, '确认支付')
    await answerPayer(phone, '60.00')
    await heard('paid, 0.00 left')
  },
)

test.each(['comes', 'is lost'])(
  'the older checkout says what a deposit that has shrunk leaves to pay, when the answer %s',
  async (answer) => {
    const { phone, shop, placed, heard } = await startShop()
    const checkout = phone.screen('common_payment_sub')
    const verify = phone.screen('payment/pay_password_verify_sub')
    await tap(shop, 'check out')
    await see(checkout, '我的账户')
    // Shrinks the balance behind the open checkout, from ¥2680.50 to ¥40 for an order of ¥100.
    book(phone.sample, userOf(phone), 4000 - balanceOf(userOf(phone)), '出价保证金')
    await tap(checkout, '确认支付')
    await tap(verify, '使用支付密码')
    if (answer === 'is lost') phone.sample.lose(`payment-${placed.key}.html`)
    await typeKeys(verify, PAY_PASSWORD)
    await phone.toast('账户余额不足，还需支付￥60.00，请选择其他支付方式')
    await see(checkout, '剩余应付￥60.00')
    // With ¥200 more the balance could pay the rest. The verification must then speak of ¥60, not
    // of the ¥100 that the order cost at first.
    book(phone.sample, userOf(phone), 20000, '保证金充值')
    await tap(checkout, '确认支付')
    await see(verify, '【账户余额 】抵扣支付￥60,')
    // Giving up here takes nothing, so WeChat is asked for the same ¥60 afterwards.
    await verify.getByLabel('关闭').click()
    await tap(checkout, '微信')
    await tap(checkout, '确认支付')
    await answerPayer(phone, '60.00')
    await tap(phone.screen('mall/order/order_payment_success'), '继续购买')
    await heard('checked out')
  },
)

// ¥2700 stands against a balance of ¥2680.50. A part payment would leave ¥19.50, but a top-up has
// to come first and the order must stay untouched until then.
test('without payment apps, too small a balance is topped up by card before anything is taken, in both checkouts', async () => {
  const { phone, shop, placed, channels, verify, heard } = await startShop({ cents: 270000 })
  const checkout = phone.screen('common_payment_sub')
  giveCard(phone)
  // Empties the phone's outside apps before either checkout is opened, which leaves the card and
  // the balance as payers. The void keeps the page from handing the assigned object back to the
  // test.
  await phone.host.evaluate(() => void (window.phone.outside = {}))
  await tap(shop, 'check out')
  await see(checkout, '工商银行储蓄卡（1234）')
  expect(await checkout.getByRole('radio').allInnerTexts()).toEqual([
    '我的账户',
    '工商银行储蓄卡（1234）',
    '使用新卡支付',
  ])
  await tap(checkout, '确认支付')
  // Declining the top-up and going back leaves the order unpaid, so the sheet can start afresh
  // with it.
  await phone.host.locator('.van-dialog', { hasText: '账户余额不足' }).getByText('取消').click()
  await phone.back()

  await tap(shop, 'pay')
  await see(channels, '余额：￥2680.5，余额不足以支付全部货款')
  expect(await channels.getByRole('radio').count()).toBe(2)
  await channels.getByRole('radio', { name: '工商银行（1234）', checked: true }).waitFor()
  await channels.getByRole('radio', { name: '使用账户余额' }).click()
  await tap(channels, '确认支付')
  await answerDialog(phone, '账户余额不足')
  const topUp = phone.screen('wallet/exchange_money_index')
  await tap(topUp, '￥100')
  await tap(topUp, '交纳拍卖保证金')
  // This sheet belongs to the top-up, not to the order, and its ¥100 comes from the card.
  await tap(channels, '确认支付')
  const card = phone.screen('wallet/bank_card_payment')
  await card.getByPlaceholder('验证码').fill('1234')
  await tap(card, '支付')
  await tap(phone.screen('wallet/exchange_money_suc'), '返回')
  await see(channels, '余额：￥2780.5，余额可支付全部货款')
  // The top-up is complete, yet nothing may have been booked on the order itself.
  expect(placed.parts).toEqual([])
  await tap(channels, '确认支付')
  await tap(verify, '密码支付')
  await typeKeys(verify, PAY_PASSWORD)
  // 2680.50 + 100 − 2700 = 80.50.
  await heard('paid, 80.50 left')
})

test('a card that the user binds in order to pay is chosen when he is back', async () => {
  const { phone, shop, channels } = await startShop({ cents: 270000 })
  // A card that he already holds, so that the last check can tell the newly bound one, ending in
  // 5678, from a card that was there before.
  giveCard(phone)
  await tap(shop, 'pay')
  await tap(channels, '选择其他支付方式')
  await tap(channels, '使用银行卡支付')
  const form = phone.screen('wallet/bind_new_bank_card')
  await form.getByPlaceholder('请选择具体银行').click()
  await tap(phone.screen('wallet/bind_bank_card_select'), '工商银行')
  await form.getByPlaceholder('请输入银行卡号').fill('6222020200005678')
  await form.getByPlaceholder('输入银行预留手机号').fill(fancier.phone)
  await form.getByRole('checkbox').click()
  await tap(form, '获取验证码')
  await see(form, '秒后重新获取')
  await form.getByPlaceholder('验证码', { exact: true }).fill('1234')
  await tap(form, '下一步')
  await tap(phone.screen('wallet/bind_bank_card_success'), '完成')
  // Waits for the checked radio: it isn't enough that the new card is listed.
  await channels.getByRole('radio', { name: '工商银行（5678）', checked: true }).waitFor()
})

test('whoever lacks the app that he has chosen reads so before anything is taken, in both checkouts', async () => {
  const { phone, shop, placed, channels, heard } = await startShop({ cents: 270000, coinLimit: 500 })
  // Kept in the browser's storage and set before the first sheet is opened.
  await phone.host.evaluate(() => localStorage.setItem('sample:no-payment-apps', '1'))
  for (const [name, missing] of [
    ['微信', '您未安装微信'],
    ['花呗支付', '您未安装支付宝'],
    ['招商银行', '您未安装招商银行App'],
  ] as const) {
    // The sheet is opened anew in each round, since a missing app ends the attempt and the shop
    // hears that it failed.
    await tap(shop, 'pay')
    await tap(channels, '选择其他支付方式')
    await channels.getByRole('radio', { name }).click()
    await tap(channels, '确认支付')
    await phone.toast(missing)
  }
  await heard('failed; failed; failed')
  const checkout = phone.screen('common_payment_sub')
  await tap(shop, 'check out')
  await tap(checkout, '微信')
  await tap(checkout, '确认支付')
  await phone.toast('您未安装微信')
  // Coins and balance could have paid a part here. Neither a booked part nor a payment request may
  // exist after the four refusals.
  expect([placed.parts, phone.sent(`payment-${placed.key}.html`)]).toEqual([[], []])
})

test('a logout takes away what names the phone and the balance, and the order can be paid after the next login', async () => {
  const { phone, shop, channels, verify, placed } = await startShop()
  const older = phone.screen('payment/pay_password_verify_sub')
  await tap(shop, 'pay')
  await tap(channels, '确认支付')
  await see(verify, '138-0000-1001')
  // Without an account this logs out; with one it logs in.
  await changeLogin(phone)
  // Detached, not just hidden: the number has to leave the document itself.
  await verify.getByText('138-0000-1001').waitFor({ state: 'detached' })
  await changeLogin(phone, fancier.account)
  await tap(shop, 'pay')
  await tap(channels, '确认支付')
  await see(verify, '138-0000-1001')
  // Both layers are closed, so that the older page which opens next doesn't share the phone with
  // them.
  await verify.getByLabel('关闭').click()
  await channels.getByLabel('关闭').click()

  await phone.open('payment/pay_password_verify_main', { PayData: paymentDataOf(placed) })
  await see(older, '13800001001')
  await changeLogin(phone)
  await see(phone.screen('login_ended'), '登录已失效')
  // Somebody else logs in now. The page holds an order of the first user, so it must go from the
  // open pages instead of coming back to life.
  await changeLogin(phone, '10026002')
  await eventually(phone.pages).not.toContain('payment/pay_password_verify_main')
})

test('whoever has proven no name is asked for it, not for a pay password that he can not know', async () => {
  const { phone, shop, channels, verify } = await startShop()
  await tap(shop, 'pay')
  // Leaves a stored user with a phone number but no name. The sheet is already open, so this has
  // to be noticed at the choice of the password.
  await phone.host.evaluate(() => window.phone.secrets.setItem('UserData', '{"tel":"13800001001"}'))
  await tap(channels, '确认支付')
  await tap(verify, '密码支付')
  await see(phone.screen('personal/account_real_name_auth'), '完善实名资料')
  // Coming back from the form for the name leads to the code, which he can use without a pay
  // password.
  await phone.back()
  await see(verify, '请输入验证码')
})

// Six requests are expected in the end: one refused with 409, three wrong passwords, one answered
// with 227 and the one that pays. The attempt without the stored PasswordKV sends none.
test('only wrong passwords count towards the code, and nothing is sent twice while a payment is under way', async () => {
  const { phone, shop, placed, channels, verify, heard } = await startShop()
  const path = `payment-${placed.key}.html`
  await tap(shop, 'pay')
  await channels.getByLabel('关闭').click()
  await heard('cancelled')
  await tap(shop, 'pay')
  await tap(channels, '确认支付')
  await tap(verify, '密码支付')
  // Without this entry the password can't be sent, so the user is pointed to the code and no
  // request goes out.
  await phone.host.evaluate(() => window.phone.storage.removeItem('PasswordKV'))
  await typeKeys(verify, PAY_PASSWORD)
  await phone.toast('请使用短信验证码')
  expect(phone.sent(path)).toEqual([])
  await tap(verify, '获取验证码')
  await see(verify, '秒后重新获取')
  await tap(verify, '密码支付')

  // This refusal isn't about the password. It must not show the password error, nor use up one of
  // the tries.
  phone.sample.answer(path, { code: 409 })
  await typeKeys(verify, '111111')
  await phone.toast('本次支付存在风险')
  expect(await verify.getByText('支付密码错误，请重试').count()).toBe(0)
  // Without a second argument the sample answers by itself again.
  phone.sample.answer(path)
  await typeKeys(verify, '111111')
  await see(verify, '支付密码错误，请重试')
  await verify.getByLabel('关闭').click()
  await tap(channels, '确认支付')
  // The form starts empty when it is opened again, and the old error is gone.
  await verify.getByLabel('已输入0位').waitFor()
  expect(await verify.getByText('支付密码错误，请重试').count()).toBe(0)
  // Twelve digits are two tries, the second and the third wrong one. After the third the form
  // turns to the code; if the 409 had counted, it would have turned one try earlier.
  await typeKeys(verify, '222222333333')
  await phone.toast('支付密码错误')
  phone.sample.answer(path, { code: 227 })
  await tap(verify, '密码支付')
  await typeKeys(verify, PAY_PASSWORD)
  await phone.toast('支付密码输错次数过多，请稍候再重试')
  phone.sample.answer(path)
  await tap(verify, '密码支付')

  let answer = () => {}
  // The promise runs its function at once, so answer already holds the resolver here. The payment
  // stays under way until the test calls it.
  phone.sample.delay(path, new Promise<void>((resolve) => (answer = resolve)))
  await typeKeys(verify, PAY_PASSWORD)
  // Neither the delete key nor going back may change anything now: the six digits stay and the
  // page waits. The forced tap skips Playwright's wait for a key that can be used.
  await verify.getByLabel('删除').tap({ force: true })
  await verify.getByLabel('已输入6位').waitFor()
  await phone.back()
  answer()
  await heard('cancelled; paid, 2580.50 left')
  expect(phone.sent(path)).toHaveLength(6)
  // The password must not be readable in any of the requests.
  expect(JSON.stringify(phone.sent(path))).not.toContain(PAY_PASSWORD)
})

test("while a payment is under way, only the arrow of the page's own title can be tapped", async () => {
  const { phone, shop, channels } = await startShop()
  // Brings the balance to zero, so that the outside payer is asked for the whole order.
  book(phone.sample, userOf(phone), -balanceOf(userOf(phone)), '出价保证金')
  // Fixes the answer about an order's status, so the app doesn't learn of the payment and goes on
  // waiting. The pattern spares the order-channel requests, because \w matches no hyphen, and the
  // sheet can still load.
  phone.sample.answer(/^order-\w+\.html/, { code: 0, data: { status: 1 } })
  await tap(shop, 'pay')
  await tap(channels, '确认支付')
  // The shop's button must be covered during the wait, so that a second payment can't be started.
  await eventually(() => isInSight(shop.getByText('pay', { exact: true }))).toBe(false)
  await answerPayer(phone, '100.00')

  const packages = await phone.open('pigeon_coin/pigeon_coin_exchange')
  await tap(packages, '下一步')
  await tap(channels, '确认支付')
  await answerPayer(phone, '6.00')
  expect(await isInSight(packages.getByText('下一步'))).toBe(false)
  // The arrow stays within reach, so the user isn't locked in, and the page really closes.
  await packages.getByLabel('返回').click()
  await eventually(phone.pages).not.toContain('pigeon_coin/pigeon_coin_exchange')
})

// The order can be paid from outside only, so the balance of ¥2680.50 must be the same at the end.
test('a credit card pays with its code; leaving its page or a refusal ends the wait, but not while the bank decides', async () => {
  const { phone, shop, channels, heard } = await startShop({ cents: 600000, outsideOnly: true })
  // The credit card goes by 工商银行. The debit card after it belongs to 民生银行, whose payment ends on
  // the page for failures.
  giveCard(phone, '6222020200001234', 2)
  giveCard(phone, '6226020200005678')
  const card = phone.screen('wallet/bank_card_payment')
  const failure = phone.screen('wallet/bank_card_payment_fail')
  async function payBy(name: string) {
    await tap(shop, 'pay')
    await channels.getByText(name).click()
    await tap(channels, '确认支付')
  }

  await payBy('民生银行')
  await tap(failure, '确认')
  await payBy('工商银行（1234）')
  // Some seconds may pass before the check, so both 30 and 29 minutes are right.
  await see(card, /支付剩余时间 00:(29|30):/)
  await phone.back()
  await phone.toast('银行卡支付未完成')
  await payBy('工商银行（1234）')
  await card.getByPlaceholder('验证码').fill('1234')
  // The tap on the button fails for want of a network. Once it is back, the user can leave, as no
  // payment is being decided.
  await phone.offline()
  await tap(card, '支付')
  await phone.toast(OFFLINE)
  await phone.offline(false)
  await phone.back()
  await phone.toast('银行卡支付未完成')
  await payBy('工商银行（1234）')
  await card.getByPlaceholder('验证码').fill('9999')
  await tap(card, '支付')
  await phone.toast('支付验证码错误')
  await eventually(() => card.getByPlaceholder('验证码').inputValue()).toBe('')
  // After a wrong code the field has to be filled again, on the same page and for the same
  // payment.
  await card.getByPlaceholder('验证码').fill('1234')
  expect(await card.getByLabel('卡号').inputValue()).toBe('工商银行信用卡(1234)')
  let answer = () => {}
  // Holds the bank's decision back. Going back twice must neither close the card's page nor end
  // the wait, since the money may be taken at that moment.
  phone.sample.delay('payment-adapay-sms-verify.html', new Promise<void>((resolve) => (answer = resolve)))
  await tap(card, '支付')
  await phone.back()
  await phone.back()
  await phone.toast('银行处理中，请耐心等待......')
  expect(await phone.pages()).toContain('wallet/bank_card_payment')
  answer()
  await heard('neither; neither; paid, 2680.50 left')
})

test('a card payment of which nobody could be told is found when the user leaves the card', async () => {
  const { phone, shop, channels, heard } = await startShop({ outsideOnly: true })
  giveCard(phone)
  const card = phone.screen('wallet/bank_card_payment')
  await tap(shop, 'pay')
  await channels.getByText('工商银行（1234）').click()
  await tap(channels, '确认支付')
  await card.getByPlaceholder('验证码').fill('1234')
  // Loses the answer to the card's code and the answer about the order, so the app can't tell that
  // the bank has paid.
  loseBoth(phone, /^payment-adapay-sms-verify/, /^order-\w+\.html/)
  await tap(card, '支付')
  await phone.toast(OFFLINE)
  // Leaving makes the app ask once more. That answer arrives, so the shop hears of a paid order
  // and not of an abandoned one.
  await phone.back()
  await heard('paid, 2680.50 left')
})

test.each([
  ['the whole order is reported', 10000],
  ['a part is taken off the sheet, which keeps the chosen payer', 300000],
])('when the answer to a deduction is lost and the user gives up, %s', async (_name, cents) => {
  const { phone, shop, placed, channels, verify, heard } = await startShop({ cents })
  const alipay = channels.getByRole('radio', { name: '支付宝' })
  await tap(shop, 'pay')
  if (cents > 10000) await alipay.click()
  await tap(channels, '确认支付')
  await tap(verify, '密码支付')
  // The deduction goes through in the sample, but its answer and the question about the order
  // after it are both lost. The app knows nothing until the user closes the form.
  phone.sample.lose(`payment-${placed.key}.html`)
  phone.sample.lose(`order-${placed.key}.html`)
  await typeKeys(verify, PAY_PASSWORD)
  await phone.toast(OFFLINE)
  await verify.getByLabel('删除').click()
  await verify.getByLabel('关闭').click()
  if (cents === 10000) return heard('paid, 2580.50 left')
  await see(channels, '余额：￥0，')
  await see(channels, '还需支付¥319.50')
  // The sheet has loaded the new amounts, but it must not fall back to another payer.
  expect(await alipay.isChecked()).toBe(true)
})

test("who has paid in his bank's app can still say so after a lost status", async () => {
  const { phone, shop, placed, channels, heard } = await startShop({ outsideOnly: true })
  await tap(shop, 'pay')
  await tap(channels, '选择其他支付方式')
  await tap(channels, '招商银行')
  await tap(channels, '确认支付')
  await phone.host.locator('.van-dialog').waitFor({ state: 'attached' })
  // Set only when the dialog exists and before the payer is answered, so that the question about
  // the status after the payment is the one that is lost.
  phone.sample.lose(`order-${placed.key}.html`)
  await answerPayer(phone, '100.00')
  await phone.toast('暂未查到支付结果')
  // The dialog has stayed open. Its button asks for the status again, and so the first outcome,
  // neither, is followed by the paid one.
  await answerDialog(phone, '是否已完成支付？')
  await heard('neither; paid, 2680.50 left')
})

test('the question whether he has paid goes once the app knows that he has', async () => {
  const { phone, shop, channels, heard } = await startShop({ outsideOnly: true })
  await tap(shop, 'pay')
  await tap(channels, '选择其他支付方式')
  await tap(channels, '招商银行')
  await tap(channels, '确认支付')
  const question = phone.host.locator('.van-dialog', { hasText: '是否已完成支付？' })
  await question.waitFor({ state: 'attached' })
  await answerPayer(phone, '100.00')
  await heard('paid, 2680.50 left')
  // Nobody answers the dialog here. It has to leave the document by itself, or it would still ask
  // about a payment that is settled.
  await question.waitFor({ state: 'detached' })
})

test.each(['微信', '支付宝'])(
  'the older checkout pays by %s through the aggregator, and finds the payment after a lost status',
  async (name) => {
    const { phone, shop, placed, heard } = await startShop()
    // Switches the sample to the aggregator before the checkout is opened.
    phone.sample.play('switch-aggregator')
    const checkout = phone.screen('common_payment_sub')
    await tap(shop, 'check out')
    await tap(checkout, name)
    await tap(checkout, '确认支付')
    await answerPayer(phone, '100.00')
    // Waits until the sample has the order as paid. The loss after it then hits the answer that
    // the dialog asks for.
    await eventually(() => placed.status).toBe(3)
    phone.sample.lose(`order-${placed.key}.html`)
    await answerDialog(phone, '是否已完成支付？')
    await phone.toast('暂未查到支付结果')

    await tap(checkout, '确认支付')
    await see(phone.screen('mall/order/order_payment_success'), placed.out_trade_no)
    await heard('checked out')
    // A single request: the second tap has found the order paid and hasn't paid it again. The
    // channel is 13 for WeChat and 11 for Alipay.
    expect(phone.sent(`payment-${placed.key}.html`)).toEqual([{ channel: name === '微信' ? '13' : '11' }])
  },
)

test('coupons are claimed, found sold out and bought; the fifty-first leads to my coupons', async () => {
  const { phone, shop, channels, verify, heard } = await startShop()
  const claim = (key: string) => shop.locator(`#${key} button`).click()
  // Two quick taps must claim the coupon once.
  await doubleTap(shop.locator('#all10 button'))
  await phone.toast('领取优惠券成功')
  expect(phone.sent('coupon-receive-all10.html')).toHaveLength(1)
  await shop.locator('#all10', { hasText: '可用商品' }).waitFor()
  // The shop already shows this fourth offer as available, so the claim itself has to find out
  // that none is left.
  couponsOf(phone.sample)[3]!.surplus = 0
  await claim('auction200')
  await shop.locator('#auction200 .StatusNot').waitFor()

  await claim('all50')
  await tap(channels, '确认支付')
  await tap(verify, '密码支付')
  await typeKeys(verify, PAY_PASSWORD)
  // 2680.50 − 2670.60 = 9.90, the price of this coupon.
  await see(phone.screen('wallet/common_payment_success'), '￥2670.60')
  await tap(phone.screen('wallet/common_payment_success'), '返回')
  await heard('all50')
  expect(heldCouponsOf(userOf(phone))).toHaveLength(5)

  // Fills up from 5 to 50 coupons, so the next claim would be the fifty-first.
  for (let held = 5; held < 50; held++) giveCoupon(phone.sample, userOf(phone), couponOffer('one', 1, 0))
  await claim('health15')
  await tap(phone.screen('vexa_common_confirm'), '我的优惠券')
  await eventually(phone.pages).toContain('my_coupons_main')
  await phone.back()

  // It has been claimed on another phone meanwhile.
  phone.sample.answer('coupon-receive-health15.html', { code: 2602 })
  // The refusal says that he has it already, so the offer turns to the same state as after a claim
  // of his own.
  await claim('health15')
  await shop.locator('#health15', { hasText: '可用商品' }).waitFor()
})

// 1000 coins pay ¥10 of the ¥100 and WeChat the other ¥90. The coins need a verification first,
// although the balance isn't used.
test('the older checkout takes coins, then WeChat, tells its opener once and leaves no form behind', async () => {
  const { phone, shop, placed, heard } = await startShop({ coinLimit: 1000 })
  const checkout = phone.screen('common_payment_sub')
  const verify = phone.screen('payment/pay_password_verify_sub')
  await tap(shop, 'check out')
  await see(checkout, '优先使用鸽币抵扣：-10.00（剩余应付￥90.00）')
  await tap(checkout, '微信')
  await tap(checkout, '确认支付')
  await tap(verify, '使用支付密码')
  // After three wrong passwords that way is closed, and the form offers the code alone.
  for (let tries = 0; tries < 3; tries++) {
    await typeKeys(verify, '111111')
    await tap(phone.screen('vexa_common_confirm'), '重试')
  }
  await tap(verify, '获取验证码')
  await see(verify, '秒后重新获取')
  expect(await verify.getByText('使用支付密码').count()).toBe(0)
  await typeKeys(verify, '1234')
  await tap(phone.screen('vexa_common_confirm'), '继续支付')
  await answerPayer(phone, '90.00')

  await see(phone.screen('mall/order/order_payment_success'), placed.out_trade_no)
  // The checkout and the verification must both be gone from the open pages, so that going back
  // from the success page can't reach a form for a paid order.
  await eventually(phone.pages).toEqual([
    'wox_common_error',
    'fixtures/shop',
    'mall/order/order_payment_success',
  ])
  await tap(phone.screen('mall/order/order_payment_success'), '继续购买')
  // The exact text shows that the shop was told once, not by the form and the success page
  // separately.
  await heard('checked out')
})

test('a top-up from the older checkout comes back to it, and does not pass for the payment', async () => {
  const { phone, shop, placed, heard } = await startShop({ cents: 270000 })
  const checkout = phone.screen('common_payment_sub')
  const verify = phone.screen('payment/pay_password_verify_sub')
  await tap(shop, 'check out')
  await see(checkout, '我的账户')
  await tap(checkout, '确认支付')
  // The top-up has a payment and a success page of its own, which must bring the user back to the
  // checkout with ¥2780.50.
  await topUpAsOffered(phone)
  await see(checkout, '账户余额:￥2780.50')
  await heard('')

  await tap(checkout, '确认支付')
  await see(verify, '【账户余额 】抵扣支付￥2700,')
  await tap(verify, '使用支付密码')
  await typeKeys(verify, PAY_PASSWORD)
  await see(phone.screen('mall/order/order_payment_success'), placed.out_trade_no)
  // Had the top-up been reported too, the output would hold two outcomes here.
  await heard('checked out')
  // 278050 − 270000 = 8050 cents.
  expect(balanceOf(userOf(phone))).toBe(8050)
})

test.each([
  ['sheet', 'pay', 'wallet/payment_channel_list', 'paid, 2680.50 left'],
  ['older checkout', 'check out', 'common_payment_sub', 'checked out'],
] as const)(
  'an order that another phone has paid meanwhile is called paid, not refused, by the %s',
  async (_way, button, page, outcome) => {
    const { phone, shop, placed, heard } = await startShop({ outsideOnly: true })
    await tap(shop, button)
    await tap(phone.screen(page), '微信')
    // Books the whole amount in the sample while the page is open, so the page still takes the
    // order for unpaid when the button is tapped.
    receivePayment(phone.sample, placed, PaymentChannelId.alipay, placed.cents)
    await tap(phone.screen(page), '确认支付')
    await heard(outcome)
    // A payment that isn't needed any more is good news, so no message of refusal may be visible.
    expect(await phone.host.locator('.van-toast:visible').count()).toBe(0)
  },
)

test('the older checkout reports an order that a lost answer had paid, when the user gives up', async () => {
  const { phone, shop, placed, heard } = await startShop()
  const verify = phone.screen('payment/pay_password_verify_sub')
  await tap(shop, 'check out')
  await see(phone.screen('common_payment_sub'), '我的账户')
  await tap(phone.screen('common_payment_sub'), '确认支付')
  await tap(verify, '使用支付密码')
  // Two losses: the answer to the payment and the one to the question about the order after it.
  // The pattern spares the order-channel requests, as the key has to follow directly.
  phone.sample.lose(new RegExp(`^(payment|order)-${placed.key}`), 2)
  await typeKeys(verify, PAY_PASSWORD)
  await phone.toast(OFFLINE)
  await verify.getByLabel('删除').click()
  await verify.getByLabel('关闭').click()
  // The form is closed without a known result, but the next question gets through and finds the
  // order paid.
  await heard('checked out')
})
