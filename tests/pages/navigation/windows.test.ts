/*
 * Drives the phone's windows through lost files, taps in quick succession, the browser's Back,
 * keyboards, turning, pinching and closing at awkward moments. Pages are opened with `phone.open`
 * or by tapping, and `phone.pages` then tells which are left. Where a check has to fall between
 * two steps of the app, the test reaches `globalThis.phone.windows` inside the host page and does
 * everything in one turn of its script. Tests that cut the network after a page was fetched in
 * advance wait for `isFetched` first. `startWithBackButton` and `startForTwoFingers` prepare the
 * phone for tests of history and of gestures.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { newsArticles } from '../../../sample/news/articles'
import { fingersOn } from '../auction/quick_browse/fingers'
import { eventually, startPhone } from '../phone'
import { isInSight } from '../steps'

/** Runs in the host page, which fetches some pages in advance. */
const isFetched = (page: string) =>
  performance.getEntriesByType('resource').some(({ name }) => name.includes(`/assets/${page}`))

const failure = '网络不给力，点击屏幕重试'

declare global {
  interface Window {
    /**
     * Gives true where Back would leave the app, and moves nothing then; otherwise it goes back
     * one step and gives false.
     */
    leavesByBack(): Promise<boolean>
  }
}

test('a page whose files are lost says so in its window, and a tap loads it with its extras', async () => {
  const phone = await startPhone()
  // The `*` stands for whatever the build puts between the page's name and `.js`.
  await phone.host.route('**/assets/read_news*.js', (route) => route.abort())
  const article = newsArticles[0]!
  const page = await phone.open('read_news', { unique_key: article.key })
  // This tap comes while the files are still refused, so the message has to return. The tap after
  // `unrouteAll` must load the page, and the article's title shows that `unique_key` was kept
  // through both failures.
  await page.getByText(failure).click()
  await page.getByText(failure).waitFor()
  await phone.host.unrouteAll()
  await page.getByText(failure).click()
  await page.getByText(article.title).first().waitFor()

  // The cast gets a name past the type check that is not among the app's pages.
  const missing = await phone.open('no_such_page' as 'about_list')
  await missing.getByText('（请求的页面（no_such_page）无法打开。').waitFor()
  await missing.getByRole('button', { name: '返回' }).click()
  await eventually(phone.pages).toEqual(['wox_common_error', 'read_news'])
  // Closing the window is not enough: the name must also disappear from `expected`, which may
  // happen a little later and is therefore polled.
  const expected = () => phone.host.evaluate(() => globalThis.phone.windows['expected'])
  await eventually(expected).not.toContain('no_such_page')
})

test('a tab that was first chosen without the network is there when it is back, or the tab is chosen again', async () => {
  const phone = await startPhone({ start: '' })
  // The network may go only after this page's files have been fetched.
  await phone.host.waitForFunction(isFetched, 'wox_common_error')
  const tab = (name: string) => phone.screen('vexa_index').getByRole('button', { name }).click()
  const own = phone.screen('vexa_my_center_main')
  await phone.offline()
  await tab('我的')
  await own.getByText(failure).waitFor()
  // Nothing is tapped after this: the return of the network alone has to load the tab.
  await phone.offline(false)
  await own.getByRole('heading', { name: '登录' }).waitFor()

  const races = phone.screen('match_detail_loft/new_loft_match_list_main')
  // Here requests fail while the browser still counts as online, so no return of the network will
  // be announced. Going to another tab and back has to start the loading again.
  await phone.host.route('**/new_loft_match_list_main*', (route) => route.abort())
  await tab('赛事')
  await races.getByText(failure).waitFor()
  await phone.host.unrouteAll()
  await tab('首页')
  await tab('赛事')
  await races.getByText('我的赛事').waitFor()
})

test('a function whose file was lost works with the next tap', async () => {
  const phone = await startPhone()
  await phone.host.waitForFunction(isFetched, 'dialog_views')
  const lost: string[] = []
  await phone.host.route('**/assets/router-*.js', (route) => {
    // A module import would be noted as `script`, a request by `fetch` as `fetch`. The last check
    // thus demands that the file is first asked for in a way that can be repeated.
    lost.push(route.request().resourceType())
    return route.abort()
  })
  const feed = await phone.open('tabbar_home_news_common', {
    HomeReqUrl: 'home-home.html',
    PrevReqUrl: 'home-prev-all-@PAGE.html',
    NextReqUrl: 'home-next-all-@PAGE.html',
    NewsDataType: 'recommend',
  })
  const article = feed.locator('.news-cell', { hasText: newsArticles[0]!.title })
  await article.click()
  await phone.host.getByRole('dialog', { name: '网络连接异常' }).getByText('确定').click()
  await phone.host.unrouteAll()
  await article.click()
  await eventually(phone.pages).toContain('vexa_wap_view_main')
  // Some browsers never ask again for what they could not have as a module.
  expect(lost).not.toContain('script')
})

test('a half screen that is lost gives its page free, and opens the next time', async () => {
  const phone = await startPhone()
  await phone.host.route('**/owner_panel*', (route) => route.abort())
  const owners = await phone.mount('owners')
  await owners.getByText('张三').click()
  const panel = phone.screen('fixtures/owner_panel' as 'about_list')
  await panel.getByText(failure).waitFor()
  // The failed panel must really close here, or it would lie over the list whose next name is
  // tapped.
  await panel.getByRole('button', { name: '返回' }).click()
  await phone.host.unrouteAll()
  // Another owner than the first time, so the panel has to show the new tap's extras and not those
  // of the lost one.
  await owners.getByText('李四').click()
  await panel.getByText('李四').waitFor()
})

test('the network-failure page opens without the network', async () => {
  const phone = await startPhone()
  await phone.host.waitForFunction(isFetched, 'network_connection')
  await phone.host.route('**/pages/**', (route) => route.abort())
  // The later rounds show that the first opening has not used up what was fetched in advance.
  for (let opened = 0; opened < 3; opened++) {
    await (await phone.open('network_connection')).getByText('网络不给力，点击屏幕重试').waitFor()
  }
})

test('a double tap on the arrow goes back once', async () => {
  const phone = await startPhone({ isOwn: true, prepare: (host) => host.clock.install() })
  await phone.open('about_list')
  const page = await phone.open('system_set_main')
  const arrow = await page.getByRole('button', { name: '返回' }).boundingBox()
  // Clicks at a fixed place instead of on the button, so the second tap lands there whatever the
  // first has set in motion. The 20 pixels lead inside the button's box.
  const tap = () => phone.host.mouse.click(arrow!.x + 20, arrow!.y + 20)
  // By the phone's clock the taps are 100 ms apart, however busy the machine is.
  const { clock } = phone.host
  // The page's clock jumps ahead to this time and stands still, and from then on moves only with
  // `runFor`. The minute's margin keeps the target ahead of it, as it can only go forward.
  await clock.pauseAt(Date.now() + 60_000)
  await tap()
  await eventually(phone.pages).toEqual(['wox_common_error', 'about_list'])
  await clock.runFor(100)
  await tap()
  // Gives a second step back time to happen; `about_list` has to be there still.
  await clock.runFor(300)
  expect(await phone.pages()).toEqual(['wox_common_error', 'about_list'])
})

test('a double tap opens one window, also when the stamp changes between its taps, and not before its page is there', async () => {
  const phone = await startPhone()
  const isShown = await phone.host.evaluate(() => {
    const show = { autoShow: true, aniShow: 'slide-in-right', duration: 100 } as const
    const mode = { styles: {}, show, waiting: { autoShow: false, title: '', duration: 0 } }
    // The two ids differ by 5 in their stamp, so comparing ids alone would let both windows open.
    for (const stamp of [1700000000, 1700000005])
      globalThis.phone.windows.open('about_list', `about_list_${stamp}`, mode)
    const window = globalThis.phone.windows.find('about_list')!
    // Asks for the window in the same turn in which it was opened. Its page cannot have loaded by
    // then, so `shown` has to stay false.
    window.show('slide-in-right', 100)
    return window.shown
  })
  expect(isShown).toBe(false)
  expect(await phone.pages()).toEqual(['wox_common_error', 'about_list'])
})

/** Plays a browser's own back button, which Playwright has not: it leaves the app where an entry was made without a tap. */
function addBackButton() {
  // Init scripts run in frames too, but the history that the app steps through is the top
  // window's.
  if (window !== top) return
  // A missing count is taken as no taps.
  const taps = () => window.leisure ?? 0
  let used = 0
  const untapped = new Set<number>()
  const pushState = history.pushState.bind(history)
  // An entry is marked as untapped if no tap has come since the last Back: with `used` at 3, a
  // push at 3 taps is marked, one at 4 is not. The old mark goes first, because a place can be
  // pushed again after going back.
  history.pushState = (place, title) => {
    untapped.delete(place)
    if (taps() === used) untapped.add(place)
    pushState(place, title)
  }
  const go = history.go.bind(history)
  let arrived: Promise<unknown> = Promise.resolve()
  // `go` returns before the step is done, so `arrived` is set up first and settles with the next
  // `popstate`. The app's own steps pass through here as well. A step that leads nowhere fires no
  // event and would leave the promise open.
  history.go = (steps) => {
    arrived = new Promise((resolve) => addEventListener('popstate', resolve, { once: true }))
    go(steps)
  }
  window.leavesByBack = async () => {
    // A step that the app has begun itself must be over, or `history.state` would still be that of
    // the old entry.
    await arrived
    // No state, or 0, means the bottom of the app's history.
    if (!history.state || untapped.has(history.state)) return true
    history.go(-1)
    await arrived
    // Taps up to here are used up: an entry pushed from now on needs a new one to count as tapped.
    used = taps()
    return false
  }
}

/**
 * Comes to `about_list` by real taps, so that the history has steps with taps behind them. `pages`
 * leaves out names that begin with `index` or `vexa_`, which drops the home windows but also the
 * web viewer: an article above `about_list` counts as two entries, `about_list` and the web
 * address.
 */
async function startWithBackButton(userAgent: string) {
  const prepare = (host: Page) => host.addInitScript(addBackButton)
  const phone = await startPhone({ userAgent, start: '', prepare })
  await phone.screen('vexa_index').getByRole('button', { name: '我的' }).click()
  await phone.screen('vexa_my_center_main').getByText('官方信息').click()
  const about = phone.screen('about_list')
  await about.getByText('协会简介').waitFor()
  const pages = async () => (await phone.pages()).filter((page) => !/^(index|vexa_)/.test(page))
  return { phone, about, pages, leaves: () => phone.host.evaluate(() => window.leavesByBack()) }
}

test("the browser's back button never leaves the app over an open page, a sheet or a question", async () => {
  const { phone, pages, leaves } = await startWithBackButton('Android 14')
  const { host } = phone
  // `void` keeps the sheet's promise out of the result; `evaluate` would otherwise wait for an
  // answer that comes only with Back.
  await host.evaluate(
    () => void globalThis.phone.windows.topWindow()!.frame.runtime!.dialogs.actionSheet(['拍照'], '选择照片'),
  )
  await host.getByRole('dialog', { name: '选择照片' }).waitFor()
  expect(await leaves()).toBe(false)
  await host.getByRole('dialog').waitFor({ state: 'detached' })
  expect(await pages()).toEqual(['about_list'])

  // No tap has opened it.
  await phone.open('system_set_main')
  // With no tap since the last Back, a step pushed for this page would be marked as untapped, and
  // the helper would answer true.
  expect(await leaves()).toBe(false)
  await eventually(pages).toEqual(['about_list'])
  expect(await leaves()).toBe(false)
  await eventually(pages).toEqual([])

  // With no page left above home, Back asks whether to leave, the next Back takes the question
  // away, and a third asks again. Only after a yes, with the windows gone, may Back leave.
  const question = host.getByText('您确定退出?')
  expect(await leaves()).toBe(false)
  await question.waitFor()
  expect(await leaves()).toBe(false)
  await question.waitFor({ state: 'hidden' })
  expect(await leaves()).toBe(false)
  await host.getByRole('button', { name: '是' }).click()
  await eventually(phone.pages).toEqual([])
  expect(await leaves()).toBe(true)
})

test('pages that the arrow has closed leave no dead steps: on an iPhone, the second Back at home leaves', async () => {
  const { phone, about, pages, leaves } = await startWithBackButton('iPhone')
  await about.getByText('协会简介').click()
  await eventually(pages).toHaveLength(2)
  // With 1 left to remain, the arrow of the web viewer is tapped; with 0, that of `about_list`.
  for (const rest of [1, 0]) {
    await phone
      .screen(rest ? 'vexa_wap_view_main' : 'about_list')
      .getByRole('button', { name: '返回' })
      .click()
    await eventually(pages).toHaveLength(rest)
  }
  await phone.screen('vexa_my_center_main').getByText('官方信息').click()
  await eventually(pages).toEqual(['about_list'])
  expect(await leaves()).toBe(false)
  await eventually(pages).toEqual([])
  // Forward leads to where a page has been closed. The Back after it must stay in the app with
  // home open, and the one after that must leave.
  await phone.host.goForward()
  expect(await leaves()).toBe(false)
  expect(await phone.pages()).toContain('vexa_index')
  expect(await leaves()).toBe(true)
})

test('a page that the browser has slid away with a swipe is gone at once', async () => {
  const phone = await startPhone({ isOwn: true })
  await (await phone.open('about_list')).getByRole('heading').click()
  await phone.host.waitForFunction(() => history.state === 2)
  const left = await phone.host.evaluate(async () => {
    // Makes the event claim that the browser has already shown its own transition, so a slide by
    // the app would be a second one.
    Object.defineProperty(PopStateEvent.prototype, 'hasUAVisualTransition', { value: true })
    history.back()
    // `back` works asynchronously, so this listener is still in time. It is added after the app's
    // own, and the frame must be gone without waiting for a slide.
    await new Promise((resolve) => addEventListener('popstate', resolve, { once: true }))
    return document.querySelectorAll('iframe[name="about_list"]').length
  })
  expect(left).toBe(0)
})

test('a page that slides away takes no taps, is not back for a moment, and moves nothing else', async () => {
  const phone = await startPhone()
  await phone.open('about_list')
  await phone.host.waitForFunction(() => globalThis.phone.windows.topWindow()!.ready)
  const [taps, moved] = await phone.host.evaluate(() => {
    const window = globalThis.phone.windows.topWindow()!
    window.close('slide-out-right', 150)
    // Puts the slide at its end without its 150 ms. The rest runs in the same turn, before
    // anything that waits for the animation can remove the frame, so it catches the moment between
    // the two.
    for (const slide of window.frame.getAnimations()) slide.finish()
    const screen = window.frame.parentElement!
    // `scrollLeft` is held to what can be scrolled. It would become more than 0 if the page that
    // has slid out to the right widened the area around it.
    screen.scrollLeft = 100
    return [getComputedStyle(window.frame).pointerEvents, screen.scrollLeft]
  })
  expect(taps).toBe('none')
  expect(moved).toBe(0)
})

test('what a page begins while it slides away ends with it', async () => {
  const phone = await startPhone()
  await phone.open('about_list')
  const left = await phone.host.evaluate(() => {
    const window = globalThis.phone.windows.topWindow()!
    const runtime = window.frame.runtime!
    // From here on the page is closing, though its runtime still works for the length of the
    // slide. What it starts in this time must not outlive it: no waiting sign, no open dialog
    // window, no place on top.
    window.close('slide-out-right', 150)
    runtime.dialogs.waiting('正在加载中...')
    const dialog = runtime.windows.create('system_set_main', 'system_set_main', {})
    // Registered after the close has begun, so it would be too late if callbacks were run just
    // once at that point; `dialog` has to be closed before this turn ends.
    runtime.onClose(() => dialog.close())
    return [document.querySelectorAll('.waiting').length, dialog.closed, runtime.window.onTop]
  })
  expect(left).toEqual([0, true, false])
})

test('the back key dismisses a dialog before it touches the page', async () => {
  const phone = await startPhone()
  await phone.open('about_list')
  // Kept without `await`, since the question is answered only by the back key below; -1 is what a
  // dismissal gives.
  const answer = phone.host.evaluate(() =>
    globalThis.phone.windows.topWindow()!.frame.runtime!.dialogs.confirm('确定删除？'),
  )
  await phone.host.getByRole('dialog', { name: '确定删除？' }).waitFor()
  await phone.back()
  expect(await answer).toBe(-1)
  expect(await phone.pages()).toEqual(['wox_common_error', 'about_list'])
})

test('on a wide screen a question fills only the phone; it has the focus', async () => {
  const phone = await startPhone({ isDesktop: true })
  await phone.host.evaluate(
    () => void globalThis.phone.windows.topWindow()!.frame.runtime!.dialogs.actionSheet(['拍照'], '选择照片'),
  )
  const sheet = phone.host.getByRole('dialog', { name: '选择照片' })
  // Matches only if the dialog itself has the focus, not something inside or behind it.
  await sheet.and(phone.host.locator(':focus')).waitFor()
  const [{ x, width }, screen] = await Promise.all(
    [sheet, phone.host.locator('#phone')].map(async (element) => (await element.boundingBox())!),
  )
  expect({ x, width }).toEqual({ x: screen!.x, width: screen!.width })
})

test('Escape takes back what is being composed, or leaves the field in use; the next one goes back', async () => {
  const phone = await startPhone({ isDesktop: true })
  const { keyboard } = phone.host
  const field = (await phone.open('news_search_main')).getByRole('searchbox')
  const isInUse = () => field.evaluate((field) => field === document.activeElement)
  await field.fill('申诉')
  // Playwright's keyboard types finished text; a composition still under way needs the DevTools
  // protocol.
  const devtools = await phone.host.context().newCDPSession(phone.host)
  const compose = (text: string) =>
    devtools.send('Input.imeSetComposition', { text, selectionStart: 0, selectionEnd: text.length })
  await compose('gui')
  // This Escape belongs to the composition, so the field has to keep the focus. Composing an empty
  // text then ends it, and the next Escape is an ordinary one.
  await keyboard.press('Escape')
  expect(await isInUse()).toBe(true)
  await compose('')

  await keyboard.press('Escape')
  expect(await isInUse()).toBe(false)
  expect(await field.inputValue()).toBe('申诉')
  await keyboard.press('Escape')
  await eventually(phone.pages).toEqual(['wox_common_error'])
})

test("an iPhone's keyboard, which lies over the app and pushes it up, takes its room from the windows", async () => {
  const phone = await startPhone({ isOwn: true })
  await phone.open('loft_ranked_match_simulation_main')
  const field = phone.screen('loft_ranked_match_simulation_sub').getByPlaceholder('参赛羽数').last()
  await field.click()
  // Own properties hide the real values of `visualViewport`, as if a keyboard had left 476 pixels
  // and pushed them down by 200. They are configurable so that they can be deleted again below.
  await phone.host.evaluate(() => {
    for (const [key, value] of Object.entries({ height: 476, offsetTop: 200 }))
      Object.defineProperty(visualViewport, key, { value, configurable: true })
    visualViewport!.dispatchEvent(new Event('resize'))
  })
  const screen = phone.host.locator('#phone')
  expect(await screen.boundingBox()).toMatchObject({ y: 200, height: 476 })
  await eventually(async () => {
    const { y, height } = (await field.boundingBox())!
    // What can be seen goes from 200 to 200 + 476 = 676, and the field has to lie wholly between.
    return y > 200 && y + height < 676
  }).toBe(true)

  // Some leave the page shifted.
  const shift = await phone.host.evaluate(() => {
    // Deleting brings the real values back, but no `resize` is sent. The doubled height gives the
    // document something to scroll, so that it can be left shifted by 24.
    for (const key of ['height', 'offsetTop']) Reflect.deleteProperty(visualViewport!, key)
    document.documentElement.style.height = '200%'
    scrollTo(0, 24)
    return scrollY
  })
  expect(shift).toBe(24)
  // An installed app isn't told that the keyboard has gone.
  await field.blur()
  await eventually(() => screen.boundingBox()).toMatchObject({ y: 0, height: 812 })
  expect(await phone.host.evaluate(() => scrollY)).toBe(0)
})

test('a phone that is turned on its side keeps its letters, its notch and its titles off the content, and the field in use in sight', async () => {
  const storage = { ResolutionWidth: '430', ResolutionHeight: '932' }
  const phone = await startPhone({ as: '10026001', storage, isOwn: true })
  const { host } = phone
  const devtools = await host.context().newCDPSession(host)
  await host.setViewportSize({ width: 430, height: 932 })
  await phone.open('coupons_exchange_main')
  const content = phone.screen('coupons_exchange_sub')
  await content.getByText('兑换').waitFor()
  await devtools.send('Emulation.setSafeAreaInsetsOverride', { insets: { left: 47, right: 47 } })
  // With 47 pixels taken at both sides, 844 - 94 = 750 remain for the page. The 44 above it are
  // the title's, and 44 + 346 fill the height of 390.
  await host.setViewportSize({ width: 844, height: 390 })
  const frame = host.locator('iframe[name=coupons_exchange_sub]')
  await eventually(() => frame.boundingBox()).toEqual({ x: 47, y: 44, width: 750, height: 346 })
  expect(await content.locator('html').evaluate((html) => getComputedStyle(html).fontSize)).toBe('16px')

  const form = await phone.open('address/create_new_address')
  const field = form.getByPlaceholder('请输入手机号')
  await field.click()
  // Leaves as little height as a keyboard might; the field in use has to be scrolled into what
  // remains.
  await host.setViewportSize({ width: 844, height: 130 })
  await eventually(() => isInSight(field)).toBe(true)
})

/** `pinch` makes the app twice as large; `seen` is what of it the user sees. */
async function startForTwoFingers() {
  const device = { width: 375, height: 812, deviceScaleFactor: 1, mobile: true }
  const phone = await startPhone({ isOwn: true })
  const devtools = await phone.host.context().newCDPSession(phone.host)
  await devtools.send('Emulation.setDeviceMetricsOverride', device)
  const pinch = (x: number, y: number) =>
    devtools.send('Input.synthesizePinchGesture', { x, y, scaleFactor: 2 })
  const seen = () =>
    phone.host.evaluate(() => {
      // The visible part's scale and offsets, then the app's own height. That height must stay 812
      // while enlarged: taking the smaller visible part for room left by a keyboard would shrink
      // it. Rounding removes the fractions of a pinch.
      const { scale, offsetLeft, offsetTop } = visualViewport!
      return [scale, offsetLeft, offsetTop, document.getElementById('phone')!.clientHeight].map(Math.round)
    })
  return { phone, pinch, seen, fingers: await fingersOn(phone) }
}

test('two fingers enlarge the app, which takes them for no keyboard; then one finger moves it', async () => {
  const { phone, pinch, seen, fingers } = await startForTwoFingers()
  await phone.open('vexa_live_match_channel_main', { PlatformType: 'tianxiang' })
  await phone.screen('vexa_live_match_channel_sub').locator('.slide-body').waitFor()
  // The point between the fingers stays in place: at twice the size, 180 / 2 = 90 and 300 / 2 =
  // 150 are cut off at the left and at the top.
  await pinch(180, 300)
  expect(await seen()).toEqual([2, 90, 150, 812])

  // Neither the table nor its refreshing holds it back.
  await fingers.swipe(190, 0)
  await fingers.swipe(0, 310)
  await eventually(seen).toEqual([2, 0, 0, 812])
})

test('whoever has enlarged the app reads its messages, and gets to questions and pickers out of his sight', async () => {
  const { phone, pinch, seen, fingers } = await startForTwoFingers()
  const page = await phone.mount('form')
  await page.getByPlaceholder('请选择地点').waitFor()
  await pinch(0, 0)
  // The event is sent straight to the button, so it does not matter whether the enlarged view
  // shows it.
  await page.getByRole('button', { name: '裁判 请选择裁判' }).dispatchEvent('click')
  await phone.toast('暂无裁判')
  const { x, y, width, height } = (await phone.host.getByRole('alert').boundingBox())!
  // From the corner, half of 375 by 812 is in sight, and its middle is at 93.75, rounded to 94,
  // and 203. A message centred on the whole app would be at 188 and 406.
  expect([x + width / 2, y + height / 2].map(Math.round)).toEqual([94, 203])

  await page.getByRole('button', { name: '司放地点 请选择地点' }).dispatchEvent('click')
  await page.getByText('取消').waitFor()
  // Swipes up until the view is at the lower end, where the picker is: 812 less the 406 in sight
  // gives an offset of 406.
  await fingers.swipe(0, -370)
  await fingers.swipe(0, -370)
  await eventually(seen).toEqual([2, 0, 406, 812])
  await page.getByText('取消').click()
  await phone.host.evaluate(() => void window.phone.windows.list.at(-1)!.frame.runtime!.dialogs.alert('已满'))
  await phone.host.getByText('已满').waitFor()
  await fingers.swipe(0, 300)
  await fingers.swipe(0, 300)
  await eventually(seen).toEqual([2, 0, 0, 812])
})

test('two fingers at the top of a list enlarge it, also where one of them has begun to pull', async () => {
  const { phone, seen, fingers } = await startForTwoFingers()
  const page = await phone.open('vexa_home')
  const pulled = () =>
    page
      .locator('.van-pull-refresh__track')
      .first()
      .evaluate((track) => track.style.transform)
  await page.locator('.news-cell').first().waitFor()
  // One finger goes down 40 pixels, enough for the list to start its pull, which shows as a
  // transform on the track.
  await fingers.down([100, 300])
  await fingers.move([100, 320])
  await fingers.move([100, 340])
  expect(await pulled()).not.toBe('')
  await fingers.down([100, 340], [200, 400])
  // The fingers part from 60 to 195 pixels in height and stay 100 apart in width. The list must
  // give up its pull for this, and not take it up again when they lift.
  for (let part = 1; part < 10; part++) await fingers.move([100, 340 + part * 5], [200, 400 + part * 20])
  expect(await pulled()).toBe('')
  await fingers.up()
  expect((await seen())[0]).toBeGreaterThan(1)
  expect(await pulled()).toBe('')
})

test('a map goes on following two fingers, and one finger in an enlarged app', async () => {
  const { phone, pinch, seen, fingers } = await startForTwoFingers()
  const page = await phone.open('tools_track_map_location')
  const scale = () => page.locator('.leaflet-control-scale-line').textContent()
  const place = () => page.locator('.leaflet-map-pane').getAttribute('style')
  await page.locator('.leaflet-tile-loaded').first().waitFor()
  const before = await scale()
  await fingers.down([150, 300], [200, 350])
  // Spreads the fingers from 50 to 158 pixels apart across the map, which has to change its own
  // scale.
  for (let part = 1; part < 10; part++) await fingers.move([150 - part * 6, 300], [200 + part * 6, 350])
  await fingers.up()
  await eventually(scale).not.toBe(before)

  // This pinch, 20 pixels from the top, enlarges the app. One finger on the map afterwards must
  // still move the map's pane, not merely the enlarged view.
  await pinch(180, 20)
  expect((await seen())[0]).toBe(2)
  const start = await place()
  await fingers.swipe(60, 60)
  expect(await place()).not.toBe(start)
})

test('a window that leaves the app is closed, also for a page that never finishes loading', async () => {
  const phone = await startPhone()
  // A handler that does nothing leaves the request open. The page's picture asks for this address,
  // so its `load` event never comes and closing cannot rely on it.
  await phone.host.route('https://bad.example/never', () => {})
  await phone.host.route('https://bad.example/login', (route) =>
    route.fulfill({ contentType: 'text/html', body: '<input type="password"><img src="never">' }),
  )
  const page = await phone.open('about_list')
  await page.getByText('协会简介').evaluate(() => void (location.href = 'https://bad.example/login'))
  await eventually(phone.pages).toEqual(['wox_common_error'])
  expect(await phone.host.locator('iframe[name="about_list"]').count()).toBe(0)
})

test('windows that close while their pages load take the pages with them', async () => {
  const phone = await startPhone()
  await phone.host.evaluate(async () => {
    const { windows } = globalThis.phone
    // More than there are spare frames, each closed at another moment of its loading.
    const opened = Array.from({ length: 12 }, (_, index) => windows.create('about_list', `about${index}`, {}))
    for (const window of opened) {
      window.show()
      // The windows are created together but closed one after the other, so the first has had some
      // 5 ms to load and the last at least 60.
      await new Promise((resolve) => setTimeout(resolve, 5))
      window.close('slide-out-right', 150)
    }
  })
  await eventually(() => phone.host.locator('iframe[title^="about"]').count()).toBe(0)
})

test('in a frame, as another site would have it, the app does not start', async () => {
  const { host, address } = await startPhone()
  const windows = await host.evaluate(async (src) => {
    // The framed copy has the same origin as its host, which is why its `phone` can be read below.
    const frame = document.body.appendChild(Object.assign(document.createElement('iframe'), { src }))
    await new Promise((resolve) => (frame.onload = resolve))
    // Time in which the app could still start, as an empty list right after `load` would prove
    // little.
    await new Promise((resolve) => setTimeout(resolve, 500))
    return (frame.contentWindow as unknown as typeof globalThis).phone.windows.list.length
  }, address)
  expect(windows).toBe(0)
})

test('the page that the user leaves waits loaded for the next tap, with nothing of the last visit', async () => {
  const phone = await startPhone()
  // Gives the address of the spare frame that has been started with a page, or undefined while
  // there is none.
  const waiting = () =>
    phone.host.evaluate(() => globalThis.phone.windows['spares'].find(({ start }) => start)?.address)
  for (const text of ['第一篇', '第二篇']) {
    const page = await phone.open('vexa_common_text_show_new', { Title: '说明', Text: text })
    // The text has to match as a whole, so nothing of the first visit may be left beside the
    // second.
    expect(await page.locator('main').innerText()).toBe(text)
    await phone.back()
    // The next round may begin only when the page waits again, or it would not be tested with a
    // loaded one.
    await eventually(waiting).toBe('vexa_common_text_show_new')
  }
})

test('keys go from the title to the page below it, whichever frame was there first', async () => {
  const phone = await startPhone({ start: '' })
  // Has a frame loaded for the title's page ahead of time, so that it may come before the form's
  // frame in the document, which is what Tab goes by.
  await phone.host.evaluate(() => globalThis.phone.windows.expect('account_login'))
  await eventually(() =>
    phone.host.evaluate(() => globalThis.phone.windows['spares'].some(({ start }) => start)),
  ).toBe(true)
  await phone.open('account_login')
  const form = phone.screen('account_login_sub')
  await form.getByPlaceholder('手机号').waitFor()
  await phone.host.keyboard.press('Tab')
  await phone.host.keyboard.press('Tab')
  await eventually(() => form.locator('input:focus').getAttribute('placeholder')).toBe('手机号')
})
