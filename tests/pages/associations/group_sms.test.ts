/*
 * Drives the pages for group text messages through a phone: buying a package, choosing recipients,
 * writing, sending and sending again. Each test starts a phone as one account and changes the
 * sample behind it directly for whatever happens elsewhere, such as time passing, a colleague
 * using up the quota, or an answer that is late or lost. The helpers at the top walk to the
 * payment and to the member picker and gather the screens that several tests share. The quota runs
 * through a whole test, so a figure expected late in it depends on what was bought and sent
 * earlier.
 */
import { expect, test } from 'vitest'
import { SMS_STEP, smsAccountOf } from '../../../sample/associations/group_sms'
import { HOUR } from '../../../sample/kit'
import { balanceOf, book } from '../../../sample/wallet/ledger'
import { closed, scrollTo } from '../news/steps'
import { eventually, startPhone, type TestPhone } from '../phone'
import { holdBack, isInSight, loseBoth } from '../steps'
import { answerPayer, OFFLINE, see, tap, topUpAsOffered } from '../wallet/paying'
import { answer, BIG_OFFICE, chooseFromSheet, givePayPassword, LOFT_MANAGER } from './steps'

/**
 * Some tests take these screens before the pages are open, so each entry must stay a lookup that
 * resolves on use, not an element found in advance.
 */
const screensOf = (phone: TestPhone) => ({
  list: phone.screen('messaging_list_sub'),
  form: phone.screen('messaging_send_sub'),
  head: phone.screen('messaging_select_member_sub'),
  rows: phone.screen('messaging_select_member_sublist'),
  payment: phone.screen('messaging_number_payment'),
  confirmChoice: () => tap(phone.screen('messaging_select_member_main'), '确定'),
  send: () => tap(phone.screen('messaging_send_main'), '发送'),
})

async function orderPackage(as: string, hesitates = 0) {
  const phone = await startPhone({ as, start: 'vexa_my_center_main' })
  await tap(phone.screen('vexa_my_center_main'), '短信群发')
  await see(phone.screen('messaging_list_sub'), '当前剩余短信：30条')
  await tap(phone.screen('messaging_list_sub'), '购买')
  await see(phone.screen('messaging_number_buy'), '500条')
  await tap(phone.screen('messaging_number_buy'), '购买')
  // The radio buttons show that the page has its order. Advancing the clock sooner would let the
  // time pass before there is an order that could run out.
  await phone.screen('messaging_number_payment').getByRole('radio').first().waitFor()
  phone.sample.clock.advance(hesitates)
  await tap(phone.screen('messaging_number_payment'), '确认支付')
  return phone
}

async function openPicker(phone: TestPhone, members: string) {
  await tap(phone.screen('messaging_list_main'), '群发短信')
  await tap(phone.screen('messaging_send_sub'), '请选择号码')
  await chooseFromSheet(phone, members)
}

test('a loft buys from its balance, sends to the members of a year, and again to those that failed', async () => {
  // The order that came with the page runs out meanwhile.
  const phone = await orderPackage(LOFT_MANAGER, HOUR)
  const { list, form, head, rows, confirmChoice, send } = screensOf(phone)
  await givePayPassword(phone)
  await see(list, '当前剩余短信：530条')
  // Before midnight on New Year's Eve, the phone and its association would be in different years.
  phone.sample.clock.advance(-HOUR)
  await openPicker(phone, '本地会员')
  await tap(head, '全选')
  // Scrolling loads the rest of the rows. All 120 must carry the tick of 全选, including those that
  // were not there when it was tapped.
  await scrollTo(rows, '[aria-checked=true]', 120)
  await rows.getByRole('checkbox').nth(1).click()
  await see(head, '当前选择119位会员')
  // With one of the 120 unticked, 119 remain and 全选 may no longer look complete.
  expect(await head.getByRole('checkbox').isChecked()).toBe(false)

  const year = new Date().getFullYear()
  async function pickLastYear() {
    await tap(head, '请选择年份')
    await tap(rows, `${year - 1}年`)
    await tap(rows, '确认')
  }
  // A refused change of year must leave everything as it was: the head still shows this year and
  // the 119 stay chosen.
  phone.sample.answer('gp-groupSms-getMembers.html', { code: 2516 })
  await pickLastYear()
  await phone.toast('接口异常')
  await see(head, `${year}年`)
  await see(head, '当前选择119位会员')
  phone.sample.answer('gp-groupSms-getMembers.html')
  // While the answer for the other year is held back, the old choice is already dropped and 全选 is
  // gone, so nobody can confirm members of the wrong year.
  const release = holdBack(phone, 'gp-groupSms-getMembers.html')
  await pickLastYear()
  await see(head, '当前选择0位会员')
  expect(await head.getByText('全选').count()).toBe(0)
  release()
  await tap(head, '全选')
  await see(head, '当前选择85位会员')
  await confirmChoice()

  // The signature counts too: 61 characters and its 10 make 71, one more than fits in a single
  // text. At 2 texts each, 85 members cost 170, which takes the quota from 530 to 360.
  await form.getByLabel('短信内容').fill('鸽'.repeat(61))
  await see(form, '共71个字符（包含签名），算作2条短信')
  await send()
  await answer(phone, '确定发送短信吗？')
  await see(list, '当前剩余短信：360条')
  await see(list, '待发送')
  // The state of a message moves with the sample's clock, so two steps take it from waiting to its
  // result.
  phone.sample.clock.advance(2 * SMS_STEP)
  await tap(list, '(85)')
  const detail = phone.screen('messaging_result')
  await see(detail, '部分失败（共85条，失败8条）')
  await tap(detail, '发送失败号码')
  await answer(phone, '是否立即重新发送失败号码?', '是')
  // Only the failed numbers are charged again: 8 members at 2 texts are 16, and 360 less 16 is
  // 344.
  await see(list, '当前剩余短信：344条')
  phone.sample.clock.advance(2 * SMS_STEP)
  await tap(list, '(85)')
  await see(detail, '发送成功')
  await phone.back()
  // The list was loaded before the second result was opened, so its row has to be brought up to
  // date on the way back.
  await list.locator('.message', { hasText: '(85)' }).getByText('发送成功').waitFor()
})

test('a top-up on the way to a package does not order it again', async () => {
  const phone = await startPhone({ as: LOFT_MANAGER })
  const manager = phone.sample.findUser(LOFT_MANAGER)!
  // Booking the negative of the balance leaves exactly nothing, so the first attempt to pay has to
  // lead to a top-up.
  book(phone.sample, manager, -balanceOf(manager), '购物')
  const payment = await phone.open('messaging_number_payment', { Cate: 'gp', BuyId: 1 })
  await see(payment, '我的账户')
  await tap(payment, '确认支付')
  await topUpAsOffered(phone)
  await see(payment, '账户余额:￥100.00')
  await tap(payment, '确认支付')
  await givePayPassword(phone)
  await phone.toast('支付成功')
  // The payment was confirmed twice, before and after the top-up, yet the package may be ordered
  // only once. A second order would leave the first one unpaid.
  expect(phone.sent('gp-sms.html')).toHaveLength(1)
})

/**
 * Back asks before it discards anything. 取消 declines, so the page and what was chosen on it have
 * to remain.
 */
const stay = async (phone: TestPhone) => {
  await phone.back()
  await answer(phone, '写好的内容不会保留', '取消')
}

test('neither a new start nor one Back loses the chosen recipients', async () => {
  const phone = await startPhone({ as: BIG_OFFICE })
  const { form, head, rows, confirmChoice } = screensOf(phone)
  // Reads the busy mark that the pages in the host's window list carry. It has to be set while the
  // picker holds an unconfirmed choice, and still be set once the choice has moved to the form.
  const isBusy = () => phone.host.evaluate(() => window.phone.windows.list.some((page) => page.busy))
  await phone.open('messaging_list_main')
  await openPicker(phone, '本地会员')
  await rows.getByRole('checkbox').first().click()
  await see(head, '当前选择1位会员')
  expect(await isBusy()).toBe(true)
  await stay(phone)
  await confirmChoice()
  await closed(phone, 'messaging_select_member_main')
  await see(form, /^郑金军/)
  expect(await isBusy()).toBe(true)
  await stay(phone)
  await see(form, /^郑金军/)
})

test('what a colleague buys or uses up meanwhile counts for the message that is being written', async () => {
  const phone = await startPhone({ as: LOFT_MANAGER })
  const { form, head, confirmChoice, send } = screensOf(phone)
  const account = smsAccountOf(phone.sample, phone.sample.findUser(LOFT_MANAGER)!)
  await phone.open('messaging_list_main')
  await openPicker(phone, '本地会员')
  await tap(head, '全选')
  await confirmChoice()
  await phone.toast('短信数量不足')
  // Writing the quota straight into the sample's account stands for a colleague's purchase. The
  // open picker is not told, so confirming has to ask for the count anew.
  account.quota = 120
  await confirmChoice()
  await closed(phone, 'messaging_select_member_main')
  await form.getByLabel('短信内容').fill('鸽'.repeat(71))
  await see(form, '共需240条短信，剩余120条')
  // The same message follows.
  await phone.host.locator('.van-toast').waitFor({ state: 'hidden' })
  await send()
  await phone.toast('短信数量不足')
  account.quota = 240
  await send()
  await phone.host.getByText('确定发送短信吗？').waitFor()
  // The quota goes while the question is already open, so the check before it has passed and the
  // sending itself has to fail.
  account.quota = 0
  const answerOf = (path: RegExp) => phone.host.waitForResponse(path)
  // The wait is set up before the answer is given, or a quick response could be missed. It looks
  // for the count only after the add request has been answered, so an earlier count is not
  // mistaken for the fresh one.
  const count = answerOf(/gp-groupSms-add/).then(() => answerOf(/gp-groupSms-1/))
  await answer(phone, '确定发送短信吗？')
  await phone.toast('短信发送失败')
  await (await count).finished()
  await send()
  await phone.toast('短信数量不足')
  account.quota = 240
  await send()
  await answer(phone, '确定发送短信吗？')
  await closed(phone, 'messaging_send_main')
})

test('who has no texts left reads so where he is in the list, also after a try without the server', async () => {
  const phone = await startPhone({ as: LOFT_MANAGER })
  const { list, form } = screensOf(phone)
  const account = smsAccountOf(phone.sample, phone.sample.findUser(LOFT_MANAGER)!)
  account.quota = 0
  await phone.open('messaging_list_main')
  await scrollTo(list, '.message', 23)
  const row = list.locator('.message').nth(22)
  await row.scrollIntoViewIfNeeded()
  const write = () => tap(phone.screen('messaging_list_main'), '群发短信')
  await write()
  await phone.toast('短信数量为0，请先购买短信')
  // The refusal must leave the list where it was. Reloading it from the top would put the 23rd
  // message out of sight.
  expect(await isInSight(row)).toBe(true)
  phone.sample.lose('gp-groupSms-1.html')
  await write()
  await phone.toast(OFFLINE)
  account.quota = 10
  await write()
  await see(form, '请选择号码')
})

test('an association pays from outside, and no message may cost more than is left', async () => {
  const phone = await orderPackage(BIG_OFFICE)
  const { list, form, head, rows, payment, confirmChoice, send } = screensOf(phone)
  expect(await payment.getByText('我的账户').count()).toBe(0)
  await answerPayer(phone, '45.00')
  await see(list, '当前剩余短信：530条')
  await openPicker(phone, '官网会员')
  await tap(head, '全选')
  await see(head, '当前选择3000位会员')
  await confirmChoice()
  await phone.toast('短信数量不足')
  await tap(head, '全选')
  // The second tap on 全选 cleared all 3000, so these two rows are the whole choice. The gap between
  // them matters for the keys checked below.
  for (const place of [0, 3]) await rows.getByRole('checkbox').nth(place).click()
  await see(head, '当前选择2位会员')
  await confirmChoice()

  // Without the signature this is 265 texts of 70 characters, and two recipients would use up
  // exactly 530. The signature pushes it just past what is left.
  await form.getByLabel('短信内容').fill('鸽'.repeat(70 * 265))
  await phone.host.locator('.van-toast').waitFor({ state: 'hidden' })
  await send()
  await phone.toast('短信数量不足')
  await form.getByLabel('短信内容').fill('明日集鸽')
  await tap(form, '定时发送')
  await send()
  await phone.toast('请选择发送时间')
  await tap(form, '发送时间')
  await tap(form, '确认')
  await send()
  await answer(phone, '确定发送短信吗？')
  await closed(phone, 'messaging_send_main')
  const [message] = phone.sent('gp-groupSms-add.html')
  expect(message).toMatchObject({ type: '2', smsContent: '明日集鸽', tels: { 0: '赵守田(13800001075)' } })
  // The recipients are keyed by their place in the list, not numbered from 0 upwards.
  // toMatchObject would let further keys pass, so they are compared separately.
  expect(Object.keys(message!.tels)).toEqual(['0', '3'])
  // The time is sent in seconds. Even a picker confirmed untouched has to give a moment more than
  // two minutes ahead.
  expect(message!.time - Date.now() / 1000).toBeGreaterThan(120)
  await eventually(() => list.locator('.tag').first().innerText()).toBe('待发送')
})

test("without payment apps, an association buys texts with somebody's card, and is back in its list", async () => {
  const phone = await startPhone({ as: BIG_OFFICE })
  // Emptying this object takes the payment apps from the phone. It has to happen before the
  // payment page opens, which then offers the bank card alone.
  await phone.host.evaluate(() => void (window.phone.outside = {}))
  await phone.open('messaging_list_main')
  const { list, payment } = screensOf(phone)
  await tap(list, '购买')
  await tap(phone.screen('messaging_number_buy'), '购买')
  await see(payment, '银行卡')
  expect(await payment.getByRole('radio').count()).toBe(1)
  await tap(payment, '确认支付')

  const form = phone.screen('bank_payment/bind_bank_card_sub')
  await form.getByPlaceholder('请选择具体银行').click()
  await tap(phone.screen('bank_payment/select_bank_card_list_sub'), '工商银行')
  expect(await form.getByPlaceholder('请输入真实姓名').inputValue()).toBe('')
  await form.getByPlaceholder('请输入真实姓名').fill('张三')
  await form.getByPlaceholder('请输入身份证').fill('110101198001010010')
  await form.getByPlaceholder('请输入银行卡号').fill('6222020200001234')
  await form.getByPlaceholder('请输入银行卡预留手机号').fill('13800001001')
  await tap(form, '获取验证码')
  await see(form, '秒后重新获取')
  await form.getByPlaceholder('银行预留手机验证码').fill('1234')
  await form.getByRole('checkbox').click()
  await tap(form, '下一步')
  const card = phone.screen('bank_payment/bank_payment_main')
  await card.getByPlaceholder('银行预留手机验证码').fill('1234')
  await tap(card, '确定')
  await tap(phone.screen('mall/order/order_payment_success'), '继续购买')
  await see(list, '当前剩余短信：530条')
  expect(await phone.pages()).not.toContain('messaging_number_payment')
})

test('a message that was sent although its form was left without an answer is not sent again by the next form', async () => {
  const phone = await startPhone({ as: BIG_OFFICE })
  const { list, form, rows, confirmChoice, send } = screensOf(phone)
  await phone.open('messaging_list_main')
  async function sendToFirst() {
    await openPicker(phone, '本地会员')
    await rows.getByRole('checkbox').first().click()
    await confirmChoice()
    await form.getByLabel('短信内容').fill('明日集鸽')
    await send()
    await answer(phone, '确定发送短信吗？')
  }
  await see(list, '当前剩余短信：30条')
  // Both the sending and the count that could tell its outcome go unanswered, so the form cannot
  // know that the message went out. The drop from 30 to 29 shows that it did.
  loseBoth(phone, /^gp-groupSms-add/, /^gp-groupSms-1/)
  await sendToFirst()
  await phone.toast(OFFLINE)
  await phone.back()
  await answer(phone, '写好的内容不会保留')
  await see(list, '当前剩余短信：29条')
  await phone.back()
  await closed(phone, 'messaging_list_main')
  await phone.open('messaging_list_main')
  await see(list, '当前剩余短信：29条')
  await sendToFirst()
  await closed(phone, 'messaging_send_main')
  // The second form holds the same text for the same member. It closes as if sent, but no second
  // request may have gone out.
  expect(phone.sent('gp-groupSms-add.html')).toHaveLength(1)
})

test('the keyboard leaves the line in use of a text message in sight', async () => {
  const phone = await startPhone({ as: BIG_OFFICE })
  await phone.open('messaging_send_main', { MesSign: '【协会】', MessagingCount: 30 })
  const text = phone.screen('messaging_send_sub').getByLabel('短信内容')
  await text.fill('明日集鸽\n'.repeat(5))
  // A lower viewport stands for the open keyboard. The bottom edge of the field may then lie less
  // than 20 pixels below the visible area.
  await phone.host.setViewportSize({ width: 375, height: 367 })
  const below = () => text.evaluate((field) => field.getBoundingClientRect().bottom - innerHeight)
  await eventually(below).toBeLessThan(20)
})
