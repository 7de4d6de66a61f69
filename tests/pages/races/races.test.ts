/*
 * Plays through the race pages on a simulated phone: the race list, a race with its results and
 * entries, live pages, a unit's portal and the standings search. A test starts its own phone, acts
 * on screens found by page name, and then checks both what is shown and which requests were sent.
 * The sample server behind the phone can be given canned replies, a later clock or changed data in
 * the middle of a test. Much of the checking concerns requests that must not be repeated, so the
 * order of the steps matters.
 */
import type { FrameLocator } from 'playwright-core'
import { expect, test } from 'vitest'
import { hasEntered } from '../../../sample/races/entries'
import { racePlans } from '../../../sample/races/plans'
import { raceFollowsOf } from '../../../sample/races/races'
import { people, pigeonOf, pigeonsOf } from '../../../sample/world'
import { woxGetStateID } from '../../../src/widgets/places/region_tables'
import { eventually, startPhone, type TestPhone } from '../phone'
import { doubleTap } from '../steps'

const fancier = people[0]!
/**
 * Takes the first plan whose name contains the fragment. A fragment that matches nothing yields
 * undefined, and the caller fails on its first property read.
 */
const raceNamed = (name: string) => racePlans.find((race) => race.name.includes(name))!
const tab = (page: FrameLocator, name: string) => page.getByRole('tab', { name, exact: true })
const button = (page: FrameLocator, name: string) => page.getByRole('button', { name, exact: true })

/**
 * Expects the login screen to be on its way already; callers bring it up by pressing something
 * that needs an account. The countdown shows that the request for a code has taken effect before
 * the code is typed.
 */
async function logIn(phone: TestPhone) {
  const form = phone.screen('account_login_sub')
  await form.locator('.van-checkbox__icon').click()
  await form.getByPlaceholder('手机号').fill(fancier.phone)
  await form.getByText('点击获取').click()
  await form.getByText('秒后重新获取').waitFor()
  await form.getByPlaceholder('验证码').fill('1234')
  await form.getByText('登录', { exact: true }).click()
}

const openRace = (phone: TestPhone, name: string) =>
  phone.open('match_detail/match_details_main', { unique_key: raceNamed(name).key })

test('the list is sorted and filtered, and a picker left without a choice keeps the order', async () => {
  const phone = await startPhone()
  // The failing code makes the list offer its retry button. The later call without a reply ends
  // this, and the sort button then loads the list without a retry.
  phone.sample.answer('race-all-1.html', { code: 108 })
  await phone.open('vexa_match_list_main')
  const list = phone.screen('vexa_match_list_sub')
  const first = () => list.locator('.race-cell').first().innerText()
  await button(list, '重试').waitFor()
  phone.sample.answer('race-all-1.html')

  await doubleTap(button(list, '参赛费'))
  await eventually(first).toContain('1800/羽')
  await tab(list, '多关赛').waitFor()
  await button(list, '默认').click()
  // A single press from the default order sorts by fee ascending, as the request for the second
  // page shows below.
  await button(list, '参赛费').click()
  await eventually(first).toContain('辽沈幼鸽赛')

  await button(list, '地区').click()
  await phone.screen('vexa_common_region_select').getByLabel('返回').click()
  await list.locator('.race-cell').last().scrollIntoViewIfNeeded()
  // Page two is loaded by scrolling after the region picker was left. It still carries the fee
  // order and has no state, so leaving the picker changed nothing.
  await eventually(() => phone.sent('race-all-2.html')).toEqual([
    { order_field: 'signup_price', order_direction: 'asc' },
  ])

  await button(list, '地区').click()
  await phone.screen('vexa_common_region_select').getByText('天津').click()
  await button(list, '天津').waitFor()
  const state = woxGetStateID('天津')
  // Choosing a region drops the fee order: the newest request holds the state alone.
  await eventually(() => phone.sent('race-all-1.html').at(-1)).toEqual({ state })
  await button(list, '总奖金').click()
  await tab(list, '俱乐部').click()
  await eventually(() => list.locator('.race-cell-name').allInnerTexts()).toEqual(['海河竞翔特比环赛'])
  // The club tab is asked once, with both the region and the prize order taken over from the
  // previous tab. Unlike the fee, a single press on the prize sorts descending.
  expect(phone.sent('race-club-1.html')).toEqual([{ order_field: 'price', order_direction: 'desc', state }])
})

test('a fancier logs in for 我的, follows a race and finds it there', async () => {
  const phone = await startPhone()
  // The race must be one the fancier has not entered, or its place under 我的 would not prove that
  // following put it there.
  const race = racePlans.find((race) => !hasEntered(race, fancier.account))!
  await phone.open('vexa_match_list_main')
  const list = phone.screen('vexa_match_list_sub')
  await tab(list, '我的').click()
  await logIn(phone)
  await eventually(() => phone.sent('race-my-1.html')).toHaveLength(1)

  await tab(list, '全部').click()
  await list.getByText(race.name).click()
  const introduction = phone.screen('match_detail/match_introduce_main')
  phone.sample.answer(/^follow-race/, { code: 108 })
  await introduction.getByText('关注赛事').click()
  await phone.toast('操作失败')
  phone.sample.answer(/^follow-race/)
  // The second press must still end with 取消关注 on the button, whatever becomes of the reply.
  phone.sample.lose(/^follow-race/)
  await introduction.getByText('关注赛事').click()
  await introduction.getByText('取消关注').waitFor()
  await phone.back()
  await tab(list, '我的').click()
  // The list under 我的 was already loaded before the race was followed, so finding the race there
  // proves that it was asked for again.
  await eventually(() => list.locator('.race-cell-name').first().innerText()).toBe(race.name)
})

test('stages without results ask nothing, and 我的成绩 opens after the login', async () => {
  const phone = await startPhone()
  const { key } = raceNamed('锦江杯')
  const frame = await openRace(phone, '锦江杯')
  await frame.locator('nav').getByText('比赛结果').click()
  const strip = phone.screen('match_detail/match_result_main')
  const table = phone.screen('match_detail/match_result_sub')
  // Lists the stages in the order they were requested, with repeats, so a tab that sends nothing
  // leaves no trace.
  const asked = () => phone.sent(`race-data-${key}-result-1.html`).map(({ stage }) => stage)
  await table.locator('.medal').nth(2).waitFor()

  await tab(strip, '第二关').click()
  await table.getByText('暂时没有比赛结果').waitFor()
  await tab(strip, '多关赛(综)').click()
  // Opening the results asked for -1 and the combined tab for colligate. The second stage, pressed
  // in between, has no results yet and must add nothing.
  await eventually(asked).toEqual(['-1', 'colligate'])
  await table.getByText('(点击刷新)').waitFor()
  // The clock moves on nine days, counted in seconds, after which both empty tables can be
  // refreshed into results.
  phone.sample.clock.advance(9 * 86400)
  await table.getByText('(点击刷新)').click()
  await table.locator('.medal').nth(2).waitFor()
  // Its results have come since the race was opened.
  await tab(strip, '第二关').click()
  await table.getByText('(点击刷新)').click()
  await table.locator('.medal').nth(2).waitFor()
  await tab(strip, '多关赛(综)').click()
  // The fifth request has to be out before the tab changes again, so that the order checked at the
  // end is certain.
  await eventually(asked).toHaveLength(5)
  await tab(strip, '第二关').click()
  await table.locator('.medal').nth(2).waitFor()

  // The follow is written straight into the sample data while the phone is logged out. The 取消关注 at
  // the end of the test therefore shows that the login made the race reload.
  raceFollowsOf(phone.sample.findUser(fancier.account)!).add(key)
  await frame.locator('nav').getByText('我的成绩').click()
  await logIn(phone)
  await frame.getByRole('heading', { name: '我的成绩' }).waitFor()
  await eventually(() => phone.sent(`race-data-${key}-my-1.html`)).toEqual([{ stage: '-1' }])
  await frame.locator('nav').getByText('比赛结果').click()
  // The sixth entry comes from going back to the second stage. Returning from 我的成绩 to the results
  // adds no seventh.
  expect(asked()).toEqual(['-1', 'colligate', 'colligate', '2', 'colligate', '2'])
  await frame.locator('nav').getByText('赛事介绍').click()
  await phone.screen('match_detail/match_introduce_main').getByText('取消关注').waitFor()
})

test('the first stage is asked for whatever its status', async () => {
  const phone = await startPhone()
  // The pattern names no race, so it answers for the results of whichever race is opened. Rank 0
  // stands for no rank and must appear as two dashes.
  phone.sample.answer(/-result-1\.html/, { code: 0, data: { table: [{ rank: 0, name: '早到的鸽主' }] } })
  await (await openRace(phone, '浦江')).locator('nav').getByText('比赛结果').click()
  const table = phone.screen('match_detail/match_result_sub')
  await table.getByText('早到的鸽主').waitFor()
  expect(await table.getByRole('cell').first().innerText()).toBe('--')
  expect(await table.getByText('暂时没有比赛结果').count()).toBe(0)
})

test('a ring leads to its pigeon, to the owner, and back with another pigeon', async () => {
  const phone = await startPhone({ as: fancier })
  const ring = '2026-02-0008801'
  const account = pigeonOf(ring)!.owner
  // A second pigeon of the same owner is needed to tell a refreshed pigeon page from the one
  // opened first.
  const other = pigeonsOf(account).find((pigeon) => pigeon.ring !== ring)!
  await (await openRace(phone, '沪苏浙')).getByText('报名信息').click()
  await phone.screen('match_detail/match_signup_sub').getByText(ring).click()
  const pigeon = phone.screen('other_pigeon_details_sub')
  await pigeon.getByText(ring).waitFor()

  await phone.screen('other_pigeon_details').getByText('鸽主信息').click()
  const owner = phone.screen('pigeon_user_details')
  await tab(owner, '荣誉统计').click()
  await eventually(() => phone.sent('honor.html')).toEqual([{ account }])
  await tab(owner, '比赛信息').click()
  await phone.screen('pigeon_user_match_sub').getByText(other.ring).first().click()
  await pigeon.getByText(other.ring).waitFor()
  // Choosing the other pigeon must close the owner's page rather than stack a further page on top
  // of it.
  await eventually(phone.pages).not.toContain('pigeon_user_details')
})

/** How often each race-clock platform is asked for a live page: one that is asked too often refuses. */
function countLivePages({ host }: TestPhone) {
  // The returned object goes on filling after the call, so it has to be set up before a live page
  // opens and read after the page has loaded.
  const counts: Record<string, number> = {}
  host.on('request', (request) => {
    // The path leaves out the query, so the same page asked with different parameters counts under
    // one name: /wap/clock-k.html?t=1 counts as clock-k.html.
    const name = /clock-.*/.exec(new URL(request.url()).pathname)?.[0]
    if (name) counts[name] = (counts[name] ?? 0) + 1
  })
  return counts
}

test('a platform is searched by category, and a row opens its live page', async () => {
  const phone = await startPhone()
  const asked = countLivePages(phone)
  const frame = await phone.open('vexa_live_match_channel_main', {
    PlatformType: 'tianxiang',
    CateType: 'shack',
  })
  const table = phone.screen('vexa_live_match_channel_sub')
  await frame.getByRole('heading', { name: '天翔鸽钟' }).waitFor()
  await frame.getByRole('searchbox').fill('没有&这场')
  await button(frame, '搜索').click()
  await table.getByText('暂无信息').waitFor()
  // The first request comes from opening the page, the second from the button. The ampersand must
  // arrive as part of the keyword instead of splitting the query.
  expect(phone.sent('live-matches-tianxiang-shack-1.html')).toEqual([
    { keyword: '' },
    { keyword: '没有&这场' },
  ])

  await tab(frame, '全部').click()
  await table.getByText('广东珠江鸣霄公棚').first().click()
  await phone.screen('vexa_wap_view_main').getByText('第三关(广东珠江鸣霄公棚)').waitFor()
  await phone.host.frameLocator('iframe[title^=wap_webview_sub]').getByRole('heading').waitFor()
  // One name with a count of one: showing the live page in the window must not fetch it twice.
  expect(Object.values(asked)).toEqual([1])
  // Changing the category empties the search box, and the request for the new category has an
  // empty keyword to match.
  expect(await frame.getByRole('searchbox').inputValue()).toBe('')
  expect(phone.sent('live-matches-tianxiang-all-1.html')).toEqual([{ keyword: '' }])
})

test('one web window shows the live pages in turn, and on iOS explains a platform’s bare page', async () => {
  const phone = await startPhone({ userAgent: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X)' })
  const asked = countLivePages(phone)
  const [own, other] = raceNamed('珠江杯').stages.map(({ key }) => `clock-${key}.html`)
  const { port } = new URL(phone.address)
  // Answers the first stage's page with bare text in place of a real page. The header lets a
  // script from another origin read it.
  await phone.host.route(`**/wap/${own}*`, (route) =>
    route.fulfill({
      contentType: 'text/html',
      body: 'busy',
      headers: { 'Access-Control-Allow-Origin': '*' },
    }),
  )
  // The two addresses differ in host and so in origin. The second stage stands first in the list,
  // and it is the one shown on opening.
  const live_list = [
    { url: `http://weather.localhost:${port}/outside/${other}`, channel: 1, stage: 2 },
    { url: `http://127.0.0.1:${port}/wap/${own}`, channel: 7, stage: 1 },
  ]
  const MatchDetailsJson = { detail: { name: '珠江杯' }, live_list }
  const page = await phone.open('match_detail/match_live_main', { unique_key: 'k', MatchDetailsJson })
  const site = phone.host.frameLocator('iframe[title=match_live_sub]')
  await site.getByRole('heading', { name: '第二关' }).waitFor()
  expect(await page.getByLabel('分享').count()).toBe(0)
  await page.getByText('weather.localhost').waitFor()
  // The app's own steps are numbered.
  const steps = () => phone.host.evaluate(() => history.length - history.state)
  // Pages loaded inside the frame can lengthen the history without changing the app's step number.
  // An equal difference later means that swapping live pages left no extra entry for the back key
  // to walk through.
  const before = await steps()

  await tab(page, '第一关-归巢直播(南方)').click()
  await page.getByText('您的刷新过于频繁').waitFor()
  // The canned reply has to go before the button is pressed, or the new attempt would get the bare
  // page again.
  await phone.host.unrouteAll()
  await page.getByText('点击返回页面').click()
  await site.getByRole('heading', { name: '第一关' }).waitFor()
  await page.getByLabel('分享').waitFor()
  await page.getByText('127.0.0.1').waitFor()
  expect(await steps()).toBe(before)
  // The first stage counts twice, once for the bare page and once for the attempt after it, since
  // routed requests are counted too.
  expect(asked).toEqual({ [other!]: 1, [own!]: 2 })
})

test('a portal lists the races and the live reports of its own unit', async () => {
  const phone = await startPhone()
  const portal = await phone.mount('portal')
  await portal.getByText('云栖杯千万元大奖赛').waitFor()
  // This is checked after another race has appeared, because an empty list would pass as well.
  expect(await portal.getByText('珠江杯').count()).toBe(0)
  await tab(portal, '报到').click()
  await portal.getByText('2026年秋季决赛 第三关').click()
  await phone.screen('vexa_wap_view_main').getByRole('heading', { name: '秋季决赛 第三关' }).waitFor()
})

test('the search of the standings opens with the keyboard, asks nothing before a keyword, and sends it as typed', async () => {
  const phone = await startPhone()
  const frame = await phone.open('match_standings_search_main', { year: '2025' })
  const table = phone.screen('match_standings_search_sub')
  await table.getByText('2025积分').waitFor()
  await frame.locator('input:focus').waitFor()
  await frame.getByRole('searchbox').fill('王&李+')
  await frame.getByRole('searchbox').press('Enter')
  await table.getByText('未找到相关信息').waitFor()
  // A single request means that opening the page sent none, and the & and + must reach the server
  // unchanged.
  expect(phone.sent('race-integral-1.html')).toEqual([{ keyword: '王&李+', year: '2025' }])
})
