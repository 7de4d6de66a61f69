/*
 * These tests mount fixture pages with tabs and check which pages exist, which are on top and
 * where they stand. Each page is a frame named after it, and the browser's own phone object keeps
 * the list of windows, so most checks read that list or a frame's box. Opening and closing take
 * time, hence the polling before exact comparisons. The last test deals with tabs whose lists
 * share one scroller within a single page.
 */
import { expect, test } from 'vitest'
import { eventually, startPhone } from '../phone'

type Phone = Awaited<ReturnType<typeof startPhone>>

/**
 * Inside the callback, phone is the browser's global and not the test's object, of which only the
 * host is taken here. Where a test has its own phone constant, globalThis is needed to reach the
 * same global.
 */
const onTop = ({ host }: Phone) =>
  host.evaluate(() => phone.windows.list.filter((window) => window.onTop).map(({ frame }) => frame.name))
const frame = ({ host }: Phone, page: string) => host.locator(`iframe[name="${page}"]`)

test('a tab is created when it is first shown, lies below its row, and is on top only while it is seen', async () => {
  const phone = await startPhone()
  const page = await phone.mount('tab_pages')
  // Only the first tab has its page so far; the others come when they are shown.
  await eventually(phone.pages).toEqual(['wox_common_error', 'fixtures/tab_pages', 'fixtures/owners'])

  await page.getByRole('tab', { selected: true }).press('ArrowRight')
  await phone.host.keyboard.press('Enter')
  await phone.screen('wox_common_empty_view').getByText('暂无说明').waitFor()
  const row = (await page.getByText('搜索').boundingBox())!
  // The page begins at a whole pixel, so the row's lower edge is rounded before the two are
  // compared.
  await eventually(async () => (await frame(phone, 'wox_common_empty_view').boundingBox())!.y).toBe(
    Math.round(row.y + row.height),
  )
  expect(await onTop(phone)).toEqual(['fixtures/tab_pages', 'wox_common_empty_view'])

  // The last of these taps needs a login, so the login page comes up instead of the tab's own.
  for (const name of ['鸽主', '关闭的', '我的']) await page.getByRole('tab', { name }).click()
  await eventually(() => onTop(phone)).toContain('account_login')
  expect(await onTop(phone)).not.toContain('fixtures/owners')
  await phone.back()
  await eventually(() => onTop(phone)).toEqual(['fixtures/tab_pages', 'fixtures/owners'])
  // Leaving the login page returns to the tab shown before it. Four pages remain: the error page,
  // the one with the tabs, and the two tabs that were really shown; "关闭的" has added none.
  expect(await page.getByRole('tab', { selected: true }).textContent()).toBe('鸽主')
  expect(await phone.pages()).toHaveLength(4)

  await phone.host.evaluate(() => {
    // The state is stored before the event is fired, so that whoever hears it finds the login
    // done. The tab that was refused then opens without another tap.
    globalThis.phone.storage.setItem('LoginState', 'true')
    globalThis.phone.windows.find('tab_pages')!.fire('FixtureLoggedIn')
  })
  await page.getByRole('heading', { name: '我的' }).waitFor()
})

test('the screen stays on until the page that asked for it closes', async () => {
  const phone = await startPhone({ isOwn: true })
  await phone.host.evaluate(() => {
    const request = async () => {
      document.body.dataset.awake = 'yes'
      return { release: () => (document.body.dataset.awake = 'no') }
    }
    Object.defineProperty(navigator, 'wakeLock', { value: { request } })
  })
  await phone.mount('tab_pages')
  await phone.host.locator('body[data-awake=yes]').waitFor({ state: 'attached' })
  await phone.back()
  await phone.host.locator('body[data-awake=no]').waitFor({ state: 'attached' })
})

test('a half screen covers the whole screen, begins at its top, and hides by mask, back key and close mark', async () => {
  const phone = await startPhone()
  await phone.mount('tab_pages')
  const owners = phone.screen('fixtures/owners')
  const panel = phone.screen('fixtures/owner_panel')
  const middle = panel.locator('main')
  const ways = [
    ['张三', () => phone.host.mouse.click(180, 20)],
    ['李四', phone.back],
    ['张三', () => panel.getByRole('button', { name: '关闭' }).click()],
    ['李四', () => panel.getByRole('button', { name: '确定' }).click()],
  ] as const
  // Each round scrolls the panel to 300 before leaving, so the next one can only begin at 0 if
  // opening resets it. The names alternate, so text left from the round before can't pass for the
  // new one.
  for (const [name, leave] of ways) {
    await owners.getByText(name).click()
    await panel.getByText(`鸽主${name}`).click()
    await eventually(() => middle.evaluate((middle) => middle.scrollTop)).toBe(0)
    await middle.evaluate((middle) => middle.scrollTo(0, 300))
    // The half screen leaves the pages below it on top as well; it is added to them instead of
    // taking their place.
    expect(await onTop(phone)).toEqual(['fixtures/tab_pages', 'fixtures/owners', 'fixtures/owner_panel'])
    await leave()
    await frame(phone, 'fixtures/owner_panel').waitFor({ state: 'hidden' })
  }
  // Four rounds, but only three count as leaving.
  await owners.getByText('离开3次').waitFor()
  await phone.back()
  // Closing the page with the tabs takes its tab and the hidden panel along.
  await eventually(phone.pages).toEqual(['wox_common_error'])
})

test('tabs of lists: the first loads whatever the start, options reach their list, each keeps its place', async () => {
  const phone = await startPhone()
  const page = await phone.mount('shop_tabs')
  const tab = (name: string) => page.getByRole('tab', { name })
  const scroller = page.locator('[data-scroller]')
  const position = () => scroller.evaluate((element) => element.scrollTop)

  await tab('资质').click()
  await page.getByText('首页的店/seller').waitFor()
  expect(await page.getByRole('tab').allTextContents()).toEqual(['首页', '资质', '商品', '拍品'])
  // The tap on "资质" has brought up its text, yet the selected tab is "商品".
  expect(await page.getByRole('tab', { selected: true }).textContent()).toBe('商品')
  // The list of "拍品" stays unloaded until its tab is shown.
  expect(await page.getByText('拍品1 ').count()).toBe(0)

  await page.getByText('价格').click()
  await page.getByText('商品1 price').waitFor()

  await scroller.evaluate((element) => element.scrollTo(0, 900))
  await page.locator('.lock-row.active').waitFor()
  // The two tabs that weren't scrolled begin at 200, and "商品" comes back to the 900 it was left
  // at, although all of them move the same scroller.
  for (const [name, place] of [
    ['拍品', 200],
    ['首页', 200],
    ['商品', 900],
  ] as const) {
    // A click would first scroll the page to where the row belongs.
    await tab(name).dispatchEvent('click')
    await page.getByRole('tab', { name, selected: true }).waitFor()
    await eventually(position).toBe(place)
  }
})
