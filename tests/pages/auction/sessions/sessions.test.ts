/*
 * Drives the auction session pages on a simulated phone and checks both what the screens show and
 * what was asked of the sample server. A page is opened by its window name, and its inner windows
 * are reached through phone.screen, so a title bar and the body beneath it are often two separate
 * frames. Names, keys and bid counts are largely taken from the same sample data that the phone is
 * served from. phone.sent(path) gives the request bodies of one path in order, so comparing the
 * whole list also proves that nothing was asked twice.
 */
import { expect, test } from 'vitest'
import { followsOf, lotsOf } from '../../../../sample/auction/house'
import { lotKey, named } from '../../../../sample/auction/sessions'
import { Failure } from '../../../../sample/feature'
import { eventually, startPhone } from '../../phone'
import { changeLogin } from '../../steps'
import { as, storage } from './bidder'

const DETAIL = 'mall/sc_auction_topic_detail_main'

test('a visitor filters and searches the sessions, and sorts the lots of one', async () => {
  const phone = await startPhone({ storage })
  const main = await phone.open('mall/sc_auction_topic_list_main')
  const body = phone.screen('mall/sc_auction_topic_list_sub')
  await main.getByLabel('分享').waitFor()
  await main.getByText('今日拍卖').click()
  // Polled, and compared with the latest request alone, since this path may have been asked before
  // the tab was tapped.
  await eventually(() => phone.sent('market-subject-1.html').at(-1)).toEqual({ date: 'today' })

  await main.getByText('自选结拍').click()
  const picker = phone.screen('mall/sc_auction_date_select_view')
  // Confirming without an end date must give the hint and leave the picker open, because the next
  // step taps a field inside it.
  await picker.getByText('确定').click()
  await phone.toast('请选择结束日期')
  await picker.getByText('请选择结束日期').click()
  // No date is chosen by hand, so start and end are the same day. The backreferences check just
  // that: a label such as 03.01-03.01, and a request with the same eight digits twice, such as
  // 2001030120010301.
  await picker.getByText('确定').click()
  await main.getByRole('button', { name: /^(\d+\.\d+)-\1/, pressed: true }).waitFor()
  await eventually(() => phone.sent('market-subject-1.html').at(-1)!.date).toMatch(/^(\d{8})\1$/)
  await main.getByText('全部拍卖').click()
  // The range had replaced this tab's text; another tab must bring the text back.
  await main.getByText('自选结拍').waitFor()
  await body.getByText(named.rolling.name).waitFor()

  await main.getByText('请输入要查找的内容').click()
  const field = phone.screen('mall/sc_auction_topic_search_main').getByRole('searchbox')
  const results = phone.screen('mall/sc_auction_topic_search_sub')
  // These characters separate or encode fields in a form body, so the word arrives unchanged only
  // if it was escaped on its way.
  await field.fill('a&b=+')
  await field.press('Enter')
  await results.getByText('未找到相关商品').waitFor()
  expect(phone.sent('search-subject-1.html')).toEqual([{ keyword: 'a&b=+' }])
  await field.fill('鸽')
  await field.press('Enter')
  // Index 19 is the twentieth card. Reaching it must bring the twenty-first, which has to be in
  // the document but not in sight.
  await results.locator('.list-card').nth(19).scrollIntoViewIfNeeded()
  await results.locator('.list-card').nth(20).waitFor({ state: 'attached' })
  await field.fill('沪苏浙 获奖鸽')
  await field.press('Enter')
  await results.getByText(named.large.name).click()

  const lots = phone.screen('mall/sc_auction_topic_detail_sub')
  const path = `market-subject-${named.large.key}-1.html`
  // The same check for lots: showing the thirtieth must lead to at least sixty in the document.
  await lots.locator('.lot-card').nth(29).scrollIntoViewIfNeeded()
  await lots.locator('.lot-card').nth(59).waitFor({ state: 'attached' })
  // The opener and the title bar have asked; the body draws what it was given.
  expect(phone.sent(path)).toEqual([{}, {}])
  await lots.getByText('热拍商品').click()
  // The highest bid count of the session must be on the first card after sorting. A substring
  // match is enough, as no lot has more bids: with 12 as the highest, "112次出价" can't occur.
  const most = Math.max(...lotsOf(phone.sample, named.large).map(({ bids }) => bids.length))
  await eventually(() => lots.locator('.lot-card').first().textContent()).toContain(`${most}次出价`)
  // Sorting leaves the filter row at the very top of the frame. The position is rounded, as layout
  // may yield fractions of a pixel.
  expect(await lots.locator('.lock-row').evaluate((row) => Math.round(row.getBoundingClientRect().top))).toBe(
    0,
  )
  // A visitor has no bids of his own, so this filter leads to the login and sends nothing: the
  // sorted request stays the last.
  await lots.getByText('我参拍的').click()
  await eventually(phone.pages).toContain('account_login')
  expect(phone.sent(path)).toEqual([{}, {}, { order: 'hot' }])
})

test('a login renews the follow and the reminder, which is subscribed to once', async () => {
  const phone = await startPhone({ as, storage })
  const main = await phone.open(DETAIL, { unique_key: named.coming.key })
  const menu = phone.screen('mall/auction_opt_view')
  await main.getByLabel('更多').click()
  await menu.getByText('添加关注').click()
  await phone.toast('添加关注成功')
  await main.getByLabel('更多').click()
  await menu.getByText('取消关注').waitFor()
  await phone.back()

  // Cleared directly in the sample data, without telling the page. The menu still holds the old
  // state, so it offers to follow again only after a fresh read.
  followsOf(phone.sample.findUser(as)!).clear()
  const renewed = () => phone.host.waitForResponse(`**/market-subject-${named.coming.key}-1.html`)
  // The wait is set up before the login changes; a response that came before anyone listened would
  // be missed.
  await Promise.all([renewed(), changeLogin(phone, '10026002')])
  await main.getByLabel('更多').click()
  await menu.getByText('添加关注').waitFor()
  await phone.back()

  await main.getByLabel('提醒').click()
  const dialog = phone.screen('mall/sc_subscribe_remind')
  await dialog.getByText('订阅开拍提醒').waitFor()
  // Subscribing must renew the session too. The page then knows of the reminder, and the second
  // tap below gets a toast.
  await Promise.all([renewed(), dialog.getByRole('button', { name: /确|订阅/ }).click()])
  await dialog.getByText('订阅成功', { exact: true }).waitFor()
  await phone.back()
  await main.getByLabel('提醒').click()
  await phone.toast('您已经订阅过了')
})

test('a classified child session asks its own paths, and only its list hands the class on to a lot', async () => {
  const phone = await startPhone({ storage })
  await phone.open(DETAIL, { unique_key: named.parent.key })
  await phone.screen('mall/sc_child_topic_list').getByText(named.classified.name).click()
  const body = phone.screen('mall/sc_topic_goods_list_sub')
  // Built from the parent's key and its first lot: a lot that is reached through the child session
  // keeps the parent's path.
  const lotPath = `auction-detail-${lotKey(named.parent, 0)}.html`
  await body.getByText('决赛冠军').last().click()
  // Index 0 is undefined until the lot is asked for, which just makes the poll go on.
  await eventually(() => phone.sent(lotPath)[0]).toMatchObject({ classis: named.classified.key })
  await phone.screen('mall/sc_auction_goods_detail').getByLabel('返回').click()

  await phone.screen('mall/sc_topic_goods_list_main').getByText('请输入商品/鸽主名称').click()
  const field = phone.screen('mall/sc_auction_topic_detail_search_main').getByRole('searchbox')
  await field.fill('冠军')
  await field.press('Enter')
  await phone.screen('mall/sc_auction_topic_detail_search_sub').getByText('决赛冠军').click()
  // The same lot opened from the search must come without the class. Until the second request
  // arrives, at(-1) is still the first one, whose class is set, so the poll can't pass too early.
  await eventually(() => phone.sent(lotPath).at(-1)!.classis).toBeFalsy()
  expect(phone.sent(`market-subject-classis-${named.classified.key}-1.html`)).toEqual([
    { order: '' },
    { keyword: '冠军' },
  ])
})

test('the text list starts with a range, searches all sessions, and a tab drops the word', async () => {
  const phone = await startPhone()
  // Sixteen digits hold two dates: 20010301 and 20010331, shown as 03.01-03.31.
  const main = await phone.open('auction_topic/topic_notimage_list_main', { DateType: '2001030120010331' })
  const body = phone.screen('auction_topic/topic_notimage_list_sub')
  await main.getByRole('button', { name: '03.01-03.31', pressed: true }).waitFor()
  await body.getByText('暂无相关专题').waitFor()
  await main.getByRole('searchbox').fill('足环')
  await main.getByRole('searchbox').press('Enter')
  // The range itself held no sessions, so eight results show that the search left it behind; the
  // pressed tab moves to all sessions accordingly.
  await body.getByText('共8个').waitFor()
  await main.getByRole('button', { name: '全部拍卖', pressed: true }).waitFor()
  await main.getByText('明日结拍').click()
  await eventually(() => phone.sent('market-simple-subject-tomorrow-1.html')).toEqual([{}])
  expect(await main.getByRole('searchbox').inputValue()).toBe('')
})

test('the catalogue filters owners by province again and again, and a change of tab drops the word', async () => {
  const phone = await startPhone()
  const { key, race } = named.parent
  const main = await phone.open('mall/sc_auction_manual_main', { unique_key: key })
  const owners = phone.screen('mall/sc_auction_manual_owner_sub')
  // Looks at the latest request for a first page, so that further pages loaded meanwhile don't get
  // in the way.
  const asked = () =>
    phone.sent(`market-subject-dove-user-list-${key}.html`).findLast(({ page }) => page === '1')
  const { owner, province } = lotsOf(phone.sample, named.parent)[0]!.bird!
  await owners.getByText('交鸽数').click()
  // Two rounds prove that the region picker opens again after a choice. The first two characters
  // suffice as its name, so 河北省 is looked up as 河北; 全部 then lifts the filter.
  for (const name of [province.slice(0, 2), '全部']) {
    await owners.locator('.filter-row button').last().click()
    await phone.screen('vexa_common_region_select').getByText(name).click()
    await owners.getByRole('button', { name, pressed: true }).waitFor()
  }
  await main.getByRole('searchbox').fill(owner)
  await main.getByRole('searchbox').press('Enter')
  // The order chosen before the region filter survives both rounds and the search, while state is
  // back at 0 through 全部.
  await eventually(asked).toEqual({ page: '1', order_field: 'give', state: '0', keyword: owner })
  await owners.getByText('查看详情').first().click()
  await phone.screen('mall/sc_half_dove_owner_game_info').getByText(owner).waitFor()
  await phone.back()

  await main.getByText('拍品手册').click()
  const lots = phone.screen('mall/sc_auction_manual_goods_sub')
  await lots.getByText('001', { exact: true }).waitFor()
  await lots.getByText('按现场拍卖排序').click()
  await lots.getByText('按第一关排序').click()
  await lots.getByText('确认').or(lots.getByText('确定')).click()
  await eventually(() => phone.sent(`market-subject-manual-${key}-1.html`)).toEqual([
    {},
    { category: race!.stages[0]!.key },
  ])
  // Coming back from the other tab, the word is gone but the order is kept.
  await main.getByText('鸽主手册').click()
  await eventually(asked).toMatchObject({ keyword: '', order_field: 'give' })
})

test('the helper keeps its region for the tab that has one, and its rows pinned', async () => {
  const phone = await startPhone()
  const page = await phone.open('mall/sc_auction_helper', { type: 1 })
  await page.getByRole('button', { name: '河北', exact: true }).click()
  await page.getByRole('tab', { name: '热拍商品' }).click()
  await page.locator('.lot-card').nth(15).scrollIntoViewIfNeeded()
  await page.getByRole('tab', { name: '名家热拍' }).click()
  await eventually(() => phone.sent('market-recommend-1.html').length).toBe(3)
  const [all, chosen, again] = phone.sent('market-recommend-1.html')
  // The first request covers all regions, the second the chosen one, and the third, after the
  // visit to another tab, must equal the second.
  expect([all!.state, again]).toEqual(['0', chosen])
  // Without this, the comparison above would also pass if the region had never been applied.
  expect(chosen!.state).not.toBe('0')
  expect(phone.sent('market-hot-1.html')).toEqual([{ keyword: '' }])
  const [bar, row] = await Promise.all(
    ['.title-bar', '.lock-row'].map((name) => page.locator(name).boundingBox()),
  )
  // The row must start where the title bar ends: with a bar at 0 that is 44 high, at 44, give or
  // take less than a pixel.
  expect(Math.abs(row!.y - bar!.y - bar!.height)).toBeLessThan(1)
})

test('the statistics wait for their race, keep rankings and names in sight, and lead to an entrant', async () => {
  const phone = await startPhone()
  const { key } = named.parent.race!
  const path = `match-statistical-${key}.html`
  await (
    await phone.open('mall/sc_topic_match_statis_main', { unique_key: '' })
  )
    .getByText('未找到该赛事')
    .waitFor()
  // While the race isn't found, no statistics may be asked for.
  expect(phone.sample.requests.filter(({ path }) => path.startsWith('match-'))).toEqual([])

  // The first read fails on purpose. Calling answer with the path alone later brings the sample's
  // own reply back, so the button in the body can repeat the read.
  phone.sample.answer(path, () => {
    throw new Failure(108)
  })
  const main = await phone.open('mall/sc_topic_match_statis_main', { unique_key: key })
  const body = phone.screen('mall/sc_topic_match_statis_sub')
  await body.getByText('操作失败').waitFor()
  expect(await main.getByRole('button', { name: '查看获奖鸽' }).isDisabled()).toBe(true)
  phone.sample.answer(path)
  await body.getByRole('button').click()
  await eventually(() => body.locator('.chart svg').count()).toBe(4)
  expect(await main.getByRole('button', { name: '查看获奖鸽' }).isEnabled()).toBe(true)

  await body.getByText('分速鸽王').click()
  await body.getByRole('cell', { name: '1', exact: true }).waitFor()
  // The first header is skipped; the second and third must be the rank and the score.
  expect((await body.getByRole('columnheader').allTextContents()).slice(1, 3)).toEqual(['排名', '综合分速'])
  const table = body.locator('.slide-table')
  // Scrolls 200 pixels sideways, and down past the first part by another 1560, so that pinned
  // header and pinned columns are both put to the test.
  await table.evaluate((box) => box.scrollTo(200, box.querySelector('.slide-page')!.clientHeight + 30 * 52))
  const row = body.locator('.stays [aria-rowindex="37"]')
  await body.getByLabel('回到顶部').waitFor()
  const corner = (await table.boundingBox())!
  expect(await body.locator('.lock-row').boundingBox()).toMatchObject({ x: corner.x, y: corner.y })
  // Despite the sideways scroll, the row's pinned part must still begin at the table's left edge.
  expect((await row.boundingBox())!.x).toBe(corner.x)

  // Read before the tap, to be compared with the heading of the page it opens.
  const name = (await row.locator('b').textContent())!
  await row.click()
  await phone.screen('mall/sc_topic_match_owner_sub').getByRole('heading', { name }).waitFor()
})
