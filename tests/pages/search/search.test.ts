/*
 * Drives the search screens on a simulated phone: it types keywords, then checks the hits, the
 * requests sent and the pages opened from them. A search screen is a pair of pages, one with the
 * field and one with the results, so the tests type in the first and read from the second. Data
 * come from the sample server unless a test replaces the answer of a path, which it must do before
 * the search that is to meet it.
 */
import type { ClassifySearch } from '@/navigation/openers/search'
import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { eventually, startPhone, type TestPhone } from '../phone'
import { search } from '../steps'
import { hall, mall } from './scopes'

/**
 * Gives the parameters of the first window whose address begins with the page, or undefined while
 * there is none, so callers poll it. The page is passed in as an argument because the inner
 * function runs in the browser and sees nothing of this scope.
 */
const extrasOf = ({ host }: TestPhone, page: string) =>
  host.evaluate((page) => phone.windows.list.find(({ address }) => address.startsWith(page))?.extras, page)
/**
 * Playwright asks the route added last first, so this answer goes before those set earlier for the
 * same path, and the request does not reach the server.
 */
const answer = (phone: TestPhone, path: string, data: unknown) =>
  phone.host.route(`**/${path}`, (route) => route.fulfill({ json: { code: 0, data } }))

test('a visitor types, follows "更多" through its pages, opens a hit and cancels both screens', async () => {
  const phone = await startPhone()
  const home = await phone.open('vexa_home')
  await home.locator('.news-cell').first().waitFor()
  await home.locator('.search-box').click()
  await phone.screen('vexa_search_global_main').getByRole('searchbox').fill('赛')
  await phone.screen('vexa_search_global_sub').getByText('更多资讯').click()
  // Nobody has pressed Enter: filling the field is enough, and leads to a single request.
  expect(phone.sent('search-aggr.html')).toEqual([
    { keyword: '赛', category: ['red', 'association', 'gp', 'club', 'race', 'news'] },
  ])

  const cells = phone.screen('vexa_search_classify_sub').locator('.news-cell')
  // Each scroll waits until its cell exists and brings the end of the list nearer; index 40, the
  // forty-first cell, shows that loading went on past the fortieth.
  await cells.nth(19).scrollIntoViewIfNeeded()
  await cells.nth(39).scrollIntoViewIfNeeded()
  await cells.nth(40).waitFor()
  await cells.first().click()
  // The article opens with a delay. Going back before it lies on top would close the result list
  // in its place.
  await eventually(async () => (await phone.pages()).at(-1)).not.toMatch(/search/)
  await phone.back()

  await phone.screen('vexa_search_classify_main').getByText('取消').click()
  // One tap on cancel has to close the classified search and the global one below it, fields and
  // results alike.
  await eventually(async () => (await phone.pages()).filter((page) => page.includes('search'))).toEqual([])
  expect(await phone.pages()).toContain('vexa_home')
})

test('only the latest search counts, and hits outside the groups are none', async () => {
  const phone = await startPhone()
  const frame = await phone.open('vexa_search_global_main')
  const results = phone.screen('vexa_search_global_sub')
  const held: Route[] = []
  // With times: 1 only the first request is held; the second search passes.
  await phone.host.route('**/search-aggr.html', (route) => void held.push(route), { times: 1 })
  await search(frame, '北京')
  // The second search may start only when the first request is caught, or the wrong one could be
  // held.
  await eventually(() => held).toHaveLength(1)
  await search(frame, '天津')
  await results.getByText('天津市信鸽协会', { exact: true }).first().waitFor()
  // The wait is set up before the old request goes on, so its end cannot be missed. The answer for
  // the first keyword now arrives after that for the second.
  await Promise.all([phone.host.waitForEvent('requestfinished'), held[0]!.continue()])
  await results.getByText('更多协会').click()
  await phone.screen('vexa_search_classify_sub').getByText('天津市信鸽协会').waitFor()
  await phone.back()
  // The late answer must neither replace the hits nor add to them.
  expect(await results.locator('.association-hit').allInnerTexts()).toEqual(['天津市信鸽协会'])

  // A type that belongs to no group: the list is not empty, yet the user must be told that nothing
  // was found.
  await answer(phone, 'search-aggr.html', [{ type: 155, data: {} }])
  await search(frame, '报告')
  await phone.toast('没有搜索到相关信息')
  await results.getByText('搜索内容').waitFor()
})

test('a keyword is marked once in plain texts, whatever signs it has', async () => {
  const phone = await startPhone()
  // The text as the user should read it, and below it the same text escaped. One hit gets the
  // escaped form as its title; the others carry the plain name, where the entity is literal text
  // and must stay so.
  const name = 'a <b>&amp; ( <b'
  const markup = 'a &lt;b&gt;&amp;amp; &#040; &lt;b'
  // Seven hits of seven types give seven groups with a mark each. The first type is a string, the
  // others are numbers, and both have to work.
  await answer(phone, 'search-aggr.html', [
    { type: '13', title: markup, url: 'x' },
    { type: 9, name },
    { type: 15, name, sale_price: 1 },
    { type: 16, name, curr_price: 1 },
    { type: 19, name },
    { type: 54, entity_name: name },
    { type: 80, name },
  ])
  await search(await phone.open('vexa_search_global_main'), '<b')
  const results = phone.screen('vexa_search_global_sub')
  await eventually(() => results.locator('h2').allTextContents()).toEqual([
    '资讯',
    '协会',
    '商品',
    '拍卖商品',
    '公棚',
    '商家',
    '名鸽展示',
  ])
  // The keyword stands twice in the name, near its start and at its end, but is marked once: seven
  // marks, not fourteen.
  await eventually(() => results.locator('mark').allTextContents()).toEqual(Array(7).fill('<b'))
  // The text around a mark, read with it, must be the whole name, so marking loses and decodes
  // nothing.
  expect(await results.locator(':has(> mark)').allTextContents()).toEqual(Array(7).fill(name))
})

test('the ring number of a hit stays on one line, whatever part of it the keyword marks', async () => {
  const phone = await startPhone()
  const name = '“北辰”直子 2026-12-2500000 深雨点'
  await answer(phone, 'search-aggr.html', [{ type: 15, name, sale_price: 1 }])
  // The keyword cuts the ring number into three text nodes: "2026-", the marked "12-25" and
  // "00000" with the rest of the name.
  await search(await phone.open('vexa_search_global_main'), '12-25')
  // Runs in the browser. The range starts in the node with the year and ends in the node with the
  // blank after the number, so it spans the mark.
  const linesOfRing = (title: Element) => {
    const range = document.createRange()
    const words = document.createTreeWalker(title, NodeFilter.SHOW_TEXT)
    while (words.nextNode()) {
      const text = words.currentNode as Text
      if (text.data.includes('2026')) range.setStart(text, text.data.indexOf('2026'))
      if (text.data.includes(' 深')) range.setEnd(text, text.data.indexOf(' 深'))
    }
    // Pieces on one line share their top edge, so the number of different tops is the number of
    // lines; rounding evens out fractions of a pixel.
    return new Set([...range.getClientRects()].map(({ top }) => Math.round(top))).size
  }
  const title = phone.screen('vexa_search_global_sub').getByText(name)
  expect(await title.evaluate(linesOfRing)).toBe(1)
})

test("the mall's groups lead to their kinds, within the shop that was searched", async () => {
  const phone = await startPhone()
  const frame = await phone.open('vexa_search_global_main', {
    ...mall,
    CateType: 'seller',
    unique_key: 'dp306',
  })
  await search(frame, '2026')
  await phone.screen('vexa_search_global_sub').getByText('更多拍卖商品').click()
  await phone.screen('vexa_search_classify_sub').locator('.lot-card mark').first().waitFor()
  // Compares the last request alone. Its categories are the keys of the mall's SearchType, and the
  // shop's unique_key is sent as key.
  expect(phone.sent('search-seller-aggr.html').slice(-1)).toEqual([
    { keyword: '2026', category: ['product', 'subject', 'auction', 'exhibition'], key: 'dp306' },
  ])
  expect(phone.sent('search-seller-auction-1.html')).toEqual([{ keyword: '2026', key: 'dp306' }])
})

test('a search that is left before its keyboard opens leaves the focus to the next page', async () => {
  const phone = await startPhone()
  await phone.open('vexa_search_global_main')
  // Opens over the first search page at once, before that one has focused its own field.
  const field = (await phone.open('vexa_search_classify_main', { OpenKeyboard: false })).getByRole(
    'searchbox',
  )
  await field.focus()
  // Time for a late focus of the covered page to do its harm.
  await phone.host.waitForTimeout(500)
  // Asked inside the frame, this is false as soon as another frame has taken the focus.
  expect(await field.evaluate(() => document.hasFocus())).toBe(true)
})

test("the hall's year, colour and return record reach its lists and its people", async () => {
  const phone = await startPhone()
  const FromData = { From: 'king_index', FromViewId: 'hall', RefreshEvent: 'VexaKingAudioPause' } as const
  await phone.open('vexa_king_dove_search_main', { ...hall, FromData })
  await phone.screen('vexa_king_dove_search_sub').getByText('名人').click()
  await search(phone.screen('vexa_search_classify_main'), '林')
  const list = phone.screen('vexa_search_classify_sub')
  await list.getByText('林远翔').click()
  // The return record has to pass unchanged through the hall's search and the classified search to
  // the person's page.
  await eventually(() => extrasOf(phone, 'vexa_king_people_main')).toMatchObject({
    Key: '10026001',
    FromData,
  })
  // The year was given as a number and is sent as text.
  expect(phone.sent('search-league-people-1.html')).toEqual([{ keyword: '林', year: '2026' }])
  // The hall's #f5e7c9 in decimal: f5 is 245, e7 is 231, c9 is 201.
  expect(await list.locator('body').getAttribute('style')).toContain('rgb(245, 231, 201)')
})

test('each scope has its request, and a series opens every hit as a loft', async () => {
  const phone = await startPhone()
  // Opening parameters, the request they must cause, and its form. State alone is enough to search
  // without a keyword.
  const cases: [ClassifySearch, string, object][] = [
    [{ SearchType: 'association', State: '3' }, 'search-association-1.html', { state: '3' }],
    [{ CateType: 'gp', SearchType: 'race', Keyword: '杯' }, 'search-gp-race-1.html', { keyword: '杯' }],
    [
      { CateType: 'intercontinentalcup', SearchType: 'gp', Keyword: '河' },
      'intercontinentalcup-gp-1.html',
      { keyword: '河' },
    ],
  ]
  for (const [extras, path, form] of cases) {
    await phone.open('vexa_search_classify_main', extras)
    await eventually(() => phone.sent(path)).toEqual([form])
    await phone.back()
    // The next case opens the same page, so this one must be gone first.
    await eventually(() => phone.pages()).not.toContain('vexa_search_classify_main')
  }

  // In a series the hit's number and name become LoftNumber and LoftName, whatever its type says.
  await answer(phone, 'springleague-gp-1.html', [{ type: 1, number: 'gp101', name: '云栖' }])
  await search(await phone.open('vexa_search_classify_main', { CateType: 'springleague-gp' }), '云')
  await phone.screen('vexa_search_classify_sub').getByText('云栖').first().click()
  await eventually(() => extrasOf(phone, 'vexa_gpfollow_main')).toMatchObject({
    LoftNumber: 'gp101',
    LoftName: '云栖',
  })
})

test('the history shows without hot keywords, and leads to a report in the photo viewer', async () => {
  const phone = await startPhone({ storage: { SearchHistory_goldDna: '["泰岳"]' } })
  // Without the answer that brings the hot keywords, the stored history must still be shown.
  phone.sample.lose('search-goldDna-info.html')
  const frame = await phone.open('classify_search_main_v2', { SearchType: 'goldDna', OpenKeyboard: false })
  const results = phone.screen('classify_search_sub_v2')
  await frame.getByText('泰岳').click()
  await results.getByText('查看报告').click()
  await phone.screen('photo_swipe_view').locator('img[src*="/report/sheet/"]').first().waitFor()
  await phone.back()

  await search(frame, '')
  await phone.toast('请输入足环号/报告名称')
  await search(frame, '没有')
  await results.getByText('暂无相关基因报告信息').waitFor()
  // The tapped keyword is not entered twice, the empty one not at all, and the one without hits is
  // added at the end.
  expect(await phone.stored('SearchHistory_goldDna')).toBe('["泰岳","没有"]')
})

test("the helper's search lists lots, and an answer without them is empty", async () => {
  const phone = await startPhone()
  const frame = await phone.open('classify_search_main_v2', { SearchType: 'helperHot' })
  const results = phone.screen('classify_search_sub_v2')
  await search(frame, '2026')
  await results.locator('.lot-card mark').first().waitFor()
  // A record where a list is expected has to count as no hits, not as an error.
  await answer(phone, 'market-hot-1.html', {})
  await search(frame, '2026')
  await results.getByText('暂无相关商品').waitFor()
})

test("the portal's hits are grouped by column, and shared with their picture", async () => {
  const phone = await startPhone()
  // The first search fails, so that the retry button appears; the route set below then takes over
  // for the second try.
  phone.sample.answer('search-worldchampionship-aggr.html', { code: 108 })
  await search(await phone.open('vexa_gpword_search_main'), '办法')
  const results = phone.screen('vexa_gpword_search_sub')
  await results.getByText('重试').waitFor()
  await answer(phone, 'search-worldchampionship-aggr.html', [
    { type: 1, unique_key: '6201', title: '检疫办法', column: 33, share_image: '/news/1.svg' },
    { type: 1, unique_key: '6202', title: '别的办法', column: 2 },
  ])
  await results.getByText('重试').click()
  // The hit of column 33 stands in two groups, the one of column 2 in no heading.
  await eventually(() => results.locator('h2, h3').allTextContents()).toEqual([
    '资讯',
    '检疫办法',
    '竞赛规程',
    '检疫办法',
  ])
  await results.getByText('更多竞赛规程').click()
  await phone.screen('vexa_gpwordson_search_sub').getByText('团体赛计分办法').waitFor()
  expect(phone.sent('search-worldchampionship-rule-1.html')).toEqual([{ keyword: '办法' }])
  await phone.back()

  await results.getByText('检疫办法').first().click()
  // Looks through the parameters of all windows for the picture, whose path has been completed
  // with /static.
  await eventually(() =>
    phone.host.evaluate('JSON.stringify(phone.windows.list.map(({ extras }) => extras))'),
  ).toContain('/static/news/1.svg')
})
