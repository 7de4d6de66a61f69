/*
 * Checks the page of goods in a mall, from looking at a pigeon as a visitor to buying, the cart,
 * gifts and coupons. Tests open the page with a key, act on it, and compare what it shows with the
 * requests that were sent and with the sample's own data. They often change that data behind the
 * page, to see when it reads the server again and when it keeps what it has. Where timing matters,
 * an answer is held back and let go by hand, so the order of events is fixed.
 */
import type { FrameLocator } from 'playwright-core'
import { expect, test } from 'vitest'
import { ADVERTISED_LOT } from '../../../../sample/auction/lots'
import { articleOf, cartOf } from '../../../../sample/mall/catalogue'
import { CARELESS_ARTICLE } from '../../../../sample/mall/details'
import { boughtOf } from '../../../../sample/mall/terms'
import { couponsOf } from '../../../../sample/wallet/coupons'
import { personOf, sellerOf } from '../../../../sample/world'
import { framesAdvance, videoOf } from '../../live/video'
import { eventually, startPhone, type TestPhone } from '../../phone'
import { changeLogin, doubleTap, holdBack } from '../../steps'
import { fancier, see, tap, tapDisabled, userOf } from '../../wallet/paying'
import { payFromDeposit, plain } from '../orders/ordering'
import { extrasOf } from '../windows'

const open = (phone: TestPhone, GoodsId: string) => phone.open('mall_details_main', { GoodsId })
const row = (screen: FrameLocator, label: string) => screen.locator('.detail-row', { hasText: label })
/**
 * Fires the event that makes the page read its goods again. The function runs in the browser,
 * where it can't see the test's variables, so the detail is passed along as an argument. findLast
 * takes the page opened last when several are stacked. A detail with another GoodsId turns the
 * same page to those goods.
 */
const refresh = ({ host }: TestPhone, detail?: { GoodsId: string }) =>
  host.evaluate(
    (detail) =>
      phone.windows.list
        .findLast(({ address }) => address.startsWith('mall_details_main'))!
        .fire('RefreshMallDetails', detail),
    detail,
  )

test('a visitor looks at a pigeon with its papers and video, and is asked to log in to buy', async () => {
  const phone = await startPhone()
  const page = await open(phone, 'sp4501')
  await see(page, '汽运：￥60元')
  await page.getByLabel('播放视频').click()
  await framesAdvance(videoOf(page).first())
  await tap(page, '退出视频')

  await row(page, '血统书').click()
  await eventually(() => extrasOf(phone, 'photo_swipe_view')).toMatchObject({
    PhotoItems: [{ src: expect.stringContaining('/paper/') }],
  })
  await phone.screen('photo_swipe_view').locator('.pswp__img').first().waitFor()
  await phone.back()
  await eventually(phone.pages).not.toContain('photo_swipe_view')

  await tap(page, '立即购买')
  await eventually(phone.pages).toContain('account_login')
  // The login is asked for before the purchase is sent, not after a refusal.
  expect(phone.sent('buy.html')).toEqual([])
})

test('a fancier fills the cart and buys within the limit; a refresh draws what has changed', async () => {
  const phone = await startPhone({ as: fancier })
  const page = await open(phone, 'sp4003')
  await tap(page, '加入购物车')
  await phone.toast('添加成功，请到购物车查看')
  expect(await page.locator('.cart .van-badge').textContent()).toBe('1')

  // Changed at the server only: the page learns of the purchases from the refusal at first, and
  // draws them after the refresh.
  boughtOf(userOf(phone)).set('sp4003', 2)
  await tap(page, '立即购买')
  await phone.toast('超过限购数量')
  await refresh(phone)
  await see(page, '已购 2')

  await refresh(phone, { GoodsId: 'sp4008' })
  await see(page, '快递：8元')
  await tap(page, '立即购买')
  await eventually(() => extrasOf(phone, 'mall/order/order_submit_by_normal')).toMatchObject({
    FixedBuy: false,
    FromData: { From: 'mall_details', RefreshEvent: 'RefreshMallDetails' },
  })
  // The order is for the goods that the page was turned to, not for those it was opened with.
  expect(phone.sent('buy.html').at(-1)).toEqual({ product: ['sp4008'], count: '1' })
})

test('what goes into the cart is there on the way back, and no list of goods loads again for it', async () => {
  const phone = await startPhone({ as: fancier })
  const cart = await phone.open('shopping_cart', {})
  await see(cart, '购物车(0)')
  await phone.open('vexa_mall_goods_list_main', { CateType: 'purchase' })
  await phone.screen('vexa_mall_goods_list_sub').locator('img').first().waitFor()
  // Counts how often the list was asked for; the count before the detour is compared with the one
  // after it.
  const asked = () => phone.sample.requests.filter(({ path }) => path.startsWith('market-purchase')).length
  const before = asked()
  await tap(await open(phone, plain(phone).key), '加入购物车')
  await phone.back()
  // A second is left for a needless reload to show up; without it the count could be taken too
  // early.
  await phone.host.waitForTimeout(1000)
  expect([before, asked()]).toEqual([1, 1])
  // The cart was opened before the goods were added, and has to show 1 instead of 0 when it is
  // uncovered.
  await phone.back()
  await see(cart, '购物车(1)')
})

test('goods that reach the server late appear in the cart that is open by then', async () => {
  const phone = await startPhone({ as: fancier })
  const page = await open(phone, plain(phone).key)
  let send!: () => void
  // Holds the request itself, so the server knows nothing of the goods until send is called. send
  // has a value only once the request has come, which the tap brings about before the cart is
  // opened.
  await phone.host.route(/cart-take-y/, (route) => (send = () => void route.continue()))
  await tap(page, '加入购物车')
  await page.locator('footer .cart').click()
  const cart = phone.screen('shopping_cart')
  // The cart has been read and is empty; the 1 that follows can come only from a second reading
  // after the late request.
  await see(cart, '购物车(0)')
  send()
  await see(cart, '购物车(1)')
})

test('whoever goes on to another page neither waits for the order there nor has it open over that', async () => {
  const phone = await startPhone({ as: fancier })
  const page = await open(phone, plain(phone).key)
  // Returns the function that lets the answer go.
  const answer = holdBack(phone, 'buy.html')
  const waiting = phone.host.locator('.waiting')
  await tap(page, '立即购买')
  await page.locator('footer .cart').click()
  // The notice still exists while the cart covers its page, but isn't seen there; it shows again
  // after the way back.
  await waiting.waitFor({ state: 'attached' })
  expect(await waiting.isVisible()).toBe(false)
  await phone.back()
  await waiting.waitFor()
  await phone.open('shopping_cart', {})
  answer()
  // The notice goes when the answer has been dealt with, so an order page that opened wrongly
  // would be found by the next check.
  await waiting.waitFor({ state: 'detached' })
  expect((await phone.pages()).at(-1)).toBe('shopping_cart')
})

test('back from the cart and from a paid order, the page shows the badge and the stock that hold', async () => {
  const phone = await startPhone({ as: fancier })
  const { key, name, total, sold } = plain(phone)
  const page = await open(phone, key)
  await tap(page, '加入购物车')
  await phone.toast('添加成功，请到购物车查看')
  await page.locator('footer .cart').click()
  await see(phone.screen('shopping_cart'), name)
  // A second article gets into the cart behind the page. With the one added above that makes 2,
  // which the badge can only know by asking on the way back.
  cartOf(userOf(phone)).set('sp4501', 1)
  await phone.back()
  await eventually(() => page.locator('.cart .van-badge').textContent()).toBe('2')

  await tap(page, '立即购买')
  await tap(phone.screen('mall/order/order_submit_by_normal'), '提交订单')
  await tap(phone.screen('vexa_common_confirm'), '确认')
  await payFromDeposit(phone)
  // The submitted order and then the success page have to leave the stack, so that the goods page
  // is on top again.
  await eventually(phone.pages).not.toContain('mall/order/order_submit_by_normal')
  await tap(phone.screen('mall/order/order_payment_success'), '继续购买')
  await eventually(phone.pages).not.toContain('mall/order/order_payment_success')
  // total and sold were read before the purchase, hence the 1 taken off: of 10 with 3 sold, 6
  // would be left.
  await row(page, '剩余数量')
    .getByText(`${total - sold - 1}`)
    .waitFor()
})

test('a user without a real name is sent to give it, and nothing is asked', async () => {
  const phone = await startPhone({ as: fancier })
  // A copy without the number goes into the phone's storage; the server's own data keeps it. The
  // page thus decides by what the phone has stored.
  const user = { ...userOf(phone).data, cardid: '' }
  await phone.host.evaluate((user) => window.phone.secrets.setItem('UserData', JSON.stringify(user)), user)
  await tap(await open(phone, 'sp4001'), '加入购物车')
  await eventually(phone.pages).toContain('personal/account_real_name_auth')
  expect(phone.sent('cart-take-y.html')).toEqual([])
})

test("what is sold out can't be bought, and a seller has no buttons on the own goods", async () => {
  // The user is the owner of a shop whose goods the page is turned to at the end.
  const phone = await startPhone({ as: personOf(sellerOf('dp302').owner) })
  const page = await open(phone, 'sp4013')
  await page.locator('.goods-intro').getByText('无货').waitFor()
  await tapDisabled(page, '加入购物车')
  await phone.toast('无货')
  // One more comes into stock without a refresh. The button still counts as disabled, yet a tap on
  // it succeeds, so the tap must not rely on the stock that was drawn.
  articleOf(phone.sample, 'sp4013')!.total++
  await tapDisabled(page, '加入购物车')
  await phone.toast('添加成功')
  // These goods belong to the user's own shop, and the whole footer goes, not just its buttons.
  await refresh(phone, { GoodsId: 'sp4001' })
  await see(page, '五谷丰翼鸽粮铺')
  expect(await page.locator('footer').count()).toBe(0)
})

test('the price of an activity goes when the activity ends', async () => {
  const phone = await startPhone()
  const { activity } = articleOf(phone.sample, 'sp4002')!
  const page = await open(phone, 'sp4002')
  await eventually(() => page.locator('.banner .price').textContent()).toBe('￥64.4元')
  // The refresh tells the page of an end 2 ahead of the clock. Nothing is refreshed after that, so
  // the page itself has to go from 64.4 back to 92 when the time runs out.
  activity!.end = phone.sample.clock.now() + 2
  await refresh(phone)
  await eventually(() => page.locator('.offer .price').textContent()).toBe('￥92元')
  expect(await page.getByText('距结束还剩').count()).toBe(0)
})

test("a description's scripts don't run, and the picture after a dead one opens as itself", async () => {
  const phone = await startPhone()
  const page = await open(phone, CARELESS_ARTICLE)
  await tap(page, '厂家直供')
  await page.locator('.rich-text img[src*=loft]').click()
  await eventually(phone.pages).toContain('photo_swipe_view')
  // The index has to count in the same list that is handed over. If the dead picture were left out
  // of one but not of the other, the viewer would open a neighbour.
  const { PhotoItems, OpenIndex } = (await extrasOf(phone, 'photo_swipe_view')) as any
  expect(PhotoItems[OpenIndex].src).toContain('/loft/')
  // The title would differ if a script of the description had set it.
  expect(await page.locator('html').evaluate(() => document.title)).toBe('商品详情')
})

test('a gift opens from the list with the way back of its goods', async () => {
  const phone = await startPhone()
  const FromData = { From: 'SellerOnlineMall', FromViewId: 'shop' }
  const page = await phone.open('mall_details_main', { GoodsId: 'sp4002', FromData })
  // Two quick taps may open only one list: a second one would still be among the pages after the
  // single close below.
  await doubleTap(row(page, '赠品'))
  const list = phone.screen('half_exhibition_gift_list')
  await list.locator('.gift').first().click()
  const gift = phone.screen('goods/gift_goods_details')
  await see(gift, '赠品,不支持单独购买')
  // On a gift the seller's row is no button, so it doesn't lead to the shop.
  expect(await gift.locator('button.detail-row', { hasText: '晴岚鸽具' }).count()).toBe(0)
  await phone.back()
  await list.getByLabel('关闭').click()
  await eventually(phone.pages).not.toContain('half_exhibition_gift_list')
})

test('the coupon sheet keeps what its claims have changed, and leads to the goods of a coupon', async () => {
  const phone = await startPhone({ as: fancier })
  const page = await open(phone, 'sp4001')
  await row(page, '领券').click()
  await eventually(phone.pages).toContain('mall_details_coupons_list_main')
  const sheet = phone.screen('mall_details_coupons_list_sub')
  const card = (limit: number) => sheet.locator('.coupon-card', { hasText: `满${limit}可用` })
  await card(99).waitFor()
  await card(99).getByText('点击领取').click()
  await card(99).getByText('可用商品').waitFor()
  // The coupons run out while the sheet still offers them, so the claim is refused and the card
  // has to change to sold out.
  couponsOf(phone.sample).find(({ unique_key }) => unique_key === 'dp302free')!.surplus = 0
  await card(88).getByText('点击领取').click()
  await card(88).getByText('已抢光').waitFor()

  // The sheet is closed once by the way back and once by its own button, and both times it has to
  // come back with the claimed coupon.
  await phone.back()
  await row(page, '领券').click()
  await sheet.getByLabel('关闭').click()
  await row(page, '领券').click()
  await card(99).getByText('可用商品').click()
  await eventually(() => extrasOf(phone, 'vexa_mall_goods_list_index')).toEqual({
    Coupons: { unique_key: 'all10', use_limit: 99, amount: 10 },
  })
  // Three openings, one request: the sheet is drawn from what the page keeps, including the
  // changes made by the claims.
  expect(phone.sent('product-coupon-sp4001-1.html')).toHaveLength(1)

  // Another user may have logged in.
  const paths = ['product-coupon-sp4001-1.html', 'goods-detail-sp4001.html']
  const asked = () => paths.map((path) => phone.sent(path).length)
  // Taken right before the login, so each path has to be asked for exactly once more; the coupons
  // go from 1 to 2.
  const before = asked()
  await changeLogin(phone, '10026002')
  await eventually(asked).toEqual(before.map((times) => times + 1))
})

test("a lot's older page raises the same sheet", async () => {
  const phone = await startPhone({ as: fancier })
  const page = await phone.open('auction_details', { GoodsId: ADVERTISED_LOT })
  await row(page, '领券').click()
  await see(phone.screen('mall_details_coupons_list_sub'), '满3000可用')
})
