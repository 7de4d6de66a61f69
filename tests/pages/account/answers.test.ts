import { expect, test } from 'vitest'
import { people } from '../../../sample/world'
import { eventually, startPhone } from '../phone'

type Phone = Awaited<ReturnType<typeof startPhone>>
const [fancier, newcomer] = people as [(typeof people)[0], (typeof people)[0]]

function answerOnce({ sample }: Phone, path: string, answer: { code: number; data?: unknown }) {
  const answers = [answer]
  sample.answer(path, () => answers.pop())
}

test('a screen says why its answer is missing, and asks again', async () => {
  const phone = await startPhone({ as: fancier })
  answerOnce(phone, 'member-level.html', { code: 1000 })
  const page = await phone.open('user_vip_level')
  await page.getByText('赛事不存在').waitFor()
  answerOnce(phone, 'member-level.html', { code: 0, data: [1] })
  await page.getByText('重试').click()
  await page.getByText('数据异常').waitFor()
  await phone.offline()
  await page.getByText('重试').click()
  await page.getByText('网络不给力').waitFor()
  await phone.offline(false)
  await page.getByText('网络不给力').click()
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
  await phone.screen('account_login_sub').getByRole('button', { name: '登录', exact: true }).click()
  await eventually(() => phone.stored('LoginState')).toBe('true')

  answerOnce(phone, 'app-version.html', { code: 0 })
  await phone.host.evaluate(() => (location.hash = ''))
  await phone.host.reload()
  await phone.screen('vexa_home').getByText('重试', { exact: true }).click()
  await phone.screen('vexa_home').getByText('最新', { exact: true }).waitFor()
})

async function logIn(phone: Phone, { account }: { account: string }) {
  const { password } = phone.sample.users.find(({ data }) => data.account === account)!
  const form = phone.screen('account_login_sub')
  await form.getByText('密码登录').click()
  await form.getByPlaceholder('手机号').fill(account)
  await form.getByPlaceholder('密码').fill(password)
  await form.locator('.van-checkbox__icon').click()
  await form.getByRole('button', { name: '登录', exact: true }).click()
}

test.each([
  ['come back for the same user', fancier],
  ['close for another user', newcomer],
])('open pages show nothing of the user after a forced logout, and %s', async (_, next) => {
  const phone = await startPhone({ as: fancier })
  const info = await phone.open('personal/personal_account_info')
  await info.getByText(fancier.account).waitFor()
  const book = await phone.open('address/view_address')
  await book.getByText('默认', { exact: true }).waitFor()
  await book.getByText('新建收货地址').click()
  await phone.screen('address/create_new_address').getByRole('textbox').first().waitFor()

  phone.sample.session((await phone.stored('HttpToken'))!).account = undefined
  answerOnce(phone, 'member-level.html', { code: 302 })
  const level = await phone.open('user_vip_level')
  for (const page of [info, book])
    await eventually(() => page.locator('body').textContent()).toMatch(/^\D*请重新登录\D*$/)
  expect(await phone.pages()).not.toContain('address/create_new_address')

  await level.getByText('去登录').click()
  await logIn(phone, next)
  if (next === newcomer) return eventually(phone.pages).toHaveLength(1)
  await level.getByText('会员说明').waitFor()
  await phone.back()
  await book.getByText('默认', { exact: true }).waitFor()
})
