/*
 * Drives two lookups on a simulated phone: a ring searched from the home page, and an owner
 * searched in half-screen sheets. The screen locators are made before their screens open and
 * resolve when they are used. Both tests end by comparing the requests the phone recorded with the
 * searches that should have gone out.
 */
import { expect, test } from 'vitest'
import { pigeons } from '../../../sample/world'
import { eventually, startPhone } from '../phone'
import { FANCIER } from './steps'

test('a ring is looked up from the home page, and leads to the results of its race', async () => {
  const phone = await startPhone({ as: FANCIER })
  await (await phone.open('vexa_home')).getByText('足环查询').click()
  const main = phone.screen('tools/footring_score_query_main')
  const results = phone.screen('tools/footring_score_query_sub')
  async function search(keyword: string) {
    await main.getByRole('searchbox').fill(keyword)
    await main.getByText('查足环').click()
  }
  await search('')
  await phone.toast('请输入需要查询的足环号')
  await search('无')
  await results.getByText('暂无相关足环信息').waitFor()
  await search(pigeons[0]!.ring)
  await results.getByText('共1条记录').waitFor()
  expect(await results.locator('mark').textContent()).toBe(pigeons[0]!.ring)
  await results.getByText('名次').first().click()
  await eventually(phone.pages).toContain('vexa_wap_view_main')
  // The blank search is absent from the list, so it must stop at the toast without sending a
  // request.
  expect(phone.sent('footring-search.html')).toEqual(
    ['无', pigeons[0]!.ring].map((keyword) => ({ keyword, page: '1' })),
  )
})

test('a half screen asks once for an owner, and the back key leaves one sheet at a time', async () => {
  const phone = await startPhone()
  const page = await phone.mount('owner_sheets')
  const owners = phone.screen('tools/half_owner_score_query_main')
  const detail = phone.screen('tools/half_owner_score_detail_main')
  // Counts searches rather than the further pages of one search.
  const firstPages = () => phone.sent('dove-user-search.html').filter(({ page }) => page === '1')
  await page.getByText('林远翔').click()
  await owners.getByRole('button', { name: '林远翔' }).click()
  await detail.getByText('暂无2023年参赛成绩信息').waitFor()
  await phone.back()
  await owners.getByLabel('关闭').click()
  // The sheet for 林远翔 opens twice, yet the final list holds that keyword once, so reopening must
  // not ask again.
  await page.getByText('林远翔').click()
  await owners.getByLabel('关闭').click()
  await page.getByText('无此人').click()
  await owners.getByText('暂无相关信息').waitFor()
  expect(firstPages().map(({ keyword }) => keyword)).toEqual(['林远翔', '无此人'])
})
