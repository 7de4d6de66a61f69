/*
 * Walks through the exhibition: its news, guide, areas, exhibitors and links. The tests scroll
 * lists until enough rows are there, renew them by pulling down and count requests, to show that
 * rows are neither lost nor doubled and that nothing is loaded needlessly. The last test looks at
 * the phone's windows to see which links were opened.
 */
import { expect, test } from 'vitest'
import { NEWS_EVERY } from '../../../../sample/news/exhibition/exhibitions'
import { eventually, startPhone } from '../../phone'
import { fire, pullDown, scrollTo } from '../steps'

test('the home page leads to the exhibition, whose news grow at both ends and open their web pages', async () => {
  const phone = await startPhone({ start: 'vexa_home' })
  await phone.screen('vexa_home').getByRole('button', { name: '博览会' }).click()
  const list = phone.screen('lf_index')
  await scrollTo(list, '.news-cell', 50)
  const titles = () => list.locator('.news-cell-title').allTextContents()
  const first = await titles()
  // Two intervals bring two more news. Without those two at the top, the list has to equal the
  // earlier one exactly, so the rows loaded by scrolling survive the renewal.
  phone.sample.clock.advance(2 * NEWS_EVERY)
  await pullDown(list)
  await eventually(async () => (await titles()).slice(2)).toEqual(first)
  // Pulling down renews the news and doesn't ask for the exhibition itself again.
  expect(phone.sent('exposition-lf1.html')).toHaveLength(1)

  // Waiting starts before the tap, as a quick response could otherwise be missed.
  const page = phone.host.waitForResponse(/exposition\/notice-detail-lf1n51\.html/)
  await list.locator('.news-cell').first().click()
  expect(await (await page).text()).toContain((await titles())[0])
})

test('a theme picture that is missing keeps nobody from the list', async () => {
  const phone = await startPhone()
  phone.sample.answer('exposition-lf1.html', { code: 0, data: { theme: '/missing/1.svg' } })
  await phone.open('lf_index_main', { unique_key: 'lf1' })
  await phone.screen('lf_index').getByText('展会指南').click()
  const guide = phone.screen('lf_guide_main')
  await guide.getByText('餐饮酒店').click()
  await guide.getByText('暂无酒店信息').waitFor()
})

test('the overview leads to an area, an exhibitor and all that is shown there', async () => {
  const phone = await startPhone()
  const directory = await phone.open('lf_bussiness', { unique_key: 'lf1' })
  await phone.screen('lf_bussiness_all').getByText('查看更多').nth(1).click()
  await directory.getByRole('tab', { name: '鸽粮展区', selected: true }).waitFor()
  const area = phone.screen('lf_buss_sub_detail')
  await scrollTo(area, '.exhibitor', 26)
  // The renewal gets an empty list. The stand tapped afterwards has to be there still, so an empty
  // answer must not clear the rows already shown.
  phone.sample.answer('exposition-lf1-a1-seller-1.html', { code: 0, data: [] })
  await pullDown(area)
  await eventually(() => phone.sent('exposition-lf1-a1-seller-1.html')).toHaveLength(2)
  await area.getByText('展位:B101').click()

  await phone.screen('lf_bussiness_main_detail').getByText('燕赵飞翔粮业').waitFor()
  const detail = phone.screen('lf_bussiness_detail')
  // The first tap brings the rows to 6 and the second to 9. The third adds none and leads to the
  // note that everything is shown.
  for (const count of [6, 9, 9]) {
    await detail.getByText('显示更多').click()
    await eventually(() => detail.locator('.news-cell').count()).toBe(count)
  }
  await detail.getByText('已显示全部').waitFor()
  await scrollTo(detail, '.photo', 16)
  await detail.getByLabel('展位掠影 14').click()
  await phone.screen('photo_swipe_view').getByText('展位掠影 14').waitFor()
  await phone.back()
  await detail.getByAltText('扫码抽奖赢鸽粮').click()
  await phone
    .screen('lf_act_detail')
    .getByText(/活动时间:\d\d年\d\d月\d\d日-\d\d年/)
    .waitFor()
})

test('the only area shows each exhibitor once', async () => {
  const phone = await startPhone()
  await phone.open('lf_bussiness', { unique_key: 'lf3' })
  const area = phone.screen('lf_buss_sub_one')
  await scrollTo(area, '.exhibitor', 26)
  // The set drops repeated tags, so an exhibitor listed twice would make it smaller than 26.
  expect(new Set(await area.locator('.exhibitor .tag').allTextContents()).size).toBe(26)
  expect(phone.sent('exposition-lf3-a0-seller-1.html')).toHaveLength(1)
})

test('links lead nowhere in the reader and in the map of the halls, but do in the other panes', async () => {
  const phone = await startPhone()
  // The last part of the address tells apart the links that must stay dead from the one that may
  // open.
  const link = (text: string, page: string) => `<p><a href="https://other.example/${page}">${text}</a></p>`
  const reader = await phone.open('lf_read_news')
  await reader.getByText('展会资讯').waitFor()
  const NewsJsonData = {
    id: 1,
    unique_key: 'n',
    title: '开幕',
    source: '组委会',
    content: link('详情', 'dead'),
  }
  // The news comes by an event after the page has opened, so the page is first awaited without
  // any.
  await fire(phone, 'lf_read_news', 'OpenReadNewsView', { NewsJsonData })
  await reader.getByText('来源:组委会').waitFor()
  await reader.getByText('详情').click()

  const guideData = { hall: link('A馆', 'dead'), route: link('导航', 'alive') }
  const guide = await phone.open('lf_guide_main', { guideData })
  // The texts alternate between a pane and the link in it: the map of the halls with its dead
  // link, then the route with its live one.
  for (const text of ['展厅地图', 'A馆', '行车路线', '导航']) await guide.getByText(text).click()
  // Collects linkUrl from the windows of the whole phone and skips those without one. A dead link
  // that opened here or in the reader would add a second address.
  const opened = () =>
    phone.host.evaluate(() => window.phone.windows.list.flatMap(({ extras }) => extras.linkUrl ?? []))
  await eventually(opened).toEqual(['https://other.example/alive'])
})
