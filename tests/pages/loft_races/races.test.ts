/*
 * Drives a simulated phone through the loft race pages and checks both what its screens show and
 * what it asked the sample server for. The tests share the largest sample race and its key, while
 * each starts a phone of its own. Steps mostly run from a tap to a wait on some screen, so later
 * reads meet settled content. Where a page must not ask twice, the recorded requests are compared
 * as well. The order of steps matters, since many checks rest on a tab, keyword or window left by
 * the step before.
 */
import type { FrameLocator } from 'playwright-core'
import { expect, test } from 'vitest'
import { largestRace, loftRaces } from '../../../sample/loft_races/model'
import { entriesOf } from '../../../sample/races/entries'
import { eventually, startPhone, type TestPhone } from '../phone'
import { search } from '../steps'

const DETAIL = 'match_detail_loft/loft_match_detail_main'
const unique_key = largestRace.key

/**
 * Runs inside the host page, where `phone` is that page's own global and not the test's object. It
 * throws when no window is open.
 */
const topExtras = ({ host }: TestPhone) => host.evaluate(() => phone.windows.topWindow()!.extras)

test('the races tab filters by province and by the keyword last searched', async () => {
  const phone = await startPhone({ start: 'vexa_index' })
  await phone.screen('vexa_index').getByText('赛事').click()
  const page = phone.screen('match_detail_loft/new_loft_match_list_main')
  const list = phone.screen('match_detail_loft/new_loft_match_list_sub')
  await page.getByText('河北省').waitFor()
  // Empties the array in place, so what is recorded from here on stands alone in it.
  phone.sample.requests.length = 0

  // In a query string & would split the keyword, # would cut it off and % would begin an escape.
  // The expected requests below show that it must arrive whole.
  await search(page, '春季&#%')
  await list.getByText('暂无相关赛事').waitFor()
  await search(page, '春季')
  await list.getByText('2025年云栖赛鸽春季精英赛').waitFor()
  // This text is typed but not submitted, so the province tapped next must go with 春季, the last
  // keyword really searched.
  await page.getByRole('searchbox').fill('not searched')
  await page.getByText('河北省').click()
  await page.getByText('河北省').click()
  await eventually(() => list.locator('h2').allTextContents()).toEqual([
    '2025年燕赵长风春季精英赛',
    '2024年燕赵长风春季精英赛',
  ])
  // Later pages and requests without a keyword are dropped. The state is reduced to whether it
  // differs from '0': 春季 with '0' gives false, and with a province true. Both taps on the province
  // together may add just one such request.
  const asked = phone.sent('match-index.html').filter(({ page, keyword }) => page === '1' && keyword)
  expect(asked.map(({ keyword, state }) => [keyword, state !== '0'])).toEqual([
    ['春季&#%', false],
    ['春季', false],
    ['春季', true],
  ])
  expect(await page.getByText('河北省').count()).toBe(1)

  // The last search holds for the next province, too, and an emptied field shows it again.
  await page.getByLabel('清除').click()
  await page.getByText('广东省').click()
  await eventually(() => list.locator('h2').allTextContents()).toEqual(['2025年珠江鸣霄春季精英赛'])
  expect(await page.getByRole('searchbox').inputValue()).toBe('春季')
  // An empty search lifts the keyword. The race tapped next has no 春季 in its name and was missing
  // from the filtered list above.
  await search(page, '')
  await list.getByText('珠江杯三关鸽王赛决赛').click()
  await phone
    .screen('match_detail_loft/loft_match_path_main')
    .getByText(/^\d{4}年公棚/)
    .waitFor()
})

test('a race leads to a stage’s live data, its line and its photos', async () => {
  const phone = await startPhone()
  // Just the key is passed, so anything else the page shows about the race has to come from an
  // answer.
  const frame = await phone.open(DETAIL, { unique_key })
  const stages = phone.screen('match_detail_loft/loft_match_path_sub')
  const [first] = largestRace.stages
  await stages.getByText(`${first!.homed}`).click()
  await phone.host
    .frameLocator('iframe[title^=wap_webview_sub]')
    .getByText(`集鸽${first!.collected}羽`)
    .waitFor()
  await phone.back()
  // Coming back from the live data must not load its first page a second time.
  expect(phone.sent(`match-live-${unique_key}.html`).filter(({ page }) => page === '1')).toHaveLength(1)

  await phone.screen('match_detail_loft/loft_match_path_main').getByText('查看规程').click()
  await phone.screen('match_detail_loft/loft_match_rule_sub').getByRole('button', { name: '第一关' }).click()
  await phone.screen('flight_path_map').locator('.title-bar').waitFor()
  // The values are compared as one flat list, so the order in which the extras were set counts:
  // first the release position, then that of the race. One more extra would fail this too.
  expect(Object.values(await topExtras(phone))).toEqual([...first!.releasePosition, ...largestRace.position])
  await phone.back()

  // The opener knew no name: the tab has it from the race's answer. The seventh bird has no photo.
  await frame.getByText('获奖照片').click()
  await phone.screen('match_detail_loft/loft_match_dove_main').getByText(largestRace.name).waitFor()
  const photos = phone.screen('match_detail_loft/loft_match_dove_sub')
  await photos.getByText('第7名').click()
  await photos.getByText('第8名').click()
  // The index counts photos from zero, not places. Birds 1 to 6 have indexes 0 to 5, the seventh
  // is skipped, and so the eighth has 6. Had the tap on the seventh opened its own photo, the
  // eighth would not follow.
  await eventually(async () => (await topExtras(phone)).OpenIndex).toBe(6)
})

test('an earlier year lies over its race, and neither hears the other', async () => {
  const phone = await startPhone()
  // Takes the last race in the list with the same organiser. If the organiser had one race only,
  // this would be the largest race itself and the test would compare nothing.
  const earlier = loftRaces.findLast(({ organiser }) => organiser === largestRace.organiser)!
  await phone.open(DETAIL, { unique_key })
  const head = phone.screen('match_detail_loft/loft_match_path_main')
  await head.getByText('历史数据').click()
  await phone.screen('match_detail_loft/loft_history_match_sub').getByText(earlier.name).click()
  // Both years have a head whose frame name ends alike, and the covered one may stay in the
  // document, hence the filter for the visible one.
  const heads = phone.host.locator('iframe[name$="loft_match_path_main"]:visible')
  // The expression is false until the top window belongs to the earlier race, and only then
  // becomes the count. So 1 means that both conditions hold at once.
  await eventually(async () => (await topExtras(phone)).unique_key === earlier.key && heads.count()).toBe(1)
  await heads.contentFrame().getByText(earlier.name).waitFor()
  await heads.contentFrame().getByText('我的参赛鸽').click()
  await phone.screen('match_detail_loft/loft_match_report_sub').getByText('暂无我参与的比赛，请先').waitFor()
  await phone.back()
  await phone.screen('match_detail_loft/loft_history_match_sub').getByText(earlier.name).waitFor()
  await phone.back()

  // The earlier year was left on another tab. Here the first race must still be on its own tab,
  // and its photos must still carry its own name.
  await phone.screen(DETAIL).locator('[aria-current=true]', { hasText: '比赛数据' }).waitFor()
  await phone.screen(DETAIL).getByText('获奖照片').click()
  await phone.screen('match_detail_loft/loft_match_dove_main').getByText(largestRace.name).waitFor()
})

test('a table is searched once for a keyword, again after a failure, and each tab keeps its own', async () => {
  const phone = await startPhone()
  const path = `match-result-clear-homing-${unique_key}.html`
  const page = await phone.open('match_statis/clearing_data_table_main', { unique_key })
  const basketed = phone.screen('match_statis/clearing_data_table_collect')
  const homed = phone.screen('match_statis/clearing_data_table_homing')
  await page.getByText(largestRace.name).waitFor()
  await page.getByText('归巢数据').click()
  await homed.getByText('09', { exact: true }).waitFor()

  await page.getByText('全部').click()
  // Makes the server refuse this path until the call without a body below, after which the same
  // search gets rows again.
  phone.sample.answer(path, { code: 108 })
  await search(page, '守田')
  await homed.getByText('操作失败').waitFor()
  phone.sample.answer(path)
  await search(page, '守田')
  await homed.getByText('守田老鸽舍').first().waitFor()
  await search(page, '守田')
  await search(page, '查无此人')
  await homed.getByText('暂无相关数据').waitFor()
  const searched = phone.sent(path).filter(({ page }) => page === '1')
  // The first load and four searches make four requests, not five: the refused 守田 is asked again,
  // but its repetition after a success is not.
  expect(searched.map(({ keyword }) => keyword)).toEqual(['', '守田', '守田', '查无此人'])

  // Each tab says what its own rows are.
  const field = page.getByRole('searchbox')
  await page.getByText('集鸽数据').click()
  await basketed.getByText('10', { exact: true }).waitFor()
  expect(await field.inputValue()).toBe('')
  await page.getByText('归巢数据').click()
  await eventually(() => field.inputValue()).toBe('查无此人')
})

test('the full-screen table lies on its side, and what it opens stands upright', async () => {
  const phone = await startPhone()
  const { ring } = entriesOf(largestRace)[0]!
  const page = await phone.open('match_detail_loft/my_report_full_screen', {
    unique_key,
    resultTableHeadData: ['足环号', '羽色'],
    resultTableBodyData: [[ring, '黑']],
  })
  // Measures the viewport from within the screen, so a turn applied from outside doesn't show in
  // it.
  const sizeOf = (screen: FrameLocator) => screen.locator('body').evaluate(() => [innerWidth, innerHeight])
  await eventually(() => sizeOf(page)).toEqual([812, 375])
  // The page lays itself out at 812 by 375, while its frame covers 375 by 812 on the host.
  // Together the two sizes show that the frame is turned, not merely resized.
  expect(await page.owner().boundingBox()).toEqual({ x: 0, y: 0, width: 375, height: 812 })

  // The event goes straight to the element, without a pointer position that would have to be found
  // in the turned frame.
  await page.getByText(ring).dispatchEvent('click')
  const analysis = phone.screen('match_detail_loft/flight_data_analysis_main')
  await analysis.getByText(ring).waitFor()
  expect(await sizeOf(analysis)).toEqual([375, 812])
})
