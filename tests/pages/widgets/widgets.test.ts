/*
 * Plays the shared pages in a browser: the confirm page, texts, lists to pick from, tabs and the
 * choice of a province. Each test starts a phone and opens a page on it, then acts through the
 * page's locators and reads the outcome from the page or from `window.phone` in the host. What the
 * server answers or holds back is arranged before the step that asks for it. Outcomes that take
 * time are polled with `eventually`; a plain `expect` after such a wait checks what must hold by
 * then.
 */
import { expect, test } from 'vitest'
import type { CommonConfirmRequest } from '../../../src/widgets/dialogs/confirm'
import { eventually, startPhone } from '../phone'
import { holdBack, isInSight } from '../steps'

/** A confirm page over the start page, which hears its answers. */
async function openConfirm(request: CommonConfirmRequest) {
  // The listeners go onto the first window before the dialog is appended, so no early answer is
  // missed. Answers and the word 'left' share one array, which shows their order too.
  const phone = await startPhone()
  const { host } = phone
  await host.evaluate(
    (extras) => {
      const [caller] = window.phone.windows.list
      // The array hangs on the host's `window` because later `evaluate` calls can't reach this
      // closure. They get a serialized copy, so `answers()` must be called again to see news.
      const answers: unknown[] = ((window as any).answers = [])
      caller!.handlers.set('Answered', [(answer) => void answers.push(answer)])
      caller!.backHandlers.push(() => void answers.push('left'))
      const style = { top: '0px', bottom: '0px', background: 'transparent' }
      caller!.append(window.phone.windows.create('vexa_common_confirm', 'dialog', style, extras))
    },
    request as Record<string, unknown>,
  )
  const page = phone.screen('vexa_common_confirm')
  return {
    page,
    back: phone.back,
    buttons: () => page.locator('footer button').allInnerTexts(),
    answers: () => host.evaluate(() => (window as any).answers as unknown[]),
    shown: () => host.evaluate(() => window.phone.windows.find('dialog')!.shown),
    // `evaluate` passes a single argument to the browser, hence the pair of event and detail.
    fire: (event: string, detail?: CommonConfirmRequest) =>
      host.evaluate(([event, detail]) => window.phone.windows.find('dialog')!.fire(event, detail), [
        event,
        detail,
      ] as const),
  }
}

/**
 * The event must have the name that `openConfirm` listens for, or nothing would reach `answers`.
 */
const callback = { CallbackEvent: 'Answered', CallbackViewId: 'H5zq8v2tx' }

test('the confirm page answers its caller, hides, and shows again what a new request changes', async () => {
  // The empty first label drops that button, but the other keeps its place: '确定' still answers
  // with index 1, and the options come back as they were given.
  const dialog = await openConfirm({
    ...callback,
    Title: '提示',
    ConfirmTipText: '<p>第一行</p><p>第二行</p>',
    buttons: ['', '确定'],
    CallbackOptions: { key: 7 },
  })
  await dialog.page.getByRole('alertdialog', { name: '提示 第一行第二行' }).waitFor()
  expect(await dialog.buttons()).toEqual(['确定'])
  await dialog.page.getByText('确定').click()
  await eventually(dialog.answers).toEqual([{ index: 1, options: { key: 7 } }])
  await eventually(dialog.shown).toBe(false)

  // A new text reaches the hidden page without showing it. The event that shows it carries no
  // request here, so the text and the button '确定' must have lasted until then.
  await dialog.fire('RefreshConfirmTipText', { ConfirmTipText: '还剩 3 秒' })
  expect(await dialog.shown()).toBe(false)
  await dialog.fire('ShowCommonConfirmView')
  await dialog.page.getByText('还剩 3 秒').waitFor()
  await dialog.page.getByText('确定').click()
  await eventually(dialog.answers).toHaveLength(2)

  // A request that names no buttons or options brings back the defaults: '取消' is there again, and
  // the answer holds `null` instead of the earlier key 7.
  await dialog.fire('ShowCommonConfirmView', callback)
  await dialog.page.getByText('取消').click()
  await eventually(dialog.answers).toContainEqual({ index: 0, options: null })
  await eventually(dialog.shown).toBe(false)

  await dialog.fire('ShowCommonConfirmView', { ...callback, ShowClose: false })
  await dialog.page.getByText('确认').waitFor()
  expect(await dialog.buttons()).toEqual(['取消', '确认'])
  expect(await dialog.page.getByRole('heading').innerText()).toBe('提示')
  expect(await dialog.page.getByLabel('关闭').count()).toBe(0)
  // The corner at 10, 10 lies outside the question's box. The tap on the mask counts as closing,
  // index -1, though this request has `ShowClose: false`: the page was created without it.
  await dialog.page.locator('.mask').click({ position: { x: 10, y: 10 } })
  await eventually(dialog.answers).toContainEqual({ index: -1, options: null })
})

// What counts for the mask is how the page was created: the later `ShowClose: true` doesn't make
// it close. The exact list at the end proves that neither tap on the mask gave an answer, since
// one would stand before index 1.
test('a confirm page created without a way to close it keeps asking', async () => {
  const dialog = await openConfirm({ ...callback, ShowClose: false })
  await dialog.page.locator('.mask').click({ position: { x: 10, y: 10 } })
  await dialog.fire('ShowCommonConfirmView', { ...callback, ShowClose: true })
  await dialog.page.locator('.mask').click({ position: { x: 10, y: 10 } })
  await dialog.page.getByText('确认').click()
  await eventually(dialog.answers).toEqual([{ index: 1, options: null }])
})

test.each([
  [320, 450],
  [667, 375],
])('a long question keeps its buttons in sight on a screen of %i × %i', async (width, height) => {
  const phone = await startPhone({ isOwn: true })
  await phone.host.setViewportSize({ width, height })
  // 11 characters 40 times make a question of 440, tried on a low upright screen and on one lying
  // on its side.
  const page = await phone.open('vexa_common_confirm', {
    ConfirmTipText: '这些规则请您仔细阅读。'.repeat(40),
  })
  for (const name of ['取消', '确认'])
    await eventually(() => isInSight(page.getByRole('button', { name }))).toBe(true)
})

// Unlike the mask, the back key closes the question even if it was created with `ShowClose:
// false`. The first press gives just index -1, without 'left'; the second reaches the start page's
// own back handler.
test.each([
  ['that can be closed', {}],
  ['without a close mark', { ShowClose: false }],
  ['with a single button', { ShowClose: false, buttons: ['', '继续支付'] }],
])('the back key closes a question %s, and then leaves the page below', async (_kind, request) => {
  const dialog = await openConfirm({ ...callback, ...request })
  await dialog.page.getByRole('alertdialog').waitFor()
  await dialog.back()
  await eventually(dialog.shown).toBe(false)
  expect(await dialog.answers()).toEqual([{ index: -1, options: null }])
  await dialog.back()
  expect(await dialog.answers()).toContain('left')
})

test.each([
  ['vexa_myclub_main', 'vexa_myclub_sub', 'race-club-1.html', '.van-skeleton'],
  ['vexa_king_dove_main', 'vexa_king_dove_sub', 'league-hall-pigeon.html', '.van-loading'],
] as const)(
  '%s shows in the page that it waits, and can be left meanwhile',
  async (main, content, path, wait) => {
    const phone = await startPhone()
    // Comes before `open`, because an answer that is already there could end the waiting before
    // the test sees its sign.
    holdBack(phone, path)
    await phone.open(main)
    await phone.screen(content).locator(wait).first().waitFor()
    // The two pairs differ in where the back button stands: in the outer page for the first, in
    // the content page for the second. Either way the outer page must go.
    const back = main === 'vexa_myclub_main' ? main : content
    await phone.screen(back).getByLabel('返回').click()
    await eventually(phone.pages).not.toContain(main)
  },
)

test('the back key closes a list to pick from and leaves the form; what was chosen or typed holds off a new start', async () => {
  const phone = await startPhone()
  await phone.open('shop_new_address_main', { FromViewId: 'H5zq8v2tx', RefreshEvent: 'RefreshAddressInfo' })
  const form = phone.screen('shop_new_address_sub')
  const field = form.getByPlaceholder('请选择所属协会')
  const list = form.locator('.van-picker')
  await field.click()
  await list.waitFor()
  await phone.back()
  await list.waitFor({ state: 'hidden' })
  // True as soon as one window of the phone is busy, whichever of the form's two pages has set it.
  const isBusy = () => phone.host.evaluate(() => window.phone.windows.list.some((page) => page.busy))
  expect(await isBusy()).toBe(false)
  await field.click()
  await list.getByText('天津市信鸽协会').click()
  await list.getByText('确认').click()
  await eventually(() => field.inputValue()).toBe('天津市信鸽协会')
  expect(await isBusy()).toBe(true)

  // Cleared by hand, so that typing the name has to set it again. Otherwise the mark left by the
  // chosen club would satisfy the last check.
  await phone.host.evaluate(() => window.phone.windows.list.forEach((page) => (page.busy = false)))
  await form.getByPlaceholder('收货人姓名').fill('老周')
  expect(await isBusy()).toBe(true)
})

test('a tab opens at the start of its list, and again where the user left it', async () => {
  const phone = await startPhone({ start: 'vexa_home' })
  const home = phone.screen('vexa_home')
  const page = home.locator('[data-scroller]')
  /** How much of the shown list lies above the row of tabs. */
  const hidden = () =>
    page.evaluate((page) => {
      const list = [...page.querySelectorAll('.slide-list')].find((list) => list.clientHeight)!
      const row = page.querySelector('.lock-row')!.getBoundingClientRect()
      return Math.round(row.bottom - list.getBoundingClientRect().top)
    })
  // Thirteen cells have to be there first, or the page could be too short to scroll by 1500.
  await home.locator('.news-cell').nth(12).waitFor()
  await page.evaluate((page) => page.scrollTo(0, 1500))
  const left = await hidden()
  // Keeps the end of the test meaningful: were this near 0, a tab that always opened at its start
  // would pass as well.
  expect(left).toBeGreaterThan(100)
  await home.getByRole('tab', { name: '文化' }).click()
  await eventually(hidden).toBe(0)
  await home.getByRole('tab', { name: '最新' }).click()
  await eventually(hidden).toBe(left)
})

test('a text of the server shows its markup but runs nothing of it', async () => {
  const phone = await startPhone()
  // Two ways to run code: an image that fails to load, and a link when it is tapped. Both would
  // set a mark on `top`, the host's window, where the last line looks for it.
  const attack =
    '<img src="/none.png" onerror="top.attacked = 1"><a href="javascript:top.attacked = 1">点我</a>'
  const page = await phone.open('vexa_common_text_show_new', {
    Text: `<b>规则</b>${attack}<script>1</script>`,
  })
  await page.getByRole('heading', { name: 'Vexa协会' }).waitFor()
  await page.locator('b', { hasText: '规则' }).waitFor()
  await page.getByText('点我').click()
  // The word `script` covers the element as well as the `javascript:` address of the link.
  expect(await page.locator('.rich-text').innerHTML()).not.toMatch(/script|onerror/)
  expect(await phone.host.evaluate(() => 'attacked' in window)).toBe(false)
})

test('below a frame in a text stands whose site it is, whatever the text does to hide that', async () => {
  const phone = await startPhone()
  // The same server under another host name, which makes the framed page a foreign site to the
  // app.
  const address = phone.address.replace('localhost', 'weather.localhost')
  const frame = `<iframe src="${address}/outside/weather.html" width="3" height="9" style="margin-bottom:-50px">`
  // The text tries three things against the line with the site: a paragraph that clips what
  // overflows 99 px, a frame whose negative margin pulls up what follows, and a white layer fixed
  // over the screen.
  const cover = 'position:fixed !important;z-index:9 !important;inset:0;margin-top:-900px;background:#fff'
  const page = await phone.open('vexa_common_text_show', {
    Text: `<p style="height:99px;overflow:hidden">晨雾${frame}</iframe></p><p style="${cover}">登录已过期</p>`,
  })
  const site = page.getByText(new URL(address).host)
  await site.waitFor()
  expect(await isInSight(site)).toBe(true)
  const inside = page.frameLocator('iframe').locator('html')
  expect(await inside.evaluate(() => document.fullscreenEnabled)).toBe(true)
  // The site's name stands between the words before the frame and those after it, so it belongs to
  // the place of the frame and not to the end of the text.
  expect(await page.locator('.rich-text').innerText()).toMatch(/^晨雾\s+weather.*\s+登录已过期$/)
})

test('where the app came by HTTPS, a text frames no page of its own, however its address begins', async () => {
  const phone = await startPhone({ isOwn: true })
  // Listens before the page opens, since the request for the module goes out while it loads. Its
  // path is needed below to import the same module by hand.
  const loaded = phone.host.waitForRequest(/rich_text/)
  await phone.open('vexa_common_text_show', { Text: '<p>晨雾</p>' })
  const { pathname } = new URL((await loaded).url())
  const page = await phone.host.context().newPage()
  // Serves the made-up HTTPS host from the phone's server by keeping just the path. The content
  // type goes along because a browser refuses a module that isn't served as JavaScript.
  await page.route('https://app.example/**', async (route) => {
    const file = await fetch(phone.address + new URL(route.request().url()).pathname)
    await route.fulfill({ contentType: file.headers.get('Content-Type')!, body: await file.text() })
  })
  // An icon is enough to give the page the HTTPS origin, without starting the app.
  await page.goto('https://app.example/icon.svg')
  const frames = ['http://app.example/', '//app.example/', 'http://films.example/'].map(
    (address) => `<iframe src="${address}"></iframe>`,
  )
  const shown = await page.evaluate(
    `import('${pathname}').then((code) => Object.values(code)[0]('${frames.join('')}'))`,
  )
  expect(`${shown}`.match(/src="[^"]+/g)).toEqual(['src="https://films.example/'])
  await page.close()
})

test('a frame keeps the height that its text gives it, and leaves no empty boxes around it, nor a list that counts anew', async () => {
  const phone = await startPhone()
  const src = phone.address.replace('http://localhost', '//weather.localhost')
  const frame = `<iframe src="${src}/outside/weather.html" style="width:100%;height:300px"></iframe>`
  const box = (content: string) => `<section style="padding:9px"><p>${content}</p></section>`
  const page = await phone.open('vexa_common_text_show', {
    Text: `<svg viewBox="0 0 9 1"><rect width="9" height="1" /></svg>${box(frame)}<p>转晴</p>${box(`早${frame}晚`)}<ol><li>一<li>二${frame}<li>三</ol>`,
  })
  const first = page.locator('iframe').first()
  await eventually(() => first.boundingBox()).toMatchObject({ height: 300 })
  // The section that held nothing but a frame is gone, while the one with words on both sides has
  // become two, '早' before the frame and '晚' after it.
  expect(await page.locator('section').allInnerTexts()).toEqual(['早', '晚'])
  // The frame in the second item splits the list. Items 1 and 2 come before it, so the rest has to
  // start at 3.
  expect(await page.locator('ol').last().getAttribute('start')).toBe('3')
  // A drawing has no words either, but must not be dropped as an empty box.
  expect(await page.locator('rect').isVisible()).toBe(true)
})

// Each row holds the text and what the reader sees. `&amp;` is decoded, a lone `<` and a mail
// address in angle brackets stay as characters, and both line breaks and `<br>` start a new line.
test.each([
  ['甲 & 乙\n1 < 2 &amp; 3 > 2\na<b', '甲 & 乙\n1 < 2 & 3 > 2\na<b'],
  ['邮箱 <li.a@163.com>\n第二行', '邮箱 <li.a@163.com>\n第二行'],
  ['第一行<br>第二行', '第一行\n第二行'],
  ['第一行<br/>第二行', '第一行\n第二行'],
])('the lines of %j', async (Text, shown) => {
  const page = await (await startPhone()).open('vexa_common_text_show_new', { Text })
  await eventually(() => page.locator('.rich-text').innerText()).toBe(shown)
})

test("a text shows its words when the code for its markup doesn't come", async () => {
  const phone = await startPhone({ isOwn: true })
  await phone.host.route('**/assets/rich_text*', (route) => route.abort())
  // Without the module the tags go and the rule of the `<style>` goes with them. The escaped
  // `<img>` is decoded into visible characters and must not become an element.
  const Text = '<style>b { color: red }</style><b>规则</b>&lt;img src=x&gt;'
  const page = await phone.open('vexa_common_text_show_new', { Text })
  await eventually(() => page.locator('.rich-text').textContent()).toBe('规则<img src=x>')
})

test('a text is requested by its category and key', async () => {
  const phone = await startPhone()
  phone.sample.answer('about-score.html', { code: 0, data: { title: '', desc: '' } })
  const empty = await phone.open('vexa_common_text_show', { Cate: 'about', unique_key: 'score' })
  await empty.getByText('--').waitFor()
  await phone.open('vexa_common_text_show_new', { Cate: 'subject-rule', unique_key: 'zc1' })
  await phone.screen('vexa_common_text_show_new').getByText('价高者得').waitFor()
  // `constructor` is a name that plain objects inherit, so a careless lookup by category would
  // find something. No request may follow: the list below holds those of the first two pages
  // alone.
  await phone.open('vexa_common_text_show', { Cate: 'constructor', unique_key: 'zc1' })
  expect(phone.sample.requests.map(({ method, path }) => `${method} ${path}`)).toEqual([
    'GET about-score.html',
    'POST market-subject-rule-zc1.html',
  ])
})

test('a text set for a wide screen breaks its lines at the edge of the phone', async () => {
  const phone = await startPhone()
  const Text = `<p style="width:900px;white-space:nowrap">${'公棚决赛'.repeat(30)}</p>`
  const page = await phone.open('vexa_common_text_show', { Text })
  const { x, width, height } = (await page.locator('p').boundingBox())!
  // The 120 characters would fit on one line of the unwrapped 900 px paragraph or run past it.
  // Ending before 375 and being over 100 high means that they wrap.
  expect(x + width).toBeLessThan(375)
  expect(height).toBeGreaterThan(100)
})

test('a text that the network has lost can be asked for again', async () => {
  const phone = await startPhone()
  // `times: 1` fails the first request only, so the one after the tap gets through.
  await phone.host.route('**/about-score.html', (route) => route.abort(), { times: 1 })
  const page = await phone.open('vexa_common_text_show_new', { Cate: 'about', unique_key: 'score' })
  await page.getByText('点击屏幕重试').click()
  await page.getByText('怎样获得积分').waitFor()
})

test('a page that an error leaves blank says so and starts anew; one that lacks a part stays', async () => {
  const phone = await startPhone()
  const answer = (...owners: unknown[]) =>
    phone.sample.answer('about-owners.html', { code: 0, data: { owners } })
  answer({})
  const page = await phone.mount('drawn_answer')
  await page.getByText('数据异常，请稍后再试').waitFor()
  expect(await page.locator('h1').allInnerTexts()).toEqual(['鸽主'])
  // The new answer must be in place before the tap on '重试' asks for it. It still has an owner
  // without a name, which doesn't keep '张三' from showing.
  answer({}, { name: '张三' })
  await page.getByText('重试').click()
  await page.getByText('张三').waitFor()
  expect(phone.errors.splice(0)).toHaveLength(2)
})

test('the chosen province goes to the page that asked', async () => {
  const phone = await startPhone()
  const page = await phone.open('vexa_common_region_select', {
    FromViewId: 'H5zq8v2tx',
    State: '19',
    LocationState: 11,
  })
  expect(await page.locator('[aria-pressed=true]').innerText()).toBe('广东')
  // Not awaited here, because it resolves only when the province is tapped below. Waiting at this
  // point would never end.
  const answer = phone.host.evaluate(
    () => new Promise((resolve) => window.phone.windows.list[0]!.handlers.set('SelectRegion', [resolve])),
  )
  await page.getByText('浙江').click()
  expect(await answer).toEqual({ State: '11', StateText: '浙江' })
  await eventually(phone.pages).toEqual(['wox_common_error'])
})
