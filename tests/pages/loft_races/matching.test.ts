/*
 * Drives the pages on which a fancier ties his race names to his account, reads the reports that
 * follow from them and releases the names again. The helpers walk through the picker, the
 * confirmation dialog and the matching pages. The tests compare what the screens show with the
 * sample's own races and results, and with the requests it has received. Several tests hold an
 * answer back or replace it, to look at the page between a request and its answer.
 */
import type { FrameLocator } from 'playwright-core'
import { expect, test } from 'vitest'
import {
  fancierWithLostNames,
  largestRace,
  loftRaces,
  matchedFancier,
  matchesOf,
} from '../../../sample/loft_races/model'
import { resultsOf } from '../../../sample/races/results'
import { people, pigeons } from '../../../sample/world'
import { eventually, startPhone, type TestPhone } from '../phone'
import { holdBack, search } from '../steps'

const DETAIL = 'match_detail_loft/loft_match_detail_main'
const REPORT = 'match_detail_loft/loft_match_report_sub'
const REMOVE = 'match-myjoin-remove.html'
const unique_key = largestRace.key

async function pick(page: FrameLocator, label: string, choice: string) {
  await page.getByText(label).first().click()
  // The event goes straight to the option, without the checks for visibility and position that a
  // real click makes, so an option scrolled out of the picker's view can be chosen too.
  await page.locator('.van-picker').getByRole('button', { name: choice, exact: true }).dispatchEvent('click')
  await page.getByRole('button', { name: '确认', exact: true }).click()
  // Waits until the picker has left the page, so that its options can't cover or match what the
  // test looks for next.
  await page.locator('.van-picker').waitFor({ state: 'detached' })
}

/**
 * Filtering by text makes sure that the intended question is answered when several dialogs follow
 * one another.
 */
async function agreeTo(phone: TestPhone, text: string) {
  const dialog = phone.screen('vexa_common_confirm').getByRole('alertdialog').filter({ hasText: text })
  await dialog.getByText('确定').click()
}

/** From the search frame, back to the page that has shown it. */
async function match(phone: TestPhone, keyword: string, race: string, name: string) {
  const frame = phone.screen('match_statis/matching_search_frame')
  await frame.getByRole('searchbox').fill(keyword)
  await frame.getByText('确定').click()
  const results = phone.screen('match_statis/matching_search_result_sub')
  await results.locator('article', { hasText: race }).getByText('选择赛事').click()
  await phone
    .screen('match_statis/matching_confirm_sub')
    .locator('article', { hasText: name })
    .getByText('匹配赛事')
    .click()
  await agreeTo(phone, `匹配参赛名：${name}`)
  await phone.toast('匹配成功')
  // The confirmation page closes by itself after the toast. Going back before that could strike
  // this page instead of the one beneath it.
  await eventually(phone.pages).not.toContain('match_statis/matching_confirm_main')
  await phone.back()
}

test('a fancier matches a name, and reads his ranks, his statistics and a bird’s chart', async () => {
  const phone = await startPhone({ as: people[0] })
  const race = loftRaces.find(({ name }) => name === '2026年秋季决赛')!
  const results = resultsOf(race.stages[0]!, phone.sample.clock.now())
  // The expected rank is read from the sample's results at its own present time, by the ring of
  // the first pigeon, so no fixed number has to be kept up to date.
  const own = results.find(({ entry }) => entry.ring === pigeons[0]!.ring)!
  await (await phone.open(DETAIL, { unique_key: race.key })).getByText('成绩单').click()
  const report = phone.screen(REPORT)
  await report.getByText('匹配我的比赛').click()
  const frame = phone.screen('match_statis/matching_search_frame')
  // One character is too short a name and brings the toast; the two of 远翔 below are enough.
  await frame.getByRole('searchbox').fill('远')
  await frame.getByText('确定').click()
  await phone.toast('参赛名称不得低于2个汉字')
  await match(phone, '远翔', race.name, '林远翔')

  await report.getByText(`${own.rank}名`, { exact: true }).waitFor()
  await report.getByText('本场最高排名').click()
  await eventually(() =>
    phone.screen('match_detail_loft/my_report_statis_main').locator('article').count(),
  ).toBe(3)
  await phone.back()

  await report.getByText(own.entry.ring).click()
  const analysis = phone.screen('match_detail_loft/flight_data_analysis_main')
  // The unary plus drops a trailing zero after rounding: a speed of 1200.04 is looked up as 1200,
  // one of 1234.56 as 1234.6.
  const winner = analysis.locator('svg').getByText(`${+results[0]!.speed.toFixed(1)}`)
  await winner.waitFor()
  await analysis.getByText('显示分速').click()
  await analysis.locator('svg').getByText('″').first().waitFor()
  // Once the times with their seconds mark are there, the winner's speed must have left the chart.
  expect(await winner.count()).toBe(0)
})

test('a race of another year can be reached once it is matched; names are released one by one and all at once', async () => {
  const phone = await startPhone({ as: people[0] })
  await (await phone.open('match_detail_loft/new_loft_match_list_main')).getByText('我的赛事').click()
  const joined = phone.screen('match_statis/my_join_match_sub')
  await joined.getByText('暂无我参与的比赛').waitFor()
  await joined.getByText('解除匹配').click()
  await phone.toast('没有可以解除的匹配')
  const race = loftRaces.find(({ name }) => name === '2024年云栖赛鸽秋季大奖赛')!
  // The same race is matched under two names, so that one can be released below while the other
  // stays.
  for (const name of ['林远翔', '远翔鸽舍']) {
    await joined.getByText('立即匹配').click()
    await match(phone, '远翔', race.name, name)
  }
  // Without exact, the text would also fit the race's name, which begins with the same year.
  await joined.getByText('2024年', { exact: true }).waitFor()
  await joined.getByText(race.name).waitFor()

  await joined.getByText('解除匹配').click()
  const list = phone.screen('match_statis/relieve_matching_list_sub')
  const names = phone.screen('match_statis/relieve_matching_select_name')
  await list.getByText('解除匹配').click()
  await names.getByText('解除匹配').click()
  await phone.toast('请选择需要解除的参赛名称')
  await names.getByText('全选').click()
  // Choosing all ticks both names; this click takes one out again. The box for all must then lose
  // its tick, and the request below must name only 远翔鸽舍.
  await names.getByText('林远翔').click()
  await names.getByRole('checkbox', { name: '全选', checked: false }).waitFor()
  await names.getByText('解除匹配').click()
  await agreeTo(phone, '确认解除匹配')
  await phone.toast('解除匹配成功')
  expect(phone.sent(REMOVE)).toEqual([{ race: race.key, user_name: ['远翔鸽舍'] }])

  await list.getByText('一键全部解除').click()
  await agreeTo(phone, '所有年份')
  await phone.toast('全部解除成功')
  await joined.getByText('暂无我参与的比赛').waitFor()
  // With everything released, a race of 2026 is matched first. The match of the 2024 race after it
  // must still bring that older race into the list.
  const other = loftRaces.find(({ name }) => name === '2026年秋季决赛')!
  await joined.getByText('立即匹配').click()
  await match(phone, '远翔', other.name, '林远翔')
  await joined.getByText(other.name).waitFor()
  await joined.getByText('立即匹配').click()
  await match(phone, '远翔', race.name, '林远翔')
  await joined.getByText(race.name).waitFor()
})

test('a matched name without rows is not asked to be matched again', async () => {
  const phone = await startPhone({ as: people[0] })
  // The answer has a matched name but no rows. Only the list of names tells this case from that of
  // a fancier who has matched nothing.
  phone.sample.answer(/my-clear-homing/, { code: 0, data: { user_list: ['林远翔'], homing_list: [] } })
  await phone.open('match_statis/my_homing_data_statis_main', { unique_key })
  const table = phone.screen('match_statis/my_homing_data_statis_sub')
  await table.getByText('您已匹配的参赛名称暂无数据').waitFor()
  expect(await table.getByText('匹配我的比赛').count()).toBe(0)
})

test('names that are being released leave the sheet of another race open', async () => {
  const phone = await startPhone({ as: people[0] })
  const race_list = ['春赛', '秋赛'].map((name) => ({
    unique_key: name,
    name,
    year: 2026,
    name_list: [`${name}队`],
  }))
  phone.sample.answer('match-myjoin.html', { code: 0, data: { race_list } })
  phone.sample.answer(REMOVE, { code: 0 })
  await phone.open('match_statis/relieve_matching_list_main', { SelectYear: 2026 })
  // The locator is evaluated anew at each use: first is the button of 春赛, last that of 秋赛.
  const releaseButtons = phone.screen('match_statis/relieve_matching_list_sub').getByText('解除匹配')
  const names = phone.screen('match_statis/relieve_matching_select_name')
  await releaseButtons.first().click()
  await names.getByText('春赛队').click()
  await names.getByText('解除匹配').click()
  // The answer must be held back before the dialog is confirmed, or the release could be over
  // before the second sheet is open.
  const release = holdBack(phone, REMOVE)
  await agreeTo(phone, '确认解除匹配')
  await eventually(() => phone.sent(REMOVE)).toHaveLength(1)
  await phone.back()
  await releaseButtons.last().click()
  await names.getByText('秋赛队').click()
  // The first release is answered only now, when the sheet of 秋赛 is open and its name is ticked.
  release()
  await phone.toast('解除匹配成功')
  // Leaves real time for a sheet that the success might wrongly close. The click after it then
  // needs the box to be present and still ticked, and gives up after two seconds.
  await new Promise((resolve) => setTimeout(resolve, 400))
  await names.getByRole('checkbox', { name: '秋赛队', checked: true }).click({ timeout: 2000 })
})

test('a year that has lost its races stays chosen, also after a search', async () => {
  const phone = await startPhone({ as: people[0] })
  phone.sample.answer('match-myjoin.html', ({ form: { year = 2026 } }) => {
    // Any year but 2026 is answered without races and without a list of years, as if its last race
    // had gone.
    if (Number(year) !== 2026) return { code: 0, data: { year } }
    const race_list = [{ unique_key, name: '云栖杯', year }]
    return { code: 0, data: { year, year_list: [2026, 2025], race_list } }
  })
  await phone.open('match_statis/my_join_match_main')
  const joined = phone.screen('match_statis/my_join_match_sub')
  await pick(joined, '2026年', '2025年')
  await joined.getByText('立即匹配').click()
  await search(phone.screen('match_statis/matching_search_frame'), '远翔')
  await phone.screen('match_statis/matching_search_result_sub').getByText('选择赛事').first().waitFor()
  // Remembers how many requests there were, so that the slice below holds only those made after
  // going back. There must be exactly one, for 2025 and not for the default year.
  const before = phone.sent('match-myjoin.html').length
  await phone.back()
  await eventually(() => phone.sent('match-myjoin.html').slice(before)).toEqual([{ year: '2025' }])
})

test('names that are gone are prompted once each, and the report waits for their releases', async () => {
  const phone = await startPhone({ as: fancierWithLostNames })
  const path = `match-report-${unique_key}.html`
  // Only 长路二棚 gets the code 108, which leads to the failure toast below.
  phone.sample.answer(REMOVE, ({ form }) => (form.user_name[0] === '长路二棚' ? { code: 108 } : undefined))
  await (await phone.open(DETAIL, { unique_key })).getByText('成绩单').click()
  await phone.screen('vexa_common_confirm').getByText('参赛名称：长路一棚').waitFor()
  // A second answer names them again.
  await phone.host.evaluate(() =>
    window.phone.windows.find('loft_match_report_sub')!.fire('RefreshMyReportData'),
  )
  // The second report request has to be out before the first prompt is confirmed. Names that both
  // answers contain must still be asked about once: three names make three release requests in the
  // end.
  await eventually(() => phone.sent(path)).toHaveLength(2)
  await agreeTo(phone, '参赛名称：长路一棚')
  await agreeTo(phone, '参赛名称：长路二棚')
  await phone.toast('操作失败')

  let answerLast = () => {}
  // The promise runs its function at once, so answerLast already holds the real resolve when it is
  // called further down.
  phone.sample.delay(REMOVE, new Promise<void>((resolve) => (answerLast = resolve)))
  await agreeTo(phone, '参赛名称：老耿赛鸽')
  await eventually(() => phone.sent(REMOVE)).toHaveLength(3)
  await phone.screen('vexa_common_confirm').getByRole('alertdialog').waitFor({ state: 'detached' })
  // All dialogs are gone but the last release is unanswered, so the report must not have been
  // requested a third time yet.
  expect(phone.sent(path)).toHaveLength(2)
  answerLast()

  // The name that could not be released is still invalid, and holds nothing up.
  await phone.screen(REPORT).getByText(fancierWithLostNames.name).waitFor()
  expect([phone.sent(path).length, phone.sent(REMOVE).length]).toEqual([3, 3])
})

test('no figures of the last name stand under the next while another name is released', async () => {
  const phone = await startPhone({ as: matchedFancier })
  await (await phone.open(DETAIL, { unique_key })).getByText('成绩单').click()
  const report = phone.screen(REPORT)
  const rings = report.getByRole('cell', { name: /^2026-\d\d-\d{7}/ })
  // Five rings stand under the name shown first and four under the loft's name, so the count tells
  // whose rows are on the page.
  await eventually(() => rings.count()).toBe(5)
  const path = `match-report-${unique_key}.html`
  // From here on the report names one lost name and has no rows. Choosing another name therefore
  // leads to a prompt.
  phone.sample.answer(path, {
    code: 0,
    data: { invalid: [{ unique_key, name: '', year: 2026, user: '旧棚' }] },
  })
  await pick(report, '参赛名称', matchedFancier.loftName)
  const release = holdBack(phone, REMOVE)
  await agreeTo(phone, '参赛名称：旧棚')
  await eventually(() => phone.sent(REMOVE)).toHaveLength(1)
  // The release is still held back, and the five rows of the former name must not remain under the
  // newly chosen one.
  expect(await rings.count()).toBe(0)
  // Called without an answer, this lifts the fixed one before the release goes through, so the
  // next report can bring the four rows.
  phone.sample.answer(path)
  release()
  await eventually(() => rings.count()).toBe(4)
})

test.each([
  ['the report', DETAIL, REPORT, 'RefreshMyReportData', '参赛名称'],
  [
    'my hand-ins',
    'match_statis/my_collect_data_statis_main',
    'match_statis/my_collect_data_statis_sub',
    'RefreshMyCollectData',
    '全部参赛名称',
  ],
] as const)('%s: a chosen name that is gone is dropped', async (_name, main, content, event, label) => {
  const phone = await startPhone({ as: matchedFancier })
  const frame = await phone.open(main, { unique_key })
  // The report lies behind a tab of the race's page; the hand-ins are there as soon as their page
  // opens.
  if (main === DETAIL) await frame.getByText('成绩单').click()
  const page = phone.screen(content)
  const rings = page.getByRole('cell', { name: /^2026-\d\d-\d{7}/ })
  await rings.first().waitFor()
  await pick(page, label, matchedFancier.loftName)
  await eventually(() => rings.count()).toBe(4)

  const matches = matchesOf(phone.sample.users.find(({ data }) => data.account === matchedFancier.account)!)
  // Removing the current member of a set during the loop doesn't make it skip others. The page
  // learns nothing of this change until the event below is fired.
  for (const match of matches) if (match.name === matchedFancier.loftName) matches.delete(match)
  await phone.host.evaluate(
    ([id, event]) => window.phone.windows.find(id!)!.fire(event!),
    [content.split('/')[1], event],
  )
  // Five rows belong to the name that remains. Four would mean that the old choice is still shown,
  // none that the page still asks for the name that is gone.
  await eventually(() => rings.count()).toBe(5)
  await page.getByText(label).first().click()
  await page.locator('.van-picker').getByText(matchedFancier.name).waitFor()
  expect(await page.getByText(matchedFancier.loftName).count()).toBe(0)
})
