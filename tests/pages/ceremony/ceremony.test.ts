/*
 * Follows the award ceremony from its home page through entering, voting and winning, and also the
 * sign-up for the event and the collecting of topics. The helpers below fill in forms, upload
 * pictures and pick regions by the texts a user sees; the tests join them into whole journeys
 * across several windows. phone.sample is the server's side: it moves the ceremony to another
 * stage, replaces, delays or loses answers and advances the clock. Most such changes must come
 * before the step that triggers the request. phone.sent then shows what really went out.
 */
import type { FrameLocator } from 'playwright-core'
import { expect, test } from 'vitest'
import { CEREMONY, enter, entriesBy, prizeOf } from '../../../sample/ceremony/ceremonies'
import { ordersOf, receivePayment } from '../../../sample/wallet/order_book'
import { PaymentChannelId } from '../../../src/wallet/payment/payment_records'
import { closed, choosePicture, fire, logIn, scrollTo } from '../news/steps'
import { eventually, startPhone, type TestPhone } from '../phone'
import { pick } from '../pigeons/steps'
import { changeLogin, doubleTap } from '../steps'
import {
  answerDialog,
  answerPayer,
  fancier,
  OFFLINE,
  PAY_PASSWORD,
  see,
  tap,
  typeKeys,
} from '../wallet/paying'

const openPrize = (phone: TestPhone, unique_key: string) =>
  phone.open('ban_jiang/award_ceremony_prize_detail_main', { unique_key })

/**
 * Fills the fields one after another, found by their hints. The match is exact, because one hint
 * may be contained in another, as 请输入姓名 could be in a longer one.
 */
async function fill(form: FrameLocator, values: Record<string, string>) {
  for (const [hint, value] of Object.entries(values))
    await form.getByPlaceholder(hint, { exact: true }).fill(value)
}

/**
 * Returns only when the row shows a picture from /uploads/, not merely a chosen one. A form that
 * is sent earlier could go out without it.
 */
async function upload(phone: TestPhone, form: FrameLocator, label: string, isCropped = false) {
  const row = form.locator('.van-field', { hasText: label })
  await row.getByRole('button').click()
  await choosePicture(phone)
  if (isCropped) await tap(form, '使用照片')
  await row.locator('img[src*="/uploads/"]').waitFor()
}

async function withdraw(phone: TestPhone, list: FrameLocator) {
  await tap(list, '删除')
  // The question is drawn in the host page, outside the frame of the list.
  await phone.host.locator('.van-dialog').getByRole('button', { name: '确定' }).click()
}

/**
 * Picks the province, then the city, and waits until the picker is gone, so that it doesn't cover
 * what is tapped next.
 */
async function pickRegion(form: FrameLocator) {
  await form.getByPlaceholder('请选择地区').click()
  await form.locator('.van-cascader').getByText(/^河北/).click()
  await form
    .locator('.van-cascader')
    .getByText(/^石家庄/)
    .click()
  await form.locator('.van-cascader').waitFor({ state: 'hidden' })
}

test('the home loads a section when it opens, its tabs follow the content, and a vote button leads to the tips', async () => {
  const phone = await startPhone()
  // The stage is set before the page opens, so that its first read already finds candidates.
  phone.sample.play('ceremonyCandidates')
  const frame = await phone.open('ban_jiang/award_ceremony_index_main', { unique_key: CEREMONY })
  const home = phone.screen('ban_jiang/award_ceremony_index_sub')
  const highlighted = () => frame.locator('[aria-current=true]').allTextContents()
  await see(home, '评委会成员')
  // No candidate is drawn yet: a section brings its cells when it is opened.
  expect(await home.locator('.award-cell').count()).toBe(0)

  await tap(frame, '其他奖项')
  // Polled, as the scrolling takes time. The heading has arrived once it is less than 82 pixels
  // below the top of the frame.
  await eventually(async () =>
    Math.round(await home.getByText('其他奖项').evaluate((anchor) => anchor.getBoundingClientRect().top)),
  ).toBeLessThan(82)
  expect(await highlighted()).toEqual(['其他奖项'])
  // Each attempt scrolls to the top again, because scrolling that is still under way from the tab
  // could undo a single one.
  await eventually(async () => {
    await home.locator('main').evaluate((main) => (main.scrollTop = 0))
    return highlighted()
  }).toEqual(['首页'])

  await tap(home, '年度最受鸽友欢迎信鸽产品')
  await tap(home, '投票')
  await see(phone.screen('ban_jiang/award_ceremon_vote_tips'), '仅支持【微信】通道投票')
  // The vote button sits within a candidate's cell; tapping it must not open the candidate as
  // well.
  expect(await phone.pages()).not.toContain('ban_jiang/candidate_goods_detail_main')
})

test('products are paged, filtered and searched together; elsewhere a filter and a search take turns', async () => {
  const phone = await startPhone({ as: fancier })
  phone.sample.play('ceremonyCandidates')
  await openPrize(phone, 'product')
  const page = phone.screen('ban_jiang/award_ceremony_prize_detail_two')
  const search = async (keyword: string, count: number) => {
    await page.getByRole('searchbox').fill(keyword)
    await tap(page, '搜索')
    await eventually(() => page.locator('.award-cell').count()).toBe(count)
  }
  await see(page, '剩余投票数：5票')
  await scrollTo(page, '.award-cell', 72)
  await pick(page, page.locator('.filter'), '晴岚鸽具')
  // The word applies on top of the brand picked before: both together leave a single product.
  await search('食槽', 1)
  await page.locator('.award-cell .about').click()
  await see(phone.screen('ban_jiang/candidate_goods_detail_sub'), '晴岚防撒食槽')

  await openPrize(phone, 'auctioneer')
  // The same window handle serves both prizes, so this hint shows that the auctioneers have taken
  // the products' place.
  await see(page, '请选择拍卖主持人团队')
  // For this prize a search lifts the team filter, and picking a team in turn empties the search
  // field. The four cells show that the fruitless word no longer counts.
  await search('没有此人', 0)
  expect(await page.locator('.filter').innerText()).toContain('全部')
  await pick(page, page.locator('.filter'), '金槌拍卖团队')
  await eventually(() => page.locator('.award-cell').count()).toBe(4)
  expect(await page.getByRole('searchbox').inputValue()).toBe('')
})

/**
 * Fills in the whole form and taps 确定, but doesn't wait for the outcome: a member's window closes,
 * whereas a visitor is sent to the login.
 */
async function fillHouse(phone: TestPhone, name: string) {
  await openPrize(phone, 'house')
  const form = phone.screen('ban_jiang/ceremony_rec_house_sub')
  await tap(phone.screen('ban_jiang/award_ceremony_prize_detail_one'), '鸽舍自荐')
  await fill(form, {
    请输入鸽舍名称: name,
    请输入手机号: '13800001001',
    请输入饲养信鸽数量: '80',
    请输入参赛使用名称: '蓝天',
    请输入鸽舍年度重要成绩简介: '三关冠军',
  })
  await pickRegion(form)
  await upload(phone, form, '鸽舍照片', true)
  await tap(form, '确定')
  return form
}

test('a loft house is handed in, changed, and wins with its score', async () => {
  const phone = await startPhone({ as: fancier })
  const form = await fillHouse(phone, '蓝天&白云鸽舍')
  await closed(phone, 'ban_jiang/ceremony_rec_house_main')

  await tap(phone.screen('ban_jiang/award_ceremony_prize_detail_one'), '修改鸽舍自荐信息')
  // A look at another province changes nothing.
  await form.getByPlaceholder('请选择地区').click()
  await form.getByRole('tab', { name: '河北省' }).click()
  await form.getByRole('menuitemradio', { name: '山西省' }).click()
  // Left without picking a city, so the region must remain as first sent; the comparison of both
  // requests below confirms it.
  await phone.back()
  // Adds a second, third and fourth name, the second of which is there to be deleted.
  for (const number of [2, 3, 4]) {
    await form.getByLabel('添加名称').click()
    await form.getByLabel(`参赛使用名称${number}`).fill(number === 2 ? '多余' : `白云${number}`)
  }
  // Two quick taps may remove one name only. If the second tap counted too, 白云3 would be gone as
  // well.
  await doubleTap(form.getByLabel('删除名称').first())
  // The count is taken and the answer slowed before the event is fired. Once the count has grown,
  // a read is under way, and 确定 is tapped before its answer is in.
  const reads = phone.sent('awards-prize-house.html').length
  phone.sample.delay('awards-prize-house.html', 1500, 2)
  await fire(phone, 'ban_jiang/ceremony_rec_house_sub', 'ServerChanged', 'another')
  await eventually(() => phone.sent('awards-prize-house.html').length).toBeGreaterThan(reads)
  await tap(form, '确定')
  // Typed on while the entry is read once more.
  await form.getByPlaceholder('请输入鸽舍名称').fill('')
  await phone.toast('修改自荐信息成功')
  const [first, second] = phone.sent('awards-recommend-house.html')
  // The title is still the first one, although the field was emptied after the tap: what counts is
  // what the form held at that moment. The key marks this as a change of the existing entry.
  expect(second).toEqual({ ...first, names: ['蓝天', '白云3', '白云4'], house_key: expect.any(String) })

  phone.sample.play('ceremonyResults')
  await openPrize(phone, 'house')
  const winners = phone.screen('ban_jiang/award_ceremony_prize_detail_three')
  await tap(winners, '蓝天&白云鸽舍')
  await see(phone.screen('ban_jiang/award_ceremon_rewarded_intro'), '三关冠军')
  await phone.back()
  await tap(winners, '查看所有候选')
  await see(phone.screen('ban_jiang/award_ceremony_prize_result_main'), '您自荐的鸽舍总分：98分')
  await see(phone.screen('ban_jiang/award_ceremony_prize_result_sub'), '蓝天&白云鸽舍')
})

test('what a visitor has filled in changes the entry that he turns out to have', async () => {
  const first = await startPhone({ as: fancier })
  await fillHouse(first, '蓝天鸽舍')
  await closed(first, 'ban_jiang/ceremony_rec_house_main')

  // Shares the first phone's sample, where the member's entry already exists, but has nobody
  // logged in, so the form can't know of it.
  const phone = await startPhone({ beside: first })
  const form = await fillHouse(phone, '白云鸽舍')
  await eventually(phone.pages).toContain('account_login')
  await logIn(phone, fancier.account)
  // Once it has heard of the login, it waits for his entry by itself.
  await eventually(() => phone.sample.requests.at(-1)!.path).toMatch(/^awards-prize/)
  await tap(form, '确定')
  await phone.toast('修改自荐信息成功')
  const house = prizeOf(phone.sample, 'house')
  // One title in the list means that the entry was replaced and no second one added.
  expect(entriesBy(house, fancier.account).map(({ title }) => title)).toEqual(['白云鸽舍'])
})

test('a form that was opened before the login shows the entry after it', async () => {
  const phone = await startPhone()
  enter(prizeOf(phone.sample, 'house'), { account: fancier.account, title: '蓝天鸽舍' })
  await openPrize(phone, 'house')
  await tap(phone.screen('ban_jiang/award_ceremony_prize_detail_one'), '鸽舍自荐')
  const name = phone.screen('ban_jiang/ceremony_rec_house_sub').getByPlaceholder('请输入鸽舍名称')
  // The form has to be open and drawn before the login; otherwise it would simply load the entry
  // on opening.
  await name.waitFor()
  await phone.open('account_login')
  await logIn(phone, fancier.account)
  await eventually(() => name.inputValue()).toBe('蓝天鸽舍')
})

test.each([
  ['trust', 'company', '办赛单位照片', '营业执照'],
  ['expect', 'match', '办赛单位照片', '营业执照'],
  ['science', 'innovate', '创新单位/个人照片', '其他证明材料'],
] as const)('an entry for %s comes back into its form as it was sent', async (award, kind, photo, paper) => {
  const phone = await startPhone({ as: fancier })
  await openPrize(phone, award)
  const prize = phone.screen('ban_jiang/award_ceremony_prize_detail_one')
  const form = phone.screen(`ban_jiang/ceremony_rec_${kind}_sub`)
  await tap(prize, '我要自荐')
  // Needed before the fields are collected, because all() takes what is there at once and doesn't
  // wait.
  await see(form, photo)
  // Leaves out read-only fields, which are filled through a picker, and controls that are no
  // inputs.
  const fields = await form.locator('.van-field__control:not([readonly], div)').all()
  // Gives every field a different number, 100, 99, 98 and so on, so that two fields swapped on the
  // way back would show up in the comparison.
  for (const [index, field] of fields.entries()) await field.fill(`${100 - index}`)
  if (kind === 'match') await pick(form, form.getByPlaceholder('请选择'), '俱乐部赛')
  await upload(phone, form, photo, true)
  await upload(phone, form, paper)
  await tap(form, '确定')
  await closed(phone, `ban_jiang/ceremony_rec_${kind}_main`)

  await tap(prize, '修改自荐材料')
  // Sent again without touching anything: whatever the form failed to restore would be missing
  // from the second request.
  await tap(form, '确定')
  await phone.toast('修改自荐信息成功')
  const [first, second] = phone.sent(`awards-recommend-${award}.html`)
  expect(second).toEqual({ ...first, unique_key: expect.any(String) })
})

test('a first auctioneer leads to the list, which tells the prize when it is left', async () => {
  const phone = await startPhone({ as: fancier })
  await openPrize(phone, 'auctioneer')
  const prize = phone.screen('ban_jiang/award_ceremony_prize_detail_one')
  const form = phone.screen('ban_jiang/ceremony_rec_auctioneer_sub')
  const list = phone.screen('ban_jiang/ceremony_rec_auctioneer_list')
  await tap(prize, '我要自荐')
  await fill(form, {
    请输入拍卖主持人姓名: '张三',
    请输入联系电话: '13800001001',
    请输入2019年拍卖场次: '12',
    请输入年度主要场次成绩介绍: '秋拍',
  })
  await upload(phone, form, '拍卖主持人照片', true)
  // It was entered although no answer came, and is corrected before the repeat.
  phone.sample.lose('awards-recommend-auctioneer.html')
  await tap(form, '确定')
  await phone.toast(OFFLINE)
  await fill(form, { 请输入联系电话: '13800001002' })
  await tap(form, '确定')
  // One auctioneer, not two: the repeat with the corrected number must not enter the person a
  // second time.
  await see(list, '已添加拍卖主持人1人，最多添加拍卖主持人3人')
  await closed(phone, 'ban_jiang/ceremony_rec_auctioneer_main')
  await phone.back()

  // The button's new text shows that the prize has heard of the entry made two windows further on.
  await tap(prize, '修改自荐材料')
  await tap(list, '张三')
  await fill(form, { 请输入所在拍卖团队: '金槌' })
  await tap(form, '确定')
  await closed(phone, 'ban_jiang/ceremony_rec_auctioneer_main')
  await see(list, '金槌')
  await withdraw(phone, list)
  // A count of 0 also proves that the change of team edited the same person.
  await see(list, '已添加拍卖主持人0人')
})

test('a company goes on to its products, which the prize knows of afterwards', async () => {
  const phone = await startPhone({ as: fancier })
  await openPrize(phone, 'product')
  const prize = phone.screen('ban_jiang/award_ceremony_prize_detail_one')
  const company = phone.screen('ban_jiang/ceremony_rec_goods_company_sub')
  const list = phone.screen('ban_jiang/ceremony_rec_goods_list')
  const form = phone.screen('ban_jiang/ceremony_rec_goods_sub')
  await tap(prize, '企业自荐')
  await fill(company, { 请输入商家名称: '蓝天鸽粮' })
  await upload(phone, company, '营业执照')
  await tap(company, '下一步')
  await see(list, '已添加0款产品，最多添加3款产品')

  await tap(list, '添加产品')
  await fill(form, {
    请输入产品名称: '冠军粮',
    请输入产品介绍说明: '十八种谷物',
    请输入产品批准文号: '饲字1号',
  })
  await upload(phone, form, '产品图片', true)
  await upload(phone, form, '产品商标证书')
  await upload(phone, form, '生产许可证')
  await tap(form, '确定')
  await closed(phone, 'ban_jiang/ceremony_rec_goods_main')
  await see(list, '冠军粮')
  // Listening starts before the step back that causes the read. Waiting for the body as well keeps
  // the next tap from meeting a prize page that is still being renewed.
  const reloaded = phone.host.waitForResponse(/awards-prize-product/)
  await phone.back()
  await (await reloaded).finished()
  await tap(prize, '修改商家信息')
  await fill(company, { 请输入商家名称: '白云鸽粮' })
  await tap(company, '确定')
  await closed(phone, 'ban_jiang/ceremony_rec_goods_company_main')
  const [registered, renamed] = phone.sent('awards-recommend-product.html')
  // Renaming repeats all that was registered, the licence included, and adds the company's key,
  // made of cs and the account.
  expect(renamed).toEqual({ ...registered, title: '白云鸽粮', manufacturer_key: `cs${fancier.account}` })

  await tap(prize, '修改产品信息')
  await tap(list, '冠军粮')
  await fill(form, { 请输入产品名称: '亚军粮' })
  await tap(form, '确定')
  await closed(phone, 'ban_jiang/ceremony_rec_goods_main')
  // Products have a path of their own under the company's key; the second request differs by the
  // new title and the product's key.
  const [added, changed] = phone.sent(`awards-product-cs${fancier.account}.html`)
  expect(changed).toEqual({ ...added, title: '亚军粮', product_key: expect.any(String) })
  await see(list, '亚军粮')
  await withdraw(phone, list)
  await see(list, '您还没有任何产品')
})

test.each([
  ['goods', 'product', '添加产品', '最多可添加1款产品'],
  ['auctioneer', 'auctioneer', '添加拍卖主持人', '最多可添加1名拍卖主持人'],
] as const)("a full list of %s names the prize's own limit", async (kind, unique_key, button, toast) => {
  const phone = await startPhone({ as: fancier })
  const prize = { unique_key, source_limit: '1' }
  // One entry serves both kinds of list, so the answer below can hold it as an auctioneer and as a
  // product.
  const entries = [{ unique_key: 'a', product_key: 'a', title: '甲' }]
  phone.sample.answer(`awards-prize-${unique_key}.html`, {
    code: 0,
    data: { prize, auctioneer_list: entries, manufacturer_list: [{ product_list: entries }] },
  })
  // The limit of 1 comes with the prize that is handed to the window, and the toast must name it
  // instead of the 3 seen in the tests above.
  await tap(await phone.open(`ban_jiang/ceremony_rec_${kind}_list`, { CeremonyPrizeData: { prize } }), button)
  await phone.toast(toast)
})

test("the home page's slide leads to a company's form, and once there is a company to its prize", async () => {
  const phone = await startPhone({ as: fancier, start: 'vexa_home' })
  const home = phone.screen('ban_jiang/award_ceremony_index_sub')
  const company = phone.screen('ban_jiang/ceremony_rec_goods_company_sub')
  const list = phone.screen('ban_jiang/ceremony_rec_goods_list')
  // The event is dispatched directly, since a slide may be out of sight and a normal click would
  // wait for it to become visible. The first match is taken, in case the picture occurs more than
  // once.
  await phone.screen('vexa_home').locator('img[src*="/carousel/7"]').first().dispatchEvent('click')
  await tap(home, '年度最受鸽友欢迎信鸽产品')
  await tap(home, '我要自荐')
  await fill(company, { 请输入商家名称: '蓝天鸽粮' })
  await upload(phone, company, '营业执照')
  await tap(company, '下一步')
  await see(list, '已添加0款产品')
  await phone.back()
  await closed(phone, 'ban_jiang/ceremony_rec_goods_list')

  // The same button as before, but now that the company exists it leads to the prize instead of an
  // empty form.
  await tap(home, '我要自荐')
  const prize = phone.screen('ban_jiang/award_ceremony_prize_detail_one')
  await see(prize, '修改商家信息')

  // The next user of the phone isn't offered the last one's entry.
  phone.sample.answer('awards-prize-product.html', {
    code: 0,
    data: { prize: { source: 2, chosen_type: 3 } },
  })
  // The answer for the next user is in place before the login changes, so the read that follows
  // must turn the button back into an invitation.
  await changeLogin(phone)
  await see(prize, '企业自荐')
})

test.each([
  [CEREMONY, 'ban_jiang/award_ceremon_rewarded_intro', '年度最值得期待赛事'],
  [`${CEREMONY}2018`, 'ban_jiang/award_ceremon_rewarded_intro2018', '2020最值得期待赛事'],
] as const)('the home of %s leads to its winners and to the live scene', async (unique_key, intro, award) => {
  const phone = await startPhone()
  phone.sample.play('ceremonyResults')
  await phone.open('ban_jiang/award_ceremony_index_main', { unique_key })
  const home = phone.screen('ban_jiang/award_ceremony_index_sub')
  await tap(home, award)
  await home.locator('.award-cell').first().click()
  await see(phone.screen(intro), '获奖信息介绍')
  await phone.back()
  await closed(phone, intro)

  // Goes to the live scene and back. The open pages are noted first and must be the same
  // afterwards, so neither a page left over nor one closed too many goes unnoticed.
  const showsLiveScene = async (page: FrameLocator) => {
    const before = await phone.pages()
    await Promise.all([phone.host.waitForResponse(/ceremony-live/), tap(page, '颁奖现场')])
    await phone.back()
    await eventually(phone.pages).toEqual(before)
  }
  await showsLiveScene(home)
  await tap(home, '查看更多')
  const winners = phone.screen('ban_jiang/award_ceremony_prize_detail_three')
  await see(winners, '获奖名单')
  await showsLiveScene(winners)
})

test("a candidate's page passes a vote on, and all pages up to the home follow a login", async () => {
  const phone = await startPhone({ as: fancier })
  phone.sample.play('ceremonyCandidates')
  await phone.open('ban_jiang/award_ceremony_index_main', { unique_key: CEREMONY })
  const home = phone.screen('ban_jiang/award_ceremony_index_sub')
  const prize = phone.screen('ban_jiang/award_ceremony_prize_detail_two')
  const candidate = 'ban_jiang/candidate_goods_detail_sub'
  await tap(home, '年度最受鸽友欢迎信鸽产品')
  await tap(home, '查看全部候选')
  await tap(prize, '001')
  await see(phone.screen(candidate), '剩余投票数：5票')

  // Numbers that differ from the sample's own: if they appear on both pages, these took them from
  // the event.
  const vote = { unique_key: 'productn1', VoteLimit: 4, VoteNumber: 77777 }
  await fire(phone, candidate, 'CeremonyVoteSucceed', vote)
  await see(phone.screen(candidate), '剩余投票数：4票')
  // The prize lies beneath the candidate's page, so its text has to be in the document rather than
  // visible.
  await prize.getByText('77777票').waitFor({ state: 'attached' })
  await changeLogin(phone, '10026002')
  // Back from 4 to 5, because the new login makes the page read the votes afresh.
  await see(phone.screen(candidate), '剩余投票数：5票')
  await prize.getByText('剩余投票数：5票').waitFor({ state: 'attached' })
  // Two reads of the home in all: one on opening and one for the login, none for the vote.
  await eventually(() => phone.sent(`awards-${CEREMONY}.html`)).toHaveLength(2)
})

test('three people are signed up once, however often the payment is opened, and get their ticket code', async () => {
  const phone = await startPhone({ as: fancier })
  await phone.open('ban_jiang/ceremony_signup_index_main', { SignupUniqueKey: 'luntan' })
  const entry = phone.screen('ban_jiang/ceremony_signup_index_sub')
  const form = phone.screen('ban_jiang/ceremony_signup_info_sub')
  const checkout = phone.screen('common_payment_sub')
  await tap(entry, '我要报名')
  await fill(form, { 请输入姓名: '张三', 请输入手机号: '13800001001' })
  await pickRegion(form)
  const frame = phone.screen('ban_jiang/ceremony_signup_info_main')
  await form.getByPlaceholder('请选择参加人数').click()
  // The picker of the form is still open, and the confirm button in the title bar must refuse to
  // send behind it. The back button then closes just the picker, as the form is used further on.
  await tap(frame, '确定')
  await phone.toast('请先完成选择')
  await frame.getByLabel('返回').click()
  await form.locator('.van-picker').waitFor({ state: 'detached' })
  await pick(form, form.getByPlaceholder('请选择参加人数'), '3人')
  await tap(frame, '确定')
  // Three people with lodging need names for the other two; the check comes before anything is
  // sent.
  await phone.toast('请填写住宿人员名称')
  // The first one, like the invoice, is for whoever signs up.
  for (const number of [2, 3]) await form.getByLabel(`姓名${number}`).fill(`鸽友${number}`)
  await tap(form, '邮寄发票')
  await fill(form, { 请输入企业或者个人名称: '蓝天鸽舍', 请输入收件人详细地址: '样例路1号' })
  await see(form, '报名总费用：1920.00元')

  await tap(form, '确定')
  // Coins cover 5.00 of the 1920.00, which leaves 1915.00 for the other channel.
  await see(checkout, '优先使用鸽币抵扣：-5.00（剩余应付￥1915.00）')
  await tap(checkout, '微信')
  await tap(checkout, '确认支付')
  const verify = phone.screen('payment/pay_password_verify_sub')
  await tap(verify, '使用支付密码')
  await typeKeys(verify, PAY_PASSWORD)
  // The password has released the coins; the rest is left unpaid here by stepping back out of the
  // checkout.
  await see(phone.screen('vexa_common_confirm'), '还需要支付￥1915.00')
  await phone.back()
  await phone.back()
  await closed(phone, 'common_payment_main')

  await tap(form, '确定')
  await see(checkout, '￥1915')
  // The order opened again asks for the same 1915 but offers no coins, since the 5.00 have already
  // been paid towards it.
  expect(await checkout.getByText('鸽币').count()).toBe(0)
  await tap(checkout, '微信')
  await tap(checkout, '确认支付')
  await answerPayer(phone, '1915.00')
  await closed(phone, 'ban_jiang/ceremony_signup_info_main')
  await closed(phone, 'common_payment_main')
  // Both visits to the checkout belonged to a single sign-up.
  expect(phone.sent('activity-signup-luntan.html')).toHaveLength(1)

  await see(phone.screen('mall/order/order_payment_success'), '取票码可在报名页的“已报名信息”中查看')
  await tap(phone.screen('mall/order/order_payment_success'), '返回报名页')
  await tap(entry, '已报名信息')
  await tap(phone.screen('ban_jiang/ceremony_signup_info_list'), '张三（3人）')
  await see(phone.screen('ban_jiang/ceremony_signup_result_sub'), /^\d{6}$/)
  await see(phone.screen('ban_jiang/ceremony_signup_result_sub'), '颁奖盛典主会场会议中心')
})

/**
 * Fills in a sign-up for one person without lodging, which costs 380, and leaves the sending to
 * the caller.
 */
async function fillSignup(phone: TestPhone) {
  await phone.open('ban_jiang/ceremony_signup_index_main', { SignupUniqueKey: 'luntan' })
  await tap(phone.screen('ban_jiang/ceremony_signup_index_sub'), '我要报名')
  const form = phone.screen('ban_jiang/ceremony_signup_info_sub')
  await fill(form, { 请输入姓名: '张三', 请输入手机号: '13800001001' })
  await pickRegion(form)
  await tap(form, '不住宿')
  return form
}

test('a sign-up that was left unpaid waits while its order is unknown, starts anew once that is over, and ends if it is paid', async () => {
  const phone = await startPhone({ as: fancier })
  const form = await fillSignup(phone)
  // Picks the sign-up fees out of all orders. Index 0 is the order made first, index 1 the one
  // made after it has run out.
  const fees = () => [...ordersOf(phone.sample).values()].filter(({ name }) => name.endsWith('报名费'))
  // Waits for the price before stepping back, so that a checkout that hasn't loaded isn't taken
  // for a finished visit.
  async function leaveCheckout() {
    await see(phone.screen('common_payment_sub'), '￥380')
    await phone.back()
    await closed(phone, 'common_payment_main')
  }
  await tap(form, '确定')
  await leaveCheckout()
  const list = 'ban_jiang/ceremony_signup_info_list'
  const terms = { SignupUniqueKey: 'luntan', SignupActivityStatus: 3, SignupLimitCount: 1 }
  // Both are unpaid, but the phone's own order belongs to 张三. Tapping 李四 must show the details and
  // not open the checkout for somebody else's entry.
  const unpaid = ['张三', '李四'].map((name) => ({ name, number: 1, code: '未支付' }))
  phone.sample.answer('activity-exists-luntan.html', { code: 0, data: unpaid })
  await tap(await phone.open(list, terms), '李四（1人）')
  await see(phone.screen('ban_jiang/ceremony_signup_result_sub'), '李四')
  await phone.back()
  await closed(phone, 'ban_jiang/ceremony_signup_result_main')
  await phone.back()
  await closed(phone, list)

  // With the sample's own list back, the unpaid entry leads to the checkout.
  phone.sample.answer('activity-exists-luntan.html')
  await tap(await phone.open(list, terms), '未支付')
  await leaveCheckout()
  await phone.back()
  await phone.back()
  await closed(phone, list)

  // The state of the first order stays unknown twice, once through a lost answer and once through
  // one without content. In neither case may the form open the checkout or sign up anew.
  const state = `order-${fees()[0]!.key}.html`
  phone.sample.lose(state)
  await tap(form, '确定')
  await phone.toast(OFFLINE)
  phone.sample.answer(state, { code: 0, data: {} })
  await tap(form, '确定')
  await phone.toast('数据异常')
  phone.sample.answer(state)
  expect(await phone.pages()).not.toContain('common_payment_main')

  // 30 * 60 is 1800 seconds, half an hour. By then the unpaid order is over, so the next tap makes
  // a second sign-up.
  phone.sample.clock.advance(30 * 60)
  await tap(form, '确定')
  await leaveCheckout()
  expect(phone.sent('activity-signup-luntan.html')).toHaveLength(2)

  // Paid without the form being told: 38000 hundredths are the 380 shown at the checkout. The next
  // tap has to find this out and finish instead of asking for money again.
  receivePayment(phone.sample, fees()[1]!, PaymentChannelId.wechat, 38000)
  await tap(form, '确定')
  await phone.toast('报名成功')
  await closed(phone, 'ban_jiang/ceremony_signup_info_main')
})

test('a sign-up whose order was lost with the answer is made again only by who wants it', async () => {
  const phone = await startPhone({ as: fancier })
  const form = await fillSignup(phone)
  phone.sample.lose('activity-signup-luntan.html')
  // The first tap sends the request that gets lost. Refusing twice must leave it the only one,
  // which the check at the start of each round confirms; agreeing in the third round leads to the
  // checkout.
  for (const button of ['取消', '取消', '确定']) {
    expect(phone.sent('activity-signup-luntan.html').length).toBeLessThan(2)
    await tap(form, '确定')
    await answerDialog(phone, '是否重新报名并支付？', button)
  }
  await see(phone.screen('common_payment_sub'), '￥380')
})

test('what a lost sign-up costs is what the form said at the tap', async () => {
  const phone = await startPhone({ as: fancier })
  // Signing up is free here and lodging costs 350, so the two choices differ between something to
  // pay and nothing.
  const terms = { SignupUniqueKey: 'luntan', SignupPrice: 0, HotelPrice: 350 }
  await phone.open('ban_jiang/ceremony_signup_info_main', terms)
  const form = phone.screen('ban_jiang/ceremony_signup_info_sub')
  await fill(form, { 请输入姓名: '张三', 请输入手机号: '13800001001', 请输入住宿人姓名: '张三' })
  await pickRegion(form)
  phone.sample.lose('activity-signup-luntan.html')
  // The delay leaves time to switch to 不住宿 after the tap. The question still speaks of paying, as
  // the 350 at the moment of the tap count and not the 0 shown since.
  phone.sample.delay('activity-exists-luntan.html', 700)
  await tap(form, '确定')
  await tap(form, '不住宿')
  await answerDialog(phone, '是否重新报名并支付？', '取消')
})

test('a sign-up that costs nothing ends like a paid one, here at the limit', async () => {
  const phone = await startPhone({ as: fancier })
  const form = await fillSignup(phone)
  // One sign-up made and one allowed, so the limit is reached. It is set after the form was
  // opened, because it is meant to apply from the return to the entry page on.
  const data = { status: 3, signup_num: 1, signup_times_limit: 1 }
  phone.sample.answer('activity-detail-luntan.html', { code: 0, data })
  // An answer without an order: there is nothing to pay, and the form must close without a
  // checkout.
  phone.sample.answer('activity-signup-luntan.html', { code: 0, data: {} })
  await tap(form, '确定')
  await closed(phone, 'ban_jiang/ceremony_signup_info_main')
  await tap(phone.screen('ban_jiang/ceremony_signup_index_sub'), '继续报名')
  await phone.toast('报名次数达到上限')
  // With two allowed, one is left and the form opens again.
  phone.sample.answer('activity-detail-luntan.html', { code: 0, data: { ...data, signup_times_limit: 2 } })
  await tap(phone.screen('ban_jiang/ceremony_signup_index_sub'), '继续报名')
  await eventually(phone.pages).toContain('ban_jiang/ceremony_signup_info_main')
})

test("the association's account can't sign up", async () => {
  // The first phone is started for its sample, in which an account that manages an association is
  // looked up; the second shares that sample and logs in with the account.
  const first = await startPhone()
  const phone = await startPhone({
    as: first.sample.users.find(({ data }) => data.ass_manager)!.data,
    beside: first,
  })
  await phone.open('ban_jiang/ceremony_signup_index_main', { SignupUniqueKey: 'luntan' })
  await tap(phone.screen('ban_jiang/ceremony_signup_index_sub'), '我要报名')
  await phone.toast('协会管理员不能报名')
})

test('topics are sent until the limit is reached', async () => {
  const phone = await startPhone({ as: fancier })
  await phone.open('ban_jiang/activity_detail_main', { unique_key: 'huati' })
  const detail = phone.screen('ban_jiang/activity_detail_sub')
  const form = phone.screen('ban_jiang/activity_submit_topic_sub')
  for (const topic of ['检疫', '赛制']) {
    await tap(detail, '我要提话题')
    await form.getByRole('textbox').fill(topic)
    // Set up before sending, and awaited before the next round, so that the page knows how many
    // topics have been sent when its button is tapped again.
    const reloaded = phone.host.waitForResponse(/activity-collect-huati/)
    await tap(form, '提交')
    await reloaded
    await tap(phone.screen('ban_jiang/activity_submit_success'), '返回')
    await closed(phone, 'ban_jiang/activity_submit_topic_main')
  }
  // Two topics have been sent, and the third attempt is refused at the button, before the form
  // opens.
  await tap(detail, '我要提话题')
  await phone.toast('提交次数已达到上限')
})
