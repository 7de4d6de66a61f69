/*
 * Plays through the shops and the sub-mall as a user would, and checks both what the screens show
 * and what was sent to the sample. The shop tests look at its tabs, the sorting of goods and the
 * coupons. Those of the sub-mall watch the video, the button to the top, the sliders and the menu,
 * mostly by how far something has scrolled. Where nothing is supposed to happen, a test first
 * waits for a sign that the page has had its chance.
 */
import type { FrameLocator } from 'playwright-core'
import { expect, test } from 'vitest'
import { couponOffer, giveCoupon } from '../../../../sample/wallet/coupons'
import { framesAdvance, isPaused, videoOf } from '../../live/video'
import { eventually, startPhone, type TestPhone } from '../../phone'
import { inHurry } from '../../steps'
import { fancier, PAY_PASSWORD, see, tap, typeKeys, userOf } from '../../wallet/paying'
import { extrasOf } from '../windows'

const shownTab = (screen: FrameLocator) => screen.getByRole('tab', { selected: true }).textContent()
async function openShop(phone: TestPhone, unique_key: string, Table?: string) {
  // Without a Table the shop chooses its first tab itself. The tabs lie in the home screen, not in
  // the window opened here, so that screen is what callers get.
  await phone.open('seller_online_mall_index', { unique_key, Table })
  return phone.screen('seller_online_mall_home')
}

test("a shop starts on a tab that it offers, else at home, shows no other's tabs, and counts who opens an album", async () => {
  const phone = await startPhone()
  // This shop has no tab for the exhibition it is asked for, so it has to fall back to the home
  // tab.
  const plain = await openShop(phone, 'dp302', 'exhibition')
  await see(plain, '推荐商品')
  expect(await plain.getByRole('tab').allTextContents()).toEqual(['首页', '资质', '普通商品'])
  expect(await shownTab(plain)).toBe('首页')

  const breeder = await openShop(phone, 'dp306', 'auction')
  await eventually(() => shownTab(breeder)).toBe('拍卖商品')
  await tap(breeder, '出价次数')
  // The list was already loaded once when the shop opened on this tab, so only the newest request
  // tells the order.
  await eventually(() => phone.sent('store-dp306-auction-1.html').at(-1)).toEqual({
    order_field: 'number',
    order_direction: 'desc',
  })
  await tap(breeder, '资质')
  await eventually(phone.pages).toContain('seller_mall_info_main')
  // The tap on 资质 opened a window of its own, so the shop behind it keeps the tab it had.
  expect(await shownTab(breeder)).toBe('拍卖商品')

  await tap(phone.screen('seller_mall_info_main'), '相册')
  await phone.screen('seller_mall_info_album').locator('.news-cell').first().click()
  // Compares the whole list of requests, so a second count of the same album would fail as well.
  await eventually(() => phone.sent('data-browse.html')).toEqual([{ browse_type: '3', type_id: 'dp306x0' }])
})

test("the goods tab sorts and keeps its order; goods opened from it don't lead back", async () => {
  const phone = await startPhone()
  const shop = await openShop(phone, 'dp301')
  await shop.locator('h2', { hasText: '普通商品' }).click()
  // Gives back the polling expectation, so each check waits until the newest request is the one
  // that the last tap caused.
  const sent = () => eventually(() => phone.sent('store-dp301-purchase-1.html').at(-1))
  const sort = (name: string) => shop.getByRole('button', { name }).click()
  await sort('价格')
  await sent().toEqual({ order_field: 'price', order_direction: 'desc' })
  await shop.getByRole('tab', { name: '首页' }).click()
  await shop.getByRole('tab', { name: '普通商品' }).click()
  // The first tap on the price gave desc. After a visit to the home tab the second gives asc,
  // which shows that the order was kept; a tab that had started afresh would send desc again.
  await sort('价格')
  await sent().toEqual({ order_field: 'price', order_direction: 'asc' })
  await sort('默认排序')
  await sent().toEqual({})
  await sort('切换为双列')
  await shop.locator('.goods-list .tile').first().click()
  await see(phone.screen('mall_details_main'), '剩余数量')
  expect(await extrasOf(phone, 'mall_details_main')).toMatchObject({ FromData: { From: 'SellerOnlineMall' } })
})

test('a priced coupon shows its price and is ordered once; a refused claim says why', async () => {
  const phone = await startPhone({ as: fancier })
  const shop = await openShop(phone, 'dp302')
  // Finds the button by the coupon's limit and not by its own text, which changes from the price
  // to 已领取 on the way.
  const button = (limit: number) => shop.locator('.coupon', { hasText: `满${limit}可用` }).locator('button')
  await tap(shop, '5元抢购')
  const channels = phone.screen('wallet/payment_channel_list')
  await see(channels, '确认支付')
  // The payment list now lies over the shop, and a real click would wait for the button to be
  // uncovered. The event reaches it at once, like a tap that came just before the list opened.
  await button(260).dispatchEvent('click')
  await button(88).dispatchEvent('click')
  await tap(channels, '确认支付')
  await tap(phone.screen('wallet/payment_password_verify'), '密码支付')
  await typeKeys(phone.screen('wallet/payment_password_verify'), PAY_PASSWORD)
  await phone.toast('领取优惠券成功')
  await eventually(() => button(260).textContent()).toBe('已领取')
  // Neither of the two taps made during the payment may have led to another order of the priced
  // coupon.
  expect(phone.sent('coupon-purchase-dp302paid.html')).toHaveLength(1)

  // Fifty more coupons bring the fancier to the limit, whatever was held before, so the next claim
  // has to be refused.
  for (let count = 0; count < 50; count++) giveCoupon(phone.sample, userOf(phone), couponOffer('x', 1, 0))
  await button(88).dispatchEvent('click')
  await phone.toast('一个用户最多领取50张优惠券')
  expect(await button(88).textContent()).toBe('立即领取')
})

test("the sub-mall's video plays in view only, and not once the user has paused it", async () => {
  const phone = await startPhone()
  const frame = await phone.open('mall/corvel/genuine_subject_index')
  const home = phone.screen('mall/corvel/genuine_subject_home')
  const video = home.locator('video')
  await framesAdvance(videoOf(home))
  // A video that reached its end would stand still and look as if it had been paused.
  await video.evaluate((element: HTMLVideoElement) => (element.loop = true))

  await home.getByRole('tab', { name: '合作商家' }).click()
  await eventually(() => isPaused(video)).toBe(true)
  // The video pauses on the way; a scroll made before the page has arrived would be overrun.
  const wayLeft = (main: Element) => main.scrollHeight - main.clientHeight - main.scrollTop
  // Less than 1 instead of 0, because scrollTop may be a fraction while the two heights are whole
  // numbers: 3000 - 600 - 2399.5 leaves 0.5 at the very bottom.
  await eventually(() => home.locator('main').evaluate(wayLeft)).toBeLessThan(1)
  // One more frame lets the page deal with the last scroll before the selected tab is read.
  await home.locator('main').evaluate(() => new Promise(requestAnimationFrame))
  expect(await shownTab(home)).toBe('合作商家')
  await home.locator('main').evaluate((main) => main.scrollTo(0, 0))
  await framesAdvance(video)

  await tap(frame, '资讯')
  await eventually(() => isPaused(video)).toBe(true)
  await tap(frame, '首页')
  await framesAdvance(video)

  await home.getByLabel('暂停').press('Enter')
  // Attached is enough here, as the button need not be in sight.
  await home.getByLabel('继续播放').waitFor({ state: 'attached' })
  // Goes to the bottom and back to the top. Waiting for the tab each time proves that the page has
  // noticed the scroll; only then does a video that is still paused mean something.
  for (const [top, tab] of [
    [9999, /优选|品控|商家/],
    [0, /热拍/],
  ] as const) {
    await home.locator('main').evaluate((main, top) => main.scrollTo(0, top), top)
    await eventually(() => shownTab(home)).toMatch(tab)
  }
  expect(await isPaused(video)).toBe(true)
})

test('an impatient second tap on the way to the top opens nothing that has come under the finger', async () => {
  const phone = await startPhone()
  // An auction then lies under the button.
  await phone.host.setViewportSize({ width: 375, height: 720 })
  await phone.open('mall/corvel/genuine_subject_index')
  const home = phone.screen('mall/corvel/genuine_subject_home')
  await home.locator('main').evaluate((main) => main.scrollTo(0, 9999))
  // The place is measured once and clicked by coordinates. A locator would look for the button
  // again and could never hit what has moved under the finger.
  const { x, y, width, height } = (await home.getByLabel('返回顶部').boundingBox())!
  const open = await phone.pages()
  await inHurry(phone.host, async () => {
    // The second click follows 600 ms after the first, at the same spot.
    for (const ms of [600, 0]) {
      await phone.host.mouse.click(x + width / 2, y + height / 2)
      await phone.host.waitForTimeout(ms)
    }
  })
  // A window that opens wrongly needs a moment to appear, and there is nothing to wait for when
  // none does.
  await phone.host.waitForTimeout(200)
  expect(await phone.pages()).toEqual(open)
})

test('a slider goes back to its slide once the focus has left a hidden one', async () => {
  const phone = await startPhone()
  await phone.open('mall/corvel/genuine_subject_index')
  for (const kind of ['.van-swipe:not([role])', '.swiper']) {
    const slider = phone.screen('mall/corvel/genuine_subject_home').locator(kind)
    const place = () => slider.evaluate((element) => element.scrollLeft)
    // Focus on a button outside the visible part makes the browser scroll the slider by itself,
    // without a swipe.
    await slider.locator('button').last().focus()
    expect(await place()).toBeGreaterThan(0)
    await slider.locator('button').last().blur()
    expect(await place()).toBe(0)
  }
})

test("the sub-mall's menu is made once and leads to the search", async () => {
  const phone = await startPhone()
  await phone.open('mall/corvel/genuine_subject_index')
  const home = phone.screen('mall/corvel/genuine_subject_home')
  const menu = phone.screen('mall/corvel/genuine_subject_menu')
  await home.getByLabel('搜索').click()
  // Puts the menu away, so that the search button can be tapped a second time.
  await menu.locator('main').click()
  await home.getByLabel('搜索').click()
  await tap(menu, '搜基因报告')
  await eventually(() => extrasOf(phone, 'classify_search_main_v2')).toMatchObject({ SearchType: 'goldDna' })
  // The menu was opened twice, yet there may be only one window of it.
  expect((await phone.pages()).filter((page) => page.endsWith('_menu'))).toHaveLength(1)
})

test('a report of the showcase opens its pages', async () => {
  const phone = await startPhone()
  await phone.open('mall/corvel/genuine_report_list_main')
  await phone.screen('mall/corvel/genuine_report_list_sub').getByText('查看报告').first().click()
  const picture = phone.screen('photo_swipe_view').locator('img[src*="/report/"]').first()
  // The width stays 0 until the picture has really loaded, so an element with a broken address
  // would not pass.
  await eventually(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
})
