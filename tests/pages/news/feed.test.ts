/*
 * Checks what a news feed does when an answer changes less, or more, than the user should notice.
 * The first test mounts a feed with a hook and routes four small pages to it; the second opens the
 * whole feed page on sample answers, likes an article in the reader and then reloads. Both read
 * the result from the drawn rows.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { eventually, startPhone } from '../phone'
import { fire } from './steps'

test('a feed goes past a page of known news, and its hook hears of each answer once that is drawn', async () => {
  const phone = await startPhone()
  const race = { type: 2, unique_key: 'r', title: '决赛', race_status: 4 }
  const column = {
    type: 14,
    unique_key: 'c',
    title: '随笔',
    show_author: 1,
    name: '老周',
    create_time: 86400,
  }
  // Page 2 repeats the race of the first page, so it adds no row and the feed must go on to page 3
  // by itself. The empty page 4 ends the list.
  const pages = { home: [race], 'next-all-2': [race], 'next-all-3': [column], 'next-all-4': [] }
  for (const [name, news] of Object.entries(pages))
    await phone.host.route(`**/home-${name}.html`, (route) =>
      route.fulfill({ json: { code: 0, data: { news } } }),
    )

  const feed = await phone.mount('feed_with_hook')
  // One entry for each answer: the count is 1 after the first page, still 1 after the repeated
  // race, 2 with the column and still 2 after the empty page.
  await eventually(() => feed.locator('output').textContent()).toBe('false 1,true 1,true 2,true 2')
  await feed.getByText('直播中').waitFor()
  expect(await feed.locator('.news-info').innerText()).toBe('老周')
})

/** Plays Safari, which leaves no row where it is by itself. */
const withoutAnchors = (host: Page) =>
  host.addInitScript(() => (CSS.supports = (name: string) => name !== 'overflow-anchor'))

test.each([
  ['Chromium', undefined],
  ['Safari', withoutAnchors],
])(
  'in %s a like reaches the feed without a request, and neither news nor the end of the list move what is read',
  async (_name, prepare) => {
    const phone = await startPhone({ as: '10026001', isOwn: Boolean(prepare), prepare })
    const article = (key: number) => ({
      type: 14,
      unique_key: `${key}`,
      title: `第${key}篇`,
      name: '老周',
      praise: 7,
    })
    const news = Array.from({ length: 30 }, (_, index) => article(index))
    phone.sample.answer(/^home-all/, () => ({ code: 0, data: { news } }))
    phone.sample.answer(/^home-next/, { code: 0, data: { news: [] } })
    phone.sample.answer(/^news-detail/, { code: 0, data: { ...article(29), content: '秋赛' } })
    const feed = await phone.open('tabbar_home_news_common', {
      HomeReqUrl: 'home-all.html',
      PrevReqUrl: 'home-prev-all-@PAGE.html',
      NextReqUrl: 'home-next-all-@PAGE.html',
    })
    // The changed `CSS.supports` affects just what the page is told. Chromium would still hold the
    // row itself, so its anchoring is turned off here too.
    if (prepare)
      await feed.locator('[data-scroller]').evaluate((area) => (area.style.overflowAnchor = 'none'))
    const row = feed.locator('.news-cell', { hasText: '第29篇' })
    const asked = () => phone.sample.requests.filter(({ path }) => path.startsWith('home-')).length
    await row.scrollIntoViewIfNeeded()
    await feed.getByText('没有更多了').scrollIntoViewIfNeeded()
    const place = (await row.boundingBox())!.y
    // Taken once the end of the list is in view, so that paging is over and a later request could
    // come from nothing but the like.
    const before = asked()

    await row.click()
    await phone.screen('read_news').getByText('7', { exact: true }).click()
    await phone.screen('read_news').getByText('8', { exact: true }).waitFor()
    await phone.back()
    await row.getByText('8赞').waitFor()
    expect(asked()).toBe(before)

    // The answer for the first page reads this same array, so the reload brings two rows above the
    // one being read. Without a correction they would push it down by their height.
    news.unshift(article(100), article(101))
    await fire(phone, 'tabbar_home_news_common', 'ServerChanged')
    await feed.getByText('第100篇').waitFor({ state: 'attached' })
    await feed.getByText('没有更多了').waitFor()
    expect(Math.abs((await row.boundingBox())!.y - place)).toBeLessThan(2)
  },
)
