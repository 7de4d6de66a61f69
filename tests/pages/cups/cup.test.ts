/*
 * Drives the cup portals, the live chooser and the scoreboard through a simulated phone, where
 * pages are separate frames that tests reach by name. Tests steer the server side by replacing,
 * losing or holding back sample replies, then compare what the frames show with the page list and
 * the requests sent. Replies and page changes arrive asynchronously, so most checks poll through
 * `eventually` or wait for an element first. Checks that something is absent come after a wait for
 * the event that could have produced it.
 */
import type { FrameLocator } from 'playwright-core'
import { expect, test } from 'vitest'
import { eventually, startPhone, type TestPhone } from '../phone'
import { doubleTap, holdBack } from '../steps'
import { IPHONE, isShown } from './steps'

const openTab = (
  phone: TestPhone,
  name: string,
  portal: 'china_cup_index_main' | 'vexa_world_cup_main' = 'china_cup_index_main',
) => phone.screen(portal).getByRole('tab', { name }).click()
/**
 * Reads the rows as they are at that moment, without waiting, so callers wrap it in `eventually`
 * while a reply may still be on its way.
 */
const ranks = (board: FrameLocator) => board.locator('tbody .rank').allTextContents()

test("from the home page to an entrant, whose total is the sum of each year's three best stations", async () => {
  const phone = await startPhone({ start: 'vexa_home' })
  await phone.screen('vexa_home').getByRole('button', { name: '中国杯' }).click()
  await phone.screen('china_cup_index_home').getByText('完整积分榜').click()
  const board = phone.screen('china_cup_scoreboard')
  // The second row, which is why the detail page has to report rank '2' beside the same total.
  const row = board.locator('tbody tr').nth(1)
  const total = await row.locator('.price').textContent()
  expect(await phone.screen('china_cup_index_main').getByLabel('搜索').count()).toBe(0)
  await row.getByRole('button').click()

  const detail = phone.screen('china_cup_score_detail')
  await detail.locator('.station').first().waitFor()
  const toggles = await detail.getByRole('checkbox').all()
  const shown = async () => (await detail.locator('.station:visible h3 b').allTextContents()).map(Number)
  // After this tap more than nine stations are visible; one tap on each remaining toggle then
  // leaves exactly nine, which at three stations a year makes three years.
  await toggles[0]!.click()
  expect((await shown()).length).toBeGreaterThan(9)
  for (const toggle of toggles.slice(1)) await toggle.click()
  expect(await shown()).toHaveLength(9)
  // Adding decimals in floating point can leave a tail, as 0.1 + 0.2 does, so the sum is rounded
  // to two places before it is compared with the total's text.
  expect((await shown()).reduce((sum, points) => sum + points).toFixed(2)).toBe(total)
  expect(await detail.locator('.main dd').allTextContents()).toEqual([total, '2'])

  await phone.back()
  await board.getByText('规则说明').click()
  await phone.host
    .frameLocator('iframe[title^=wap_webview_sub]')
    .getByText('每个年度取积分最高的三个赛站')
    .waitFor()
})

test('every tab has its feed and its search, and an empty one covers no other', async () => {
  const phone = await startPhone()
  const portal = 'vexa_world_cup_main'
  phone.sample.answer('worldcup-rule.html', { code: 0, data: { news: [] } })
  // Holds the empty reply until `answer()` is called, so that it can arrive after the user has
  // moved to another tab.
  const answer = holdBack(phone, 'worldcup-rule.html')
  await phone.open(portal)
  await openTab(phone, '规程', portal)
  await eventually(() => phone.sent('worldcup-rule.html')).toHaveLength(1)
  const emptyFeed = phone.host.frameLocator('iframe[title^=china_cup_rule]')
  const feed = phone.screen('tabbar_home_news_common')
  await openTab(phone, '成绩', portal)
  answer()
  // The vanished skeleton shows that the late empty reply has been handled. Without this wait, the
  // check below that no empty view opened could pass too early.
  await emptyFeed.locator('.van-skeleton').first().waitFor({ state: 'detached' })
  for (const [tab, title] of Object.entries({
    成绩: '决赛成绩公布',
    相册: '开笼瞬间',
    规则: '积分说明',
    视频: '归巢回放',
  })) {
    await openTab(phone, tab, portal)
    await feed.getByText(title).first().waitFor()
  }
  expect(await phone.pages()).not.toContain('wox_common_empty_view')

  await openTab(phone, '规程', portal)
  // A Playwright click needs its target to be uncovered, so this also proves that the empty view
  // lies on top in its own tab.
  await phone.screen('wox_common_empty_view').getByText('暂无信息').click()
  await openTab(phone, '首页', portal)
  await eventually(() => isShown(phone, 'wox_common_empty_view')).toBe(false)

  // The news stay empty but one pinned rule is present, and that alone has to keep the empty view
  // away.
  const rule = [{ type: 1, unique_key: 'pinned', title: '置顶的规程', fixed: 1, position: 1 }]
  phone.sample.answer('worldcup-rule.html', { code: 0, data: { news: [], rule } })
  await openTab(phone, '规程', portal)
  // A trial click runs the checks of a real one without tapping, so it shows that nothing covers
  // the row and yet doesn't open it.
  await emptyFeed.getByText('置顶的规程').click({ trial: true })
  await eventually(() => isShown(phone, 'wox_common_empty_view')).toBe(false)

  await phone.screen(portal).getByLabel('搜索').click()
  const field = phone.screen('news_search_main').getByRole('searchbox')
  await field.fill('申诉')
  await field.press('Enter')
  await phone.screen('news_search_sub').getByText('世界杯赛鸽联赛申诉与仲裁规则').waitFor()
})

test('the live chooser is a window that is used again, and ends with its portal', async () => {
  const phone = await startPhone()
  await phone.open('china_cup_index_main')
  const races = phone.screen('china_cup_index_home').locator('.race-strip button')
  const chooser = phone.screen('china_cup_match_live_select')
  await races.first().click()
  await eventually(() => chooser.getByRole('button').allInnerTexts()).toEqual(['视频直播', '报到直播'])
  await phone.back()
  // Read before the tap, because the page behind the replay link must carry this race's name as
  // its heading.
  const name = await races.nth(2).locator('b').innerText()
  await races.nth(2).click()
  await eventually(() => chooser.getByRole('button').allInnerTexts()).toEqual(['回放', '报到'])
  await chooser.getByText('回放').click()
  await phone.screen('external_links_main').getByRole('heading', { name }).waitFor()
  // Two races have been chosen by now, so a single entry means that the second choice reused the
  // window instead of opening another.
  expect((await phone.pages()).filter((page) => page === 'china_cup_match_live_select')).toHaveLength(1)
  await phone.back()
  await eventually(phone.pages).not.toContain('external_links_main')
  await phone.back()
  // The chooser was still in the page list after its last use; going back from the portal has to
  // remove both.
  await eventually(phone.pages).toEqual(['wox_common_error'])
})

test('on iOS the chooser lies in the home, and a race with one link needs none', async () => {
  const phone = await startPhone({ userAgent: IPHONE })
  await phone.open('china_cup_index_main')
  const home = phone.screen('china_cup_index_home')
  await home.locator('.race-strip button').first().click()
  await home.getByRole('dialog').getByText('报到直播').waitFor()
  // A click lands in the middle of its target by default; the corner position hits the mask away
  // from its centre.
  await home.locator('.chooser-mask').click({ position: { x: 9, y: 9 } })
  await home.getByText('报到数据').click()
  await eventually(phone.pages).toContain('external_links_main')
  expect(await home.getByRole('dialog').count()).toBe(0)
  expect(await phone.pages()).not.toContain('china_cup_match_live_select')
})

test('the scoreboard pages, searches, and shows a failed season in place of the old rows', async () => {
  const phone = await startPhone()
  const board = await phone.open('china_cup_scoreboard', { Cate: 'chinacup' })
  // Page numbers are separate elements, so any run of white space between them is reduced to one
  // space before comparing.
  const numbers = async () => (await board.locator('.numbers').innerText()).split(/\s+/).join(' ')
  await eventually(numbers).toBe('1 2 3 4 5 6 7 … 10')
  // A lost request leaves the table in place and shows a toast. The refused season further down
  // behaves differently: there the rows give way to a retry.
  phone.sample.lose('chinacup-integral-1.html')
  await board.getByText('显示全部').click()
  await phone.toast('网络连接异常')
  expect(await board.locator('table').isVisible()).toBe(true)
  // A double tap should advance one page. With 20 rows a page, page 2 starts at rank 21, while a
  // second step would lead to rank 41.
  await doubleTap(board.getByText('下一页'))
  await eventually(() => ranks(board)).toContain('21')
  // 99 is beyond the ten pages and ends on the last one, whose first rank is 9 × 20 + 1 = 181.
  await board.getByLabel('跳转页码').fill('99')
  await board.getByText('跳转').click()
  await eventually(numbers).toBe('1 … 4 5 6 7 8 9 10')
  await eventually(() => ranks(board)).toContain('181')

  await board.getByRole('searchbox').fill('林远翔')
  await board.getByLabel('搜索', { exact: true }).click()
  await eventually(() => board.locator('tbody .name').allTextContents()).toEqual(['林远翔'])
  expect(await board.locator('.table-pager').count()).toBe(0)

  phone.sample.answer('chinacup-integral-1.html', { code: 108, data: null })
  await board.getByText('2025年').click()
  await board.getByText('重试').waitFor()
  expect(await ranks(board)).toEqual([])
  // Called without a reply, this ends the refusal set above, and the next request fills the table
  // with 20 rows again.
  phone.sample.answer('chinacup-integral-1.html')
  await board.getByText('显示全部').click()
  await eventually(() => ranks(board)).toHaveLength(20)
  // In order: the opening, the lost request, the search, the refused season and the final reload.
  // Choosing a year keeps the keyword, whereas showing everything drops the keyword and keeps the
  // year.
  expect(phone.sent('chinacup-integral-1.html')).toEqual([
    {},
    {},
    { keyword: '林远翔' },
    { year: '2025', keyword: '林远翔' },
    { year: '2025' },
  ])
})

test('the table is dragged to its edges, and pinched until all of it shows', async () => {
  const phone = await startPhone()
  const board = await phone.open('china_cup_scoreboard', { Cate: 'worldcup' })
  await eventually(() => ranks(board)).toHaveLength(20)
  await phone.host.locator('.van-toast').waitFor({ state: 'hidden' })
  // Playwright's touchscreen offers taps but no drags or pinches, so raw touch events go through
  // the DevTools protocol, which ties this test to Chromium.
  const devtools = await phone.host.context().newCDPSession(phone.host)
  /** Each finger goes sideways, from one place to another. */
  async function swipe(...fingers: [from: number, to: number][]) {
    // Step 0 puts the fingers down and ten moves follow; a swipe from 100 to 300 passes 120, 140
    // and so on. The protocol requires the closing `touchEnd` to have no touch points.
    for (let step = 0; step <= 10; step++) {
      const touchPoints = fingers.map(([from, to], id) => ({
        id,
        x: from + ((to - from) * step) / 10,
        y: 400,
      }))
      await devtools.send('Input.dispatchTouchEvent', {
        type: step ? 'touchMove' : 'touchStart',
        touchPoints,
      })
    }
    await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  }
  const edges = async () => {
    const { x, width } = (await board.locator('table').boundingBox())!
    // `Math.round` turns a value such as -0.2 into -0, which `toEqual` tells apart from 0; adding
    // 0 makes it a plain zero.
    return [Math.round(x) + 0, Math.round(x + width)]
  }
  // The table already rests at its left edge, so this pull to the right must have no effect. The
  // next one moves it 100 to the left, giving -100, and the right edge at 850 makes the table 950
  // wide.
  await swipe([100, 300])
  await swipe([300, 200])
  await eventually(edges).toEqual([-100, 850])
  // Two drags of 350 would take the table from -100 to -800, but it stops at -575, where its right
  // edge reaches 375.
  await swipe([360, 10])
  await swipe([360, 10])
  await eventually(edges).toEqual([-575, 375])
  // The fingers close from 355 apart to 15, far more than needed, yet the table shrinks no further
  // than from 950 to 375 wide.
  await swipe([10, 180], [365, 195])
  await eventually(edges).toEqual([0, 375])
  // Neither the drags nor the pinch may count as a tap on a row, which would have opened the
  // detail page.
  expect(await phone.pages()).not.toContain('vexa_world_cup_score_detail')
})
