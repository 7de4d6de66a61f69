/*
 * Checks how pages made for fingers behave under a mouse, a wheel and a keyboard. Most tests start
 * a desktop phone, wait through `followsMouse` until the page is ready for the mouse, and then
 * press, move and release in small steps. `drag` bundles that sequence for the tests of lists,
 * tables and rows. What a gesture did is read from positions and scroll offsets, and the list of
 * open pages shows whether it was also taken for a tap. Since the effects come late, they are
 * polled with `eventually`.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { people } from '../../../sample/world'
import { eventually, startPhone } from '../phone'

/**
 * Chromium has no `createTouch` of its own any more, so its presence is taken as the sign that the
 * script for the mouse has run in this frame. A gesture made earlier would be lost.
 */
const followsMouse = (element: Locator) => element.evaluate(() => 'createTouch' in document)

/**
 * Pulls the middle of an element by so many pixels; negative numbers go left or up. The box is
 * read after `hover`, which may scroll the element into view and so change its place.
 */
async function drag({ mouse }: Page, element: Locator, right: number, down: number) {
  await eventually(() => followsMouse(element)).toBe(true)
  await element.hover()
  const box = (await element.boundingBox())!
  await mouse.down()
  await mouse.move(box.x + box.width / 2 + right, box.y + box.height / 2 + down, { steps: 8 })
  await mouse.up()
}

test('a mouse pulls a list down and swipes a row aside, and opens nothing by that', async () => {
  const phone = await startPhone({ as: people[0]!, isDesktop: true })
  const api = `${new URL(phone.host.url()).origin}/api/`
  const feed = await phone.open('tabbar_home_news_common', {
    HomeReqUrl: `${api}home-home.html`,
    PrevReqUrl: `${api}home-prev-all-@PAGE.html`,
    NextReqUrl: `${api}home-next-all-@PAGE.html`,
    NewsDataType: 'recommend',
  })
  await drag(phone.host, feed.locator('.news-cell img').first(), 0, 70)
  // Only pulling down asks for the address given as `PrevReqUrl`, so this request proves that the
  // list took the gesture.
  await eventually(() => phone.sample.requests.some(({ path }) => path.startsWith('home-prev'))).toBe(true)
  expect(await phone.pages()).not.toContain('read_news')

  const book = await phone.open('address/view_address')
  await drag(phone.host, book.locator('article').first(), -140, 0)
  // The button lies beside the row and can be clicked only once the row has been pulled aside.
  await book.getByText('删除地址').first().click()
  await phone.host.getByText('您确定要删除地址吗？').waitFor()
})

test('a mouse moves a wide table and opens no row, also beside a screen that takes fingers', async () => {
  // Runs before the page's own scripts and makes `'ontouchstart' in window` true, as on a computer
  // with a touch screen.
  const prepare = (host: Page) => host.addInitScript(() => void (window.ontouchstart = null))
  const phone = await startPhone({ isDesktop: true, prepare })
  await phone.open('vexa_live_match_channel_main', { PlatformType: 'tianxiang' })
  const table = phone.screen('vexa_live_match_channel_sub').locator('.slide-table')
  await table.getByRole('cell').first().waitFor()
  await drag(phone.host, table, -150, 0)
  // The table follows pixel for pixel: 150 to the left give an offset of 150.
  await eventually(() => table.evaluate(({ scrollLeft }) => scrollLeft)).toBe(150)
  expect(await phone.pages()).toHaveLength(3)
})

test('at a computer, nothing loses room to scroll bars, and a row that runs on sideways is dragged', async () => {
  const phone = await startPhone({ isDesktop: true })
  const mall = await phone.open('vexa_online_mall_new')
  const coupons = mall.locator('.coupon-row')
  await drag(phone.host, coupons, -150, 0)
  await eventually(() => coupons.evaluate(({ scrollLeft }) => scrollLeft)).toBe(150)
  expect(await phone.pages()).toHaveLength(2)
  const lost = await mall
    .locator('body')
    .evaluate(() => [...document.querySelectorAll('main')].map((area) => area.offsetWidth - area.clientWidth))
  // The difference between outer and inner width is what a scroll bar would take. The single zero
  // also says that the page has exactly one `main`.
  expect(lost).toEqual([0])
})

test('Tab and Enter open a picker, and the wheel and the arrow keys turn its drums', async () => {
  const phone = await startPhone({ isDesktop: true })
  const form = await phone.mount('form')
  await eventually(() => followsMouse(form.locator('body'))).toBe(true)
  await form.getByText('2026年').focus()
  await form.getByText('2026年').press('Tab')
  await form.locator(':focus').press('Tab')
  // From the year, the focus has moved on by two stops to the field whose picker Enter now opens.
  await form.locator(':focus').press('Enter')
  const drum = form.locator('.van-picker-column').first()
  await drum.hover()
  const chosen = () => drum.locator('[class*=selected]').innerText()
  const first = await chosen()
  await phone.host.mouse.wheel(0, 100)
  await eventually(chosen).not.toBe(first)
  // Keeps the turn back apart from the first one; it must end on the option where the drum began.
  await phone.host.waitForTimeout(300)
  await phone.host.mouse.wheel(0, -100)
  await eventually(chosen).toBe(first)

  await drum.locator('[class*=selected]').press('ArrowDown')
  await eventually(chosen).not.toBe(first)
  await phone.host.keyboard.press('Tab')
  // One Tab leads from the chosen option of a drum to the chosen one of the next, not through all
  // its rows.
  await form.locator('.van-picker-column').nth(1).locator('[class*=selected]:focus').waitFor()
})

test('a city is chosen with the keyboard alone', async () => {
  const phone = await startPhone({ as: people[0]!, isDesktop: true })
  await phone.open('shop_new_address_main', {})
  const form = phone.screen('shop_new_address_sub')
  await eventually(() => followsMouse(form.locator('body'))).toBe(true)
  const row = form.getByRole('button', { name: '请选择所在城市' })
  await row.press('Enter')
  await form.getByRole('menuitemradio', { name: '北京市' }).waitFor()
  const { keyboard } = phone.host
  // Tabs until a list item has the focus, then goes one down and chooses it. It tabs at least
  // once, because on the second call the focus may still be on the city just chosen. The option
  // asked for must therefore be the one after the item where the list is entered, as 天津市 is after
  // 北京市.
  async function goTo(option: string) {
    const focused = form.locator('li:focus')
    do await keyboard.press('Tab')
    while (!(await focused.count()))
    await focused.press('ArrowDown')
    expect(await focused.innerText()).toBe(option)
    await focused.press('Enter')
  }
  await goTo('天津市')
  // The districts come after the city is chosen; tabbing before they are drawn could end in the
  // list of cities.
  await form.getByRole('menuitemradio', { name: '和平区' }).waitFor()
  await goTo('河东区')
  await form.getByRole('button', { name: '请选择所在城市 天津市河东区' }).waitFor()
})

test('a banner shows nothing of the next one, and the panel beside the phone gives way to it', async () => {
  const { host, screen } = await startPhone({ isDesktop: true, start: '' })
  const banner = screen('vexa_home').locator('.wide-slider').first()
  const widths = () =>
    banner.evaluate((banner) =>
      [banner, banner.querySelector('.van-swipe-item')!].map((box) => box.getBoundingClientRect().width),
    )
  // A slide of fractional width, or one narrower than its box, would leave a strip at the edge
  // where the next banner shows.
  await eventually(async () => {
    const [box, slide] = await widths()
    return Number.isInteger(slide) && slide! >= box!
  }).toBe(true)

  const panel = host.locator('.scenes[open]')
  await panel.waitFor()
  await host.setViewportSize({ width: 900, height: 700 })
  // The selector asks for the `open` attribute, so a panel that is merely folded up counts as
  // detached.
  await panel.waitFor({ state: 'detached' })
})

test('after a scene of the panel, the next key is typed in the phone', async () => {
  const phone = await startPhone({ isDesktop: true })
  const field = (await phone.open('account_login_sub')).getByPlaceholder('手机号')
  await field.click()
  // These clicks lie outside the page's frame and would take the focus from the field; the key
  // goes to whatever has it.
  await phone.host.getByText('网络', { exact: true }).click()
  await phone.host.getByText('下一个应答迟到五秒').click()
  await phone.host.keyboard.type('7')
  await eventually(() => field.inputValue()).toBe('7')
})

test.each([true, false])('only a desktop loads the script for the mouse: %s', async (isDesktop) => {
  const phone = await startPhone({ isDesktop })
  const asked: string[] = []
  // Hears only what is requested from here on, so the start page's own scripts do not count.
  phone.host.on('request', (request) => asked.push(request.url()))
  await phone.open('about_list')
  // The page reports itself two seconds after it would have asked for the script.
  await eventually(() => asked.some((address) => /r\.php.*about_list/.test(address))).toBe(true)
  expect(asked.some((address) => address.includes('mouse_as_finger'))).toBe(isDesktop)
})

test('a click counts though the hand slips, also on what a swiper carries', async () => {
  const phone = await startPhone({ isDesktop: true })
  const { mouse } = phone.host
  // Presses in the middle and lets go six pixels further right and down, which must still count as
  // a click.
  async function slip(element: Locator) {
    await eventually(() => followsMouse(element)).toBe(true)
    const { x, y, width, height } = (await element.boundingBox())!
    const [left, top] = [x + width / 2, y + height / 2]
    await mouse.move(left, top)
    await mouse.down()
    await mouse.move(left + 6, top + 6, { steps: 3 })
    await mouse.up()
  }
  const login = await phone.open('account_login_sub')
  await slip(login.getByRole('button', { name: '登录', exact: true }))
  // The message about the missing consent proves that the button was pressed, without signing
  // anybody in.
  await phone.toast('请先勾选同意后再登录')

  await phone.open('mall/corvel/genuine_subject_index')
  const home = phone.screen('mall/corvel/genuine_subject_home')
  await home.getByRole('tab', { name: '合作商家' }).click()
  const pigeon = home.locator('.swiper-slide-active')
  await pigeon.scrollIntoViewIfNeeded()
  const before = await phone.pages()
  await slip(pigeon)
  await eventually(phone.pages).not.toEqual(before)
})

test('a mouse at a tablet drags the scoreboard, and opens nothing by that', async () => {
  const phone = await startPhone()
  const { mouse } = phone.host
  const board = await phone.open('china_cup_scoreboard', { Cate: 'chinacup' })
  const name = board.locator('tbody .name button').nth(5)
  await name.hover()
  const before = await phone.pages()
  const { x, y } = (await name.boundingBox())!
  await mouse.down()
  await mouse.move(x + 20, y - 20, { steps: 3 })
  await mouse.up()
  // The pull runs from the middle of the name to 20 pixels above its top edge: for a name 30 high
  // that makes 35 pixels, enough to move it up by more than 20.
  await eventually(async () => (await name.boundingBox())!.y).toBeLessThan(y - 20)
  expect(await phone.pages()).toEqual(before)
})

test('a long press on the screen of a laptop is a tap', async () => {
  const phone = await startPhone({ isDesktop: true })
  const page = await phone.mount('taps')
  await eventually(() => followsMouse(page.locator('body'))).toBe(true)
  // Windows tells the page of one, but Chromium without a screen doesn't.
  await page.locator('main').evaluate((main: HTMLElement) => {
    // Sends the event at the moment the finger lands, so the press has to end as a tap although a
    // context menu was announced.
    main.addEventListener('pointerdown', ({ target, clientX, clientY }) => {
      const options = { bubbles: true, cancelable: true, clientX, clientY }
      target!.dispatchEvent(new MouseEvent('contextmenu', options))
    })
  })
  const devtools = await phone.host.context().newCDPSession(phone.host)
  // Without touch emulation the page would not receive the synthetic finger. It rests for 700
  // milliseconds, long enough for a long press.
  await devtools.send('Emulation.setTouchEmulationEnabled', { enabled: true })
  const { x, y } = (await page.getByRole('checkbox').boundingBox())!
  await devtools.send('Input.synthesizeTapGesture', {
    x: Math.round(x + 10),
    y: Math.round(y + 10),
    duration: 700,
    gestureSourceType: 'touch',
  })
  await eventually(() => page.getByRole('checkbox').getAttribute('aria-checked')).toBe('true')
})

test('a drum turns as far as a stroke goes, and with each notch of a wheel', async () => {
  const phone = await startPhone({ isDesktop: true })
  const form = await phone.mount('form')
  await eventually(() => followsMouse(form.locator('body'))).toBe(true)
  await form.getByPlaceholder('请选择地点').click()
  const drum = form.locator('.van-picker-column').first()
  // The position of the chosen option, counted from zero, or -1 while none is marked.
  const chosen = () =>
    drum.locator('li').evaluateAll((all) => all.findIndex((li) => /selected/.test(li.className)))
  // The three gestures build on each other. Sideways, 20 events bring 40 pixels down but 240
  // across, and the drum stays at 0. The stroke brings 240 down and turns it to 3. Three notches
  // back, 50 milliseconds apart, take it to 0 again, one option each. The start times lie far
  // apart, so no gesture can pass for the continuation of another.
  const sideways = { deltaX: 12, deltaY: 2, every: 16, count: 20 }
  const stroke = { deltaX: 2, deltaY: 12, every: 16, count: 20 }
  const firefoxWheel = { deltaY: -48, every: 50, count: 3 }
  for (const [start, wheel, option] of [
    [1e6, sideways, 0],
    [2e6, stroke, 3],
    [3e6, firefoxWheel, 0],
  ] as const) {
    await drum.evaluate(
      async (drum, { start, wheel: { every, count, ...delta } }) => {
        for (let index = 0; index < count; index++) {
          const event = new WheelEvent('wheel', { ...delta, bubbles: true })
          // An event's time stamp is read-only, so a property of its own covers it. The rhythm of
          // the gesture lies in these numbers, not in the real pauses between the events.
          Object.defineProperty(event, 'timeStamp', { value: start + index * every })
          drum.dispatchEvent(event)
          await new Promise((done) => setTimeout(done))
        }
      },
      { start, wheel },
    )
    await eventually(chosen).toBe(option)
  }
})

test('after a right click, which a Mac never ends, nothing hangs on the mouse', async () => {
  const phone = await startPhone({ isDesktop: true })
  const { mouse } = phone.host
  const board = await phone.open('china_cup_scoreboard', { Cate: 'chinacup' })
  await eventually(() => followsMouse(board.locator('body'))).toBe(true)
  const name = board.locator('tbody .name button').nth(5)
  await name.hover()
  const before = (await name.boundingBox())!
  // The flag turns to 1 if the page gets even one touch move, so nothing translated from the mouse
  // can slip by.
  await board.locator('body').evaluate(() => {
    Object.assign(window, { moves: 0 })
    addEventListener('touchmove', () => Object.assign(window, { moves: 1 }))
  })
  // There is deliberately no release: the moves that follow happen with the right button still
  // down.
  await mouse.down({ button: 'right' })
  await mouse.move(before.x - 60, before.y, { steps: 3 })
  await phone.host.waitForTimeout(100)
  expect(await name.boundingBox()).toEqual(before)
  expect(await board.locator('body').evaluate(() => (window as unknown as { moves: number }).moves)).toBe(0)
})

test('a file that is dropped does nothing, on a page and beside the phone, but on a file field', async () => {
  const phone = await startPhone({ isDesktop: true })
  const page = await phone.mount('form')
  const isRefused = (place: Locator) =>
    place.evaluate((place) => {
      const dataTransfer = new DataTransfer()
      dataTransfer.items.add(new File([], 'photo.jpg'))
      const drop = new DragEvent('drop', { dataTransfer, bubbles: true, cancelable: true })
      // `dispatchEvent` returns false when a listener has cancelled the event. Cancelling a drop
      // keeps the browser from opening the file in place of the page.
      return !place.dispatchEvent(drop)
    })
  expect(await isRefused(page.locator('body'))).toBe(true)
  expect(await isRefused(phone.host.locator('body'))).toBe(true)
  // The field is added after the page has started, so the decision must be made from the target at
  // the time of the drop.
  await page.locator('body').evaluate((body) => body.insertAdjacentHTML('beforeend', '<input type="file">'))
  expect(await isRefused(page.locator('[type=file]'))).toBe(false)
})

test('with a contrast theme, an empty checkbox shows no tick, and a switch can be seen', async () => {
  const phone = await startPhone({ isDesktop: true })
  await phone.host.emulateMedia({ forcedColors: 'active' })
  const styleOf = (element: Locator, name: 'color' | 'backgroundColor') =>
    element.evaluate((element, name) => getComputedStyle(element)[name], name)
  const settings = await phone.open('system_set_main')
  const [track, knob] = ['.van-switch', '.van-switch__node'].map((part) => settings.locator(part))
  // Such a theme replaces the page's own colours; if both parts got the same one, the knob could
  // not be told from its track.
  expect(await styleOf(track!, 'backgroundColor')).not.toBe(await styleOf(knob!, 'backgroundColor'))
  const login = await phone.open('account_login_sub')
  // The tick is always in the page and hidden only by being transparent, which a contrast theme
  // would override with its text colour.
  expect(await styleOf(login.locator('.van-checkbox__icon .van-icon'), 'color')).toBe('rgba(0, 0, 0, 0)')
})
