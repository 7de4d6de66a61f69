/*
 * Checks the news portals against answers that are changed while a page is open: paging and
 * pull-down, an empty feed that fills, a change of area and a menu from the server. Each test sets
 * its answer before the step that asks for it, then reads either the drawn page or the list of
 * requests sent.
 */
import { expect, test } from 'vitest'
import { championshipNews } from '../../../../sample/news/portals/championship'
import { eventually, startPhone } from '../../phone'
import { fire, pullDown, scrollTo } from '../steps'

test('the portal asks once at its start, pages, and keeps its head over a pull-down without one', async () => {
  const phone = await startPhone({ start: 'vexa_home' })
  await phone.screen('vexa_home').getByRole('button', { name: '世锦赛' }).click()
  const portal = phone.screen('vexa_gpword_sub')
  await scrollTo(portal, '.van-list .news-cell', championshipNews.length)
  // All rows have been scrolled through by now, so paging has not asked for the first page again.
  expect(phone.sent('worldchampionship-home.html')).toHaveLength(1)

  const news = [
    { type: 1, unique_key: 'new', title: '刚刚开笼' },
    { type: 1, title: '赞助商', fixed: 1, position: 2 },
  ]
  // The pull-down asks for what is newer than the first article, whose `add_time` is therefore
  // part of the path. This answer has an empty carousel but a new top entry.
  phone.sample.answer(`worldchampionship-prev-all-${championshipNews[0]!.add_time}.html`, {
    code: 0,
    data: { news, carousel: [], top: { 1: { type: 1, title: '新的规程', top: 1 } } },
  })
  await pullDown(portal)
  const titles = async () =>
    (await portal.locator('.van-list .news-cell-title').allTextContents()).slice(0, 3)
  // `position` counts from one: the sponsor with position 2 comes second, between the new article
  // and the first of the old ones.
  await eventually(titles).toEqual(['刚刚开笼', '赞助商', championshipNews[0]!.title])
  // The empty carousel leaves the three slides in place, while the top entry that did come is
  // taken over.
  expect(await portal.locator('.van-swipe-item').count()).toBe(3)
  await portal.getByText('新的规程').waitFor()
})

test('the empty page of a feed gives way to news that come later', async () => {
  const phone = await startPhone()
  phone.sample.answer('worldchampionship-rule.html', { code: 0, data: { news: [] } })
  await phone.open('vexa_gpwordson_main', { Type: 'rule' })
  await phone.screen('wox_common_empty_view').getByText('暂无信息').waitFor()
  // With the path alone, the call takes back the empty answer set above.
  phone.sample.answer('worldchampionship-rule.html')
  const feed = phone.screen('tabbar_home_news_common')
  await pullDown(feed)
  await feed.getByText('集鸽与司放细则').click()
  await eventually(phone.pages).toContain('vexa_wap_view_main')
})

test('an area feed loads anew only for another area', async () => {
  const phone = await startPhone({ storage: { HomeNewsArea: '{"CountryId":1,"StateId":11}' } })
  const feed = await phone.open('tabbar_home_notice')
  const sent = () => phone.sent('news-home-notice.html')
  await eventually(sent).toHaveLength(1)
  // The stored area is still the one already loaded, so this event must send nothing; the exact
  // list of two requests below proves it.
  await fire(phone, 'tabbar_home_notice', 'OpenHomeNewsView')
  // Without a stored area each part is sent as 0, just as the missing city was in the first
  // request.
  await phone.host.evaluate(() => window.phone.storage.removeItem('HomeNewsArea'))
  await fire(phone, 'tabbar_home_notice', 'UpdateChooseArea')
  await feed.locator('.news-cell').nth(10).waitFor()
  expect(sent()).toEqual([
    { country: '1', state: '11', city: '0' },
    { country: '0', state: '0', city: '0' },
  ])
})

test('a portal without buttons of its own shows the menu of its first answer', async () => {
  const phone = await startPhone()
  const menu = [{ title: '专题', image: '/menu/news.svg', color: 'ff0000', type: 3, unique_key: 'zt1' }]
  phone.sample.answer('worldchampionship-home.html', { code: 0, data: { menu, news: [] } })
  const label = (await phone.mount('portal_with_menu')).getByRole('button').getByText('专题')
  // The menu gives its colour without a `#`; `ff0000` must still become red, 255 0 0.
  expect(await label.evaluate((element) => getComputedStyle(element).color)).toBe('rgb(255, 0, 0)')
  await label.click()
  await eventually(phone.pages).toContain('news_topic_list')
})
