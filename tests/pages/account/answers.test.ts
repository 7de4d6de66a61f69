/*
 * Checks what the pages do when the server gives an error, an answer without usable data, or the
 * end of a login. The tests plant a single bad answer with answerOnce, let the app react, and then
 * expect the same screen to recover on the next request. For a login that ends, endLogin also
 * clears the user from the sample's session, and logIn brings back the same user or another one.
 * Text typed before the interruption and lists further down the stack are checked afterwards.
 */
import { expect, test } from 'vitest'
import { people } from '../../../sample/world'
import { eventually, startPhone } from '../phone'
import { answerDialog } from '../wallet/paying'

type Phone = Awaited<ReturnType<typeof startPhone>>
const [fancier, newcomer] = people as [(typeof people)[0], (typeof people)[0]]

/**
 * The array holds one answer, so the first request pops it and later ones get undefined, which
 * lets the sample answer as usual. A retry therefore succeeds without any clean-up.
 */
function answerOnce({ sample }: Phone, path: string | RegExp, answer: { code: number; data?: unknown }) {
  const answers = [answer]
  sample.answer(path, () => answers.pop())
}

test('a screen says why its answer is missing, and asks again', async () => {
  const phone = await startPhone({ as: fancier })
  answerOnce(phone, 'member-level.html', { code: 1000 })
  const page = await phone.open('user_vip_level')
  await page.getByText('赛事不存在').waitFor()
  // The code reports success but the data has the wrong shape, so the page must show its data
  // error instead of trying to draw the list.
  answerOnce(phone, 'member-level.html', { code: 0, data: [1] })
  await page.getByText('重试').click()
  await page.getByText('数据异常').waitFor()
  await phone.offline()
  await page.getByText('重试').click()
  await page.getByText('网络不给力').waitFor()
  // Back on the network, it asks by itself.
  await phone.offline(false)
  await page.getByText('会员说明').waitFor()
})

test('answers without data leave neither the start, an album nor the login stuck', async () => {
  const phone = await startPhone({ isOwn: true })
  answerOnce(phone, 'album-detail-a.html', { code: 0 })
  await (await phone.open('photo_swipe_view', { unique_key: 'a' })).getByText('数据异常').waitFor()

  await phone.open('account_login')
  answerOnce(phone, 'passport-login.html', { code: 0, data: [] })
  await logIn(phone, fancier)
  await phone.toast('数据异常')
  // The form has kept account, password and consent, so pressing the button again is enough.
  await phone.screen('account_login_sub').getByRole('button', { name: '登录', exact: true }).click()
  await eventually(() => phone.stored('LoginState')).toBe('true')

  answerOnce(phone, 'app-version.html', { code: 0 })
  // Clearing the hash before the reload makes the app start from the beginning and not from the
  // page that was open.
  await phone.host.evaluate(() => (location.hash = ''))
  await phone.host.reload()
  await phone.screen('vexa_home').getByText('重试', { exact: true }).click()
  await phone.screen('vexa_home').getByText('最新', { exact: true }).waitFor()
})

/**
 * Looks up the password in the sample by account, so it works for whichever user is passed. The
 * login form must already be open with its consent unticked.
 */
async function logIn(phone: Phone, { account }: { account: string }) {
  const { password } = phone.sample.users.find(({ data }) => data.account === account)!
  const form = phone.screen('account_login_sub')
  await form.getByText('密码登录').click()
  await form.getByPlaceholder('手机号').fill(account)
  await form.getByPlaceholder('密码').fill(password)
  await form.locator('.van-checkbox__icon').click()
  await form.getByRole('button', { name: '登录', exact: true }).click()
}

/** The association ends the login with its next answer to that path. */
async function endLogin(phone: Phone, path: string | RegExp) {
  // Clearing the session makes later requests those of a visitor, and the 302 tells the app so.
  // Without the first, a repeated request would simply succeed again.
  phone.sample.session((await phone.stored('HttpToken'))!).account = undefined
  answerOnce(phone, path, { code: 302 })
}

test.each([
  ['are as they were for the same user', fancier],
  ['close for another user', newcomer],
])('open pages are covered after a forced logout, and %s', async (_, next) => {
  const phone = await startPhone({ as: fancier })
  await phone.open('personal/personal_account_info')
  const book = await phone.open('address/view_address')
  await book.getByText('新建收货地址').click()
  const name = phone.screen('address/create_new_address').getByRole('textbox').first()
  await name.fill('张三')

  await endLogin(phone, 'member-level.html')
  const level = await phone.open('user_vip_level')
  // Counts the covers in the stack, as several pages can be covered at the same time.
  const covers = async () => (await phone.pages()).filter((page) => page === 'login_ended').length
  await eventually(covers).toBe(3)
  await phone.screen('login_ended').getByText('去登录').click()
  await logIn(phone, next)
  // For another user the pages and the unsaved text must not survive, so only the lowest page is
  // left and the rest of the test does not apply.
  if (next === newcomer) return eventually(phone.pages).toHaveLength(1)
  await level.getByText('会员说明').waitFor()
  await phone.back()
  await eventually(covers).toBe(0)
  // Playwright clicks only what is not hidden behind something else, so this also proves that the
  // form is uncovered.
  await name.click()
  expect(await name.inputValue()).toBe('张三')
})

test('what changes after a new login still reaches the list below', async () => {
  const phone = await startPhone({ as: fancier })
  await phone.open('dna/dna_order_list_main')
  const order = phone.screen('dna/dna_order_list_sub').locator('article').first()
  await order.getByText('信鸽亲子检测').click()
  const cancel = phone.screen('dna/dna_order_detail').getByRole('button', { name: '取消订单' })
  await cancel.waitFor()
  // The pattern matches by prefix because the rest of the path varies with the order.
  await endLogin(phone, /^genetesting-order-cancel-/)
  await cancel.click()
  await answerDialog(phone, '您确认要取消订单吗？')
  await phone.screen('login_ended').getByText('去登录').click()
  await logIn(phone, fancier)
  // The refused cancellation is not repeated by itself after the login: the user taps and confirms
  // again.
  await cancel.click()
  await answerDialog(phone, '您确认要取消订单吗？')
  await cancel.waitFor({ state: 'detached' })
  await phone.back()
  // The list was loaded before the login ended, so it can only show the new state if the detail
  // page's change still reaches it.
  await order.getByText('订单已取消').waitFor()
})

test('a visitor logs in from a refused screen, and from a refused form, which keeps its text', async () => {
  const phone = await startPhone()
  const level = await phone.open('user_vip_level')
  await level.getByText('去登录').click()
  await logIn(phone, fancier)
  await level.getByText('会员说明').waitFor()

  const editor = await phone.open('personal/change_house_number')
  await editor.getByPlaceholder('请输入鸽舍棚号').fill('12345')
  // No answer is planted here: the sample itself refuses the request of a session without a user.
  phone.sample.session((await phone.stored('HttpToken'))!).account = undefined
  await editor.getByText('保存').click()
  await logIn(phone, fancier)
  await editor.getByText('保存').click()
  // Both requests carry the same number, the refused one and the one after the login, so the text
  // has survived the login page.
  await eventually(() => phone.sent('member-edit-house.html')).toEqual([
    { number: '12345' },
    { number: '12345' },
  ])
})
