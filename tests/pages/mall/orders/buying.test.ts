/*
 * Checks the way from the cart over the confirmation of an order to its payment, mostly by making
 * something go wrong in between. The server holds the cart and the order being prepared, and the
 * pages have to follow it when an answer is lost, late or refused. fillCart and the functions that
 * make an order prepare that state, submit places the order, and payFromDeposit settles it. The
 * account starts with 60 orders, so a length of 61 means that exactly one was placed, however
 * often the user tapped.
 */
import type { FrameLocator } from 'playwright-core'
import { expect, test } from 'vitest'
import { addressesOf } from '../../../../sample/account/personal'
import { allLots, statusOf } from '../../../../sample/auction/house'
import { articlesOf, cartOf } from '../../../../sample/mall/catalogue'
import { couponOffer, giveCoupon } from '../../../../sample/wallet/coupons'
import { balanceOf, book } from '../../../../sample/wallet/ledger'
import { swipe } from '../../associations/steps'
import { logIn } from '../../news/steps'
import { eventually, startPhone, type TestPhone } from '../../phone'
import { doubleTap, holdBack, loseBoth } from '../../steps'
import { answerDialog, fancier, OFFLINE, PAY_PASSWORD, see, tap, typeKeys, userOf } from '../../wallet/paying'
import { ask, buy, fillCart, ordersOf, payFromDeposit, pickMode, pigeon, plain, withGifts } from './ordering'

const CONFIRM = 'mall/order/order_submit_by_normal'
const dialog = (phone: TestPhone) => phone.screen('vexa_common_confirm')
/**
 * Gives the sum to pay in whole cents, to compare it with the ledger. The currency sign is cut
 * off, and the rounding takes away what floating point adds or loses: 4.35 times 100 is slightly
 * less than 435.
 */
const centsShown = async (page: FrameLocator) =>
  Math.round(Number((await page.locator('.pay-bar .price').textContent())!.slice(1)) * 100)

/**
 * Submits the open confirmation and agrees to the question. All choices have to be made before:
 * otherwise a toast comes instead of the question, and the second tap waits in vain.
 */
async function submit(phone: TestPhone) {
  await tap(phone.screen(CONFIRM), '提交订单')
  await tap(dialog(phone), '确认')
}

test('from the mall, goods of several sellers are settled with all choices, paid as shown and received', async () => {
  const phone = await startPhone({ as: fancier })
  const { sample } = phone
  const user = userOf(phone)
  const [gifted, bird, other, offSale] = fillCart(phone)
  // The coupon belongs to the pigeon's seller and needs 88. Its purchase_amount of 5 is no
  // discount and must not show as one, which is checked in the list below.
  giveCoupon(
    sample,
    user,
    couponOffer('shop', 8, 88, { platform: 3, seller_key: bird.seller.key, purchase_amount: 5 }),
  )
  await tap(await phone.open('vexa_online_mall_index'), '购物车')
  const cart = phone.screen('shopping_cart')
  await cart.locator('.swipe-row', { hasText: other.name }).getByLabel('增加').click()
  await see(cart, 'X2')
  await tap(cart, '全选')
  // Four articles are in the cart, but the one that is off sale isn't counted.
  await tap(cart, '去结算(3)')

  const page = phone.screen(CONFIRM)
  // Each early submission is stopped by the next open choice: first the transport, then the gift.
  await tap(page, '提交订单')
  await phone.toast('请选择运输方式')
  expect(phone.sent('order-confirm.html')[0]!.count).toBe('2')
  await pickMode(page, '汽运：￥60.00')
  await tap(page, '提交订单')
  await phone.toast('请选择赠品')
  await tap(page, '选择赠品')
  const gifts = phone.screen('mall/order/half_order_select_gift')
  // No gift is ticked yet, so the sheet asks back instead of closing.
  await tap(gifts, '确认')
  await see(dialog(phone), '您可以选择1件赠品，当前已选择0件赠品')
  await tap(dialog(phone), '重新选择')
  await gifts.getByRole('checkbox').first().click()
  await tap(gifts, '确认')
  await see(page, '已选择1件赠品')

  await tap(page, '商家优惠券')
  const coupons = phone.screen('mall_order_coupons_select_list')
  await see(coupons, '满88可用')
  expect(await coupons.getByText('￥5', { exact: true }).count()).toBe(0)
  await tap(coupons, '不使用优惠券')
  await coupons.getByLabel('关闭').click()
  await see(page, '不使用优惠券')
  // Kept as it stands now; the later checks count from here.
  const changes = phone.sent(`order-confirm-take-${gifted.key}.html`)
  // The seller's key with '0' means that the user wants no coupon there. It is sent explicitly, so
  // the server doesn't pick one again.
  expect(changes.at(-1)!.coupon).toEqual({ [bird.seller.key]: '0' })
  await tap(page, '商家优惠券')
  // Chosen and taken back before the sheet is closed: only one request may follow, with the choice
  // that stood last.
  await tap(coupons, '满88可用')
  await tap(coupons, '不使用优惠券')
  await coupons.getByLabel('关闭').click()
  await eventually(() => phone.sent(`order-confirm-take-${gifted.key}.html`)).toHaveLength(changes.length + 1)
  expect(phone.sent(`order-confirm-take-${gifted.key}.html`).at(-1)!.coupon).toEqual(changes.at(-1)!.coupon)
  // Opened and closed without a choice, which must not undo the earlier one.
  await tap(page, '商家优惠券')
  await coupons.getByLabel('关闭').click()
  await page.locator('.bill-row', { hasText: '订单备注' }).click()
  await page.locator('textarea').fill('周末送')
  await tap(page, '确定')
  await page.locator('textarea').waitFor({ state: 'hidden' })
  await page.locator('.bill-row', { hasText: '订单备注' }).click()
  // This remark is left by the way back, not confirmed, so the order has to keep the first one.
  await page.locator('textarea').fill('不要了')
  await phone.back()
  await tap(page, '修改')
  await phone.screen('address/select_address').getByText(addressesOf(user)[1]!.addressee).click()
  await see(page, addressesOf(user)[1]!.addressee)

  // Both are read before the order is placed, as the payment changes the balance and leaves the
  // page.
  const [shown, balance] = [await centsShown(page), balanceOf(user)]
  await submit(phone)
  await payFromDeposit(phone)
  const [order] = ordersOf(phone)
  // Also after another look at the coupons, and when it is placed.
  const later = phone.sent(`order-confirm-take-${gifted.key}.html`).slice(changes.length)
  expect(new Set(later.map(({ coupon }) => coupon?.[bird.seller.key]))).toEqual(new Set(['0']))
  expect(balance - balanceOf(user)).toBe(shown)
  expect(order!.basket).toMatchObject({ remarks: '周末送', address: { id: addressesOf(user)[1]!.id } })
  // Only what was ordered leaves the cart.
  expect([...cartOf(user).keys()]).toEqual([offSale.key])
  // The cart lies under other pages and isn't visible, so its being there has to do.
  await cart.getByText('购物车(1)').waitFor({ state: 'attached' })

  // The goods have to be sent before their receipt can be confirmed.
  sample.play('sellersShip')
  await eventually(phone.pages).not.toContain(CONFIRM)
  await tap(phone.screen('mall/order/order_payment_success'), '返回我的订单')
  await phone.screen('mall/order/order_list_normal').getByText('确认收货').first().click()
  await answerDialog(phone, '您是否确认收货？')
  await see(dialog(phone), '优惠券1张')
  await tap(dialog(phone), '立即使用')
  await eventually(phone.pages).toContain('vexa_mall_goods_list_index')
})

test('the cart goes back to the counts of the server, and deletes masked rows with the ticked ones', async () => {
  const phone = await startPhone({ as: fancier })
  const [gifted, bird, other, offSale] = fillCart(phone)
  const cart = await phone.open('shopping_cart')
  const step = (name: string, label: string) =>
    cart.locator('.swipe-row', { hasText: name }).getByLabel(label).click()
  // The pigeon is the only one of its kind, so a second can't be had.
  await step(bird.name, '增加')
  await phone.toast('购买数量不能大于库存数量')
  // The server refuses the step, and the count has to go back to 1. The tap on less proves it, as
  // it is told that 1 is the least.
  phone.sample.answer('cart-take-n.html', { code: 391 })
  await step(other.name, '增加')
  await phone.toast('商品库存不足')
  await step(other.name, '减少')
  await phone.toast('购买数量不能小于1')
  phone.sample.answer('cart-take-n.html')
  // The step arrives but its answer doesn't. The page has to read the cart again to show 2.
  phone.sample.lose('cart-take-n.html')
  await step(other.name, '增加')
  await see(cart, 'X2')

  // The pigeon is sold to someone else and another article of the first seller comes into the
  // cart, both unseen by the open page.
  bird.sold++
  const added = articlesOf(phone.sample).find((one) => one !== gifted && one.seller === gifted.seller)!
  cartOf(userOf(phone)).set(added.key, 1)
  await tap(cart, '全选')
  // Still 3, since the page doesn't know of the changes. The refusal makes it read the cart, where
  // the pigeon is now out of stock.
  await tap(cart, '去结算(3)')
  await phone.toast('所选商品中有无效的商品')
  await see(cart, '无货')
  await tap(cart, '管理')
  // When managing, the tick for all also takes the rows that can't be bought, so all five go at
  // once.
  await tap(cart, '全选')
  await tap(cart, '删除商品')
  await see(cart, '暂无商品')
  // As the rows stood, by seller.
  const rows = [gifted, added, bird, other, offSale]
  expect(phone.sent('cart-take-n.html').at(-1)!.key).toEqual(rows.map(({ key }) => key))
  expect(cartOf(userOf(phone)).size).toBe(0)
})

test('what another phone has taken out of the cart goes with the refusal that says so', async () => {
  const phone = await startPhone({ as: fancier })
  const [gifted, , other] = fillCart(phone)
  const cart = await phone.open('shopping_cart')
  await tap(cart, '全选')
  // Taken away at the server, while the page still shows the row as ticked.
  cartOf(userOf(phone)).delete(other.key)
  await cart.locator('.swipe-row', { hasText: other.name }).getByLabel('增加').click()
  await phone.toast('购物车中不存在该商品')
  // The refused step removes the row, and it no longer counts among the ticked.
  await see(cart, '去结算(2)')
  cartOf(userOf(phone)).delete(gifted.key)
  // The first tap is refused because an article is gone. The button then says 1, and the next tap
  // gets through.
  await tap(cart, '去结算(2)')
  await tap(cart, '去结算(1)')
  await eventually(phone.pages).toContain(CONFIRM)
})

test('a cart to which the user comes back shows what he has taken out of it in a second one', async () => {
  const phone = await startPhone({ as: fancier })
  const [gifted, , other] = fillCart(phone)
  const cart = await phone.open('shopping_cart')
  await tap(cart, gifted.name)
  await phone.screen('mall_details_main').locator('.cart').click()
  // The start page, the cart, the goods and a second cart on top.
  await eventually(phone.pages).toHaveLength(4)
  // The locator is looked up anew at each use, so it finds the upper cart here and the first one
  // after the way back.
  await tap(cart, '管理')
  await cart.getByRole('checkbox', { name: other.name }).click()
  await tap(cart, '删除商品')
  await see(cart, '购物车(3)')
  await phone.back()
  await phone.back()
  await eventually(phone.pages).toHaveLength(2)
  await see(cart, '购物车(3)')
})

test('a swipe deletes a ticked row from the sum, also when the answer is lost; what is no longer sold can go, too', async () => {
  const phone = await startPhone({ as: fancier })
  const [gifted, bird, other] = fillCart(phone)
  const cart = await phone.open('shopping_cart')
  // Swipes a row open and deletes it with a double tap. Waiting for the row to go keeps the next
  // step from meeting the old layout.
  async function remove({ name }: { name: string }) {
    const row = cart.locator('.van-swipe-cell', { hasText: name })
    await swipe(row)
    // The second tap is on a count: the row's own, or that of the next one, which has moved up.
    await row.getByText('删除').click({ position: { x: 14, y: 76 }, clickCount: 2, delay: 100 })
    await row.waitFor({ state: 'detached' })
  }
  await tap(cart, '全选')
  await remove(bird)
  await see(cart, '去结算(2)')
  // The row is deleted at the server without the page hearing of it, and has to leave the list and
  // the sum all the same.
  phone.sample.lose('cart-take-n.html')
  await remove(other)
  await see(cart, '去结算(1)')
  await see(cart, '购物车(2)')
  // Two removals, two requests, both with a count of 0: the second tap of each must not reach a
  // count.
  expect(phone.sent('cart-take-n.html').map(({ count }) => count)).toEqual(['0', '0'])
  // The last row that can be bought is unticked, and the deletion still takes one: the row no
  // longer sold. The cart goes from 2 to 1.
  await cart.getByRole('checkbox', { name: gifted.name }).click()
  await tap(cart, '管理')
  await tap(cart, '删除商品')
  await see(cart, '购物车(1)')
})

test('taps on "+" count also when the user leaves at once', async () => {
  const phone = await startPhone({ as: fancier })
  const [, , other] = fillCart(phone)
  const cart = await phone.open('shopping_cart')
  // Slow answers, so the user is gone before the three steps are through.
  phone.sample.delay('cart-take-n.html', 300, 3)
  const more = cart.locator('.swipe-row', { hasText: other.name }).getByLabel('增加')
  for (let taps = 0; taps < 3; taps++) await more.click()
  await phone.back()
  // 1 and three steps make 4. The cart is read at the server, as the page is closed.
  await eventually(() => cartOf(userOf(phone)).get(other.key)).toBe(4)
})

test('an order is placed by a user whose login has ended at the server, once he has logged in', async () => {
  const phone = await startPhone({ as: fancier })
  const page = await phone.open(CONFIRM, { OrderData: buy(phone, plain(phone)) })
  await see(page, '￥2680.50')
  // The server forgets the user while the phone keeps its token, so the page finds out only when
  // it submits.
  phone.sample.session((await phone.stored('HttpToken'))!).account = undefined
  await tap(page, '提交订单')
  await logIn(phone, fancier.account)
  // The login doesn't place the order by itself; the user has to submit again.
  await submit(phone)
  await payFromDeposit(phone)
})

test('an order without an address asks for one, and one that cannot be delivered for another', async () => {
  const phone = await startPhone({ as: fancier })
  const addresses = addressesOf(userOf(phone))
  // Empties the server's own list in place and keeps the second address for later. A new array
  // wouldn't reach the sample.
  const [, near] = addresses.splice(0)
  const page = await phone.open(CONFIRM, { OrderData: buy(phone, pigeon(phone)) })
  await pickMode(page, '汽运：￥60.00')
  await tap(page, '提交订单')
  await see(dialog(phone), '尚未填写收货地址')
  await tap(dialog(phone), '确认')
  const form = phone.screen('address/create_new_address')
  await form.getByPlaceholder('请输入收货人').fill('李明')
  await form.getByPlaceholder('请输入手机号').fill('13800001001')
  await form.getByPlaceholder('请选择所在城市').click()
  await form.getByRole('menuitemradio', { name: '新疆' }).click()
  await form.getByRole('menuitemradio', { name: '乌鲁木齐' }).click()
  await form.getByPlaceholder('街道、门牌、村镇').fill('样例路1号')
  await tap(form, '保存地址')
  // The new address is taken over at once, and the page finds that the pigeon can't be sent there.
  await see(page, '此商品不支持发货到当前地址')
  // The first address of an empty book becomes the default. The list is the server's own, so the
  // check sees what was stored there.
  expect(addresses).toMatchObject([{ is_default: 1 }])

  addresses.push(near!)
  await tap(page, '提交订单')
  await tap(dialog(phone), '更改地址')
  await phone.screen('address/select_address').getByText(near!.addressee).click()
  await see(page, near!.addressee)
  // Neither of the two submissions so far has reached the server as an order.
  expect(phone.sent('trade.html')).toEqual([])
  await submit(phone)
  await eventually(() => ordersOf(phone)[0]!.basket.address?.id).toBe(near!.id)
  await eventually(() => ordersOf(phone).length).toBe(61)
})

test('an order whose count was chosen holds off a new start of the app', async () => {
  const phone = await startPhone({ as: fancier })
  const page = await phone.open(CONFIRM, { OrderData: buy(phone, plain(phone)) })
  // Runs in the browser and asks whether a page there says it is busy.
  const isBusy = () => phone.host.evaluate(() => window.phone.windows.list.some((page) => page.busy))
  await see(page, 'x1')
  expect(await isBusy()).toBe(false)
  await page.getByLabel('增加').click()
  await see(page, 'x2')
  // A count that the user chose would be lost in a new start, so the page is busy from now on;
  // just opened, it wasn't.
  expect(await isBusy()).toBe(true)
})

test('gifts that were saved without an answer are shown before they are ordered', async () => {
  const phone = await startPhone({ as: fancier })
  const article = withGifts(phone)
  const page = await phone.open(CONFIRM, { OrderData: buy(phone, article) })
  const gifts = phone.screen('mall/order/half_order_select_gift')
  await tap(page, '选择赠品')
  await gifts.getByRole('checkbox', { name: '不需要赠品' }).click()
  // The server saves the choice, but the sheet only knows that it got no answer.
  phone.sample.lose(`trade-gift-save-${article.key}.html`)
  await tap(gifts, '确认')
  await phone.toast(OFFLINE)
  await gifts.getByLabel('关闭').click()
  // The submission finds an order that differs from the one on the page. It stops and shows the
  // gifts, so the user doesn't order what he hasn't seen.
  await tap(page, '提交订单')
  await phone.toast('订单信息已更新')
  await see(page, '已选择不需要赠品')

  await tap(page, '修改赠品')
  phone.sample.lose(`trade-gift-save-${article.key}.html`)
  await tap(gifts, '确认')
  await phone.toast(OFFLINE)
  await gifts.getByLabel('关闭').click()
  // A change of the count still has to work after a save that was left without an answer.
  await page.getByLabel('增加').click()
  await see(page, 'x2')
})

test('a coupon that one item is too few for holds again for two, also after a submission that was stopped', async () => {
  const phone = await startPhone({ as: fancier })
  const page = await phone.open(CONFIRM, {
    OrderData: ask(phone, 'buy.html', { product: ['sp4002'], count: '2' }),
  })
  await see(page, '-￥20.00')
  // For one item the coupon doesn't hold. The page mustn't take this for the user's wish to do
  // without it, or it wouldn't come back at two.
  await page.getByLabel('减少').click()
  await see(page, '不使用优惠券')
  // Stops at the missing gift, after the order was sent without a coupon; that mustn't fix it
  // either.
  await tap(page, '提交订单')
  await phone.toast('请选择赠品')
  await page.getByLabel('增加').click()
  await see(page, '-￥20.00')
})

test('a submission waits for a slow change, and stops when a lost one has changed the order', async () => {
  const phone = await startPhone({ as: fancier })
  const article = plain(phone)
  const path = `order-confirm-take-${article.key}.html`
  const page = await phone.open(CONFIRM, { OrderData: buy(phone, article) })
  // Two answers are lost: that of the change and that of the reading which would have cleared it
  // up.
  phone.sample.lose(path, 2)
  await page.getByLabel('增加').click()
  await phone.toast(OFFLINE)
  // Only now does the page learn that the server has 2. It stops, as the user would otherwise pay
  // for a count he wasn't shown.
  await tap(page, '提交订单')
  await phone.toast('订单信息已更新')
  await see(page, 'x2')

  const answer = holdBack(phone, path)
  await page.getByLabel('增加').click()
  // The change to 3 is still on its way, so the question mustn't come yet; it follows without
  // another tap once the answer is let go.
  await tap(page, '提交订单')
  expect(await phone.pages()).not.toContain('vexa_common_confirm')
  answer()
  await tap(dialog(phone), '确认')
  await eventually(() => ordersOf(phone).length).toBe(61)
  // The order has the count of the last change, and its sum is the one on the page.
  expect([ordersOf(phone)[0]!.basket.lines[0]!.count, ordersOf(phone)[0]!.payment.cents]).toEqual([
    3,
    await centsShown(page),
  ])
})

test('a lost answer, a double tap and a payment that cannot start place one order, which waits and is cancelled', async () => {
  const phone = await startPhone({ as: fancier })
  const page = await phone.open(CONFIRM, { OrderData: buy(phone, plain(phone)) })
  // Loses the answer to the order and the one to the question whether it was placed, so the page
  // has to say that it is offline.
  loseBoth(phone, /^trade/, /^order-wait-1/)
  await submit(phone)
  await phone.toast(OFFLINE)
  // The order is at the server already, though the page doesn't know. The channels for its payment
  // are made to fail next.
  const channelPath = `order-channel-${ordersOf(phone)[0]!.payment.key}.html`
  phone.sample.answer(channelPath, { code: 394 })
  // Both taps belong to the order that was placed, and neither may place another.
  await doubleTap(page.getByText('提交订单'))
  await phone.toast('支付系统繁忙')
  phone.sample.answer(channelPath)
  await tap(page, '提交订单')
  await phone.screen('wallet/payment_channel_list').getByLabel('关闭').click()
  await eventually(phone.pages).not.toContain(CONFIRM)
  // One request and one new order after four taps on the button. Closing the choice of a channel
  // leaves it waiting.
  expect([phone.sent('trade.html').length, ordersOf(phone).length]).toEqual([1, 61])

  await tap(phone.screen('mall/order/wait_payment_order'), '取消订单')
  await answerDialog(phone, '您确认要取消订单吗？')
  await phone.toast('取消订单成功')
})

test('the way back from a payment that is about to start leads to the order', async () => {
  const phone = await startPhone({ as: fancier })
  const article = plain(phone)
  await phone.open(CONFIRM, { OrderData: buy(phone, article) })
  await submit(phone)
  await eventually(() => phone.sent('trade.html').length).toBe(1)
  // The way back has to fall between the placed order and the start of its payment, so the notice
  // is waited for first.
  await phone.host.getByText('正在加载中,请稍候').waitFor()
  await phone.back()
  await see(phone.screen('mall/order/wait_payment_order'), article.name)
  await eventually(phone.pages).not.toContain(CONFIRM)
})

test('whoever stops after a part was paid from the balance comes to the order', async () => {
  const phone = await startPhone({ as: fancier })
  // Brings the balance to exactly 300 cents, whatever it was: with 1000 it would book -700. That
  // is too little for the order, so the rest has to be paid in another way.
  book(phone.sample, userOf(phone), 300 - balanceOf(userOf(phone)), '提现')
  await phone.open(CONFIRM, { OrderData: buy(phone, plain(phone)) })
  await submit(phone)
  const verify = phone.screen('wallet/payment_password_verify')
  await tap(phone.screen('wallet/payment_channel_list'), '确认支付')
  await tap(verify, '密码支付')
  await typeKeys(verify, PAY_PASSWORD)
  await see(dialog(phone), '还需支付')
  // The 3.00 are already taken at this point, so the order has to show them as paid instead of
  // starting afresh.
  await dialog(phone).getByLabel('关闭').click()
  await see(phone.screen('mall/order/wait_payment_order'), '账户余额已支付¥3.00')
  await eventually(phone.pages).not.toContain(CONFIRM)
})

test('an order whose goods were replaced by others is not placed, nor is one that was placed already', async () => {
  const phone = await startPhone({ as: fancier })
  const [article, bird] = [plain(phone), pigeon(phone)]
  const page = await phone.open(CONFIRM, { OrderData: buy(phone, article) })
  // The server keeps one order in preparation, and this puts the pigeon in the place of the
  // article that the page still shows.
  buy(phone, bird)
  await tap(page, '提交订单')
  await phone.toast('选择的商品为无效商品，请重新选择')
  expect(phone.sent('trade.html')).toEqual([])

  // The only pigeon is held by an order that the user has never heard of.
  await tap(await phone.open('mall_details_main', { GoodsId: bird.key }), '立即购买')
  const again = phone.screen(CONFIRM)
  await see(again, bird.name)
  await pickMode(again, '汽运：￥60.00')
  loseBoth(phone, /^trade/, /^order-wait-1/)
  await submit(phone)
  await phone.toast(OFFLINE)
  await phone.back()
  // Nothing is left to buy, as the lost order holds the pigeon. Instead of a refusal the user
  // comes to that order.
  await tap(phone.screen('mall_details_main'), '立即购买')
  await see(phone.screen('mall/order/wait_payment_order'), bird.name)
  expect(ordersOf(phone)).toHaveLength(61)
})

// Both cases leave an order at the server that the page hasn't confirmed, once through a lost
// answer and once by going back before it comes.
test.each(['whose answer was lost', 'that was left while it was placed'])(
  'goods that are bought again lead to the order %s, which has the coupon',
  async (how) => {
    const phone = await startPhone({ as: fancier })
    const detail = await phone.open('mall_details_main', { GoodsId: plain(phone).key })
    await tap(detail, '立即购买')
    // The coupon is used up by the first order. Its presence at the end shows that the user came
    // to that order and not to a new one.
    await see(phone.screen(CONFIRM), '-￥5.50')
    if (how === 'whose answer was lost') {
      loseBoth(phone, /^trade/, /^order-wait-1/)
      await submit(phone)
      await phone.toast(OFFLINE)
      await phone.back()
    } else {
      const answer = holdBack(phone, 'trade.html')
      await submit(phone)
      await eventually(() => phone.sent('trade.html').length).toBe(1)
      await phone.back()
      // The page is gone before the answer is let go, so nothing is left to receive it there.
      await eventually(phone.pages).not.toContain(CONFIRM)
      answer()
    }
    // Sooner, it would be a double tap's second one.
    await phone.host.waitForTimeout(500)
    await tap(detail, '立即购买')
    // No question follows: the submission finds the waiting order and leads straight to it.
    await tap(phone.screen(CONFIRM), '提交订单')
    await see(phone.screen('mall/order/wait_payment_order'), '-￥5.50')
    expect(ordersOf(phone)).toHaveLength(61)
  },
)

test('an order follows its address when that is corrected or deleted in the address book', async () => {
  const phone = await startPhone({ as: fancier })
  const addresses = addressesOf(userOf(phone))
  const page = await phone.open(CONFIRM, { OrderData: buy(phone, plain(phone)) })
  const book = phone.screen('address/select_address')
  await tap(page, '修改')
  await book.getByText(addresses[1]!.addressee).click()
  await see(page, addresses[1]!.tel)

  // The corrected address isn't picked again. The user just goes back, and the order has to show
  // the new number.
  await tap(page, '修改')
  await book.locator('article', { hasText: addresses[1]!.addressee }).getByLabel('编辑').click()
  const form = phone.screen('address/edit_address')
  await form.getByPlaceholder('请输入手机号').fill('13911112222')
  await tap(form, '保存地址')
  await see(book, '13911112222')
  await phone.back()
  await see(page, '13911112222')

  await tap(page, '修改')
  await book.locator('article', { hasText: addresses[1]!.addressee }).getByLabel('编辑').click()
  await tap(form, '删除')
  await phone.host.getByRole('button', { name: '确定' }).click()
  await book.getByText('13911112222').waitFor({ state: 'detached' })
  await phone.back()
  // The order's address no longer exists, so it falls back to the first one in the book.
  await see(page, addresses[0]!.addressee)
})

test('the fixed price of a lot leads to a confirmation without a count control', async () => {
  const phone = await startPhone({ as: fancier, storage: { AuctionLetter: '1' } })
  const now = phone.sample.clock.now()
  // Looks for a lot with a fixed price that has more than 3600 left on the clock, so it doesn't
  // end during the test.
  const lot = allLots(phone.sample).find(
    (lot) => lot.fixedPrice && statusOf(lot, now) === 2 && lot.end > now + 3600,
  )!
  const detail = await phone.open('auction_details', { GoodsId: lot.key })
  await detail.getByText('一口价购买').click()
  await see(phone.screen(CONFIRM), `￥${lot.fixedPrice}.00`)
  // A lot is bought as a whole, so there is no count to raise.
  expect(await phone.screen(CONFIRM).getByLabel('增加').count()).toBe(0)
})
