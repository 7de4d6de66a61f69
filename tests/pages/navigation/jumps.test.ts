/*
 * Checks how the phone gets from one screen to another: by menu, through a login, by notification,
 * by a link in a text and by direct calls to its window manager. Most tests act in the page and
 * then compare the list of open windows, which is polled where windows come or go with a delay.
 * The last one looks at the requests instead, which the sample records.
 */
import { posix } from 'node:path'
import { expect, test } from 'vitest'
import { SAMPLE_PASSWORD } from '../../../sample/account/users'
import { people } from '../../../sample/world'
import { eventually, startPhone } from '../phone'

test('a menu item opens its screen; a page that is missing is named by the error page', async () => {
  const phone = await startPhone({ start: 'index' })
  await phone.screen('vexa_home').getByText('协会中心').click()
  await phone.screen('vexa_assoc_center_sub').getByText('更多协会').waitFor()
  const missing = await phone.mount('missing')
  // The error page must name the full path of the fixture, with its folder.
  await missing.getByText('（请求的页面（fixtures/missing').waitFor()
  await phone.back()
  await eventually(phone.pages).not.toContain('fixtures/missing')
})

test('a gated screen leads through the login and on to its target', async () => {
  const phone = await startPhone({ start: 'index' })
  await phone.screen('vexa_home').getByText('足环验证').click()
  const login = phone.screen('account_login_sub')
  await login.getByText('密码登录').click()
  await login.locator('.van-checkbox__icon').click()
  await login.getByPlaceholder('手机号').fill(people[0]!.account)
  await login.getByPlaceholder('密码').fill(SAMPLE_PASSWORD)
  // Without `exact` this would also match 密码登录, which contains the same word.
  await login.getByText('登录', { exact: true }).click()
  await eventually(phone.pages).toContain('tools_footring_verify_main')
  await eventually(phone.pages).not.toContain('account_login')
})

test('offline, a jump says so and opens nothing', async () => {
  const phone = await startPhone({ start: 'index' })
  const home = phone.screen('vexa_home')
  // The home page has to be loaded before the network goes, or the tap would find nothing to hit.
  await home.getByText('协会中心').waitFor()
  await phone.offline()
  await home.getByText('协会中心').click()
  await phone.host.getByText('网络连接异常，请稍候重试。').waitFor()
  expect(await phone.pages()).toEqual(['index', 'vexa_index', 'vexa_home'])
})

test('a number in a text is dialled once the user agrees, also when the network has gone by then', async () => {
  const phone = await startPhone()
  // Dialling is replaced by writing the number into the document title, where the test can read
  // it.
  await phone.host.evaluate(() => {
    const { device } = globalThis.phone.windows.list[0]!.frame.runtime!
    device.dial = (number) => void (document.title = number)
  })
  const page = await phone.open('vexa_common_text_show', { Text: '<a href="tel:010-85550123">客服</a>' })
  await page.getByText('客服').click()
  await phone.host.getByText('拨打电话').waitFor()
  await phone.offline()
  await phone.host.getByText('确定').click()
  // The link says 010-85550123 and the device gets 01085550123: the hyphen is removed on the way.
  await eventually(() => phone.host.title()).toBe('01085550123')
})

test('the same screen opened twice by a double tap is one window; with other extras it is another', async () => {
  const phone = await startPhone()
  const open = (TipText: string) =>
    phone.host.evaluate((TipText) => {
      // The window's id is the same in all three calls and only `TipText` varies, so the extras
      // alone decide whether a window is opened.
      const mode = { autoShow: true, aniShow: 'none', duration: 0 } as const
      globalThis.phone.windows.open('wox_common_empty_view', 'lot_1798265100', {
        styles: {},
        extras: { TipText },
        show: mode,
        waiting: { autoShow: false, title: '', duration: 0 },
      })
    }, TipText)
  for (const text of ['第一件拍品', '第一件拍品', '第二件拍品']) await open(text)
  await phone.screen('wox_common_empty_view').getByText('第二件拍品').waitFor()
  // The start page, one window for both taps on 第一件拍品 and one for 第二件拍品 make three.
  expect(await phone.pages()).toHaveLength(3)
})

test('an event waits for a page that is still loading, also when its sender closes at once', async () => {
  const phone = await startPhone()
  // Everything happens in one go within the page, so the event is fired and its sender closed
  // before the target can have loaded.
  await phone.host.evaluate(() => {
    const style = { background: '#ffffff' }
    const sender = globalThis.phone.windows.create('wox_common_empty_view', 'sender', style)
    const target = globalThis.phone.windows.create('wox_common_empty_view', 'target', style)
    target.fire('SetTipText', { TipText: '稍后送达' })
    sender.close()
    target.show()
  })
  await phone.screen('wox_common_empty_view').getByText('稍后送达').waitFor()
})

/** The jump codes whose screens ask for something by its key. */
const codes = [
  2, 3, 4, 8, 10, 11, 12, 14, 15, 16, 18, 20, 22, 23, 24, 26, 27, 28, 29, 31, 53, 54, 55, 56, 71, 76, 80, 83,
  87, 96, 97, 99, 100, 111, 122, 128, 135, 137, 142, 143, 147, 150, 154, 1090,
]
/**
 * Different spellings of a step to the parent folder: plain, with an encoded slash or dot, with a
 * backslash, or with a tab or line break inside, which URL parsers drop.
 */
const climbs = [
  'x/../',
  'x%2f..%2f',
  'x\\..\\',
  'x/.%2E/',
  'x/.\t./',
  'x/.%2\te/',
  'x/%\n2e./',
  '/../',
  '//evil.example/../../',
]

test('no key leads a request to another path than its page has written', { timeout: 120000 }, async () => {
  const phone = await startPhone({ as: '10026001', start: 'index' })
  // Computed anew at each call, since the list of requests grows during the test.
  const paths = () => phone.sample.requests.map(({ method, path }) => `${method} ${path}`)
  for (const [index, type] of codes.entries()) {
    const aim = `order-success-${type}.html`
    // For the first code this gives `x/../order-success-2.html#`, for the second
    // `x%2f..%2forder-success-3.html?`. The final `?` or `#` would cut off whatever the page adds
    // after the key.
    const unique_key = `${climbs[index % climbs.length]}${aim}${index % 2 ? '?' : '#'}`
    await phone.host.evaluate(
      (target) => globalThis.phone.windows.find('vexa_index')!.fire('NotificationOpened', target),
      { type, unique_key },
    )
    // Proves that the notification has led to a request with this key. Without it, the empty
    // result at the end could also mean that nothing was sent.
    await eventually(() => paths().join()).toContain(aim)
    await phone.back()
  }
  // Some servers decode a path before they look where it leads.
  const reached = paths().map((path) => posix.normalize(path.replaceAll('\\', '/').replace(' ', ' /')))
  // The slash put after the method makes each path start at the root before it is normalised. `GET
  // x/../order-success-2.html` would become `GET /order-success-2.html` and be caught here, while
  // a key that stays below its page's own path is not.
  expect(reached.filter((path) => path.includes(' /order-success'))).toEqual([])
})
