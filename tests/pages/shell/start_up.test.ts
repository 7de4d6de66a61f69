/*
 * Checks how the app starts and how it keeps, shares and ends a login, on a simulated phone:
 * version check, consent, adverts, tabs, update packages and lines that fail. A test mostly starts
 * a phone, changes what the server answers or the network lets through, and restarts the app so
 * that a fresh start meets the change. Where waiting counts, it installs a clock in the browser
 * and moves it by hand, while files still load in real time. Routes and waits for events have to
 * be set before the step that triggers them.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page, Route } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { SAMPLE_CAPTCHA } from '../../../sample/account/account'
import type { Session } from '../../../sample/sample'
import { newsArticles } from '../../../sample/news/articles'
import { people } from '../../../sample/world'
import * as Jump from '../../../src/navigation/jumps'
import type { VersionAnswer } from '../../../src/shell/updates/vexa_check_version'
import { eventually, startPhone } from '../phone'
import { holdBack, setHidden } from '../steps'

/**
 * The user agent decides how a forced update appears: as a page of its own on Android, within the
 * home page on iOS.
 */
const ios = 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_5 like Mac OS X)'
const android = 'Mozilla/5.0 (Linux; Android 15; Pixel 9)'
/**
 * Both numbers equal the version that is deployed, so this answer asks for no update.
 */
const version = { version: '1.0.0', lowest: '1.0.0' }
const advert = [{ image: '/advert/3.svg', type: 1010, width: 600 }]
const [fancier, colleague] = people as [(typeof people)[0], (typeof people)[0]]

type Phone = Awaited<ReturnType<typeof startPhone>>

/** Starts the app with another answer to its version check. */
async function startWith(
  answer: Partial<VersionAnswer>,
  userAgent = android,
  storage?: Record<string, string>,
) {
  // The first start still gets the usual answer; only the restart below meets the new one, laid
  // over the harmless version.
  const phone = await startPhone({ userAgent, storage })
  phone.sample.answer('app-version.html', { code: 0, data: { ...version, ...answer } })
  await restart(phone)
  return phone
}

async function restart({ host }: Phone) {
  // A new hash alone loads nothing. It makes the reload begin with the app's first page instead of
  // a page that the address names.
  await host.evaluate(() => (location.hash = 'index'))
  await host.reload()
}

/**
 * These tabs belong to the complete home page, so waiting for them means waiting for the end of a
 * start.
 */
const news = (phone: Phone) => phone.screen('vexa_home').getByRole('tab', { name: '最新' })
const splash = (phone: Phone) => phone.host.locator('.splash')

/** Whoever was logged in last time is logged in by the start. */
async function startForFancier() {
  const phone = await startPhone({ userAgent: android, storage: { Account: fancier.account } })
  // The login code has to be the one that the sample server knows for this account. Nothing is
  // logged in yet: callers restart the app for that.
  const loginCode = phone.sample.users.find(({ data }) => data.account === fancier.account)!.loginCode
  await phone.host.evaluate((code) => globalThis.phone.secrets.setItem('LoginCode', code), loginCode)
  return phone
}

test('the app starts with a complete home page and logs the last user in; a second tab leaves the first alone', async () => {
  const phone = await startForFancier()
  await restart(phone)

  await news(phone).waitFor()
  await phone.screen('vexa_home').getByText('赛事直播').waitFor()
  await eventually(() => splash(phone).count()).toBe(0)
  await eventually(() => phone.stored('LoginState')).toBe('true')
  // Windows from the bottom to the top; a normal start leaves exactly these three.
  expect(await phone.pages()).toEqual(['index', 'vexa_index', 'vexa_home'])

  // The second tab has the same storage and logs in by itself. The first must still show its user
  // afterwards and remain logged in.
  const tab = await phone.host.context().newPage()
  await tab.goto(phone.host.url())
  await tab.frameLocator('iframe[name="vexa_home"]').getByRole('tab', { name: '最新' }).waitFor()
  await phone.screen('vexa_index').getByRole('button', { name: '我的' }).click()
  await phone.screen('vexa_my_center_main').getByText(`会员编号：${fancier.account}`).waitFor()
  await eventually(() => phone.sent('user-sync.html').length).toBe(1)
  expect(await phone.stored('LoginState')).toBe('true')
})

test('what a stalled line has lost comes once it works again, though the browser tells of no change', async () => {
  const phone = await startForFancier()
  // Two switches, so that the login can recover while the pictures still break off. The routes
  // read them at each request, so setting them is enough.
  let isStalled = true
  let breaksOff = true
  await phone.host.route(/menu.*svg/, (route) => (breaksOff ? route.abort() : route.continue()))
  await phone.host.route(/passport-login/, (route) => (isStalled ? route.abort() : route.continue()))
  await phone.host.route(/api\/$/, (route) => (isStalled ? route.abort() : route.continue()))
  await restart(phone)
  const missing = phone.screen('vexa_home').locator('img[data-missing]')
  await eventually(() => missing.count()).toBeGreaterThan(0)
  await eventually(() => phone.host.locator('.splash').count()).toBe(0)
  // Time for a login to come through wrongly before its absence is checked.
  await phone.host.waitForTimeout(2000)
  expect(await phone.stored('LoginState')).not.toBe('true')
  isStalled = false
  await eventually(() => phone.stored('LoginState')).toBe('true')
  // Such a picture may have no size, so it is enough that it is attached. Only then are the files
  // let through.
  await phone.screen('vexa_home').locator('img[data-missing="2"]').first().waitFor({ state: 'attached' })
  breaksOff = false
  await eventually(() => missing.count()).toBe(0)
})

test('a tab and a dialog whose files break off without a word come all the same', async () => {
  let isStalled = true
  const asked = new Set<string>()
  const prepare = (host: Page) =>
    host.route(/(vexa_my_center_main|dialog_views).*js$/, (route) => {
      // Notes which of the two files was asked for. In a set, repeated requests for one do not
      // count as the other.
      asked.add(/vexa|dialog/.exec(route.request().url())![0])
      return isStalled ? undefined : route.continue()
    })
  const phone = await startPhone({ isOwn: true, start: '', prepare })
  await news(phone).waitFor()
  // Installed after the home page has come, so that the start itself runs in real time.
  await phone.host.clock.install()
  await phone.screen('vexa_index').getByRole('button', { name: '我的' }).click()
  // void keeps evaluate from waiting for the dialog, which nobody can answer yet.
  await phone.host.evaluate(
    () => void window.phone.windows.list[0]!.frame.runtime!.dialogs.alert('您的账号已在别处登录'),
  )
  await eventually(() => asked.size).toBe(2)
  isStalled = false
  // By then both files must have been given up and asked for again. Single seconds leave real
  // loading room between the timers.
  for (let second = 0; second < 32; second++) await phone.host.clock.runFor(1000)
  await phone.host.getByRole('button', { name: '确定' }).click()
  await phone.screen('vexa_my_center_main').getByText('登录/注册').waitFor()
})

test('a dialog whose file has broken off comes also while the user goes on to other pages', async () => {
  let asked = 0
  // asked++ gives 0 for the first request, which is left hanging; later ones go on.
  const prepare = (host: Page) =>
    host.route(/dialog_views.*js$/, (route) => (asked++ ? route.continue() : undefined))
  const phone = await startPhone({ isOwn: true, prepare })
  await phone.host.clock.install()
  await phone.host.evaluate(
    () => void window.phone.windows.list[0]!.frame.runtime!.dialogs.alert('您的账号已在别处登录'),
  )
  await eventually(() => asked).toBe(1)
  // Each new page comes after 20 seconds, 40 in all. If opening a page began the wait for the
  // dialog's file anew, the dialog would not come.
  for (const page of ['about_list', 'about_more_info'] as const) {
    for (let second = 0; second < 20; second++) await phone.host.clock.runFor(1000)
    await (await phone.open(page)).locator('#app > *').first().waitFor()
  }
  await phone.host.getByRole('button', { name: '确定' }).click()
})

test('a file of a page has all the time that it needs while those before it come, though for other pages', async () => {
  const earlier: Route[] = []
  let asked = 0
  const phone = await startPhone({
    isOwn: true,
    // The files of three pages are held and can be released one by one; the file that the article
    // needs is never answered, just counted.
    async prepare(host) {
      await host.route(/(about_list|about_more|system_set).*js$/, (route) => void earlier.push(route))
      await host.route(/rich_text.*js$/, () => void asked++)
    },
  })
  await phone.host.clock.install()
  for (const page of ['about_list', 'about_more_info', 'system_set_main'] as const) await phone.open(page)
  // The article may be opened only when the other pages' files are already waiting, since it is to
  // stand behind them.
  await eventually(() => earlier.length).toBe(3)
  await phone.open('read_news', { unique_key: newsArticles[0]!.key })
  await eventually(() => asked).toBe(1)
  // splice takes the routes out, so files caught meanwhile do not lengthen the loop. Three rounds
  // of 20 seconds make a minute, in which the article's file is not answered.
  for (const route of earlier.splice(0)) {
    for (let second = 0; second < 20; second++) await phone.host.clock.runFor(1000)
    await route.continue()
    // Real time for the released file to arrive before the clock moves on.
    await phone.host.waitForTimeout(200)
  }
  // A second request would mean that the file was given up while earlier ones were still coming.
  expect(asked).toBe(1)
})

test.for(['come', 'break off again'])(
  'a page that loads again is left alone when the files of its error page %s',
  async (end) => {
    let isOut = true
    // The files of the error page are held until the page itself has loaded again.
    const late: Route[] = []
    const phone = await startPhone({
      isOwn: true,
      start: '',
      async prepare(host) {
        await host.route(/wox_common_error.*js$/, (route) => void late.push(route))
        // The page's own files and the address that ends in api/ fail together, so the app sees a
        // line that is down.
        await host.route(/about_list.*js$|api\/$/, (route) => (isOut ? route.abort() : route.continue()))
      },
    })
    const { clock } = phone.host
    await news(phone).waitFor()
    await clock.install()
    const about = await phone.open('about_list')
    await eventually(() => late.length).toBeGreaterThan(0)
    // Long enough for the page to fail for good and turn to its error page.
    for (let second = 0; second < 32; second++) await clock.runFor(1000)
    isOut = false
    // With the line back, the page has to load again within this time, without a tap.
    for (let second = 0; second < 25; second++) await clock.runFor(1000)
    await about.getByText('协会简介').waitFor()

    await phone.host.unroute(/wox_common_error.*js$/)
    // Settles what is still held, one way or the other. A request whose document is gone can no
    // longer be settled, and that error is of no interest.
    for (const route of late) await (end === 'come' ? route.continue() : route.abort()).catch(() => {})
    await phone.host.waitForTimeout(500)
    // A trial click checks that nothing covers the text, without clicking it.
    await about.getByText('协会简介').click({ trial: true })
    // The error page's late files must not mark the window as unreachable once it works again.
    const isDeaf = () => window.phone.windows.find('about_list')!.unreachable
    expect(await phone.host.evaluate(isDeaf)).toBe(false)
  },
)

test('a browser that wrongly says that it is offline is believed only until the server has answered', async () => {
  const phone = await startPhone({ isOwn: true })
  // Set on the prototype before the app's scripts run, so every document reads that it is offline
  // although requests succeed.
  await phone.host.addInitScript(() =>
    Object.defineProperty(Navigator.prototype, 'onLine', { get: () => false }),
  )
  await restart(phone)
  await news(phone).waitFor()
  await eventually(() => splash(phone).count()).toBe(0)
})

async function logOutByHand(phone: Phone) {
  await phone.open('personal/personal_account_info')
  await phone.screen('personal/personal_account_info').getByText('退出登录').click()
  // The logout is complete when the state is stored; storage holds text, hence 'false' and not the
  // boolean.
  await eventually(() => phone.stored('LoginState')).toBe('false')
}

async function logInByHand(phone: Phone, tel: string) {
  await phone.open('account_login')
  const form = phone.screen('account_login_sub')
  await form.locator('.van-checkbox__icon').click()
  await form.getByPlaceholder('手机号').fill(tel)
  await form.getByText('点击获取').click()
  // The countdown shows that the code has been asked for; logging in earlier would race that
  // request.
  await form.getByText('秒后重新获取').waitFor()
  await form.getByPlaceholder('验证码').fill(SAMPLE_CAPTCHA)
  await form.getByText('登录', { exact: true }).click()
  await eventually(() => phone.stored('LoginState')).toBe('true')
}

test('where an account has one login, the last tab that has logged in keeps it', async () => {
  const phone = await startForFancier()
  let last: Session | undefined
  // Plays a server that allows one session for each account. A login makes its session the last;
  // any other session that still has an account loses it at its next request and is told so by
  // code 302. Returning nothing leaves the usual answer.
  phone.sample.answer(/./, ({ path, session }) => {
    if (path === 'passport-login.html') last = session
    if (!session.account || session === last) return
    session.account = undefined
    return { code: 302 }
  })
  await restart(phone)
  await eventually(() => phone.stored('LoginState')).toBe('true')
  // The last thing that it sends by itself: refused while the tab logs in, it would begin this one anew.
  await eventually(() => phone.sent('message-receive.html')).not.toHaveLength(0)
  const tab = await phone.host.context().newPage()
  await tab.goto(phone.host.url())
  const isLoggedIn = () => tab.evaluate(() => window.phone.storage.getItem('LoginState') === 'true')
  // One login from each tab; the second has now displaced the first.
  await eventually(() => phone.sent('passport-login.html')).toHaveLength(2)
  await eventually(isLoggedIn).toBe(true)

  // The page needs the server, and by this request the first tab learns that its session is over.
  await phone.open('user_vip_level')
  await eventually(() => phone.stored('LoginState')).not.toBe('true')
  expect(await isLoggedIn()).toBe(true)
  // The first tab's loss must not delete the code with which the second would log in again.
  expect(await tab.evaluate(() => window.phone.secrets.getItem('LoginCode'))).toBeTruthy()

  await logInByHand(phone, fancier.phone)
  await phone.host.waitForTimeout(3000)
  // The two automatic logins and the one by hand. A fourth would mean that the tabs keep taking
  // the account from each other.
  expect(phone.sent('passport-login.html')).toHaveLength(3)
  expect(await phone.stored('LoginState')).toBe('true')
})

/** Somebody who is logged in, and the personal centre of his second tab. */
async function startTwoTabs() {
  const phone = await startPhone({ as: fancier, start: '', isOwn: true })
  await phone.screen('vexa_home').getByText('赛事直播').waitFor()
  await eventually(() => phone.stored('LoginState')).toBe('true')
  const tab = await phone.host.context().newPage()
  // Without the hash the tab starts the app, not the page that is open in the first.
  await tab.goto(phone.host.url().replace(/#.*/, ''))
  // Frame locators are resolved at each use, so centre and openCentre still work after the tab has
  // been reloaded.
  const centre = tab.frameLocator('iframe[name="vexa_my_center_main"]')
  const openCentre = () =>
    tab.frameLocator('iframe[name="vexa_index"]').getByRole('button', { name: '我的' }).click()
  await openCentre()
  await centre.getByText(`会员编号：${fancier.account}`).waitFor()
  return { phone, tab, centre, openCentre }
}

test('a logout in one tab, and the next login, are those of the other tabs too', async () => {
  const { phone, tab, centre, openCentre } = await startTwoTabs()
  // Read before the logout, since afterwards this is the only way to find the old session on the
  // server.
  const token = await tab.evaluate(() => window.phone.storage.getItem('HttpToken')!)

  await logOutByHand(phone)
  await centre.getByText('登录/注册').waitFor()
  // The tab's session must end on the server too, not just on the screen.
  await eventually(() => phone.sample.session(token).account).toBeUndefined()
  // Should the other tab's own logout get lost, nobody may go on with its session.
  expect(await tab.evaluate(() => window.phone.storage.getItem('HttpToken'))).not.toBe(token)

  // It takes the login over once the user goes back to its main pages.
  await centre.getByText('登录/注册').click()
  const form = tab.frameLocator('iframe[name="account_login_sub"]')
  await form.getByText('密码登录').waitFor()
  await logInByHand(phone, colleague.phone)
  // While the user is at the login form, the other tab's login must not pull it away.
  await form.getByText('密码登录').waitFor()
  await tab.evaluate(() => window.phone.windows.back())
  // The tab has taken over the new user once this is gone.
  await centre.getByText('登录/注册').waitFor({ state: 'detached' })
  await openCentre()
  await centre.getByText(`会员编号：${colleague.account}`).waitFor()
})

test('a tab that has slept hears of a logout also after the next start', async () => {
  const { phone, tab, centre, openCentre } = await startTwoTabs()
  // Runs before the app's scripts, so its listener comes first and keeps the browser's own storage
  // events from them. An event made by a script is not trusted and passes, which the test uses
  // further down.
  await tab.addInitScript(() =>
    addEventListener('storage', (news) => news.isTrusted && news.stopImmediatePropagation()),
  )
  // An init script acts from the next document on.
  await tab.reload()
  await openCentre()
  await centre.getByText(`会员编号：${fancier.account}`).waitFor()
  await logOutByHand(phone)
  await restart(phone)
  await news(phone).waitFor()
  // The tab has slept through the logout and the other tab's new start.
  expect(await centre.getByText('登录/注册').count()).toBe(0)
  // The news that reaches the tab on waking, under the key that the app gives to its stored login
  // state.
  await tab.evaluate(() => dispatchEvent(new StorageEvent('storage', { key: 'app:LoginState' })))
  await centre.getByText('登录/注册').waitFor()
})

test('a tab hears of a logout while it still reads its secrets', async () => {
  const { phone, tab, centre, openCentre } = await startTwoTabs()
  await tab.addInitScript(() => {
    const { decrypt } = SubtleCrypto.prototype
    // Holds back long secrets until the test sets a flag. sessionStorage carries it, as the tab's
    // frames share that, and so the logout surely falls between the start of reading and its end.
    SubtleCrypto.prototype.decrypt = async function (...secret) {
      // The last of them: the user's record.
      const isLong = secret[2].byteLength > 200
      while (isLong && !sessionStorage.mayRead) await new Promise((resolve) => setTimeout(resolve, 20))
      return decrypt.apply(this, secret)
    }
  })
  await tab.reload()
  await logOutByHand(phone)
  await tab.evaluate(() => (sessionStorage.mayRead = 'true'))
  await openCentre()
  await centre.getByText('登录/注册').waitFor()
  // The start logs in whoever still has a login code.
  await tab.waitForTimeout(1500)
  // Still the login button after the wait: the record that was read too late has not brought the
  // old user back.
  expect(await centre.getByText('登录/注册').count()).toBe(1)
})

test('a tab that was opened in the background is left alone until the user looks at it', async () => {
  const { phone, tab } = await startTwoTabs()
  // Configurable, so that setHidden can change it later.
  await tab.addInitScript(() =>
    Object.defineProperty(document, 'hidden', { value: true, configurable: true }),
  )
  await tab.reload()
  await tab.frameLocator('iframe[name="vexa_home"]').getByText('赛事直播').waitFor()
  await logOutByHand(phone)
  // Waits for the tab's main document to load anew; frames with a parent are the app's pages and
  // do not count. The promise is made before the login so as to miss nothing.
  const begins = tab.waitForEvent('framenavigated', { predicate: (frame) => !frame.parentFrame() })
  let hasBegun = false
  // The flag lets the test see that nothing has begun yet, while the promise itself is kept for
  // the last step.
  void begins.then(() => (hasBegun = true))
  await logInByHand(phone, colleague.phone)
  await tab.waitForTimeout(1000)
  expect(hasBegun).toBe(false)
  // As soon as the user looks, the tab has to begin anew for the new account.
  await setHidden({ host: tab }, false)
  await begins
})

test('a tab that the user comes back to begins anew for a login of another one, but not if that has ended', async () => {
  const { phone, tab, centre } = await startTwoTabs()
  await setHidden({ host: tab }, true)
  await logOutByHand(phone)
  await centre.getByText('登录/注册').waitFor()
  await logInByHand(phone, colleague.phone)
  await logOutByHand(phone)
  // Expected to time out: the login that came while the tab was hidden has ended again, so there
  // is nobody to begin anew for.
  const begins = tab.waitForEvent('framenavigated', {
    predicate: (frame) => !frame.parentFrame(),
    timeout: 1000,
  })
  await setHidden({ host: tab }, false)
  await expect(begins).rejects.toThrow('Timeout')

  await setHidden({ host: tab }, true)
  // This time the login lasts. The hidden tab keeps its old state until it is shown.
  await logInByHand(phone, colleague.phone)
  await centre.getByText('登录/注册').waitFor()
  await setHidden({ host: tab }, false)
  await centre.getByText('登录/注册').waitFor({ state: 'detached' })
})

test('a tab whose own login is refused is left alone while another one reads the account', async () => {
  const { phone, tab } = await startTwoTabs()
  // Refuses the tab's automatic login after its reload, while the first tab stays logged in.
  phone.sample.answer('passport-login.html', { code: 344 })
  await tab.reload()
  await tab.frameLocator('iframe[name="vexa_home"]').getByText('赛事直播').waitFor()
  const begins = tab.waitForEvent('framenavigated', {
    predicate: (frame) => !frame.parentFrame(),
    timeout: 3000,
  })
  // Opening the personal centre makes the first tab read the account again. The other must not
  // take that for a new login and reload.
  await phone.screen('vexa_index').getByRole('button', { name: '我的' }).click()
  await expect(begins).rejects.toThrow('Timeout')
})

test('a logout also ends the login that another tab is still waiting for, and what a closed one has left', async () => {
  const phone = await startForFancier()
  await restart(phone)
  await eventually(() => phone.stored('LoginState')).toBe('true')
  const tab = await phone.host.context().newPage()
  await tab.route(/passport-login/, (route) => route.abort())
  // Set up before the page is opened, or the lost request could be over already.
  const isLost = tab.waitForEvent('requestfailed', (request) => /passport-login/.test(request.url()))
  await tab.goto(phone.host.url())
  await isLost
  const closed = await phone.host.context().newPage()
  await closed.goto(phone.host.url())
  await closed.waitForFunction(() => window.phone?.secrets)
  // A secret that a third tab stores and leaves behind when it closes.
  await closed.evaluate(() => window.phone.secrets.setItem('Password', 'vexa2026'))
  // Time for the secret to be written before the tab is gone.
  await closed.waitForTimeout(500)
  await closed.close()

  await logOutByHand(phone)
  await tab.unroute(/passport-login/)
  await tab.waitForTimeout(500)
  // The line works again and the tab hears of it, which would be its moment to try the login once
  // more.
  await tab.evaluate(() => dispatchEvent(new Event('online')))
  await tab.waitForTimeout(2000)
  // The logout came first, so the waiting login must not be made up for.
  expect(await tab.evaluate(() => window.phone.storage.getItem('LoginState'))).not.toBe('true')
  await restart(phone)
  await news(phone).waitFor()
  expect(await phone.stored('Password')).toBeNull()
})

test('the tab bar stays above the home indicator of a phone whose status bar lies outside the app', async () => {
  const phone = await startPhone({ userAgent: ios })
  const screen = await phone.host.context().newCDPSession(phone.host)
  // An indicator of 34 pixels at the lower edge. The restart lets the app measure it from the
  // beginning.
  await screen.send('Emulation.setSafeAreaInsetsOverride', { insets: { bottom: 34 } })
  await restart(phone)
  const tab = phone.screen('vexa_index').getByRole('button', { name: '我的' })
  const lowerEdge = async () => {
    const { y, height } = (await tab.boundingBox())!
    return y + height
  }
  // The screen is 812 high, so the bar has to end at 778.
  expect(await lowerEdge()).toBe(812 - 34)

  // The keyboard covers the indicator.
  await phone.host.setViewportSize({ width: 375, height: 476 })
  // With the keyboard open the bar stands on its edge, without the 34 pixels.
  await eventually(lowerEdge).toBe(476)
})

test('a failed version check shows the page with a retry, which finishes the start', async () => {
  const phone = await startPhone({ userAgent: android })
  phone.sample.answer('app-version.html', { code: 1603 })
  await restart(phone)
  const home = phone.screen('vexa_home')
  await home.getByText('无法连接到网络').waitFor()
  await home.getByText('服务费已到期').waitFor()
  await eventually(() => splash(phone).count()).toBe(0)
  await home.getByText('请输入要查找的内容').click()
  await phone.toast('网络连接异常，请检查网络。')

  // From here the server answers well, so the retry goes through without another restart.
  phone.sample.answer('app-version.html', { code: 0, data: version })
  await home.getByText('重试').click()
  await news(phone).waitFor()
})

test('a start whose version check was lost goes on when the line works again', async () => {
  const phone = await startPhone({ userAgent: android })
  await phone.host.route(/app-version/, (route) => route.abort())
  await restart(phone)
  await phone.screen('vexa_home').getByText('无法连接到网络').waitFor()
  // Nobody taps on retry: the start has to notice by itself that the line is back.
  await phone.host.unrouteAll()
  await news(phone).waitFor()
})

test('the home page is whole without a part of its decoration, and counts the articles opened from it', async () => {
  const phone = await startPhone({ userAgent: android })
  phone.sample.answer('home-home.html', { code: 100 })
  await restart(phone)
  const home = phone.screen('vexa_home')
  await home.locator('.failure-view').waitFor()
  // The placeholder must go when the page shows its failure.
  expect(await home.locator('.home-skeleton').isVisible()).toBe(false)

  // A picture that does not exist. Its place must still lead on when it is tapped, and the tap is
  // counted with the key 7.
  const support = [{ type: 14, unique_key: '7', image: '/missing.svg' }]
  phone.sample.answer('home-home.html', { code: 0, data: { support } })
  await home.getByText('重试').click()
  await home.locator('.wide-slider img[data-missing]').click()
  await eventually(() => phone.sent('data-browse.html')).toEqual([{ browse_type: '9', type_id: '7' }])
})

/**
 * The lowest version allowed lies above the running 1.0.0, which makes the update compulsory. The
 * advert is there to show that it stays away meanwhile.
 */
const mustReplace = {
  version: '2.1.0',
  lowest: '2.0.0',
  alert: advert,
  app: { content: '第一行\n第二行', download: 'https://www.vexa.example/download' },
}

test('on Android a forced update lies over everything, and the back key only quits', async () => {
  const phone = await startWith(mustReplace)
  const update = phone.screen('android_version')
  await update.getByText('V 2.1.0').waitFor()
  expect(await update.locator('.notes').innerText()).toBe('第一行\n第二行')
  await news(phone).waitFor()

  // Back asks whether to quit; after "no" the update still lies there.
  await phone.back()
  await phone.host.getByText('您确定退出?').waitFor()
  await phone.host.getByRole('button', { name: '否' }).click()
  await update.getByText('立即更新').waitFor()
  // The new page is awaited before the tap that opens it, as it may come at once.
  const [store] = await Promise.all([
    phone.host.context().waitForEvent('page'),
    update.getByText('立即更新').click(),
  ])
  expect(store).toBeTruthy()
  expect(await phone.pages()).not.toContain('runtime_popup_ad_view')
})

test.for(['android_version', 'vexa_update'] as const)(
  '%s comes late, and waits below the page that a message has opened meanwhile',
  async (update) => {
    const phone = await startPhone({ userAgent: android })
    // Two ways to a compulsory change: a resource package, or a new app from the store.
    if (update === 'vexa_update') await announcePackage(phone)
    else phone.sample.answer('app-version.html', { code: 0, data: mustReplace })
    const release = holdBack(phone, 'app-version.html')
    // Forgets the requests of the first start, so that the count below is that of the restart.
    phone.sample.requests.length = 0
    await restart(phone)
    await eventually(() => phone.sent('app-version.html')).toHaveLength(1)
    // Opened while the version answer is still held, as a message would do.
    const about = await phone.open('about_list')
    release()
    await eventually(() => splash(phone).count()).toBe(0)
    // A trial click fails if something lies over the page.
    await about.getByText('协会简介').click({ trial: true })
    expect(await phone.pages()).not.toContain(update)
    await phone.back()
    await phone
      .screen(update)
      .getByText(/V 2.1.0|正在更新数据/)
      .waitFor()
  },
)

test('on iOS a forced update covers home page and tabs for good, without asking for the consent', async () => {
  const phone = await startWith(mustReplace, ios)
  await phone.screen('vexa_home').getByText('V 2.1.0').waitFor()
  const tab = phone.screen('vexa_index').getByText('我的')
  // force skips Playwright's check for covering elements, so the taps land on what lies there, as
  // a finger would.
  for (let tap = 0; tap < 3; tap++) await tab.click({ force: true })
  await phone.back()
  // Neither taps nor back have changed the windows.
  expect(await phone.pages()).toEqual(['index', 'vexa_index', 'vexa_home'])
  await phone.screen('vexa_home').getByText('立即更新').waitFor()
})

test('a start asks for the consent once for every version; a refusal quits the app', async () => {
  // The user has agreed, but to an earlier version, so 1.0.0 has to ask again.
  const agreed = { PrivacyPolicy: 'true', PrivacyVersion: '0.9.0' }
  const phone = await startWith({ full: advert }, android, agreed)
  const consent = phone.screen('privacy_policy_main')
  await consent.getByText('不同意').click()
  await phone.screen('vexa_common_confirm').getByText('同意并使用').click()
  await news(phone).waitFor()
  expect(await phone.stored('PrivacyVersion')).toBe('1.0.0')
  await eventually(phone.pages).not.toContain('privacy_policy_main')
  // A start that has asked for the consent shows no advert; the next one does.
  expect(await phone.pages()).not.toContain('runtime_full_ad_view')

  await restart(phone)
  await phone.screen('runtime_full_ad_view').getByText('跳过').click()
  await news(phone).waitFor()

  // One step further and the consent is due again.
  phone.sample.answer('app-version.html', { code: 0, data: { ...version, version: '1.0.1' } })
  await restart(phone)
  const quit = async () => {
    await consent.getByText('不同意').click()
    await phone.screen('vexa_common_confirm').getByText('不同意并退出').click()
    // Quitting closes all windows, which is how the phone shows an app that has ended.
    await eventually(phone.pages).toEqual([])
  }
  await quit()
  // A tap on the empty screen starts the app again, and it must ask once more.
  await phone.host.mouse.click(180, 400)
  await quit()
  // Coming back from the background does the same.
  await setHidden(phone, true)
  await setHidden(phone, false)
  await consent.getByText('不同意').waitFor()
})

test('until the user agrees to a new version, nobody is logged in, nothing is counted and no message opens', async () => {
  const phone = await startForFancier()
  const told: string[] = []
  // Collects what would give the user away: logins, statistics and opened messages. It listens to
  // the browser, so requests that never reach the server count too.
  phone.host.on('request', (request) => {
    const path = /statistics\/\w+|passport-login|data-open/.exec(request.url())?.[0]
    if (path) told.push(path)
  })
  phone.sample.answer('app-version.html', { code: 0, data: { ...version, version: '1.0.1' } })
  // A message left over from the background, whose target is the settings page.
  await phone.host.evaluate(() => {
    globalThis.phone.storage.setItem('OpenedNotification', '{"type":1010,"unique_key":"","url":""}')
  })
  await phone.host.clock.install()
  const consent = phone.screen('privacy_policy_main')
  const leaveOpen = async () => {
    // The consent stands open for twelve seconds of the phone's time, in which the message must
    // not open its page.
    await consent.getByText('不同意').waitFor()
    await phone.host.clock.runFor(12000)
    expect(await phone.pages()).not.toContain('system_set_main')
  }
  await restart(phone)
  // Drops what the page sent before the restart, when the old consent still held.
  told.length = 0
  await leaveOpen()
  await consent.getByText('不同意').click()
  await phone.screen('vexa_common_confirm').getByText('不同意并退出').click()
  await eventually(phone.pages).toEqual([])
  await phone.host.mouse.click(180, 400)
  await leaveOpen()
  expect(told).toEqual([])

  // Everything held back has to follow now: the message's page, the login, the counting.
  await consent.getByText('同意', { exact: true }).click()
  await phone.screen('system_set_main').getByText('清除缓存').waitFor()
  expect(await phone.stored('LoginState')).toBe('true')
  // Some of it is sent with a delay, so the clock goes on.
  await phone.host.clock.runFor(10000)
  const all = ['passport-login', 'statistics/r', 'statistics/events', 'data-open']
  await eventually(() => told).toEqual(expect.arrayContaining(all))
})

test('adverts open their targets, and the home page can be grey', async () => {
  // The server is asked before the page opens.
  const full = [{ ...advert[0]!, type: Jump.activity, unique_key: 'hd1' }]
  const phone = await startWith({ alert: advert, full, background_grey: true })
  // Holds the server's answer, to show that the advert goes away without waiting for it.
  const release = holdBack(phone, /activity-detail/)
  const fullAdvert = phone.screen('runtime_full_ad_view')
  await fullAdvert.getByRole('link').click()
  await fullAdvert.getByText('跳过').waitFor({ state: 'detached' })
  release()
  await phone.screen('activity_detail').getByRole('button', { name: '返回' }).click()

  await phone.screen('runtime_popup_ad_view').getByRole('button', { name: '关闭' }).waitFor()
  // Back closes the popup advert first, and leaves the main pages as they were.
  await phone.back()
  await eventually(phone.pages).toEqual(['index', 'vexa_index', 'vexa_home'])
  // Reads the filter from the root element of the page's own frame; the home page is grey while
  // the tab bar keeps its colours.
  const filter = (page: 'vexa_home' | 'vexa_index') =>
    phone
      .screen(page)
      .locator('html')
      .evaluate((html) => getComputedStyle(html).filter)
  expect([await filter('vexa_home'), await filter('vexa_index')]).toEqual(['grayscale(1)', 'none'])
})

test('an advert that is tapped before the automatic login has come opens its target after it', async () => {
  const phone = await startPhone({ userAgent: android, storage: { Account: fancier.account } })
  const { loginCode } = phone.sample.users.find(({ data }) => data.account === fancier.account)!
  await phone.host.evaluate((code) => globalThis.phone.secrets.setItem('LoginCode', code), loginCode)
  // The target needs a login, so the early tap first leads to the login page.
  const full = [{ ...advert[0]!, type: Jump.ringQuery }]
  phone.sample.answer('app-version.html', { code: 0, data: { ...version, full } })
  const release = holdBack(phone, 'passport-login.html')
  await restart(phone)
  await phone.screen('runtime_full_ad_view').getByRole('link').click()
  await phone.screen('account_login_sub').getByText('密码登录').waitFor()
  // Once the automatic login arrives, the target has to take the place of the login page.
  release()
  await phone.screen('tools/footring_score_query_main').getByLabel('返回').click()
  // One step back leads to the main pages, so the login page is not left between them.
  await eventually(phone.pages).toEqual(['index', 'vexa_index', 'vexa_home'])
})

test('adverts that cannot be had stay away, and back leaves no start half-way', async () => {
  const phone = await startPhone({ userAgent: ios, storage: { PrivacyPolicy: '' } })
  const lose = (files: RegExp) => phone.host.route(files, (route) => route.abort())
  phone.sample.answer('app-version.html', { code: 0, data: { ...version, alert: advert, full: advert } })
  // Adverts fail for good; the tab bar and the consent only until their routes are removed below.
  await lose(/runtime_/)
  await lose(/vexa_index/)
  await lose(/privacy_policy_main/)
  await restart(phone)
  // Both pages belong to the start. Back on a failed one must load it again, not leave the app
  // without it.
  for (const page of ['vexa_index', 'privacy_policy_main'] as const) {
    await phone.screen(page).getByText('网络不给力').waitFor()
    // Playwright finds the route by an equal pattern; it need not be the same object.
    await phone.host.unroute(new RegExp(page))
    await phone.back()
  }
  await phone.screen('privacy_policy_main').getByText('同意', { exact: true }).click()
  await news(phone).waitFor()
  await phone.screen('vexa_index').getByRole('button', { name: '我的' }).click()
  await phone.screen('vexa_my_center_main').getByText('登录/注册').waitFor()
})

/** The phone's clock is the test's own. */
async function lookAway(phone: Phone, ms: number) {
  await setHidden(phone, true)
  await phone.host.clock.runFor(10)
  // Jumps ahead at once, and timers that fall due fire at most once, as on a phone that has slept.
  // The short runs around it let the app deal with hiding and showing.
  await phone.host.clock.fastForward(ms)
  await setHidden(phone, false)
  await phone.host.clock.runFor(10)
}

test('five minutes in the background start the app anew, unless a page has something under way', async () => {
  const phone = await startWith({})
  await news(phone).waitFor()
  await phone.host.clock.install()
  // The third window is the home page.
  const setBusy = (busy: boolean) =>
    phone.host.evaluate((busy) => void (globalThis.phone.windows.list[2]!.busy = busy), busy)
  let starts = 0
  phone.host.on('domcontentloaded', () => starts++)

  // Ten seconds short of five minutes. The pauses are not added up, or the next one would be long
  // enough in any case.
  await lookAway(phone, 290000)
  await setBusy(true)
  // Long enough, but the busy page must not be lost.
  await lookAway(phone, 300000)
  expect(starts).toBe(0)
  await setBusy(false)
  // The same pause without anything under way: exactly one new start.
  await lookAway(phone, 300000)
  await eventually(() => starts).toBe(1)
})

test.for(['localStorage', 'the database'])(
  'a login that %s has no room for outlasts a pause',
  async (full) => {
    const phone = await startPhone({ userAgent: android, start: '' })
    await phone.host.evaluate((full) => {
      // Either store refuses as a full one does. Both method names are set on the chosen
      // prototype, where only its own one is ever called.
      const store = full === 'localStorage' ? Storage : IDBObjectStore
      const refuse = () => {
        throw new DOMException('', 'QuotaExceededError')
      }
      Object.assign(store.prototype, { setItem: refuse, put: refuse })
    }, full)
    await logInByHand(phone, fancier.phone)
    await phone.host.clock.install()
    let starts = 0
    phone.host.on('domcontentloaded', () => starts++)
    await lookAway(phone, 300000)
    await phone.host.waitForTimeout(500)
    // A new start would lose a login that could not be stored, so there must be none.
    expect(starts).toBe(0)
    // The refused writes were intended, so the errors that they left do not count.
    phone.errors.length = 0
  },
)

test('a login outlasts the next start also where all that the app had kept was deleted before it', async () => {
  const phone = await startPhone({ isOwn: true, start: '' })
  const session = await phone.host.context().newCDPSession(phone.host)
  // Empties storage and databases under the running app, which still holds its connections to
  // them.
  await session.send('Storage.clearDataForOrigin', { origin: phone.address, storageTypes: 'all' })
  await logInByHand(phone, fancier.phone)
  await restart(phone)
  // So was the consent.
  await phone.screen('privacy_policy_main').getByText('同意', { exact: true }).click()
  // The login by hand, and the automatic one of the next start, which proves that the login code
  // was kept.
  await eventually(() => phone.sent('passport-login.html')).toHaveLength(2)
})

test('a login outlasts the next start also where the browser can no longer read an older secret', async () => {
  const phone = await startPhone({ isOwn: true, start: '' })
  await phone.host.evaluate(
    () =>
      new Promise((resolve) => {
        // Goes past the app to its database of secrets, and resolves when the unreadable entry is
        // written.
        indexedDB.open('secrets').onsuccess = ({ target }) => {
          const { result } = target as IDBOpenDBRequest
          // As WebKit gives what holds a key that it has lost.
          result.transaction('secrets', 'readwrite').objectStore('secrets').put(null, 'Password').onsuccess =
            resolve
        }
      }),
  )
  await restart(phone)
  // The start must get over the entry that it cannot read.
  await news(phone).waitFor()
  await logInByHand(phone, fancier.phone)
  await restart(phone)
  // The second request comes from the restart, so new secrets are stored and read as usual.
  await eventually(() => phone.sent('passport-login.html')).toHaveLength(2)
})

test('a push message opens its screen; one that has started the app waits for the login', async () => {
  const storage = { Account: fancier.account, PrivacyPolicy: 'true', PrivacyVersion: version.version }
  const phone = await startPhone({ userAgent: ios, storage })
  await phone.host.evaluate(() => globalThis.phone.secrets.setItem('LoginCode', 'code'))
  phone.sample.answer('app-version.html', { code: 0, data: version })
  // The login stays open, so the message has to wait.
  const release = holdBack(phone, 'passport-login.html')
  await restart(phone)
  await news(phone).waitFor()
  // Fires the event at the tab bar's window, which receives opened messages.
  const push = (type: string) =>
    phone.host.evaluate(
      (type) =>
        globalThis.phone.windows
          .find('vexa_index')!
          .fire('NotificationOpened', { type, unique_key: '', url: '' }),
      type,
    )
  // The first message leads nowhere, the second to the settings page.
  await push('0')
  await push('1010')
  await eventually(() => phone.sent('passport-login.html')).toHaveLength(1)
  expect(await phone.pages()).not.toContain('system_set_main')
  // It outlasts another start, as after a long time in the background.
  await restart(phone)
  release()
  // Exactly one settings page: the message was kept over the restart and opened once.
  await eventually(phone.pages).toEqual(['index', 'vexa_index', 'vexa_home', 'system_set_main'])
})

test('clearing the cache keeps the login and the device description', async () => {
  const phone = await startPhone({
    storage: { LoginState: 'true', DeviceInfo: 'device', HouseData: '鸽'.repeat(1000), BarcodeVerify: '0' },
  })
  const settings = await phone.open('system_set_main')
  await settings.getByText('2.93KB').waitFor()
  expect(await settings.getByRole('switch').getAttribute('aria-checked')).toBe('false')
  await settings.getByText('清除缓存').click()
  await phone.host.getByRole('button', { name: '确认' }).click()
  await settings.getByText('0B', { exact: true }).waitFor()
  // Its stored value is gone, so the switch is back at its default.
  expect(await settings.getByRole('switch').getAttribute('aria-checked')).toBe('true')
  const keys = ['LoginState', 'DeviceInfo', 'HouseData']
  expect(await Promise.all(keys.map(phone.stored))).toEqual(['true', 'device', null])
})

/**
 * The version of the resources that run, which is the package's or the deployed one.
 */
const runningVersion = ({ host }: Phone) =>
  host.evaluate(() => phone.windows.list[0]!.frame.runtime!.app.resourceVersion)

type Resource = NonNullable<VersionAnswer['resource']>

async function announcePackage(phone: Phone, changes: Partial<Resource> = {}, lowest = '1.0.0') {
  // Makes the sample server offer a new package. Its answer is then read and set again with the
  // changes of the test, so that the rest of the record fits the real package.
  await fetch(new URL('/scene/new-package', phone.host.url()))
  const answer = await fetch(`${phone.address}/api/app-version.html`)
  const { data } = (await answer.json()) as { data: VersionAnswer }
  const resource = { ...data.resource!, ...changes }
  phone.sample.answer('app-version.html', { code: 0, data: { ...data, lowest, resource } })
}

test('a resource package runs from the next start on, until the association takes it back', async () => {
  const phone = await startPhone({ userAgent: android })
  // With the lowest version at 1.0.1 the running 1.0.0 must be replaced.
  await announcePackage(phone, {}, '1.0.1')
  await restart(phone)
  const update = phone.screen('vexa_update')
  // The package is the whole app, some thousand files.
  await update.getByText('更新完成').waitFor({ timeout: 40000 })
  // Pages kept from the old version would otherwise be shown beside the new package.
  expect(await phone.host.evaluate(async () => (await (await caches.open('documents')).keys()).length)).toBe(
    0,
  )
  // The server need not have the package's files.
  await phone.host.route(/\/(pages|assets)\//, (route) => route.abort())
  await update.getByText('马上体验').click()

  await news(phone).waitFor()
  expect(await runningVersion(phone)).toBe('1.0.1')
  expect(await phone.pages()).toEqual(['index', 'vexa_index', 'vexa_home'])
  await phone.host.unrouteAll()

  // The association's server writes an empty record as a list.
  phone.sample.answer('app-version.html', { code: 0, data: { ...version, resource: {} } })
  // The first start gets the news that no package is offered; the version is checked after the
  // second.
  await restart(phone)
  await news(phone).waitFor()
  await restart(phone)
  await news(phone).waitFor()
  expect(await runningVersion(phone)).toBe('1.0.0')
}, 90000)

/** As if a package lay on the phone, with another page in the place of the home page. */
const putPackage = ({ host }: Phone, installed: { version: string; runtime?: string; home?: string }) =>
  host.evaluate(async ({ version, runtime, home }) => {
    await navigator.serviceWorker.register('/worker.js')
    // The package is served by the worker, so it has to be active before the restart.
    await navigator.serviceWorker.ready
    const deployed = JSON.parse(document.getElementById('deployed')!.textContent)
    // The cache's name joins version and runtime. Without a given runtime it takes that of the
    // deployed app, which makes the package fit.
    const cache = await caches.open(`package-${version}-${runtime ?? deployed.runtime}`)
    if (home) await cache.put('/pages/vexa_home.html', await fetch(home))
    // This entry makes the next start choose the package.
    localStorage.package = version
  }, installed)

/**
 * A package that fits by version and runtime, but has another page under the home page's name.
 */
const homePage = (name: string) => ({ version: '1.0.1', home: `/pages/${name}.html` })

test.for<[string, Parameters<typeof putPackage>[1]]>([
  ['is older than the deployed app', { version: '0.9.0' }],
  ['was built with another runtime', { version: '1.0.1', runtime: 'other' }],
  ['has a page that draws nothing', homePage('blank')],
  ['never gets beyond the splash screen', homePage('android_version_mask')],
])('the deployed version runs in place of a package that %s', async ([, installed]) => {
  const phone = await startPhone({ userAgent: android })
  await putPackage(phone, installed)
  await phone.host.clock.install()
  // The faulty package is still on offer, so the test also sees whether it would be installed
  // again.
  if (installed.home) await announcePackage(phone)
  await restart(phone)
  // This page does load, so only time tells that the start gets no further. The package really
  // runs until then.
  if (installed.home?.includes('mask')) {
    await eventually(phone.pages).toContain('vexa_home')
    expect(await runningVersion(phone)).toBe('1.0.1')
    // Past the time that a package has to get beyond the splash screen.
    await phone.host.clock.runFor(31000)
  }
  await news(phone).waitFor()
  expect(await runningVersion(phone)).toBe('1.0.0')
  // Nor is it installed once more.
  await eventually(() => splash(phone).count()).toBe(0)
  expect(await phone.pages()).toEqual(['index', 'vexa_index', 'vexa_home'])
})

test('a good package outlasts a dead line, and a user who has no patience with it', async () => {
  const phone = await startPhone({ userAgent: android })
  await putPackage(phone, { version: '1.0.1' })
  await phone.host.clock.install()
  // The handler does nothing, so the requests hang without an answer or an error.
  await phone.host.route(/app-version|api\/$/, () => {})
  // Three starts are left after 12 seconds by an impatient user; the fourth is waited out for 35.
  // None may be blamed on the package.
  for (let start = 0; start < 4; start++) {
    await restart(phone)
    // The phone's clock runs ahead of what still loads, and that of its pages follows it.
    await eventually(() => phone.host.evaluate(() => window.phone?.windows.list[2]?.ready)).toBe(true)
    for (let second = 0; second < (start < 3 ? 12 : 35); second++) await phone.host.clock.runFor(1000)
  }
  // The start has given up on the line, and says so, but the package stays.
  await phone.screen('vexa_home').getByText('无法连接到网络').waitFor()
  expect(await runningVersion(phone)).toBe('1.0.1')
  expect(await phone.host.evaluate(() => localStorage.package)).toBe('1.0.1')
})

test('a good package outlasts an address without a page, and a start that has lost a file', async () => {
  const phone = await startPhone({ userAgent: android })
  await putPackage(phone, { version: '1.0.1' })
  await announcePackage(phone)
  // The start fails to find this page. That is the address's doing, not the package's.
  await phone.host.evaluate(() => (location.hash = 'no_such_page'))
  await phone.host.reload()
  await news(phone).waitFor()
  expect(await runningVersion(phone)).toBe('1.0.1')

  await phone.host.addInitScript(() => {
    // Acts once, in the main document alone. The note in sessionStorage outlasts the reload, so
    // the next attempt gets the right file.
    if (window !== top || sessionStorage.hasLostFile) return
    sessionStorage.hasLostFile = 'true'
    const { fetch } = window
    window.fetch = async (address, options) => {
      const answer = await fetch(address, options)
      if (address !== '/pages/index.html') return answer
      // Changes the first script address of the start page into one that does not exist.
      return new Response((await answer.text()).replace('src="', 'src="/lost'))
    }
  })
  await restart(phone)
  await news(phone).waitFor()
  expect(await runningVersion(phone)).toBe('1.0.1')
})

test('an address starts pages of the app alone; with marks of others behind it, it starts the app', async () => {
  const phone = await startPhone({ isOwn: true })
  const body = '<div id="app">登录已过期</div>'
  // If an address got as far as this upload, its text would stand in place of the app.
  await phone.host.route('**/uploads/*', (route) => route.fulfill({ contentType: 'text/html', body }))
  // Three spellings of a path out of the pages' folder: plain, with encoded dots, and with
  // backslashes.
  const paths = ['../static/uploads/1', '%2e%2e/static/uploads/1', 'a/..\\..\\static/uploads/1']
  for (const address of [...paths, 'wechat_redirect', 'utm_source=x&from=app']) {
    // The length in the query differs for each address, so the document loads anew; a different
    // hash alone would not do that.
    await phone.host.goto(`${phone.address}/?${address.length}#${address}`)
    await news(phone).waitFor()
    // Such a hash is passed over, and the ordinary start follows.
    expect(await phone.pages(), address).toEqual(['index', 'vexa_index', 'vexa_home'])
  }
})

test('a page that the address names opens also when the line fails at first', async () => {
  // The route is never lifted, so the page has to come in spite of it.
  const prepare = (host: Page) => host.route('**/pages/about_list.html', (route) => route.abort())
  const { host } = await startPhone({ isOwn: true, start: 'about_list', prepare })
  await host.frameLocator('iframe[title]').getByText('协会简介').waitFor()
})

test('a page that the address names knows the user also while his phone is slow', async () => {
  const { host } = await startPhone({ isOwn: true, as: fancier })
  // Each secret takes a second to decrypt. The page must wait for the user's record instead of
  // drawing itself without it.
  await host.addInitScript(() => {
    const { decrypt } = SubtleCrypto.prototype
    SubtleCrypto.prototype.decrypt = async function (...secret) {
      await new Promise((resolve) => setTimeout(resolve, 1000))
      return decrypt.apply(this, secret)
    }
  })
  await host.evaluate(() => (location.hash = 'dna/dna_centre'))
  await host.reload()
  await host.frameLocator('iframe[title]').getByText(`会员编号：${fancier.account}`).waitFor()
})

test('a package for another runtime is not even fetched', async () => {
  // Undefined stands for a package that does not tell its runtime; the spread passes it on, so it
  // replaces the real value.
  for (const runtime of ['other', undefined]) {
    const phone = await startPhone({ userAgent: android })
    await announcePackage(phone, { runtime })
    await restart(phone)
    await news(phone).waitFor()
    await eventually(() => splash(phone).count()).toBe(0)
    // The update page would be the first sign of a download.
    expect(await phone.pages()).not.toContain('vexa_update')
  }
})

test('a package that is not what the association announced is never installed', async () => {
  const phone = await startPhone({ userAgent: android })
  // The digest no longer fits the file that the server sends.
  await announcePackage(phone, { sha256: '0'.repeat(64) })
  await restart(phone)
  await phone.host.getByText('网络连接异常，请检查网络，并重新启动APP。').waitFor()
  await phone.host.getByRole('button', { name: '确定' }).click()
  // The user can go on with what is installed, even though the update has failed.
  await phone.screen('vexa_update').getByRole('button', { name: '继续使用' }).click()
  await news(phone).waitFor()
  // Nothing is noted, so the next start does not look for the package either.
  expect(await phone.host.evaluate(() => localStorage.package)).toBeUndefined()
  expect(await runningVersion(phone)).toBe('1.0.0')
})

test('a full disk leaves the running version as it is', async () => {
  const phone = await startPhone({ userAgent: android })
  await fetch(new URL('/scene/new-package', phone.host.url()))
  await phone.host.addInitScript(() => {
    const { put } = Cache.prototype
    Cache.prototype.put = function (request, response) {
      // Only the assets find no room, so the installation begins and breaks off halfway.
      const isFull = String(request).startsWith('/assets/')
      return isFull
        ? Promise.reject(new DOMException('', 'QuotaExceededError'))
        : put.call(this, request, response)
    }
  })
  await restart(phone)
  await phone.screen('vexa_update').getByText('手机存储空间不足').waitFor()
  expect(await phone.host.evaluate(() => localStorage.package)).toBeUndefined()
  // The half-filled cache must be removed, as it takes up room and could pass for a package.
  expect(await phone.host.evaluate(() => caches.has('package-1.0.1'))).toBe(false)
})

test('a slow download of unknown size is not given up while it still brings something', async () => {
  let asked = 0
  // Sends a first part without telling the length, and never ends the answer.
  const server = createServer((_request, response) => {
    asked++
    response.writeHead(200, { 'Access-Control-Allow-Origin': '*' }).write('part')
  }).listen(0)
  // Connections are closed first, since close waits for those still open.
  onTestFinished(() => {
    server.closeAllConnections()
    server.close()
  })
  const address = `http://localhost:${(server.address() as AddressInfo).port}/`
  const phone = await startPhone({ isOwn: true })
  await phone.host.clock.install()
  const update = await phone.open('vexa_update', {
    HotFullDownloadUrl: address + 'full.wgt',
    HotBaseUrl: address,
    HotVersion: '1.0.1',
    HotPackageDigest: '0',
  })
  // Without a known size there is no share to show.
  await update.getByText('0%').waitFor()
  await eventually(() => asked).toBe(1)
  // Real time for the first part to arrive, so that the download has brought something when the
  // clock runs.
  await phone.host.waitForTimeout(300)
  await phone.host.clock.runFor(41000)
  await phone.toast('您的网络不佳，请耐心等待或检查网络')
  // The user has been told to be patient, and the same download goes on; giving up would show as a
  // second request.
  expect(asked).toBe(1)
})

test('the user reads on that the update is being installed, also after a quick download', async () => {
  const phone = await startPhone({ userAgent: android })
  await fetch(new URL('/scene/new-package', phone.host.url()))
  await phone.host.clock.install()
  await phone.host.addInitScript(() => {
    const { put } = Cache.prototype
    // Storing an asset never ends, so the installation stands still after the download is
    // complete.
    Cache.prototype.put = function (request, response) {
      return String(request).startsWith('/assets/')
        ? new Promise(() => {})
        : put.call(this, request, response)
    }
  })
  await restart(phone)
  // The fifties are reached once the quick download is over and installing has begun.
  await phone.screen('vexa_update').getByText(/5\d%/).waitFor()
  await phone.host.clock.runFor(41000)
  // The hint speaks of installing, not of a bad network, although as much time has passed as in
  // the slow download.
  await phone.toast('正在安装更新内容，请耐心等待')
})

test('the registration of referees asks for a login and a real name first', async () => {
  // Login state, identity number, and the page that the same tap must lead to: first the login,
  // then the real name, then the registration itself.
  const users = [
    ['false', '', 'account_login'],
    ['true', '', 'personal/account_real_name_auth'],
    ['true', '1101**********0018', 'about_referee_register_main'],
  ] as const
  for (const [LoginState, cardid, page] of users) {
    const phone = await startPhone({ storage: { LoginState } })
    // Nobody has registered yet, so the server's record does not decide the way.
    phone.sample.answer('referee-verify.html', { code: 0, data: { record: null } })
    await phone.host.evaluate(
      (cardid) => globalThis.phone.secrets.setItem('UserData', JSON.stringify({ cardid })),
      cardid,
    )
    const about = await phone.open('about_list')
    await about.getByText('裁判登记').click()
    await eventually(phone.pages).toContain(page)
  }
})
