/*
 * Tests what the manager of an association or a loft does with applications, members and articles.
 * A phone signed in as the manager taps through the lists, while askAs sends requests of a
 * colleague or an outsider past that phone, so its pages hold rows that the sample no longer has.
 * The tests then check that a row goes from every open list that shows it and that rows not dealt
 * with stay. Delayed, held back and lost answers cover the moments between a tap and its outcome.
 */
import { expect, test } from 'vitest'
import { relationsIn } from '../../../sample/associations/relations'
import { EXPIRED_LOFT } from '../../../sample/associations/units'
import { choosePicture, closed, scrollTo } from '../news/steps'
import { eventually, startPhone } from '../phone'
import { doubleTap, holdBack } from '../steps'
import { answerDialog, see, tap } from '../wallet/paying'
import { askAs, BIG_OFFICE, EMPTY_OFFICE, FANCIER, LONER, swipe } from './steps'

test('applications are agreed to, deleted and refused; none is skipped, and the badge follows', async () => {
  const phone = await startPhone({ as: BIG_OFFICE })
  const centre = await phone.open('vexa_my_center_main')
  // Counts in the sample itself, so a row that merely vanished from the page does not pass for an
  // application dealt with.
  const waiting = () => relationsIn(phone.sample, '010000', 'applied').length
  await see(centre, '45')
  await centre.getByText('入会审批').click()
  const list = phone.screen('assoc_mgr_apply_mem_list')
  const first = list.locator('.van-swipe-cell').first()
  // The user is about to agree to the second one as the first one's row goes.
  await first.getByText('同意').evaluate((button) => {
    const { parentElement: rows } = button.closest('.van-swipe-cell')!
    const tap = () => rows!.querySelectorAll<HTMLElement>('.van-button')[1]!.click()
    new MutationObserver((_, observer) => (observer.disconnect(), tap())).observe(rows!, { childList: true })
  })
  await doubleTap(first.getByText('同意'), 60)
  await phone.toast('成功加入协会')
  await swipe(first)
  await first.getByText('删除').click()
  await answerDialog(phone, '是否要删除入会申请？')
  // Of 45 applications one was agreed to and one deleted, which leaves 43. Neither the second half
  // of the double tap nor the click during the removal may have settled another.
  await eventually(waiting).toBe(43)
  // All 43 have to turn up on scrolling. Rows removed from loaded pages shift the later ones, and
  // an application could slip through between two pages.
  await scrollTo(list, '.person-row', 43)

  await first.locator('b').click()
  // With this answer held back, the list has to reach 42 by taking out the refused row itself,
  // without waiting to be loaded again.
  const release = holdBack(phone, 'ass-manager-join-1.html')
  await tap(phone.screen('assoc_mgr_apply_mem_details'), '拒绝')
  await closed(phone, 'assoc_mgr_apply_mem_details')
  await eventually(() => list.locator('.person-row').count()).toBe(42)
  release()
  await phone.back()
  await see(centre, '42')
})

test('an association finds its own home, with its letters, under 我的协会', async () => {
  const phone = await startPhone({ as: BIG_OFFICE })
  await tap(await phone.open('vexa_my_center_main'), '我的协会')
  await tap(phone.screen('my_association_sub'), '北京市信鸽协会')
  const home = phone.screen('vexa_assoc_info_sub')
  await home.getByRole('tab', { name: '信箱' }).click()
  await see(home, '建议增设一个集鸽点')
  // Neither joining nor following makes sense for the association's own account, so its home
  // offers neither.
  expect(await home.getByText(/申请入会|关注/).count()).toBe(0)
  await tap(home, '建议增设一个集鸽点')
  await see(phone.screen('assoc_mail_detail'), '协会回复')
})

test('whoever a colleague has dealt with, or whoever has left, goes from the lists', async () => {
  const phone = await startPhone({ as: BIG_OFFICE })
  const centre = await phone.open('vexa_my_center_main')
  const [first, second, third] = relationsIn(phone.sample, '010000', 'applied').map(({ account }) => account)
  await centre.getByText('入会审批').click()
  const list = phone.screen('assoc_mgr_apply_mem_list')
  const rows = list.locator('.van-swipe-cell')
  // The names are read only when the first 20 rows are there, since they serve below as the order
  // to compare with.
  await eventually(() => rows.count()).toBe(20)
  const names = await rows.locator('b').allInnerTexts()
  for (const account of [first, second, third])
    askAs(phone, BIG_OFFICE, `POST ass-manager-refuse-${account}.html`)

  await rows.first().getByText('同意').click()
  await phone.toast('会员不存在')
  // The application is gone either way, so the failed attempt removes the row too and the second
  // name moves up.
  await eventually(() => rows.locator('b').first().innerText()).toBe(names[1])
  await rows.first().locator('b').click()
  await see(phone.screen('assoc_mgr_apply_mem_details'), '会员不存在')
  await phone.back()
  // The third application was refused as well, yet its row still stands. A list loaded anew would
  // have lost it, so only rows found to be gone are taken out.
  await eventually(() => rows.locator('b').first().innerText()).toBe(names[2])

  await phone.back()
  await tap(centre, '会员管理')
  await tap(phone.screen('assoc_manager_member_list_sub'), '林远翔')
  const record = phone.screen('assoc_manager_member_details')
  // The date of joining shows that the record has arrived. Only then is the member expelled
  // elsewhere, so the page acts on a record that is out of date.
  await see(record, '加入时间')
  askAs(phone, BIG_OFFICE, `POST ass-manager-expel-member-${FANCIER}.html`)
  await tap(record, '开除')
  await answerDialog(phone, '是否要开除会员【林远翔】?')
  await phone.toast('会员不存在')
  await closed(phone, 'assoc_manager_member_details')
  await phone.screen('assoc_manager_member_list_sub').getByText('林远翔').waitFor({ state: 'detached' })
})

test('a member is found and expelled, but not before the record is there', async () => {
  const phone = await startPhone({ as: BIG_OFFICE })
  await tap(await phone.open('vexa_my_center_main'), '会员管理')
  await see(phone.screen('assoc_manager_member_list_sub'), '林远翔')
  await phone.screen('assoc_manager_member_list_main').getByLabel('搜索').click()
  const field = phone.screen('assoc_mgr_mem_search_main').getByRole('searchbox')
  await field.press('Enter')
  await phone.toast('请输入会员名称或者手机号码')
  await field.fill('林远翔')
  await field.press('Enter')
  let arrive!: (value?: unknown) => void
  // The executor runs at once, so arrive is set before anything calls it. Until then the record
  // stays on its way and 开除 has to be disabled.
  phone.sample.delay(`ass-manager-member-${FANCIER}.html`, new Promise((resolve) => (arrive = resolve)))
  await tap(phone.screen('assoc_mgr_mem_search_sub'), '林远翔')
  const record = phone.screen('assoc_manager_member_details')
  expect(await record.getByText('开除').isDisabled()).toBe(true)
  arrive()
  await tap(record, '开除')
  await answerDialog(phone, '是否要开除会员【林远翔】?')
  await see(phone.screen('assoc_mgr_mem_search_sub'), '没有相关的会员')
  // The list of members lies beneath the search and has to lose the row as well, not just the
  // results.
  await phone.screen('assoc_manager_member_list_sub').getByText('林远翔').waitFor({ state: 'detached' })
})

test("an article with a picture shows in its tab of the association's home until it is deleted", async () => {
  const phone = await startPhone({ as: EMPTY_OFFICE })
  const list = phone.screen('assoc_manager_news_sub')
  const frame = phone.screen('assoc_manager_news_main')
  await tap(await phone.open('vexa_my_center_main'), '资讯管理')
  await see(list, '暂无协会资讯')
  await frame.getByLabel('添加').click()
  const form = phone.screen('assoc_mgr_release_news_sub')
  const publish = () => tap(phone.screen('assoc_mgr_release_news_main'), '发布')
  // One character over the limit of 50. The same form then has to accept exactly 50.
  await form.getByPlaceholder('请输入标题').fill('章'.repeat(51))
  await form.getByPlaceholder('请输入内容').fill('正文')
  await publish()
  await phone.toast('标题只能输入50个字')
  const title = '章'.repeat(50)
  await form.getByPlaceholder('请输入标题').fill(title)
  await tap(form, '规程')
  await tap(form, '添加图片')
  await choosePicture(phone)
  await form.locator('img').waitFor()
  // The answer to publishing is lost, but the article has to show up in the list with its picture
  // all the same.
  phone.sample.lose('ass-manager-article.html')
  await publish()
  await list.locator('img.shown').waitFor()

  const tabOf = (tab: string) =>
    askAs(phone, LONER, `POST association-${tab}.html`, { number: '050000' }).data
  // The article was filed under 规程, so it belongs in the rule tab and the notice tab stays empty.
  // An account without any association asks, which shows that the article is public.
  expect([tabOf('notice'), tabOf('rule')]).toMatchObject([{ news: [] }, { news: [{ title }] }])
  await tap(list, title)
  await eventually(phone.pages).toContain('vexa_wap_view_main')
  await phone.back()
  await swipe(list.locator('.van-swipe-cell'))
  await tap(list, '删除')
  await answerDialog(phone, '是否要删除此条新闻？')
  await see(list, '暂无协会资讯')
  expect(tabOf('rule')).toMatchObject({ news: [] })

  const codes = [
    askAs(phone, FANCIER, 'GET ass-manager-news-1.html'),
    askAs(phone, EMPTY_OFFICE, `POST ass-manager-expel-member-${FANCIER}.html`),
    askAs(phone, EXPIRED_LOFT.manager, 'GET gp-manager-news-1.html'),
  ].map(({ code }) => code)
  // In order: an account that manages no association, an office expelling somebody who is not its
  // member, and a loft whose service has run out.
  expect(codes).toEqual([700, 211, 1603])
})

test("a loft's list asks for the loft's articles whatever else the account manages, and closes once the service has run out", async () => {
  const phone = await startPhone({ as: BIG_OFFICE })
  // Only the loft's address gets this code. If the list asked for the association's articles
  // because of the account, the toast would never come.
  phone.sample.answer('gp-manager-news-1.html', { code: 1603 })
  await phone.mount('loft_news')
  await phone.toast('服务费已到期')
  await eventually(phone.pages).not.toContain('fixtures/loft_news')
})
