/*
 * Drives registration, login, account security and password recovery through the pages of a
 * simulated phone, with a sample server behind it. Each test starts its own phone, acts through
 * the screens, and then compares four things: the toast or page the user sees, the stack of open
 * pages, the values stored on the phone, and the requests that the sample received. The sample can
 * also be told to lose, delay or replace an answer, and that must be arranged before the tap that
 * sends the request. The helpers at the top hold the login and retry sequences that several tests
 * share.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { SAMPLE_ANSWERS, SAMPLE_CAPTCHA } from '../../../sample/account/account'
import { SAMPLE_PASSWORD } from '../../../sample/account/users'
import { people } from '../../../sample/world'
import { eventually, startPhone } from '../phone'
import { doubleTap } from '../steps'

type Phone = Awaited<ReturnType<typeof startPhone>>

/**
 * The cast tells the compiler that both entries exist, so later uses need no check. Nothing is
 * verified at run time.
 */
const [fancier, other] = people as [(typeof people)[0], (typeof people)[0]]
/**
 * No sample user may have this number, because the tests register it and bind it as a free one.
 */
const NEW_NUMBER = '13912345678'
/**
 * Letters and digits are both needed: the form for a new password refuses 12345678, which has
 * digits only.
 */
const NEW_PASSWORD = 'taubenpost7'
/**
 * The last character is a check character over the first 17 digits. Their weighted sum is 211, and
 * 211 mod 11 is 2, which stands for X. The same number ending in 0 is therefore wrong, and the
 * tests use that as their bad input. The 17th digit, 1, is odd, which marks a man.
 */
const IDENTITY_NUMBER = '11000019920315551X'
/** The page below all others, which waits for the flows to come back. */
const FromData = { From: 'test', FromViewId: 'H5zq8v2tx', RefreshEvent: 'RefreshAccountInfo' } as const

// Restores the clock even when a test fails before its own call to useRealTimers. Otherwise the
// tests after it would run with a shifted Date.
afterEach(() => void vi.useRealTimers())

/**
 * The exact match keeps out buttons whose longer names merely contain the word.
 */
const button = (form: ReturnType<Phone['screen']>, name: string) =>
  form.getByRole('button', { name, exact: true })

/** The phone's back key, wherever the focus is. */
const back = (phone: Phone) => phone.host.evaluate(() => history.back())

/**
 * Fills in and submits the login form without waiting for the result, so it also serves where a
 * refusal is expected. It needs a freshly opened form: the click on the checkbox toggles it, and a
 * second one would withdraw the consent.
 */
async function logIn(phone: Phone, account: string, proof: { password: string } | { captcha: string }) {
  await phone.open('account_login')
  const form = phone.screen('account_login_sub')
  await form.locator('.van-checkbox__icon').click()
  await form.getByPlaceholder('手机号').fill(account)
  // The property that is present picks the way of logging in and narrows the union, so
  // proof.captcha is typed in the other branch.
  if ('password' in proof) {
    await form.getByText('密码登录').click()
    await form.getByPlaceholder('密码').fill(proof.password)
  } else {
    await form.getByText('点击获取').click()
    // The countdown shows that the code has been asked for. Filling in the code earlier could
    // submit it before the server has one to compare.
    await form.getByText('秒后重新获取').waitFor()
    await form.getByPlaceholder('验证码').fill(proof.captcha)
  }
  await button(form, '登录').click()
}

/** The first answer is lost, and the user tries again. */
async function losesAnswer(phone: Phone, path: string, submit: () => Promise<unknown>) {
  // The loss has to be arranged before the first submit, since it applies to an answer still to
  // come. The callback runs twice, so it must work from the state that the failed try leaves
  // behind. The toast between the two runs proves that the first one is over.
  phone.sample.lose(path)
  await submit()
  await phone.toast('网络连接异常')
  await submit()
}

/**
 * Logs in where success is expected. The stored state can change before the login page has closed,
 * so both are awaited; a page opened in between could get mixed up with the closing one.
 */
async function loggedIn(phone: Phone, account: string, proof: { password: string } | { captcha: string }) {
  await logIn(phone, account, proof)
  await eventually(() => phone.stored('LoginState')).toBe('true')
  await eventually(phone.pages).not.toContain('account_login')
}

// These run in the phone.
const openMainPage = () =>
  void phone.windows.open('wox_common_error', 'vexa_index', {
    styles: {},
    show: { autoShow: true, aniShow: 'none', duration: 0 },
    waiting: { autoShow: false, title: '', duration: 0 },
  })
/**
 * Runs in the browser, where phone is the page's own global and not the Phone of the tests.
 * Nothing from this module can be used inside it.
 */
const storedPassword = () => phone.secrets.getItem('Password')
/**
 * The user arrives as an argument of evaluate, because a function that runs in the browser cannot
 * close over values of the test.
 */
const storeUser = (user: object) => phone.secrets.setItem('UserData', JSON.stringify(user))

/** Everything that the browser keeps. */
const kept = (phone: Phone) =>
  phone.host.evaluate(() => JSON.stringify([localStorage, sessionStorage, location]))

// Walks the quick registration through its refusals first: no consent, a number already taken, a
// wrong code. Then it succeeds and goes back page by page to the start.
test('a phone number and a code make an account, and the flow leads back to where it began', async () => {
  // Another account is stored beforehand, so the later check on Account proves that the
  // registration replaces it.
  const phone = await startPhone({ storage: { Account: fancier.account } })
  await phone.open('account_register_main', { Quick: true, FromData })
  const form = phone.screen('account_register_sub')

  await button(form, '注册').click()
  await phone.toast('请先勾选同意后再注册')
  // Several fields occur more than once on this screen. The quick form is reached with first(),
  // the full form in the next test with last().
  await form.locator('.van-checkbox__icon').first().click()
  await form.getByPlaceholder('手机号码').first().fill(fancier.phone)
  await form.getByText('获取验证码').first().click()
  await phone.toast('该手机号已被注册')
  // The refused number has started no countdown, so a code can be asked for again at once with the
  // new number.
  await form.getByPlaceholder('手机号码').first().fill(NEW_NUMBER)
  await form.getByText('获取验证码').first().click()
  await form.getByText('秒后重新获取').waitFor()
  await form.getByPlaceholder('验证码').first().fill('9999')
  await button(form, '注册').click()
  await phone.toast('短信验证码验证失败')
  await form.getByPlaceholder('验证码').first().fill(SAMPLE_CAPTCHA)
  // The second tap of a double tap can come after the answer to the first.
  await button(form, '注册').evaluate((register: HTMLElement) => {
    register.click()
    setTimeout(() => register.click(), 150)
  })

  const gifts = phone.screen('account_register_gift_package')
  await gifts.getByText('限购【鸽粮】类型商品').waitFor()
  // One request carried the wrong code 9999 and one the right code. The tap without consent and
  // the second half of the double tap have sent nothing.
  expect(phone.sent('passport-register.html')).toHaveLength(2)
  expect(await phone.stored('Account')).toBe(NEW_NUMBER)
  await back(phone)
  await eventually(phone.pages).not.toContain('account_register_gift_package')
  await button(phone.screen('account_register_succeed'), '前往完善个人资料').click()
  await phone.screen('personal/account_real_name_auth').getByText('完善实名资料').waitFor()
  await back(phone)
  // The page above must be gone before the next step back, or that step could be lost on a page
  // that is still closing.
  await eventually(phone.pages).toHaveLength(4)
  await back(phone)
  // A single step back from the success page closes the whole registration, not just one page of
  // it.
  await eventually(phone.pages).toEqual(['wox_common_error'])
})

test('a full registration checks the identity, and its password travels encrypted', async () => {
  const phone = await startPhone()
  await phone.open('account_register_main', { Quick: false })
  const form = phone.screen('account_register_sub')
  await form.getByText('港澳会员注册').click()
  await form.getByPlaceholder('港澳回乡证').fill('H12345678')
  await form.getByPlaceholder('请输入手机号码').fill('123')
  // Moving the focus away from the number 123 makes the form check it and show the warning.
  await form.getByPlaceholder('设置密码').focus()
  await form.locator('.van-icon-warning-o').waitFor()
  await form.getByText('大陆会员注册').click()
  // Switching to the other kind of member clears the warning that belonged to the first.
  await form.locator('.van-icon-warning-o').waitFor({ state: 'detached' })

  await form.getByPlaceholder('请输入真实姓名').fill('何新雨')
  // This is IDENTITY_NUMBER with 0 in place of X, so only the check character is wrong.
  await form.getByPlaceholder('请输入身份证号').fill('110000199203155510')
  await form.getByPlaceholder('请输入手机号码').fill(NEW_NUMBER)
  // Filling in the phone number has moved the focus out of the identity field. The phone number is
  // valid, so the warning can only concern the identity.
  await form.locator('.van-icon-warning-o').waitFor()
  await form.getByPlaceholder('设置密码').fill(NEW_PASSWORD)
  await form.getByPlaceholder('确定密码').fill(NEW_PASSWORD)
  await form.getByText('获取验证码').last().click()
  await form.getByText('秒后重新获取').waitFor()
  await form.getByPlaceholder('验证码').last().fill(SAMPLE_CAPTCHA)
  await form.locator('.van-checkbox__icon').last().click()
  await button(form, '注册').click()
  // The warning does not block the button: the submit itself is what gets refused, and the form
  // keeps its other values for the second try.
  await phone.toast('您输入的身份证号码有误')
  await form.getByPlaceholder('请输入身份证号').fill(IDENTITY_NUMBER)
  await button(form, '注册').click()

  await phone.screen('account_register_succeed').getByText('检测到您已经是【北京市信鸽协会】的会员').waitFor()
  await phone.open('my_association')
  await phone.screen('my_association_sub').getByText('北京市信鸽协会').waitFor()
  // Taken after the registration and the visit to the association page, so a password left behind
  // in storage or in the address by either would show up.
  const secrets = await kept(phone)
  expect(secrets).not.toContain(NEW_PASSWORD)
  expect(JSON.stringify(phone.sent('passport-register.html'))).not.toContain(NEW_PASSWORD)
  // The sample holds the password in plain form although no request showed it, so it has decrypted
  // what was sent. The gender was not entered on the form; it agrees with the odd 17th digit of
  // the identity number.
  expect(phone.sample.users.at(-1)).toMatchObject({
    password: NEW_PASSWORD,
    data: { name: '何新雨', gender: 'm' },
  })
})

// One account goes through three changes in a row, and each part depends on the one before: the
// new password is used for the next login, the new number for the one after, and the cancelled
// account for the last.
test('password and phone are changed, each change asks for a new login, and a cancelled account has none', async () => {
  const phone = await startPhone()
  // Adds a second page of the same name on top of the lowest one, which is why the list of pages
  // shows that name twice after the password change.
  await phone.host.evaluate(openMainPage)
  await loggedIn(phone, fancier.phone, { captcha: SAMPLE_CAPTCHA })

  await phone.open('account_security/account_security_list', { FromData })
  const list = phone.screen('account_security/account_security_list')
  await list.getByText('登录密码').click()
  const passwords = phone.screen('account_security/modify_password')
  await passwords.getByPlaceholder('原密码').fill('wrong')
  // The old password is wrong here as well, but the rule for the new one is reported first. Only
  // when the new one is acceptable does the wrong old one come up.
  await passwords.getByPlaceholder('新密码').fill('12345678')
  await passwords.getByPlaceholder('确认密码').fill('12345678')
  await button(passwords, '确定').click()
  await phone.toast('密码必须包含数字和字母')
  await passwords.getByPlaceholder('新密码').fill(NEW_PASSWORD)
  await passwords.getByPlaceholder('确认密码').fill(NEW_PASSWORD)
  await button(passwords, '确定').click()
  await phone.toast('原密码错误')
  await passwords.getByPlaceholder('原密码').fill(SAMPLE_PASSWORD)
  // The lost answer belongs to a change that the server has already made, so the second try
  // carries an old password that is no longer valid. The user must still arrive at the success
  // page.
  await losesAnswer(phone, 'reset.html', () => button(passwords, '确定').click())
  // Below, nothing is said of a user who is logged out.
  const values = list.locator('.van-cell__value')
  await eventually(async () => (await values.allTextContents()).join('')).toBe('')
  await button(phone.screen('account_security/modify_success'), '确定').click()
  await eventually(phone.pages).toEqual(['wox_common_error', 'wox_common_error'])
  // Stored values are strings, so the comparison is with 'false' and not with the boolean.
  expect(await phone.stored('LoginState')).toBe('false')

  await loggedIn(phone, fancier.phone, { password: NEW_PASSWORD })
  await phone.open('account_security/account_security_list', { FromData })
  await phone.screen('account_security/account_security_list').getByText('绑定手机').click()
  const current = phone.screen('account_security/change_bind_tel_1')
  await current.getByText(fancier.phone).waitFor()
  await current.getByText('修改绑定手机').click()
  const binding = phone.screen('account_security/change_bind_tel_2')
  // The number belongs to another sample user and is refused. Unlike on the registration form, the
  // countdown runs all the same, so no code can be asked for the next number here.
  await binding.getByPlaceholder('请输入新的手机号码').fill(other.phone)
  await binding.getByText('获取验证码').click()
  await phone.toast('该手机号已被注册')
  await binding.getByText('秒后重新获取').waitFor()
  await binding.getByPlaceholder('请输入新的手机号码').fill(NEW_NUMBER)
  await binding.getByPlaceholder('请输入验证码').fill(SAMPLE_CAPTCHA)
  await button(binding, '确定').click()
  // No code was ever sent to NEW_NUMBER, so even the sample's usual code proves nothing for it.
  await phone.toast('短信验证码验证失败')
  // Leaving the step and entering it again gives a form without a running countdown, on which a
  // code for the new number can be requested.
  await back(phone)
  await current.getByText('修改绑定手机').click()
  await binding.getByPlaceholder('请输入新的手机号码').fill(NEW_NUMBER)
  await binding.getByText('获取验证码').click()
  // The refused number made the first request and NEW_NUMBER the second. The code is filled in
  // only after the second has gone out.
  await eventually(() => phone.sent('user-bindsms.html').length).toBe(2)
  await binding.getByPlaceholder('请输入验证码').fill(SAMPLE_CAPTCHA)
  await losesAnswer(phone, 'user-bindtel.html', () => button(binding, '确定').click())
  await phone.screen('account_security/change_bind_tel_3').getByText(NEW_NUMBER).waitFor()
  expect(await phone.stored('Account')).toBe(NEW_NUMBER)
  await back(phone)
  await eventually(phone.pages).toEqual(['wox_common_error'])

  await loggedIn(phone, NEW_NUMBER, { captcha: SAMPLE_CAPTCHA })
  await phone.open('account_security/account_cancellation', { FromData })
  const cancellation = phone.screen('account_security/account_cancellation')
  await button(cancellation, '申请注销').click()
  // Declining the question must leave the account and the page as they are, since the next tap
  // starts from the same button.
  await button(phone.screen('vexa_common_confirm'), '取消').click()
  await losesAnswer(phone, 'user-off.html', async () => {
    await button(cancellation, '申请注销').click()
    await button(phone.screen('vexa_common_confirm'), '确定').click()
  })
  await eventually(phone.pages).toEqual(['wox_common_error'])
  // Uses logIn and not loggedIn, because no login may follow. The password is the current one, so
  // the refusal comes from the cancellation and not from a wrong password.
  await logIn(phone, fancier.account, { password: NEW_PASSWORD })
  await phone.toast('该账号已注销')
})

// The counterpart of the retries above: the first try was refused, but its answer never arrived.
// The second try must report the refusal instead of assuming that the change went through.
test('what was refused is not taken for changed after a lost answer', async () => {
  const phone = await startPhone({ as: fancier.account })
  const passwords = await phone.open('account_security/modify_password')
  await passwords.getByPlaceholder('原密码').fill('wrong')
  await passwords.getByPlaceholder('新密码').fill(NEW_PASSWORD)
  await passwords.getByPlaceholder('确认密码').fill(NEW_PASSWORD)
  await losesAnswer(phone, 'reset.html', () => button(passwords, '确定').click())
  await phone.toast('原密码错误')

  // Opens the last step directly with the values that it expects from the earlier ones. The digits
  // typed below match FristPassword, so only the wrong OldPassword can cause the refusal.
  const step = await phone.open('account_security/change_pay_password_3', {
    ChangePassword: true,
    OldPassword: '000000',
    FristPassword: '246810',
  })
  await losesAnswer(phone, 'payment-password.html', async () => {
    // The second run may find the six digits of the first still entered, so they are deleted until
    // the label says 0. On an empty field the loop does nothing.
    while (!(await step.getByLabel('已输入0位').count()))
      await step.getByRole('button', { name: '删除' }).click()
    // There is no button to confirm with; the sixth digit sends the request.
    for (const digit of '246810') await button(step, digit).click()
  })
  await phone.toast('支付密码错误')

  // The login has run out.
  phone.sample.session((await phone.stored('HttpToken'))!).account = undefined
  // Only the server has forgotten the user, while the phone still believes in its login. The retry
  // must therefore end with the demand to log in and not as a successful cancellation.
  const cancellation = await phone.open('account_security/account_cancellation')
  await losesAnswer(phone, 'user-off.html', async () => {
    await button(cancellation, '申请注销').click()
    await button(phone.screen('vexa_common_confirm'), '确定').click()
  })
  await phone.toast('请先登录账号')
})

test.each(['questions', 'phone', 'mail'] as const)(
  'a forgotten password is replaced by way of %s',
  async (way) => {
    const phone = await startPhone()
    await phone.open('account_login')
    const login = phone.screen('account_login_sub')
    await login.getByText('密码登录').click()
    await login.getByText('忘记密码?').click()

    const account = phone.screen('reset_password_account')
    await account.getByPlaceholder('手机/账号').fill('19999999999')
    await button(account, '下一步').click()
    await account.getByText('此手机号或者账号尚未注册，请先注册').waitFor()
    await account.getByPlaceholder('手机/账号').fill(fancier.account)
    await doubleTap(button(account, '下一步'))

    const modes = phone.screen('reset_password_mode')
    await modes.getByText('请选择找回方式').waitFor()
    // One request asked for the unknown number and one for the real account. The double tap has
    // added only one.
    expect(phone.sent('user-findpwd.html')).toHaveLength(2)
    if (way === 'questions') {
      await modes.getByText('通过密保问题找回', { exact: true }).click()
      const proof = phone.screen('question_find')
      const answers = proof.getByPlaceholder('请输入上面问题的答案')
      await answers.nth(0).fill(SAMPLE_ANSWERS[0]!)
      // Two answers are still empty, and the form names the first of them, question two. Once all
      // three are filled in, a wrong one is reported without saying which.
      await button(proof, '下一步').click()
      await phone.toast('请输入问题二的答案')
      await answers.nth(1).fill(SAMPLE_ANSWERS[1]!)
      await answers.nth(2).fill('不记得')
      await button(proof, '下一步').click()
      await phone.toast('密保答案错误')
      await answers.nth(2).fill(SAMPLE_ANSWERS[2]!)
      await button(proof, '下一步').click()
    } else {
      await modes.getByText(way === 'phone' ? '通过手机找回' : '通过邮箱找回', { exact: true }).click()
      const proof = phone.screen(way === 'phone' ? 'tel_find' : 'mail_find')
      await proof.getByText('点击获取').click()
      await proof.getByText('秒后重新获取').waitFor()
      await proof.getByPlaceholder('验证码').fill('a1B2')
      // The mail field keeps a1B2 as typed, while the phone field drops the letters and leaves 12.
      expect(await proof.getByPlaceholder('验证码').inputValue()).toBe(way === 'mail' ? 'a1B2' : '12')
      await proof.getByPlaceholder('验证码').fill(SAMPLE_CAPTCHA)
      await button(proof, '下一步').click()
    }

    const reset = phone.screen('set_new_password')
    await reset.getByPlaceholder('设置密码').fill(NEW_PASSWORD)
    await reset.getByPlaceholder('确认密码').fill(`${NEW_PASSWORD}x`)
    await button(reset, '下一步').click()
    await reset.getByText('两次输入的密码不一致。').waitFor()
    await reset.getByPlaceholder('确认密码').fill(NEW_PASSWORD)
    await losesAnswer(phone, 'user-findreset.html', () => button(reset, '下一步').click())
    await button(phone.screen('reset_password_succeed'), '前往登录').click()
    // The pages of the recovery are all closed, and the login page from which it began is on top
    // again.
    await eventually(phone.pages).toEqual(['wox_common_error', 'account_login', 'account_login_sub'])

    // Neither the new password nor anything named ResetPassword may stay behind in the browser's
    // storage or in the address once the recovery is over.
    expect(await kept(phone)).not.toMatch(new RegExp(`${NEW_PASSWORD}|ResetPassword`))
    // The form still shows the password login chosen at the start, so it is not selected again.
    await login.locator('.van-checkbox__icon').click()
    await login.getByPlaceholder('手机号').fill(fancier.account)
    await login.getByPlaceholder('密码').fill(NEW_PASSWORD)
    await button(login, '登录').click()
    await eventually(() => phone.stored('LoginState')).toBe('true')
  },
)

test('an expired code and one that was guessed too often prove nothing', async () => {
  const phone = await startPhone()
  // Opens a new registration form and returns it once the countdown runs, so each call works with
  // a newly requested code.
  const askForCode = async () => {
    await phone.open('account_register_main', { Quick: true })
    const form = phone.screen('account_register_sub')
    await form.locator('.van-checkbox__icon').first().click()
    await form.getByPlaceholder('手机号码').first().fill(NEW_NUMBER)
    await form.getByText('获取验证码').first().click()
    await form.getByText('秒后重新获取').waitFor()
    return form
  }
  const register = async (form: ReturnType<Phone['screen']>, captcha: string) => {
    // Counting from the current total lets the helper be called repeatedly. It returns only after
    // the request has gone out and the button has stopped loading, so guesses reach the server one
    // at a time and in order.
    const before = phone.sent('passport-register.html').length
    await form.getByPlaceholder('验证码').first().fill(captcha)
    await button(form, '注册').click()
    await eventually(() => phone.sent('passport-register.html').length).toBe(before + 1)
    await form.locator('.van-button--loading').waitFor({ state: 'detached' })
  }

  const form = await askForCode()
  // Moves the clock six minutes ahead, 360000 ms, for the sample server in this process. Only Date
  // is replaced: with faked timers, the waits of the test itself would never end.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 6 * 60_000 })
  await register(form, SAMPLE_CAPTCHA)
  await phone.toast('短信验证码验证失败')
  vi.useRealTimers()

  await back(phone)
  const again = await askForCode()
  // After five wrong guesses the right code comes sixth and must fail too, as the code has been
  // used up by then.
  for (const guess of ['0001', '0002', '0003', '0004', '0005', SAMPLE_CAPTCHA]) await register(again, guess)
  expect(await phone.pages()).not.toContain('account_register_succeed')
})

test('the login by phone alone opens the page that was asked for', async () => {
  const phone = await startPhone()
  // The number handed over has ten digits, one too few for a mobile number, so the first tap on
  // the button is turned down. The two OpenView values name the page to show after the login.
  await phone.open('account_login_by_tel', {
    TelNumber: '1380000100',
    OpenViewUrl: 'account_security/account_security_list',
    OpenViewId: 'account_security_list',
  })
  const form = phone.screen('account_login_by_tel')
  await button(form, '登录').click()
  await phone.toast('请输入手机号码')
  await form.getByPlaceholder('手机号').fill(fancier.phone)
  await form.getByText('点击获取').click()
  await form.getByText('秒后重新获取').waitFor()
  await form.getByPlaceholder('验证码').fill(SAMPLE_CAPTCHA)
  await button(form, '登录').click()
  await eventually(phone.pages).toEqual(['wox_common_error', 'account_security/account_security_list'])
  // Account keeps what the user typed, here the phone number, and not the account number of the
  // user.
  expect(await phone.stored('Account')).toBe(fancier.phone)
})

test("an association's password login is completed by its phone", async () => {
  const phone = await startPhone()
  const office = phone.sample.users.find(({ data }) => data.ass_manager)!
  // An ordinary password login comes first so that a password is stored. The last check of this
  // test then shows that the association's login removes it and stores none of its own.
  await loggedIn(phone, fancier.account, { password: SAMPLE_PASSWORD })

  await phone.open('account_login', { UpdateEventName: 'LoginSucceed', UpdateViewId: 'H5zq8v2tx', FromData })
  const form = phone.screen('account_login_sub')
  await form.locator('.van-checkbox__icon').click()
  await form.getByText('密码登录').click()
  await form.getByPlaceholder('手机号').fill(office.data.account)
  await form.getByPlaceholder('密码').fill(SAMPLE_PASSWORD)
  await button(form, '登录').click()

  const check = phone.screen('account_login_tel_verify')
  await button(check, '登录').click()
  await phone.toast('请输入验证码')
  await check.getByText('获取验证码').click()
  await check.getByText('秒后重新获取').waitFor()
  await check.getByPlaceholder('验证码').fill(SAMPLE_CAPTCHA)
  // Here the request never reaches the server, unlike with a lost answer. The code stays in the
  // form, so the same button works once the network is back.
  await phone.offline()
  await button(check, '登录').click()
  await phone.toast('网络连接异常')
  await phone.offline(false)
  await button(check, '登录').click()

  await eventually(phone.pages).toEqual(['wox_common_error'])
  expect(await phone.stored('UserAccountId')).toBe(office.data.account)
  expect(await phone.stored('Account')).toBe(office.data.account)
  expect(await phone.host.evaluate(storedPassword)).toBeNull()
})

test('a real name opens what needs one, also when the account cannot be read again at once', async () => {
  const phone = await startPhone()
  await loggedIn(phone, fancier.phone, { captcha: SAMPLE_CAPTCHA })
  const user = phone.sample.users.find(({ data }) => data.account === fancier.account)!
  // Sample and phone get the same details, but the phone's copy has an empty cardid. The form can
  // then be sent without typing, which the request checked below confirms.
  Object.assign(user.data, { origin_cardid: 'H12345678', gender: 'f', birthday: '1984-05-16' })
  await phone.host.evaluate(storeUser, { ...user.data, cardid: '' })
  // Reading the account again fails for the rest of the test, so the name and number stored at the
  // end must come from the form itself.
  phone.sample.answer('user-sync.html', { code: 500 })

  await phone.open('personal/account_real_name_auth', { FromData })
  const form = phone.screen('personal/account_real_name_auth')
  // The delay keeps the request open for 700 ms, long enough for the second tap and for typing
  // into the form while it is under way.
  phone.sample.delay('member-authen.html', 700)
  await doubleTap(button(form, '完善信息'))
  await form.getByPlaceholder('请输入真实姓名').fill('何')
  await phone.toast('实名认证成功')
  await eventually(phone.pages).toEqual(['wox_common_error'])
  // Exactly one request, with the values from before the typing: neither the second tap nor the
  // changed name got through.
  expect(phone.sent('member-authen.html')).toEqual([
    {
      name: fancier.name,
      cardid: 'H12345678',
      birthday: '1984-05-16',
      gender: 'f',
      footring_register_auth: '0',
    },
  ])
  // The stored number is masked to its first two and last two characters with six asterisks
  // between, whatever the length: H12345678 has only five characters there.
  const kept = { name: fancier.name, cardid: 'H1******78' }
  expect(JSON.parse((await phone.stored('UserData'))!)).toMatchObject(kept)

  await phone.open('account_authentication_main')
  const older = phone.screen('account_authentication_sub')
  await older.getByPlaceholder('请输入真实姓名').fill('何新雨')
  await older.getByPlaceholder('请输入身份证号').fill('110000199203155510')
  await button(older, '完善资料').click()
  await phone.toast('您输入的身份证号码有误')
})
