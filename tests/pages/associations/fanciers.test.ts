/*
 * Follows a fancier through the association pages: finding an association, following, applying,
 * belonging to it, writing to it and paying its fee. Changes are made in two ways, by taps on the
 * phone and by `askAs`, which sends a request for an account without the open page knowing. Many
 * tests use the second to make a page stale, then check that a tap, a pull-down or a return brings
 * the true state. The three associations used behave differently: 010000 already has the fancier
 * as a member, 020000 admits at once and 030000 has to agree first.
 */
import { expect, test } from 'vitest'
import { placeFeeOrder } from '../../../sample/associations/membership'
import { relationTo } from '../../../sample/associations/relations'
import { REPLY_TIME } from '../../../sample/news/complaints/complaints'
import type { PagePath } from '../../../src/core/windows'
import { closed, fire, logIn, pullDown } from '../news/steps'
import { eventually, startPhone } from '../phone'
import { holdBack } from '../steps'
import { answerPayer, see, tap } from '../wallet/paying'
import { askAs, FANCIER, givePayPassword, LONER } from './steps'

test('from the centre a fancier follows, reads the tabs and applies; the centre learns of a change', async () => {
  const storage = { AssocHistory: '[{"AssocNumber":"030000"}]' }
  const phone = await startPhone({ as: FANCIER, start: 'vexa_home', storage })
  await tap(phone.screen('vexa_home'), '协会中心')
  const row = phone.screen('vexa_assoc_center_sub').locator('.assoc-row', { hasText: '河北省' })
  await row.getByText('+关注').click()
  await phone.toast('您关注了河北省信鸽协会')
  // The stored history holds objects, but only their numbers are sent, so the page has to take
  // AssocNumber out of each.
  expect(phone.sent('association-home.html')[0]).toEqual({ history: ['030000'] })
  await row.getByText('进入协会').click()

  const home = phone.screen('vexa_assoc_info_sub')
  // Maps a tab's name to a text that its list must contain, so a tab that opens the wrong list is
  // noticed.
  const tabs = {
    规程: '竞赛规程',
    成绩: '成绩公示',
    赛事: '特比环赛',
    报道: '直播',
    相册: '开笼瞬间',
    视频: '回放',
    信箱: '足环',
    政策: '办法',
  }
  for (const [name, text] of Object.entries(tabs)) {
    await home.getByRole('tab', { name }).click()
    // Lists of other tabs may stay in the document while hidden, so the search is limited to the
    // visible one.
    await home.locator('.slide-list:visible').getByText(text).first().waitFor()
  }
  await tap(home, '申请入会')
  await see(home, '等待审核')
  await tap(home, '取消申请')
  await phone.toast('取消成功')
  await tap(home, '取消关注')
  await phone.toast('您取消了对河北省信鸽协会的关注')
  await home.locator('.title-bar').getByText('河北省信鸽协会').click()
  await see(phone.screen('vexa_assoc_info_detail_sub'), '石家庄市裕华区')
  await phone.back()
  // Waits until the detail is gone, so that the next step back is meant for the home beneath it.
  await closed(phone, 'vexa_assoc_info_detail_main')
  await phone.back()
  // The row belongs to the centre, which stayed open below. It must have learnt that the follow
  // was withdrawn on the home.
  await row.getByText('+关注').waitFor()
})

test('a guest is asked to log in and then sees the true state; the name comes with the answer', async () => {
  const phone = await startPhone()
  await phone.open('vexa_assoc_info_main', { AssocNumber: '010000' })
  const home = phone.screen('vexa_assoc_info_sub')
  await tap(home, '申请入会')
  await logIn(phone, FANCIER)
  await see(home, '已入会')
  // The tap of the guest leads to the login but is not repeated afterwards, as this account is
  // already a member.
  expect(phone.sent('vexa010000-join.html')).toEqual([])
  // The page was opened with a number alone, so the stored name can only have come from the
  // server's answer.
  expect(await phone.stored('AssocHistory')).toBe('[{"AssocNumber":"010000","AssocName":"北京市信鸽协会"}]')
})

test('a refused join or follow shows the true state; a join of an unknown type is no cancellation', async () => {
  const phone = await startPhone({ as: FANCIER })
  await phone.open('vexa_assoc_info_main', { AssocNumber: '020000' })
  const home = phone.screen('vexa_assoc_info_sub')
  phone.sample.answer('vexa020000-join.html', { code: 702 })
  await tap(home, '申请入会')
  await phone.toast('加入的协会已经超过上限了')
  // The follow happens behind the page, which still offers 关注. Its own tap then comes second and
  // must end in 取消关注.
  askAs(phone, FANCIER, 'POST follow-association-020000-follow.html')
  await tap(home, '关注')
  await phone.toast('您已关注')
  await see(home, '取消关注')
  // Called without a reply, this lifts the fixed one set above, so the next join is really carried
  // out and gives type 1.
  phone.sample.answer('vexa020000-join.html')
  expect(askAs(phone, FANCIER, 'POST vexa020000-join.html').data).toEqual({ type: 1 })
  // With type 7 the page must still speak of a successful application. The 已入会 that follows
  // matches the join made just above, not the type in this answer.
  phone.sample.answer('vexa020000-join.html', { code: 0, data: { type: 7 } })
  await tap(home, '申请入会')
  await phone.toast('您的申请提交成功')
  await see(home, '已入会')
})

test('a pull-down of any tab tells an applicant that the association has agreed', async () => {
  const phone = await startPhone({ as: FANCIER })
  await phone.open('vexa_assoc_info_main', { AssocNumber: '030000' })
  const home = phone.screen('vexa_assoc_info_sub')
  await tap(home, '申请入会')
  await see(home, '等待审核')
  await home.getByRole('tab', { name: '规程' }).click()
  // The association agrees from its own account, so the open page cannot know before it is pulled
  // down. Another tab is in front by then, and the head must be refreshed from there too.
  askAs(phone, 'vexa030000', `POST ass-manager-agree-${FANCIER}.html`)
  await pullDown(home)
  await see(home, '已入会')
})

test("a portal's head shows on any tab what another page has changed", async () => {
  const phone = await startPhone({ as: FANCIER, storage: { AssocHistory: '[{"AssocNumber":"030000"}]' } })
  await phone.open('vexa_assoc_info_main', { AssocNumber: '030000' })
  const home = phone.screen('vexa_assoc_info_sub')
  await home.getByRole('tab', { name: '规程' }).click()
  await see(home, '竞赛规程')
  const centre = await phone.open('vexa_assoc_center_sub')
  await centre.locator('.assoc-row', { hasText: '河北省' }).getByText('+关注').click()
  await phone.toast('您关注了河北省信鸽协会')
  await phone.back()
  // No pull-down is made here: returning from the centre has to be enough for the head to change.
  await see(home, '取消关注')
})

test('a new member makes the association the main one, sets the loft and writes letters', async () => {
  const phone = await startPhone({ as: FANCIER })
  // Sends a letter past the form and returns the code: 2207 while the fancier has only applied, 0
  // when it is accepted and 2201 when the day's two letters are used up.
  const write = () =>
    askAs(phone, FANCIER, 'POST vexa030000-proposal-add.html', { title: '问', content: '好' }).code
  askAs(phone, FANCIER, 'POST vexa030000-join.html')
  expect(write()).toBe(2207)
  askAs(phone, 'vexa030000', `POST ass-manager-agree-${FANCIER}.html`)
  await tap(await phone.open('vexa_my_center_main'), '我的协会')
  const mine = phone.screen('my_association_sub')
  const row = mine.locator('article', { hasText: '河北省' })
  await row.getByText('设为主协会').click()
  // The marks come in the order of the rows, so the association just chosen is still second. After
  // the loft is saved, its name is expected first.
  await eventually(() => mine.locator('.mark').allInnerTexts()).toEqual(['设为主协会', '主协会'])

  await row.getByText('设置鸽舍').click()
  const form = phone.screen('set_pige_info')
  await form.getByPlaceholder('请输入鸽舍棚号').fill('0312')
  await tap(form, '保存')
  await phone.toast('鸽舍纬度输入错误')
  // The first three fields are degrees, minutes and seconds of longitude, the last three those of
  // latitude. Index 2 thus becomes longitude_second '0' and index 3 latitude_degree '38'.
  for (const [index, value] of ['114', '30', '0', '38', '8', '47'].entries())
    await form.locator('.part input').nth(index).fill(value)
  await tap(form, '保存')
  await eventually(() => mine.locator('b').first().innerText()).toBe('河北省信鸽协会')
  // The array must match in length as well, which also proves that the refused attempt to save
  // sent nothing. The zero has to survive as a value and not count as an empty field.
  expect(phone.sent('vexa030000-house.html')).toMatchObject([
    { number: '0312', longitude_second: '0', latitude_degree: '38' },
  ])

  await row.getByText('河北省信鸽协会').click()
  const home = phone.screen('vexa_assoc_info_sub')
  await home.getByRole('tab', { name: '信箱' }).click()
  await tap(home, '我要写信')
  const letter = phone.screen('assoc_write_mail_sub')
  // One character above the limit of 30 is refused; exactly 30 is accepted below.
  await letter.getByPlaceholder('请输入标题').fill('信'.repeat(31))
  await tap(phone.screen('assoc_write_mail'), '提交')
  await phone.toast('标题长度不能超过30字')
  await letter.getByPlaceholder('请输入标题').fill('信'.repeat(30))
  // Tags and the ampersand must later appear in the letter as typed, neither interpreted nor
  // escaped twice.
  await letter.getByPlaceholder('请输入内容').fill('<b>足环</b> & 证书')
  // The letter is stored although its answer is lost, so the form must close and the list show it.
  phone.sample.lose('vexa030000-proposal-add.html')
  await tap(phone.screen('assoc_write_mail'), '提交')
  await closed(phone, 'assoc_write_mail')
  await see(home, '信'.repeat(30))
  // The letter from the form was the first of the day, so the next is the second and gives 0, and
  // the one after it is refused with 2201.
  expect([write(), write()]).toEqual([0, 2201])
  // The home has not seen the letter sent past it. The pull-down lets it learn that the limit is
  // reached before 我要写信 is tapped.
  await pullDown(home)
  await tap(home, '我要写信')
  await phone.toast('每日最多可写信2次')
  phone.sample.clock.advance(REPLY_TIME)
  await tap(home, '信'.repeat(30))
  await see(phone.screen('assoc_mail_detail'), '<b>足环</b> & 证书')
  await see(phone.screen('assoc_mail_detail'), '来信已经收到')
})

test('without any association the search opens by itself', async () => {
  const phone = await startPhone({ as: LONER })
  await phone.open('my_association')
  await see(phone.screen('vexa_assoc_search_sub'), '地区筛选')
  // The heading is absent here, while the same search opened from the centre in the next test
  // shows it.
  expect(await phone.screen('vexa_assoc_search_sub').getByText('可能与您相关的协会').count()).toBe(0)
})

test('associations are found by name, by province and from the centre, and their homes open', async () => {
  const phone = await startPhone()
  const centre = await phone.open('vexa_assoc_center_main')
  const home = phone.screen('vexa_assoc_info_sub')
  const hits = phone.screen('vexa_search_classify_sub')
  async function search(page: PagePath, keyword: string) {
    await phone.screen(page).getByRole('searchbox').fill(keyword)
    await phone.screen(page).getByRole('searchbox').press('Enter')
  }
  // Takes the pages from the top down and waits for each to close, so that two steps back never
  // fall on the same page.
  async function leave(...pages: PagePath[]) {
    for (const page of pages) {
      await phone.back()
      await closed(phone, page)
    }
  }
  await see(phone.screen('vexa_assoc_center_sub'), '+关注')
  await tap(phone.screen('vexa_assoc_center_sub'), '更多协会')
  await see(phone.screen('vexa_assoc_search_sub'), '可能与您相关的协会')
  await search('vexa_assoc_search_main', '北京')
  await hits.getByText('市信鸽协会').click()
  await see(home, '申请入会')
  expect(phone.sent('association-notice.html')).toEqual([{ number: '010000' }])
  await leave('vexa_assoc_info_main', 'vexa_search_classify_main')

  await tap(phone.screen('vexa_assoc_search_sub'), '河北')
  await see(hits, '河北省信鸽协会')
  // Keyword and province go to the same address with different fields. Comparing the whole list
  // also shows that each search was sent once.
  expect(phone.sent('search-association-1.html')).toEqual([{ keyword: '北京' }, { state: '3' }])
  await leave('vexa_search_classify_main', 'vexa_assoc_search_main')

  await tap(centre, '请输入要查找的内容')
  await see(phone.screen('vexa_search_global_sub'), 'Vexa协通知')
  await search('vexa_search_global_main', '河北')
  await phone.screen('vexa_search_global_sub').getByText('省信鸽协会').last().click()
  await see(home, '申请入会')
  expect(phone.sent('association-notice.html').at(-1)).toEqual({ number: '030000' })
})

test('the older search finds by province and applies', async () => {
  const phone = await startPhone({ as: FANCIER })
  const search = await phone.open('association_search')
  await tap(search, '地区')
  const menu = phone.screen('association_region_menu')
  await tap(menu, '确定')
  await phone.toast('请选择一个地区')
  await tap(menu, '河北')
  await tap(menu, '确定')
  await see(search, '申请加入')
  // The older search result is released before the answer to the join. It still says that nothing
  // was applied for, and must not hide the application.
  const answers = [holdBack(phone, 'association-search.html'), holdBack(phone, /-join/)]
  await fire(phone, 'association_search', 'ServerChanged')
  await eventually(() => phone.sent('association-search.html')).toHaveLength(2)
  await tap(search, '申请加入')
  for (const answer of answers) {
    const arrives = phone.host.waitForResponse(/-(search|join)/)
    answer()
    await arrives
  }
  await see(search, '审核中')
  expect(relationTo(phone.sample, phone.sample.findUser(FANCIER), '030000')?.state).toBe('applied')

  await tap(search, '地区')
  await tap(menu, '天津')
  await tap(menu, '确定')
  await see(search, '申请加入')
  // The join is made behind the open list, which goes on offering 申请加入. The tap on it must then
  // show 已加入.
  askAs(phone, FANCIER, 'POST vexa020000-join.html')
  await tap(search, '申请加入')
  await see(search, '已加入')
})

test.each(['我的账户', '微信', '支付宝'])('the fee is paid by %s', async (way) => {
  const phone = await startPhone({ as: FANCIER })
  const user = phone.sample.findUser(FANCIER)!
  // The order is placed directly in the sample and handed to the page, so the test begins at the
  // payment.
  const CostData = placeFeeOrder(phone.sample, user, '010000')
  await phone.open('association_cost', { CostData })
  const page = phone.screen('association_cost_sub')
  await tap(page, way)
  await tap(page, '确认支付')
  // The account's own balance asks for the payment password, while the two outside ways are
  // answered with the amount to be paid.
  if (way === '我的账户') await givePayPassword(phone)
  else await answerPayer(phone, '120.00')
  await see(phone.screen('mall_payfor_success'), CostData.out_trade_no!)
  // The membership must now run to the end named in the order, whichever way was used to pay.
  expect(relationTo(phone.sample, user, '010000')!.cost_end).toBe(CostData.end)
})
