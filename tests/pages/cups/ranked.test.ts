/*
 * Checks the ranked series and the Intercontinental Cup: menus, scoreboards, the points simulation
 * and the loft list. Many of these screens consist of two pages, a frame with the search field and
 * tabs and a second page with the list, so an action in one is verified in the other. `birdsOf`
 * supplies the expected entries from the same sample data, and the recorded requests show which
 * filters were sent or that none was needed. Replies are held back where a loading state has to be
 * seen.
 */
import { expect, test } from 'vitest'
import { birdsOf } from '../../../sample/cups/ranked_results'
import { eventually, startPhone } from '../phone'
import { holdBack } from '../steps'
import { pick } from './steps'

// The first two series share one page and differ in the prefix of their requests, so the sent
// paths are what tells them apart.
test.each([
  ['排位赛', 'league', 'loft_ranked_match_index_sub'],
  ['春季排位', 'springleague', 'loft_ranked_match_index_sub'],
  ['洲际杯', 'intercontinentalcup', 'intercontinental/intercontinental_cup_sub'],
] as const)("the menu of %s leads to the series' own parts", async (name, series, page) => {
  const phone = await startPhone({ start: 'vexa_home' })
  await phone.screen('vexa_home').getByRole('button', { name, exact: true }).click()
  const home = phone.screen(page)
  await home.locator('.menu').waitFor()
  // The page list to which going back from each menu entry must return before the next button is
  // pressed.
  const before = await phone.pages()
  for (const [button, path] of Object.entries({
    竞赛规程: 'rule',
    成绩公布: 'score',
    参赛公棚: 'company',
    积分榜: 'integral-1',
  })) {
    await home.getByRole('button', { name: button }).click()
    await eventually(() => phone.sent(`${series}-${path}.html`)).toHaveLength(1)
    await phone.back()
    await eventually(phone.pages).toEqual(before)
  }
  await home.getByText('请输入要查找的内容').click()
  const field = phone.screen('news_search_main').getByRole('searchbox')
  await field.fill('积分')
  await field.press('Enter')
  await eventually(() => phone.sent(`${series}-search-1.html`)).toHaveLength(1)
  expect(phone.sent(`${series}-home.html`)).toHaveLength(1)
})

test('the scoreboard keeps its keyword over a change of the year, and masks itself only for the picker', async () => {
  const phone = await startPhone()
  // Keeps the first page loading, so that the skeleton is visible and a search without a keyword
  // can be tried before any rows exist.
  const answer = holdBack(phone, 'league-integral-1.html')
  const frame = await phone.open('loft_ranked_match_scoreboard_main')
  const list = phone.screen('loft_ranked_match_scoreboard_sub')
  await list.locator('.van-skeleton').first().waitFor()
  await frame.getByLabel('选择年份').click()
  await frame.getByText('搜索', { exact: true }).click()
  await phone.toast('请输入鸽主姓名/足环号')
  answer()
  await frame.getByText('已出成绩公棚：12/30').waitFor()
  // Bringing the end of the list into view makes it load more. Row index 39 is the fortieth, so it
  // appears after the second page has been added.
  await list.locator('.van-list__placeholder').evaluate((end) => end.scrollIntoView())
  await list.locator('.scoreboard-row').nth(39).waitFor({ state: 'attached' })
  expect(phone.sent('league-integral-2.html')).toEqual([{ year: '2026' }])

  await frame.getByRole('searchbox').fill('林远翔')
  await frame.getByText('搜索', { exact: true }).click()
  await frame.getByLabel('选择年份').click()
  // The year picker opens in the list page, so the frame has to draw an overlay of its own while
  // the picker is up.
  await frame.locator('.van-overlay').waitFor()
  // Held back again so that the count can be seen falling back to '--/--' instead of keeping the
  // old year's figures until the reply comes.
  const final = holdBack(phone, 'league-integral-1.html')
  await pick(list, '2025年')
  await frame.getByText('已出成绩公棚：--/--').waitFor()
  final()
  await frame.getByText('此排名为最终排名').waitFor()
  expect(await frame.getByRole('searchbox').inputValue()).toBe('林远翔')
  await frame.getByText('显示全部').click()
  await list.getByText(birdsOf('league', 2025)[0]!.ring).click()
  // The blank search sent nothing. The keyword went out with 2026, was repeated with 2025 after
  // the change of year, and was dropped by showing everything, which kept the year.
  expect(phone.sent('league-integral-1.html')).toEqual([
    {},
    { keyword: '林远翔', year: '2026' },
    { keyword: '林远翔', year: '2025' },
    { year: '2025' },
  ])
  await phone.screen('loft_ranked_match_scoreboard_detail').getByText('总积分').waitFor()
  await phone.screen('loft_ranked_match_scoreboard_detail').getByLabel('赛鸽照片').click()
  await eventually(phone.pages).toContain('photo_swipe_view')
})

test("an Intercontinental entry's stages give its total in the simulation", async () => {
  const phone = await startPhone()
  const frame = await phone.open('intercontinental/intercontinental_scoreboard_main')
  const list = phone.screen('intercontinental/intercontinental_scoreboard_sub')
  await frame.getByText('2025-2026年').click()
  await pick(list, '2023-2024年')
  // A season goes by its second year, so '2023-2024年' is 2024 both here and in the request.
  const { ring } = birdsOf('intercontinentalcup', 2024)[6]!
  await list.getByText(ring).click()
  const detail = phone.screen('intercontinental/intercontinental_scoreboard_detail')
  const total = Number((await detail.getByText('总积分').textContent())!.split('：')[1])
  const stages = await detail.locator('tr').allInnerTexts()
  expect(phone.sent('intercontinentalcup-integral-detail.html')).toEqual([
    { foot_ring: ring, year: '2024', type: '2' },
  ])

  const sum = (await phone.open('loft_ranked_match_simulation_main')).locator('.total b')
  const form = phone.screen('loft_ranked_match_simulation_sub')
  for (const [index, stage] of stages.entries()) {
    // Takes the numbers out of a row's text in the order distance, entries, rank. Another number
    // placed before them in the row would shift all three into the wrong fields.
    const [distance, entries, rank] = stage.match(/[\d.]+/g)!
    for (const [label, figure] of Object.entries({ 参赛名次: rank, 实际空距: distance, 参赛羽数: entries }))
      await form.getByPlaceholder(label).nth(index).fill(figure!)
  }
  // Filling the fields must not calculate anything yet; the sum changes when the button is
  // pressed.
  expect(await sum.textContent()).toBe('0')
  await form.getByText('计算积分', { exact: true }).click()
  // `total` was turned into a number, so closing zeros are gone: a '98.50' on the detail page
  // would be expected here as '98.5'.
  await eventually(() => sum.textContent()).toBe(`${total}`)
  await form.getByText('清空数据').click()
  await eventually(() => sum.textContent()).toBe('0')
  expect(await form.locator('output').allTextContents()).toEqual(['--', '--', '--'])
})

test("the Intercontinental Cup's lofts are filtered on the phone, in both tabs", async () => {
  const phone = await startPhone()
  const frame = await phone.open('intercontinental/intercontinental_loft_main')
  const list = phone.screen('intercontinental/intercontinental_loft_sub')
  await frame.getByRole('tab', { name: '2026秋棚', selected: true }).waitFor()
  await frame.getByRole('searchbox').fill('云栖')
  await frame.getByText('搜索', { exact: true }).click()
  await eventually(() => list.locator('.unit-cell b').allTextContents()).toEqual(['北京云栖赛鸽公棚'])
  await frame.getByRole('tab', { name: '2026春棚' }).click()
  // The keyword still applies after the change of tab, and no spring loft matches it; showing
  // everything lifts the filter.
  await list.getByText('暂无信息').waitFor()
  await frame.getByText('显示全部').click()
  await list.getByText('天津渤海晨曦公棚').click()
  await eventually(phone.pages).toContain('vexa_gpfollow_main')
  // One request served both tabs, the search and the reset, so the filtering happens on the phone.
  expect(phone.sent('intercontinentalcup-company.html')).toHaveLength(1)
})
