/*
 * Drives the online mall through a test phone: visitors tapping from the home page to the lists,
 * coupons, the shell's tabs, sorting and searching, categories, count-downs and a festival's cart
 * badge. A test acts on the pages as a user would and then compares what they show with what the
 * phone has sent. Where timing matters, the sample's answers are replaced or held back before the
 * page asks for them. Pages lie on top of one another, so helpers wait for a closed page to leave
 * `phone.pages` before going on.
 */
import type { FrameLocator } from 'playwright-core'
import { expect, test } from 'vitest'
import { cartOf } from '../../../../sample/mall/catalogue'
import { FESTIVAL } from '../../../../sample/mall/festival'
import { couponsOf } from '../../../../sample/wallet/coupons'
import { personOf, picture, sellerOf } from '../../../../sample/world'
import type { PagePath } from '../../../../src/core/windows'
import { logIn } from '../../news/steps'
import { eventually, startPhone, type TestPhone } from '../../phone'
import { fancier, PAY_PASSWORD, see, tap, typeKeys, userOf } from '../../wallet/paying'

/**
 * The words around the number make the match exact enough: 满300可用 isn't part of 满3000可用, though
 * 300 alone would be.
 */
const coupon = (screen: FrameLocator, limit: number) =>
  screen.locator('.coupon', { hasText: `满${limit}可用` })
const buttonOf = (screen: FrameLocator, limit: number) => coupon(screen, limit).locator('button')
/**
 * Polls, since the button changes its text only after an answer has come.
 */
const reads = (screen: FrameLocator, limit: number, text: string) =>
  eventually(() => buttonOf(screen, limit).textContent()).toBe(text)
/**
 * Looks again at the latest request until the matcher holds, because a tap returns before its
 * request is sent. With nothing sent yet the value is undefined.
 */
const lastSent = (phone: TestPhone, path: string) => eventually(() => phone.sent(path).at(-1))

/**
 * `label` is what the bar shows now and `region` what it should become. While no region is chosen
 * the bar reads 地区 and the picker marks 全部; otherwise both show the same name. Waiting for that
 * mark also checks that the picker remembers the last choice.
 */
async function chooseRegion(phone: TestPhone, bar: FrameLocator, label: string, region: string) {
  await tap(bar, label)
  const picker = phone.screen('vexa_common_region_select')
  await picker.locator('[aria-pressed=true]', { hasText: label === '地区' ? '全部' : label }).waitFor()
  await picker.getByText(region, { exact: true }).click()
  await eventually(phone.pages).not.toContain('vexa_common_region_select')
}

/**
 * Opens the mall from the app's home and gives back `visit`, bound to this phone, so that trips
 * can be chained or nested.
 */
async function enterMall() {
  const phone = await startPhone({ start: 'vexa_home' })
  await tap(phone.screen('vexa_home'), '网上商城')
  const home = phone.screen('vexa_online_mall_new')

  /** Taps a text, finds something on the page that it leads to, does what follows there and comes back. */
  async function visit(
    from: FrameLocator,
    text: string,
    page: PagePath,
    shown: string,
    then?: () => unknown,
  ) {
    await from.getByText(text, { exact: true }).first().click()
    await phone.screen(page).locator(shown).first().waitFor()
    // Runs while the page is still open. A nested visit has to be back before the outer one goes
    // back, which awaiting it here ensures.
    await then?.()
    await phone.back()
    // Without this wait the next tap could land while the old page is still closing.
    await eventually(phone.pages).not.toContain(page)
  }

  return { phone, home, visit }
}

test('a visitor taps from the home page to the categories, the goods lists and their search', async () => {
  const { phone, home, visit } = await enterMall()
  await visit(home, '商品分类', 'vexa_online_mall_classify_detail', 'nav img')
  // The cards are in the sub page, while the search field is in the index page around it, hence
  // the two names.
  await visit(home, '全部商品', 'vexa_mall_goods_list_sub', '.goods-card', () =>
    visit(
      phone.screen('vexa_mall_goods_list_index'),
      '请输入要查找的内容',
      'vexa_mall_goods_list_search_main',
      'input',
    ),
  )
  await visit(home, '一口价', 'vexa_mall_goods_list_sub', '.goods-card')
  await visit(home, '拍卖商品', 'vexa_mall_goods_list_sub', '.lot-card')
})

test('a visitor taps to a collection, the sellers and the service', async () => {
  const { phone, home, visit } = await enterMall()
  await visit(home, '育种必备', 'vexa_mall_classify_goods_list_sub', '.goods-card')
  await visit(home, '品牌商家', 'vexa_mall_seller_list_sub', '.seller-card', async () => {
    // No other card is on this page to bring the cards' styles.
    const card = await phone.screen('vexa_mall_seller_list_sub').locator('.seller-card').first().boundingBox()
    // A card 360 wide must stay under 180 high; without its styles it would be laid out taller.
    expect(card!.height).toBeLessThan(card!.width / 2)
  })
  await visit(home, '联系客服', 'vexa_mall_customer_service', '.van-cell')
})

test('a visitor taps to the famous-pigeon mall and its lists', async () => {
  const { phone, home, visit } = await enterMall()
  // Four visits run inside the outer one, each returning to the famous-pigeon mall before the next
  // starts.
  await visit(home, '名鸽商城', 'vexa_shopping_famous_pigeon_mall', '.coupon', async () => {
    const famous = phone.screen('vexa_shopping_famous_pigeon_mall')
    await visit(famous, '拍卖鸽', 'vexa_auction_pigeon_sort', '.lot-card')
    await visit(famous, '定价鸽', 'vexa_purchase_pigeon_sort', '.goods-card')
    await visit(famous, '名家鸽舍', 'vexa_mall_seller_list_sub', '.picture-links')
    await visit(famous, '名鸽展示', 'vexa_mall_exhibition_pigeon_sub', '.pigeon-card')
  })
})

test("a visitor taps to a festival's tab, and through the login to the cart", async () => {
  const { phone, home, visit } = await enterMall()
  await visit(home, '购物节', 'vexa_shopping_sub', '.coupon', async () => {
    await tap(phone.screen('vexa_shopping_main'), '鸽具会场')
    await phone.screen('vexa_shopping_goods_sub').locator('.goods-card').first().waitFor()
  })

  await tap(phone.screen('vexa_online_mall_index'), '购物车')
  await eventually(phone.pages).toContain('account_login')
  // The cart must not open behind the login; it comes once the login is done.
  expect(await phone.pages()).not.toContain('shopping_cart')
  await logIn(phone, fancier.account)
  await see(phone.screen('shopping_cart'), '购物车(')
})

test("a module's advert without a width takes the screen's", async () => {
  const phone = await startPhone()
  // A width of 0 in the data stands for no width given, and the button must then be as wide as the
  // frame's window, a ratio of exactly 1.
  const top = [{ image: picture('menu', 'gift'), width: 0 }]
  phone.sample.answer('project-detail-home.html', { code: 0, data: { item: [{ top }] } })
  const advert = (await phone.open('vexa_online_mall_new')).locator('.modules .picture-links button')
  expect(await advert.evaluate(({ clientWidth }) => clientWidth / innerWidth)).toBe(1)
})

test('a visitor logs in for a coupon, claims it and buys another; only what was got is marked', async () => {
  const phone = await startPhone()
  await phone.open('vexa_online_mall_index')
  const home = phone.screen('vexa_online_mall_new')
  await reads(home, 199, '已领光')
  // This tap only leads to the login. The coupon isn't claimed by it, so the same button is tapped
  // again once the home has been asked for a second time.
  await buttonOf(home, 99).click()
  await logIn(phone, fancier.account)
  await eventually(() => phone.sent('project-detail-home.html')).toHaveLength(2)

  await buttonOf(home, 99).click()
  await reads(home, 99, '已领取')
  // The stock runs out after the home was drawn, so the page still offers the coupon and learns
  // from the refusal of its claim that none is left.
  couponsOf(phone.sample).find(({ unique_key }) => unique_key === 'health15')!.surplus = 0
  await buttonOf(home, 120).click()
  await reads(home, 120, '已领光')

  let answer!: (value?: unknown) => void
  // Holds the purchase of the first coupon open, so that the tap on the second falls into it.
  phone.sample.delay('coupon-purchase-all50.html', new Promise((resolve) => (answer = resolve)))
  await buttonOf(home, 300).click()
  // Sends the click straight to the button, without waiting for it to be visible or uncovered as
  // `click` would.
  await buttonOf(home, 3000).dispatchEvent('click')
  answer()
  await tap(phone.screen('wallet/payment_channel_list'), '确认支付')
  await tap(phone.screen('wallet/payment_password_verify'), '密码支付')
  await typeKeys(phone.screen('wallet/payment_password_verify'), PAY_PASSWORD)
  await reads(home, 300, '已领取')
  // One payment was made, for the coupon at 300. The tap on the one at 3000 must leave it unmarked
  // and still on offer.
  await reads(home, 3000, '立即领取')
})

test("a seller reads why the own shop's coupon is refused", async () => {
  // Logs in as the owner of the shop whose coupon is tapped, which is what makes the claim fail.
  const phone = await startPhone({ as: personOf(sellerOf('dp306').owner) })
  const home = await phone.open('vexa_shopping_famous_pigeon_mall')
  await buttonOf(home, 88).click()
  await phone.toast('不能领取自己的优惠券')
  await reads(home, 88, '立即领取')
})

test("the shell keeps the user's tab, and shows the home in place of a refused cart", async () => {
  const phone = await startPhone({ as: fancier })
  let answer!: (value?: unknown) => void
  // Has to be set before the shell opens, or its first request would be answered at once.
  phone.sample.delay('market-home.html', new Promise((resolve) => (answer = resolve)))
  const shell = await phone.open('vexa_online_mall_index', { SelectTable: 'center' })
  await shell.getByText('正在加载中').waitFor()
  await shell.getByLabel('返回').waitFor()
  // The user picks a tab while the shell still waits for the answer that decides how it starts.
  await tap(shell, '商城首页')
  await eventually(phone.pages).toContain('vexa_online_mall_new')
  const answered = phone.host.waitForResponse(/market-home/)
  answer()
  // Waits for the body as well as the headers, since the shell can't act on the answer before it
  // is complete.
  await (await answered).finished()
  await tap(phone.screen('vexa_online_mall_new'), '联系客服')
  await see(phone.screen('vexa_mall_customer_service'), '客服电话2')
  // The shell was opened for the tab 'center', but the tap came later and wins over it, even after
  // the late answer.
  expect(await shell.locator('[aria-current=true]').innerText()).toContain('商城首页')

  // A user without a card number is one whose real name is still to be asked for, and that refuses
  // him the cart.
  const user = { ...userOf(phone).data, cardid: '' }
  // The function runs in the browser and can't reach the test's variables, so the user is passed
  // as an argument.
  await phone.host.evaluate((user) => window.phone.secrets.setItem('UserData', JSON.stringify(user)), user)
  phone.sample.play('olderMallHome')
  await phone.open('vexa_online_mall_index', { SelectTable: 'cart' })
  // The order of the pages, and others that may be open, don't matter here.
  await eventually(phone.pages).toEqual(
    expect.arrayContaining(['personal/account_real_name_auth', 'vexa_online_mall_home']),
  )
  // The question for the real name may cover it by now.
  await phone.screen('vexa_online_mall_home').getByText('更多').first().waitFor({ state: 'attached' })
  expect(phone.sent('market-home.html')).toHaveLength(3)
  expect(await phone.pages()).not.toContain('shopping_cart')
})

test('the older home draws each card as its own kind, and "更多" lists one type', async () => {
  const phone = await startPhone()
  phone.sample.play('olderMallHome')
  const home = await phone.open('vexa_online_mall_home')
  // Finds a section by its heading, as card classes recur from one section to the next.
  const section = (title: string) => home.locator('section', { has: home.locator('h2', { hasText: title }) })
  // Both kinds stand side by side in one section, so the kind is chosen for each card and not for
  // the section.
  await section('信鸽').locator('.lot-card + .goods-card').waitFor()
  await section('鸽粮').getByText('更多').click()
  await lastSent(phone, 'market-all-1.html').toEqual({ product: '2' })
  // Tapped before it was known which home there is.
  await see(await phone.open('vexa_online_mall_new'), '热销商品')
})

test('order, region and layout add up; a search keeps the tab and the type, not the coupon', async () => {
  const phone = await startPhone()
  const Coupons = { unique_key: 'giftshop', use_limit: 0, amount: 5.5 }
  const index = await phone.open('vexa_mall_goods_list_index', { ProductType: 4, Coupons })
  await tap(index, '普通')
  const bar = phone.screen('vexa_mall_goods_sort')
  const list = phone.screen('vexa_mall_goods_list_sub')
  // `toEqual` compares the whole request: a field left over from an earlier choice fails as surely
  // as a missing one.
  const asked = (fields: object) =>
    lastSent(phone, 'market-purchase-1.html').toEqual({ product: '4', coupon: 'giftshop', ...fields })
  await asked({})
  // A `use_limit` of 0 is worded as any amount instead of as a number.
  await see(list, '限时促销：以下商品可使用满任意金额减5.5的优惠券')

  // The first tap on the price sorts downwards. Going back to the default order drops both order
  // fields but keeps the region, and the next tap on the price sorts upwards.
  await tap(bar, '价格')
  await asked({ order_field: 'price', order_direction: 'desc' })
  await chooseRegion(phone, bar, '地区', '广东')
  await bar.getByLabel('切换为双列').click()
  await tap(bar, '默认排序')
  // Any number but 0 will do for a chosen region; 0 is what 全部 sends further down.
  const state = expect.stringMatching(/^[1-9]/)
  await asked({ state })
  await tap(bar, '价格')
  await asked({ state, order_field: 'price', order_direction: 'asc' })
  await list.locator('.goods-card.tile').first().waitFor()
  // Cuts off the currency sign, so that ￥57 becomes the number 57.
  const prices = (await list.locator('.price').allTextContents()).map((text) =>
    parseFloat(text.trim().slice(1)),
  )
  // A list of one or none would count as sorted whatever the page did.
  expect(prices.length).toBeGreaterThan(2)
  expect(prices).toEqual(prices.toSorted((one, other) => one - other))
  expect(new Set(await list.locator('.seller-line').allTextContents())).toEqual(new Set(['南粤鸽舍用品']))

  await chooseRegion(phone, bar, '广东', '西藏自治区')
  await see(list, '暂无信息')
  await chooseRegion(phone, bar, '西藏自治区', '全部')
  await asked({ state: '0', order_field: 'price', order_direction: 'asc' })
  await see(bar, '地区')

  await tap(index, '请输入要查找的内容')
  const field = phone.screen('vexa_mall_goods_list_search_main').locator('input')
  // The ampersand would split the keyword in two if it weren't encoded on the way.
  await field.fill('没有&这个')
  await field.press('Enter')
  // Neither coupon, region nor order may be in the request; the product type is all that stays.
  await lastSent(phone, 'market-purchase-1.html').toEqual({ keyword: '没有&这个', product: '4' })
  await see(phone.screen('vexa_mall_goods_list_search_sub'), '暂无相关信息')
})

test('a category leads to its goods, whose sort bar stays at the top after a tap far down', async () => {
  const phone = await startPhone()
  await phone.open('vexa_online_mall_classify_main')
  const labels = phone.screen('vexa_online_mall_classify_list')
  const detail = phone.screen('vexa_online_mall_classify_detail')
  await tap(labels, '鸽友文创')
  await see(detail, '暂无信息')
  await tap(labels, '鸽粮保健')
  await tap(detail, '鸽粮')

  const list = phone.screen('vexa_mall_classify_goods_list_sub')
  await list.locator('.goods-card').nth(19).scrollIntoViewIfNeeded()
  // The twenty-first card shows that more has been loaded. It may lie below the screen, so being
  // attached is enough.
  await list.locator('.goods-card').nth(20).waitFor({ state: 'attached' })
  await tap(list, '价格')
  await lastSent(phone, 'category-detail-kind0-1.html').toMatchObject({ order_direction: 'desc' })
  const top = (part: string) =>
    list
      .locator(part)
      .first()
      .evaluate((element) => Math.round(element.getBoundingClientRect().top))
  // Being at 0 isn't enough for the bar, which could stick there over the middle of the list. The
  // first card 50 pixels from the top shows that the list itself is back at its start.
  await eventually(() => top('.sort-bar')).toBe(0)
  await eventually(() => top('.goods-card')).toBe(50)
})

test('count-downs keep up with a clock that jumps, and end', async () => {
  // The clock has to be replaced in `prepare`, before the page loads and reads the real one.
  const phone = await startPhone({ isOwn: true, prepare: (host) => host.clock.install() })
  // 57 of 100 gives the 5.7折 expected below, and 7230 seconds are 2 hours, 0 minutes and 30
  // seconds.
  const goods = { name: '粮', sale_price: 57, sale_init_price: 100, bActivity: true, activity_interval: 7230 }
  const lot = { unique_key: 'b', name: '鸽', status: 2, curr_price: 1, interval_times: 3000 }
  const product = [
    { ...goods, unique_key: 'a' },
    { ...goods, unique_key: 'c', bActivity: false, activity_interval: 0 },
  ]
  const item = [{ info: { number: '2' }, product, auction: [lot] }]
  phone.sample.answer('project-detail-home.html', { code: 0, data: { item } })
  const home = await phone.open('vexa_online_mall_new')
  await see(home, '5.7折')
  await see(home, /距结束\s2小时0分/)
  expect(await home.getByText('开启活动').count()).toBe(0)
  // Jumps an hour and fires each due timer at most once, so a count-down that takes off one second
  // per tick would fall behind. 7230 less 3600 leaves 3630 seconds, or 1小时0分, while the lot's 3000
  // are used up.
  await phone.host.clock.fastForward(3600_000)
  await see(home, /距结束\s1小时0分/)
  await see(home, '已结束')
  // 7300 seconds have passed by now, more than the 7230 of the activity, so its strip goes and the
  // price is the full 100 again.
  await phone.host.clock.fastForward(3700_000)
  await home.locator('.activity-strip').waitFor({ state: 'detached' })
  expect(await home.locator('.price').first().textContent()).toBe('￥100')
})

test("a festival's adverts switch its tabs, and its badge follows the cart", async () => {
  const phone = await startPhone({ as: fancier })
  // This is the sample's own cart, not a copy: changes made here are what the pages get, and what
  // they add appears here.
  const cart = cartOf(userOf(phone))
  cart.clear()
  cart.set('sp4002', 1)
  const shell = await phone.open('vexa_shopping_main', { unique_key: FESTIVAL })
  const badge = () => shell.getByLabel('购物车').textContent()
  await eventually(badge).toBe('1')

  await phone.screen('vexa_shopping_sub').getByLabel('囤粮过冬').click()
  // The advert leads to a tab of the same shell instead of opening a page.
  await eventually(() => shell.locator('.van-tab--active').textContent()).toBe('鸽粮会场')
  await phone.screen('vexa_shopping_goods_sub').locator('.goods-card').first().click()
  await tap(phone.screen('mall_details_main'), '加入购物车')
  await phone.toast('添加成功，请到购物车查看')
  await phone.back()
  await eventually(badge).toBe('2')
  expect([...cart.keys()]).toEqual(['sp4002', 'sp4001'])
  await shell.getByLabel('购物车').click()
  await see(phone.screen('shopping_cart'), '购物车(2)')
  // Removed behind the pages' backs, so the badge can fall to 1 only if the shell asks again on
  // coming back.
  cart.delete('sp4001')
  await phone.back()
  await eventually(badge).toBe('1')

  await tap(shell, '名鸽欣赏')
  await phone.screen('vexa_shopping_goods_sub').locator('.pigeon-card.tile').first().waitFor()
  // The bar for sorting belongs to goods and has to go when the tab shows pigeons to look at.
  await phone.screen('vexa_shopping_goods_sort').getByText('价格').waitFor({ state: 'detached' })
})
