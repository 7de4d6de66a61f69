/*
 * Follows a fancier through the loft and club pages: finding a unit, following it, reading its
 * news and searching its races and flights. Each test starts its own phone and pairs what the
 * screens show with the queries sent. Some tests change the sample data directly, which the phone
 * can notice only when it loads again. The first loft, club and person of the sample world are
 * shared by the tests as fixed subjects.
 */
import { expect, test } from 'vitest'
import { articlesOf } from '../../../sample/associations/unit_news'
import { followsOf } from '../../../sample/associations/units'
import { unitOf } from '../../../sample/lofts/register'
import { clubs, lofts, people } from '../../../sample/world'
import { closed, logIn, pullDown } from '../news/steps'
import { eventually, startPhone } from '../phone'
import { doubleTap, search } from '../steps'
import { see, tap } from '../wallet/paying'

const { account } = people[0]!
const [loft, club] = [lofts[0]!, clubs[0]!]

test('a loft is found and followed after a login, and its news shows in the centre until it is left', async () => {
  const phone = await startPhone()
  const frame = await phone.open('vexa_loft_center_main')
  const centre = phone.screen('vexa_loft_center_sub')
  await centre.getByText('大家都在关注的公棚').waitFor()
  await frame.getByText('请输入要查找的内容').click()
  await phone.screen('vexa_loftclub_suggest_sub').getByText(loft.name).waitFor()
  await search(phone.screen('vexa_loftclub_suggest_main'), '云栖')
  await phone.screen('vexa_loftclub_search_sub').getByText('云栖', { exact: true }).click()

  const portal = phone.screen('vexa_gpfollow_sub')
  await portal.getByText(`${loft.followers}粉丝`).waitFor()
  const follow = portal.getByRole('button', { name: '关注' })
  // Nobody is logged in yet, so this tap leads to the login and does not follow the loft. The tap
  // has to be repeated afterwards.
  await follow.click()
  await logIn(phone, account)
  // The portal asks for its loft once when it opens and again after the login. Waiting for the
  // second request keeps the next tap from acting on the state before it. Requests without a
  // number are left out.
  await eventually(() => phone.sent('gp-home.html').filter(({ number }) => number)).toHaveLength(2)
  await follow.click()
  await phone.toast(`您关注了${loft.name}`)
  await portal.getByText(`${loft.followers + 1}粉丝`).waitFor()
  // The stored value is compared as text, so the order of the two properties matters as well, and
  // the loft may be in it only once.
  await eventually(() => phone.stored('LoftHistory')).toBe(
    JSON.stringify([{ LoftNumber: loft.key, LoftName: loft.name }]),
  )
  // Listed from the top of the stack down, as each step back closes one page. Waiting for each to
  // close keeps the next step from coming too early.
  for (const page of [
    'vexa_gpfollow_main',
    'vexa_loftclub_search_main',
    'vexa_loftclub_suggest_main',
  ] as const) {
    await phone.back()
    await closed(phone, page)
  }

  await centre.getByText('关注信息').click()
  const cells = centre.locator('.news-cell:visible')
  await eventually(() => phone.sent('follow-info-gp.html')).toHaveLength(1)
  await cells.first().getByText(loft.name).first().waitFor()
  const articles = articlesOf(phone.sample, unitOf('gp', loft.key))
  // One past the sample's present time, so it is newer than anything dated up to now, and is
  // looked for in the first cell.
  const item = { type: 1, unique_key: 'new', title: '刚发布的公告', add_time: phone.sample.clock.now() + 1 }
  // Pushing into the returned array changes what the sample serves, which is why a pull is enough
  // to show the article.
  articles.push({ tab: 'notice', item, readers: 0 })
  await pullDown(centre)
  await cells.first().getByText(item.title).waitFor()

  // The follow is removed behind the phone's back, so the centre learns of it only by the next
  // pull. The notice of the previous refresh has to be gone first.
  followsOf(phone.sample.findUser(account)!).gp.clear()
  await centre.getByText('已更新').waitFor({ state: 'hidden' })
  await pullDown(centre)
  await centre.getByText('您还没有关注的公棚').click()
  await eventually(phone.pages).toContain('vexa_loftclub_suggest_main')
})

// The kind is built into screen names and request paths, for example vexa_mygp_main and
// search-gp-race-1.html. `as const` keeps these strings literal, so the composed names stay exact
// types too.
test.each([
  ['公棚中心', 'vexa_loft_center_sub', 'gp', '公棚', loft],
  ['俱乐部', 'vexa_club_center_sub', 'club', '俱乐部', club],
] as const)(
  'from %s on the home page the menu leads to races and units, and a portal searches its own news',
  async (entry, centre, kind, word, unit) => {
    const phone = await startPhone({ start: 'vexa_home' })
    await tap(phone.screen('vexa_home'), entry)
    await tap(phone.screen(centre), `${word}赛事`)
    await tap(phone.screen(`vexa_my${kind}_main`), '请输入要查找的内容')
    await search(phone.screen('vexa_search_classify_main'), unit.name)
    await see(phone.screen('vexa_search_classify_sub'), unit.name)
    // The search from the menu covers all units: one request, with the keyword and nothing else.
    // The portal's search further down must carry the unit's number as well.
    expect(phone.sent(`search-${kind}-race-1.html`)).toEqual([{ keyword: unit.name }])
    for (const page of ['vexa_search_classify_main', `vexa_my${kind}_main`] as const) {
      await phone.back()
      await closed(phone, page)
    }

    await tap(phone.screen(centre), `${word}大全`)
    await tap(phone.screen(`vexa_${kind}navigation_sub`), unit.name)
    await tap(phone.screen(`vexa_${kind}follow_sub`), '请输入要查找的内容')
    await search(phone.screen('vexa_search_global_main'), '规程')
    await see(phone.screen('vexa_search_global_sub'), '规程')
    expect(phone.sent(`search-${kind}-aggr.html`).at(-1)).toMatchObject({ number: unit.key })
  },
)

test('a club has its own name, whatever the link to it says; a login shows that it is followed already, a refusal changes nothing', async () => {
  const phone = await startPhone()
  // The follow exists before the login, so the portal still offers to follow, and must change to
  // 取消关注 by the login alone.
  followsOf(phone.sample.findUser(account)!).club.add(club.key)
  await phone.open('vexa_clubfollow_main', { ClubNumber: club.key, ClubName: '领奖处' })
  const portal = phone.screen('vexa_clubfollow_sub')
  await portal.getByRole('heading', { name: club.name, exact: true }).waitFor()
  expect((await portal.getByRole('tab').allInnerTexts()).join(' ')).toBe(
    '最新 公告 规程 成绩 报到 赛事 相册 视频 简介',
  )
  await portal.getByRole('button', { name: '关注' }).click()
  await logIn(phone, account)

  // Refuses a single request, after which the route is used up and the next tap reaches the
  // sample. That the same button can be tapped again shows the refusal left the follow in place.
  await phone.host.route('**/follow-club-*', (route) => route.fulfill({ json: { code: 108 } }), { times: 1 })
  await portal.getByText('取消关注').click()
  await phone.toast('操作失败')
  await portal.getByText('取消关注').click()
  await phone.toast(`您取消了对${club.name}的关注`)
  await portal.getByText('简介').click()
  await portal.getByText(club.address).waitFor()
  // `count` doesn't wait, so the address above must have appeared first, or zero would prove
  // nothing.
  expect(await portal.getByText('类型').count()).toBe(0)
})

test('every tab of a loft has content; a flight leads to its table, an owner and a pigeon', async () => {
  const phone = await startPhone({ as: account })
  await phone.open('vexa_gpfollow_main', { LoftNumber: loft.key })
  const portal = phone.screen('vexa_gpfollow_sub')
  // 训放 has to stay last, because the flight tapped after the loop is on that tab. The rows are
  // filtered by visibility, as those of other tabs may still be in the document.
  for (const name of ['公告', '规程', '成绩', '报到', '赛事', '相册', '视频', '训放']) {
    await portal.getByRole('tab', { name }).click()
    await portal.getByRole('tab', { name, selected: true }).waitFor()
    await portal.locator('.news-cell:visible, .race-cell:visible').first().waitFor()
  }
  await portal.getByText('第24站120公里训放').click()
  await phone.screen('loft_training_result_main').getByText('第24站120公里训放').waitFor()
  const owner = phone.screen('loft_training_result_sub').locator('.stays button').first()
  // Read before the tap, to be compared with the search field that the tap fills.
  const name = await owner.innerText()
  await owner.click()

  const frame = phone.screen('loft_training_result_search_main')
  const hits = phone.screen('loft_training_result_search_sub')
  await hits.getByText(name).first().waitFor()
  expect(await frame.getByRole('searchbox').inputValue()).toBe(name)
  await search(frame, '无此人')
  await hits.getByText('未找到相关训放数据').waitFor()
  await search(frame, people[0]!.name)
  await hits.locator('.foot-ring').first().click()
  await eventually(async () => (await phone.pages()).join()).toMatch(/pigeon|dove/)
})

test('a search is by keyword or by province, never both, and a failed one leaves no waiting dialog', async () => {
  const phone = await startPhone()
  const frame = await phone.open('vexa_loftclub_search_main', { Cate: 'club' })
  const results = phone.screen('vexa_loftclub_search_sub')
  await results.getByText('河北', { exact: true }).click()
  await results.getByText('河北滹沱千里俱乐部').waitFor()
  await frame.getByText('河北').waitFor()

  // Loses the answer to the next search. The tap on the error message repeats it, which is why 晨飞
  // stands twice in the requests below. A dialog left over the page would block that tap.
  phone.sample.lose('search-club-1.html')
  await search(frame, '晨飞')
  await results.getByText('网络不给力').click()
  await results.getByText(club.name).waitFor()

  // The button reads 地区 again rather than 河北, so the keyword search has dropped the province.
  await frame.getByText('地区').click()
  await phone.screen('vexa_common_region_select').getByText('全部').click()
  await results.getByText(clubs[1]!.name).waitFor()
  expect(await frame.getByRole('searchbox').inputValue()).toBe('')
  // No entry has both a state and a keyword, and choosing 全部 is sent as state '0' rather than left
  // out.
  expect(phone.sent('search-club-1.html')).toEqual([
    { state: '3' },
    { keyword: '晨飞' },
    { keyword: '晨飞' },
    { state: '0' },
  ])
})

test('an order keeps the province, a province resets the order, and the fee flips', async () => {
  const phone = await startPhone()
  const frame = await phone.open('vexa_mygp_main')
  const picker = phone.screen('vexa_gpregion_sub')
  // Looks at the latest request only and returns the pending expectation, so it must be awaited
  // with its matcher.
  const asked = () => eventually(() => phone.sent('race-gp-1.html').at(-1))
  // The label is the one the button has at that moment, 地区 or the province chosen before. Each
  // text is tapped twice in quick succession, which must count as one choice.
  async function choose(label: string, ...taps: string[]) {
    await frame.getByText(label).click()
    for (const text of taps) await doubleTap(picker.getByText(text, { exact: true }))
    await picker.getByText('确定', { exact: true }).click()
    await closed(phone, 'vexa_gpregion_main')
  }
  await frame.getByText('参赛费').click()
  await asked().toEqual({ order_field: 'signup_price', order_direction: 'desc' })
  await choose('地区', '河北')
  await asked().toEqual({ state: '3' })
  await frame.getByText('总奖金').click()
  await asked().toEqual({ state: '3', order_field: 'price', order_direction: 'desc' })
  await frame.getByText('参赛费').click()
  // The fee was last sorted 'desc', so it is now 'asc', although a province and the order by prize
  // came in between.
  await asked().toEqual({ state: '3', order_field: 'signup_price', order_direction: 'asc' })
  // The first 山西 selects the province and the second takes it back, so the result is '0' and 全部,
  // and the order is gone again.
  await choose('河北', '山西', '山西')
  await asked().toEqual({ state: '0' })
  await frame.getByText('全部').waitFor()
})
