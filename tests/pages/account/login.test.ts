/*
 * Follows the login page from the first tap to the page that opens afterwards, including logins
 * that arrive from outside while it is open. What the phone has stored and what the sample's
 * session knows are set separately, so tests can make them disagree and check that they agree
 * again. holdBack keeps an answer waiting until its release function is called, and changeLogin
 * changes the phone's login without using the form. Most results are read from the page stack and
 * the stored values.
 */
import { expect, test } from 'vitest'
import { SAMPLE_CAPTCHA } from '../../../sample/account/account'
import { SAMPLE_PASSWORD } from '../../../sample/account/users'
import { people } from '../../../sample/world'
import { eventually, startPhone } from '../phone'
import { changeLogin, holdBack } from '../steps'

const [fancier] = people as [(typeof people)[0]]

test('a user logs in by SMS code, and the page that waited for the login hears of it', async () => {
  const phone = await startPhone()
  const centre = await phone.open('vexa_my_center_main')
  // Names the event and the view that are to hear of the login. The centre page opened before must
  // show its member part at the end without being reopened.
  await phone.open('account_login', { UpdateEventName: 'VexaLoginSucceed', UpdateViewId: 'H5zq8v2tx' })
  const form = phone.screen('account_login_sub')

  // Uses the keyboard, so the link to the agreement must work without a tap. Coming back must
  // leave the login form open.
  await form.getByText('用户注册协议').press('Enter')
  await eventually(phone.pages).toContain('read_agreement')
  await phone.back()
  await eventually(phone.pages).not.toContain('read_agreement')
  await form.getByText('登录', { exact: true }).click()
  await phone.toast('请先勾选同意后再登录')
  await form.locator('.van-checkbox__icon').click()
  await form.getByPlaceholder('手机号').fill('1380000')
  await form.getByText('点击获取').click()
  await phone.toast('手机号码格式错误')

  await form.getByPlaceholder('手机号').fill(fancier.phone)
  await form.getByText('点击获取').click()
  await form.getByText('秒后重新获取').waitFor()
  await form.getByPlaceholder('验证码').fill('9999')
  await form.getByText('登录', { exact: true }).click()
  // A wrong code empties its field. Waiting for that ensures that the next code is not wiped by
  // the late answer to the first.
  await eventually(() => form.getByPlaceholder('验证码').inputValue()).toBe('')
  // The field holds four characters, so 12345 becomes 1234, and that is what the last request
  // carries.
  await form.getByPlaceholder('验证码').fill('12345')
  await form.getByText('登录', { exact: true }).click()

  await eventually(() => phone.stored('LoginState')).toBe('true')
  expect(phone.sent('passport-login.html').at(-1)).toEqual({ account: fancier.phone, captcha: '1234' })
  await eventually(phone.pages).toEqual(['wox_common_error', 'vexa_my_center_main'])
  await centre.locator('.vip').waitFor()
})

test('a login whose answer is lost counts all the same, and so does a registration with its gift', async () => {
  const phone = await startPhone()
  await phone.open('account_login')
  const login = phone.screen('account_login_sub')
  await login.locator('.van-checkbox__icon').click()
  // The number has a country prefix and a space, as a phone's autofill may give it, and must be
  // accepted like the plain one.
  await login.getByPlaceholder('手机号').fill('+86 ' + fancier.phone)
  await login.getByText('点击获取').click()
  await login.getByText('秒后重新获取').waitFor()
  await login.getByPlaceholder('验证码').fill(SAMPLE_CAPTCHA)
  // Both the answer to the login and that of the account query are lost, so the app cannot learn
  // at once that it is logged in. The toast and a second tap become necessary.
  phone.sample.lose('passport-login.html')
  phone.sample.lose('user-sync.html')
  await login.getByText('登录', { exact: true }).click()
  await phone.toast('网络连接异常')
  await login.getByText('登录', { exact: true }).click()
  await eventually(phone.pages).toEqual(['wox_common_error'])
  expect(await phone.stored('UserAccountId')).toBe(fancier.account)
  // The second tap has found the login that the server already holds and has not sent another one.
  expect(phone.sent('passport-login.html')).toHaveLength(1)

  // Ends the login at the server before the phone forgets it, so that the registration below
  // starts as a visitor on both sides.
  phone.sample.session((await phone.stored('HttpToken'))!).account = undefined
  await changeLogin(phone)
  await phone.open('account_register_main', { Quick: true })
  const form = phone.screen('account_register_sub')
  await form.locator('.van-checkbox__icon').first().click()
  await form.getByPlaceholder('手机号码').first().fill('13912345678')
  await form.getByText('获取验证码').first().click()
  await form.getByText('秒后重新获取').waitFor()
  await form.getByPlaceholder('验证码').first().fill(SAMPLE_CAPTCHA)
  phone.sample.lose('passport-register.html')
  await form.getByRole('button', { name: '注册', exact: true }).click()
  // The registration needs no second tap although its answer was lost: the gift page appears by
  // itself.
  await phone.screen('account_register_gift_package').getByText('限购【鸽粮】类型商品').waitFor()
  expect(await phone.stored('Account')).toBe('13912345678')
})

test('a password travels encrypted, and a wrong one keeps the form as it was', async () => {
  const phone = await startPhone()
  await phone.open('account_login')
  const form = phone.screen('account_login_sub')
  await form.getByText('密码登录').click()
  await form.locator('.van-checkbox__icon').click()
  await form.getByPlaceholder('手机号').fill(fancier.account)
  await form.getByPlaceholder('密码').fill('wrong')
  await form.getByText('登录', { exact: true }).click()
  await phone.toast('密码验证失败')

  await form.getByText('忘记密码?').click()
  await phone.screen('reset_password_main').getByLabel('返回').click()
  // The password does not survive the detour to the recovery page, while the account is still
  // there and is not typed again.
  expect(await form.getByPlaceholder('密码').inputValue()).toBe('')
  await form.getByPlaceholder('密码').fill(SAMPLE_PASSWORD)
  // Must be set up before Enter is pressed, because it holds an answer that is still to come.
  const answer = holdBack(phone, 'passport-login.html')
  await form.getByPlaceholder('密码').press('Enter')
  await eventually(() => phone.sent('passport-login.html')).toHaveLength(2)
  // Typing while the request is under way must not change what gets stored: the password kept is
  // the one that was sent.
  await form.getByPlaceholder('密码').fill('typed on')
  answer()
  await eventually(() => phone.stored('UserAccountId')).toBe(fancier.account)
  expect(await phone.stored('Password')).toBe(SAMPLE_PASSWORD)
  expect(JSON.stringify(phone.sent('passport-login.html'))).not.toContain(SAMPLE_PASSWORD)
  // The password is kept on the phone, as the check above shows, but it must not lie readable in
  // the browser's localStorage.
  const browserStorage = await phone.host.evaluate(() => JSON.stringify(localStorage))
  expect(browserStorage).not.toContain(SAMPLE_PASSWORD)
})

test('a login that only the server knows of does not keep the user out', async () => {
  const phone = await startPhone()
  // The session has a user at the server, and the phone gets only its token. The phone thus
  // believes it is logged out while the server disagrees.
  const session = phone.sample.session()
  session.account = fancier.account
  await phone.host.evaluate((token) => window.phone.storage.setItem('HttpToken', token), session.token)
  await phone.open('account_login')
  const form = phone.screen('account_login_sub')
  await form.getByPlaceholder('手机号').fill(fancier.phone)
  await form.getByText('点击获取').click()
  await phone.toast('登录异常，请重试')
  // The first tap fails but clears up the disagreement, so the same tap now starts the countdown.
  await form.getByText('点击获取').click()
  await form.getByText('秒后重新获取').waitFor()
})

test('a user whom the automatic login has overtaken leaves the login page with fresh records', async () => {
  const phone = await startPhone()
  const session = phone.sample.session()
  session.account = fancier.account
  // The phone gets a token, a login state and an account, but no UserData. The record found at the
  // end must therefore have been fetched after the login attempt.
  await phone.host.evaluate(
    (stored) => Object.entries(stored).forEach(([key, value]) => window.phone.storage.setItem(key, value)),
    { HttpToken: session.token, LoginState: 'true', UserAccountId: fancier.account },
  )
  phone.sample.answer('passport-login.html', { code: 301 })
  await phone.open('account_login')
  const form = phone.screen('account_login_sub')
  await form.getByText('密码登录').click()
  await form.locator('.van-checkbox__icon').click()
  await form.getByPlaceholder('手机号').fill(fancier.account)
  // The password field is empty on purpose for this case: the planted answer is the same whatever
  // is sent.
  await form.getByText('登录', { exact: true }).click()
  await eventually(phone.pages).toEqual(['wox_common_error'])
  expect(JSON.parse((await phone.stored('UserData'))!)).toMatchObject({ name: fancier.name })
})

test('the login page leads on also when the login has come from elsewhere', async () => {
  const phone = await startPhone()
  await phone.open('account_login', { OpenViewUrl: 'system_set_main', OpenViewId: 'system_set_main' })
  await phone.screen('account_login_sub').getByText('密码登录').waitFor()
  // The user is reading what lies above it.
  await phone.open('read_agreement')
  // The login arrives while the login page is covered by the agreement. It must not pull the
  // reader away; the move to system_set_main shows once the agreement is closed.
  await changeLogin(phone, fancier.account)
  await phone.screen('read_agreement').getByLabel('返回').click()
  await eventually(phone.pages).toEqual(['wox_common_error', 'system_set_main'])
})

test('a login that comes while the login page loads leads on to what the user has tapped', async () => {
  const phone = await startPhone({ start: 'index' })
  phone.sample.session((await phone.stored('HttpToken'))!).account = fancier.account
  await phone.host.evaluate(() => window.phone.secrets.setItem('UserData', '{"cardid":"1100"}'))
  await phone.screen('vexa_home').getByText('我的账户').click()
  await phone.screen('account_login_sub').getByText('密码登录').waitFor()
  await changeLogin(phone, fancier.account)
  await phone.screen('my_wallet').getByText('账户保证金').waitFor()
  await phone.screen('my_wallet').getByLabel('返回').click()
  await eventually(phone.pages).toEqual(['index', 'vexa_index', 'vexa_home'])

  await changeLogin(phone)
  const tab = phone.screen('vexa_index').getByText('关注', { exact: true })
  // The tap and the login happen in one uninterrupted piece of browser code, so the login is
  // already stored before the login page can load. As two separate calls, the page might win the
  // race.
  await tab.evaluate((tab, account) => {
    const { storage } = (top as any).phone
    ;(tab as HTMLElement).click()
    storage.setItem('LoginState', 'true')
    storage.setItem('UserAccountId', account)
  }, fancier.account)
  await phone.screen('follow/vexa_follow_main').getByText('关注').first().waitFor()
  await eventually(phone.pages).not.toContain('account_login')

  await changeLogin(phone)
  await phone.screen('vexa_index').getByText('我的', { exact: true }).click()
  await phone.screen('vexa_my_center_main').getByText('我的荣誉').click()
  await phone.screen('account_login_sub').getByText('密码登录').waitFor()
  // Here the login page is fully loaded before the login comes, and it must still lead on to the
  // page behind the tapped entry.
  await changeLogin(phone, fancier.account)
  await phone.screen('my_honor').getByText('荣誉统计').waitFor()
})

test('what asks for a login opens also after a registration with a real name, and the number is typed once', async () => {
  const phone = await startPhone({ start: 'index' })
  await phone.screen('vexa_index').getByText('我的', { exact: true }).click()
  await phone.screen('vexa_my_center_main').getByText('我的信鸽').click()
  const login = phone.screen('account_login_sub')
  await login.getByPlaceholder('手机号').fill('13912345678')
  await login.getByText('注册', { exact: true }).click()
  const form = phone.screen('account_register_sub')
  await form.locator('.van-checkbox__icon').first().click()
  // The code is requested without filling in a number, so the one typed on the login page must
  // have been carried over.
  await form.getByText('获取验证码').first().click()
  await form.getByText('秒后重新获取').waitFor()
  await form.getByPlaceholder('验证码').first().fill(SAMPLE_CAPTCHA)
  await form.getByRole('button', { name: '注册', exact: true }).click()
  await phone.screen('account_register_gift_package').getByText('立即使用').first().waitFor()
  await phone.back()
  await phone.screen('account_register_succeed').getByText('前往完善个人资料').click()
  const names = phone.screen('personal/account_real_name_auth')
  await names.getByPlaceholder('请输入真实姓名').fill('王小明')
  // The number has a valid check character: its weighted sum is 222, and 222 mod 11 is 2, which
  // stands for X.
  await names.getByPlaceholder('请输入身份证号').fill('11010119900307803X')
  await names.getByRole('button', { name: '完善信息' }).click()
  await phone.screen('my_pigeon_sub').getByText('您目前还没有添加任何信鸽').waitFor()
  const main = ['index', 'vexa_index', 'vexa_home', 'vexa_my_center_main']
  // Login, registration and real name pages have all left the stack, so a step back leads to the
  // centre page from which the user came.
  await eventually(phone.pages).toEqual([...main, 'my_pigeon_main', 'my_pigeon_sub'])
})

test('a login from elsewhere does not end the one that the user has just asked for', async () => {
  const phone = await startPhone()
  await phone.open('account_login')
  // Holding the answer keeps the user's own login unfinished while another one arrives from
  // elsewhere.
  const release = holdBack(phone, 'passport-login.html')
  const form = phone.screen('account_login_sub')
  await form.getByText('密码登录').click()
  await form.locator('.van-checkbox__icon').click()
  await form.getByPlaceholder('手机号').fill(fancier.account)
  await form.getByPlaceholder('密码').fill(SAMPLE_PASSWORD)
  await form.getByPlaceholder('密码').press('Enter')
  await eventually(() => phone.sent('passport-login.html')).toHaveLength(1)
  await changeLogin(phone, '10026002')
  // Gives the page half a second to react to the foreign login. Without the pause, the answer
  // could arrive before a wrong reaction had a chance to show.
  await new Promise((resolve) => setTimeout(resolve, 500))
  release()
  await eventually(() => phone.stored('UserAccountId')).toBe(fancier.account)
  // Phone and server must name the same user; checking the phone alone would miss a session left
  // with the other account.
  expect(phone.sample.session((await phone.stored('HttpToken'))!).account).toBe(fancier.account)
})

test('the server ends a login also when the text that says so cannot be loaded', async () => {
  const phone = await startPhone({ storage: { LoginState: 'true', UserAccountId: fancier.account } })
  // Blocks the file with the message texts before anything asks for it. The toast must then fall
  // back to a general text, and the end of the login must not depend on it.
  await phone.host.route('**/vexa_http_msg_text-*', (route) => route.abort())
  phone.sample.answer('member-level.html', { code: 302 })
  await phone.open('user_vip_level')
  await phone.toast('操作失败，请稍后再试')
  expect(await phone.stored('LoginState')).not.toBe('true')
})
