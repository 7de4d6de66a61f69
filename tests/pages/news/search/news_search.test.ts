/*
 * Drives the news search as a user does, from typing a keyword to reading the results.
 * `startSearch` opens the page with its field, while the results are read from a second page,
 * `news_search_sub`. Requests that the sample association has noted then show which searches
 * really went out.
 */
import { expect, test } from 'vitest'
import { eventually, startPhone } from '../../phone'

async function startSearch() {
  const phone = await startPhone()
  const frame = await phone.open('news_search_main', { SearchType: 'league', Number: 7 })
  const field = frame.getByRole('searchbox')
  async function search(keyword: string) {
    await field.fill(keyword)
    await field.press('Enter')
  }
  return { phone, field, search, results: phone.screen('news_search_sub') }
}

test('news are searched from the keyboard, and again from the history', async () => {
  const { phone, field, search, results } = await startSearch()
  await search('')
  await phone.toast('请输入新闻关键字')
  await search('赛')
  await results.locator('.news-cell').first().waitFor()
  await search('2&4')
  await results.getByText('暂无"2&4"相关信息').waitFor()

  await field.click()
  await results.getByLabel('删除2&4').click()
  await results.getByRole('button', { name: '赛', exact: true }).click()
  await results.locator('.news-cell').first().waitFor()
  await eventually(() => field.inputValue()).toBe('赛')
  expect(await phone.stored('NewsSearchHistory')).toBe('{"赛":"赛"}')
  // The empty keyword was turned down before any request, and the tap in the history sent a third
  // one. The ampersand arrives whole, and 7 arrives as text.
  expect(phone.sent('league-search-1.html')).toEqual(
    ['赛', '2&4', '赛'].map((keyword) => ({ keyword, number: '7' })),
  )
})

test('a refused search says why and can be tried again', async () => {
  const { phone, search, results } = await startSearch()
  // Answers once only, so the tap on 重试 reaches the sample association.
  await phone.host.route('**/league-search-1.html', (route) => route.fulfill({ json: { code: 1603 } }), {
    times: 1,
  })
  await search('赛')
  await results.getByText('服务费已到期').waitFor()
  await results.getByText('重试').click()
  await results.locator('.news-cell').first().waitFor()
})
