/*
 * Plays long journeys through the whole app, each crossing several areas: races and owners, wallet
 * and auction, coupons and raffles, lofts and messages. `startApp` logs a user in and waits for
 * the home page and the message receiver; from there the tests tap as a user would and close pages
 * with `leave`. Where something has to happen outside the phone, such as days passing, a seller
 * shipping or a loft publishing news, they change the sample directly, and the next screen has to
 * show it.
 */
import { expect, test } from 'vitest'
import { lotOf, nextPrice } from '../../../sample/auction/house'
import { ADVERTISED_LOT } from '../../../sample/auction/lots'
import { DAY } from '../../../sample/kit'
import { placingsOfOwner } from '../../../sample/races/results'
import { balanceOf, yuanText } from '../../../sample/wallet/ledger'
import { lofts, personOf, pigeonOf } from '../../../sample/world'
import type { PagePath } from '../../../src/core/windows'
import { overlayOf, skipMotion } from '../activities/drawing'
import { press } from '../auction/bidding/bidder'
import { OTHER, received } from '../follow/steps'
import { payFromDeposit, pickMode } from '../mall/orders/ordering'
import { closed } from '../news/steps'
import { eventually, startPhone, type TestPhone } from '../phone'
import { answerDialog, answerPayer, fancier, see, tap, userOf } from '../wallet/paying'

const LONG = 180000

/** The whole app, which logs the user of the last time in by itself. */
async function startApp(account = fancier.account) {
  const phone = await startPhone({ as: account, start: '' })
  await see(phone.screen('vexa_home'), '网上商城')
  // Later steps may send messages, and these are stored only once the receiver listens.
  await received(phone, account)
  return phone
}

const tapAtHome = (phone: TestPhone, text: string) => tap(phone.screen('vexa_home'), text)
const confirm = (phone: TestPhone, button = '确认') => tap(phone.screen('vexa_common_confirm'), button)

/**
 * Takes the pages from the top one down. Each has to be closed before the next step back, which
 * would otherwise meet a page that is still leaving.
 */
async function leave(phone: TestPhone, ...pages: PagePath[]) {
  for (const page of pages) {
    await phone.back()
    await closed(phone, page)
  }
}

test('from a race result to the pigeon and its owner', { timeout: LONG }, async () => {
  const phone = await startApp()
  await phone.screen('vexa_home').getByText('请输入要查找的内容').click()
  const field = phone.screen('vexa_search_global_main').getByRole('searchbox')
  await field.fill('晨飞俱乐部秋季赛')
  await field.press('Enter')
  await phone.screen('vexa_search_global_sub').locator('.race-cell').click()
  await tap(phone.screen('match_detail/match_details_main'), '比赛结果')

  const table = phone.screen('match_detail/match_result_sub')
  // Rings with `-01-` are passed over, so that the pigeon isn't the user's own and the way leads
  // to another owner.
  const ofOthers = table.locator('.foot-ring').filter({ hasNotText: /-01-/ }).first()
  const ring = (await ofOthers.innerText()).trim()
  const { name, owner } = pigeonOf(ring)!
  // Rank and owner stand in a block of their own, which doesn't slide.
  const rings = await table.locator('.slide-body > :not(.stays)').getByRole('row').allInnerTexts()
  // The table is drawn as two blocks with the same order of rows, so the place of the ring in the
  // sliding block is also the place of its rank and owner in the fixed one.
  const row = table
    .locator('.slide-body > .stays')
    .getByRole('row')
    .nth(rings.findIndex((text) => text.includes(ring)))
  const [rank, ownerName] = await row.getByRole('cell').allInnerTexts()
  expect(ownerName).toBe(personOf(owner).name)
  // The association takes its time to make the owner's races, which no screen should have to wait for.
  placingsOfOwner(owner, phone.sample.clock.now())
  await ofOthers.click()

  const pigeon = phone.screen('other_pigeon_details_sub')
  await see(pigeon, name)
  const race = pigeon.getByRole('button').filter({ hasText: '晨飞俱乐部秋季赛' })
  await eventually(async () => {
    // Scrolling to the last race on each try makes the list load further races until the wanted
    // one is among them.
    await pigeon.locator('.race').last().scrollIntoViewIfNeeded()
    return race.count()
  }).toBe(1)
  expect(await race.innerText()).toContain(`第${rank}名`)

  await tap(phone.screen('other_pigeon_details'), '鸽主信息')
  await see(phone.screen('pigeon_user_base_info'), personOf(owner).loftName)
  await tap(phone.screen('pigeon_user_details'), '信鸽信息')
  await see(phone.screen('pigeon_user_pigeon_sub'), ring)
  await tap(phone.screen('pigeon_user_details'), '比赛信息')
  await see(phone.screen('pigeon_user_match_sub'), ring)
})

test("from a top-up over a bid to the won lot's paid order", { timeout: LONG }, async () => {
  const phone = await startApp()
  const { sample } = phone
  const lot = lotOf(sample, ADVERTISED_LOT)!
  // Without rivals the user's bid stays the highest until the auction ends, which the order later
  // depends on.
  lot.rivalTimes = []
  // Both are read before anything moves: the price in yuan, the balance in cents. The sums below
  // start from them.
  const [price, before] = [nextPrice(lot), balanceOf(userOf(phone))]

  await tapAtHome(phone, '我的账户')
  await tap(phone.screen('my_wallet'), '账户保证金')
  await tap(phone.screen('wallet_balance'), '交纳拍卖保证金')
  await tap(phone.screen('wallet/exchange_money_index'), '￥500')
  await tap(phone.screen('wallet/exchange_money_index'), '交纳拍卖保证金')
  await tap(phone.screen('wallet/payment_channel_list'), '确认支付')
  await answerPayer(phone, '500.00')
  await tap(phone.screen('wallet/exchange_money_suc'), '返回')
  // The top-up of ￥500 is 50000 cents.
  await see(phone.screen('wallet_balance'), yuanText(before + 50000))
  await leave(phone, 'wallet_balance', 'my_wallet')

  await phone.screen('vexa_home').getByRole('button', { name: '冠军鸽拍卖' }).click()
  const lotPage = phone.screen('mall/sc_auction_goods_detail')
  const bidding = phone.screen('mall/sc_auction_offer_bid_page')
  await lotPage.locator('.bid-button.bidding').click()
  await press(bidding, /^出价竞拍/)
  await press(phone.screen('auction_letter_commitment'), '确定')
  await closed(phone, 'auction_letter_commitment')
  // The first press leads to the letter of commitment, which has to be accepted once; this one
  // gets to the question about the price.
  await press(bidding, /^出价竞拍/)
  await see(phone.screen('auction_offer_price_confirm'), `您是否出价 ${price} 元？`)
  await press(phone.screen('auction_offer_price_confirm'), '确定')
  await closed(phone, 'mall/sc_auction_offer_bid_page')
  await see(lotPage, '(您)')
  await leave(phone, 'mall/sc_auction_goods_detail')

  // Moves the sample's clock past the end of the auction, so that the won lot turns into an unpaid
  // order.
  sample.clock.advance(4 * DAY)
  await tapAtHome(phone, '网上商城')
  await tap(phone.screen('vexa_online_mall_index'), '我的')
  await press(phone.screen('mall/sc_my_center_main'), '待付款')
  const order = phone.screen('mall/order/order_list_normal').locator('article', { hasText: lot.name })
  await order.getByText('支付订单').click()
  const unpaid = phone.screen('mall/order/wait_payment_order')
  await pickMode(unpaid, '汽运：￥60.00')
  // A fifth of the price was already held with the bid, so 80 of each 100 cents are still due,
  // with 6000 for the transport. A bid of 1000 yuan gives 80000 + 6000 cents, shown as ￥860.00.
  await see(unpaid, `应付总额：￥${yuanText(price * 80 + 6000)}`)
  await unpaid.getByRole('button', { name: '支付订单' }).click()
  await confirm(phone)
  await payFromDeposit(phone)
  await closed(phone, 'mall/order/wait_payment_order')
  await tap(phone.screen('mall/order/order_payment_success'), '返回我的订单')
  await tap(phone.screen('mall/order/order_list_normal'), '待发货(1)')
  await order.getByText('已支付，待发货').waitFor()

  await leave(phone, 'mall/order/order_list_main')
  // Over the whole journey the full price is gone, the held fifth and the rest together. A bid of
  // 1000 yuan leaves `before` + 50000 - 100000 - 6000 cents.
  const left = yuanText(before + 50000 - price * 100 - 6000)
  await press(phone.screen('mall/sc_my_center_main'), left)
  await tap(phone.screen('wallet_balance'), '收支明细')
  const records = phone.screen('wallet/wallet_trade_list')
  for (const text of [`余额：${left}`, `拍卖成交付款：${lot.name}`, `竞拍保证金：${lot.name}`, '+500.00'])
    await see(records, text)
})

test('from a coupon over the cart to the receipt and the raffle ticket', { timeout: LONG }, async () => {
  const phone = await startApp()
  await phone.screen('vexa_home').getByRole('button', { name: '领券中心' }).click()
  // The condition on the card, from 99 yuan on, decides which goods can use the coupon; the clock
  // chosen below has to cost enough for it.
  const coupon = phone.screen('coupons_center_recommend').locator('.coupon-card', { hasText: '满99可用' })
  await coupon.getByText('点击领取').click()
  await coupon.getByText('可用商品').click()
  await phone
    .screen('vexa_mall_goods_list_sub')
    .locator('.goods-card', { hasText: '智能电子计时钟' })
    .first()
    .click()
  const goods = phone.screen('mall_details_main')
  await tap(goods, '加入购物车')
  await phone.toast('添加成功，请到购物车查看')
  await goods.locator('footer .cart').click()
  await tap(phone.screen('shopping_cart'), '全选')
  await tap(phone.screen('shopping_cart'), '去结算(1)')

  const bill = phone.screen('mall/order/order_submit_by_normal')
  // The bill applies the coupon by itself; waiting for its 10.00 makes sure that the order is
  // submitted with it.
  await bill.locator('.bill-row', { hasText: '平台优惠券' }).getByText('10.00').waitFor()
  await tap(bill, '提交订单')
  await confirm(phone)
  await payFromDeposit(phone)
  await closed(phone, 'mall/order/order_submit_by_normal')
  // The receipt can be confirmed only for goods that are on their way, so the sellers have to ship
  // before the list of orders opens.
  phone.sample.play('sellersShip')
  await tap(phone.screen('mall/order/order_payment_success'), '返回我的订单')
  await phone.screen('mall/order/order_list_normal').getByText('确认收货').first().click()
  await answerDialog(phone, '您是否确认收货？')
  await see(phone.screen('vexa_common_confirm'), '抽奖券1张')
  await confirm(phone, '立即使用')

  const reels = phone.screen('raffle/raffle_draw_tiger')
  await tap(reels, '开始抽奖')
  // The reels would turn for a while before the result lies over them.
  await skipMotion(reels)
  await overlayOf(reels).waitFor()
})

test('from a followed loft to its news and a message', { timeout: LONG }, async () => {
  const loft = lofts[0]!
  const phone = await startApp(OTHER)
  await tapAtHome(phone, '公棚中心')
  await tap(phone.screen('vexa_loft_center_sub'), '公棚大全')
  await tap(phone.screen('vexa_gpnavigation_sub'), loft.name)
  const portal = phone.screen('vexa_gpfollow_sub')
  await portal.getByRole('button', { name: '关注' }).click()
  await phone.toast(`您关注了${loft.name}`)
  await leave(phone, 'vexa_gpfollow_main', 'vexa_gpnavigation_main')

  const title = '腊八开放日'
  // The article is posted from a session of the loft's manager straight to the sample, so the
  // phone of the follower has no part in it and must find it by reading.
  const manager = Object.assign(phone.sample.session(), { account: loft.manager })
  const article = { title, content: '<p>欢迎鸽友来棚探视。</p>', column: '1' }
  phone.sample.handle('POST', 'gp-manager-article.html', article, manager)
  await tap(phone.screen('vexa_loft_center_sub'), '关注信息')
  // Lists of other tabs can stay in the page while hidden, hence `:visible`.
  await phone.screen('vexa_loft_center_sub').locator('.news-cell:visible', { hasText: title }).click()
  await see(phone.host.frameLocator('iframe[title^="wap_webview_sub"]'), '欢迎鸽友来棚探视。')
  await leave(phone, 'vexa_wap_view_main', 'vexa_loft_center_main')

  await press(phone.screen('vexa_index'), '关注')
  const tabs = phone.screen('follow/vexa_follow_main')
  await see(phone.screen('follow/vexa_follow_message'), '暂无相关消息')
  // Played only after the empty list was seen, so the conversation that appears must have come in
  // while the page was open.
  phone.sample.play('message batch', OTHER)
  await tap(phone.screen('follow/vexa_follow_message'), loft.name)
  await phone.screen('follow/vexa_follow_message_detail').getByRole('button', { name: '进入公棚' }).click()
  // The loft's own figure doesn't include this user, so following it shows one more.
  await see(portal, `${loft.followers + 1}粉丝`)
  await portal.getByRole('button', { name: '取消关注' }).waitFor()
  await leave(phone, 'vexa_gpfollow_main', 'follow/vexa_follow_message_detail')
  await tabs.getByRole('tab', { name: '关注' }).click()
  await phone.screen('follow/vexa_follow_company').locator('.pressable', { hasText: loft.name }).waitFor()
})
