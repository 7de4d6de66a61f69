/*
 * Tests bidding on one auction lot, from the first offer to the won order. start opens a phone and
 * strips the lot to known terms, so every price can be worked out: 1000 to begin with, steps of
 * 200 and a deposit of a fifth. Rivals bid straight into the sample through bidBy, and the lot
 * object is the sample's own, so a change to its end counts for the phone as well. The tests then
 * compare what the pages say with what the lot holds.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { leadingBid, lotOf, priceOf } from '../../../../sample/auction/house'
import { ADVERTISED_LOT } from '../../../../sample/auction/lots'
import { proxyPriceOf, winsOf } from '../../../../sample/auction/offers'
import { named } from '../../../../sample/auction/sessions'
import { DAY, HOUR } from '../../../../sample/kit'
import { balanceOf, book } from '../../../../sample/wallet/ledger'
import { eventually, startPhone, type PhoneOptions } from '../../phone'
import { answerDialog, answerPayer, see, tap, userOf } from '../../wallet/paying'
import { as, bidBy, plain, press, proposes, RIVAL, UNASKED } from './bidder'

const LOT_PAGE = 'mall/sc_auction_goods_detail'
const BID_PAGE = 'mall/sc_auction_offer_bid_page'
const GoodsId = ADVERTISED_LOT

async function start(options: PhoneOptions) {
  const phone = await startPhone(options)
  const isClosed = (page: string) => eventually(phone.pages).not.toContain(page)
  return { phone, lot: plain(lotOf(phone.sample, GoodsId)!), page: phone.screen(BID_PAGE), isClosed }
}

test('a fancier accepts the letter, is outbid by a proxy, bids again and wins', async () => {
  const { phone, lot, page, isClosed } = await start({ as })
  // The rival's proxy stops at 1200. The fancier's equal bid loses to it, because a proxy has
  // precedence at the same price, and 1400 is the first bid that leads.
  bidBy(phone, RIVAL, lot, 1200, true)
  const lotPage = await phone.open(LOT_PAGE, { GoodsId })
  await lotPage.locator('.bid-button.bidding').click()
  // The first press only brings up the letter. Once that is accepted, the button has to be pressed
  // again to reach the question about the price.
  await press(page, /^出价竞拍/)
  await press(phone.screen('auction_letter_commitment'), '确定')
  await isClosed('auction_letter_commitment')

  const question = phone.screen('auction_offer_price_confirm')
  await press(page, /^出价竞拍/)
  await see(question, '您是否出价 1200 元？')
  // A screen reader begins with it.
  await question.locator('[aria-label="您是否出价 1200 元？"]:focus').waitFor()
  await tap(question, '不再询问，直接出价')
  await press(question, '确定')
  await see(phone.screen('vexa_common_confirm'), '以代理出价用户优先')
  await tap(phone.screen('vexa_common_confirm'), '确定')
  await proposes(page, 1400)
  await press(page, /^出价竞拍/)
  await isClosed(BID_PAGE)
  await see(lotPage, '(您)')

  phone.sample.clock.advance(4 * DAY)
  const records = await phone.open('mall/sc_offer_record_main', { GoodsId })
  await records.getByText('以¥1400拍得商品', { exact: true }).waitFor()
  await see(phone.screen('mall/sc_offer_record_sub'), '成交')
  // The deposit is taken off the price: 1400 less a fifth, which is 280, leaves 1120 yuan or
  // 112000 cents.
  expect(winsOf(userOf(phone))[0]!.order.cents).toBe(112000)
})

test("a bid whose answer was lost is no success when a rival's proxy has answered it", async () => {
  const { phone, lot, page } = await start({ as, storage: UNASKED })
  bidBy(phone, RIVAL, lot, 5000, true)
  await phone.open(BID_PAGE, { GoodsId })
  // The bid arrives and only its answer is lost. The page has to look at the lot, where the proxy
  // has already gone higher, and must not report success.
  phone.sample.lose(/^auction-offer-/)
  await press(page, /^出价竞拍/)
  await phone.toast('出价被超过')
  expect(await phone.pages()).toContain(BID_PAGE)
})

test('who waits in vain for an answer learns from the lot that his bid leads, and so does his proxy', async () => {
  // AuctionProxyOffer spares him the notice that otherwise comes before the first proxy bid.
  const { phone, lot, page, isClosed } = await start({ as, storage: { ...UNASKED, AuctionProxyOffer: '1' } })
  const proxy = phone.screen('mall/sc_auction_proxy_bid_sub')
  phone.sample.delay(/^auction-(offer|proxy)-/, 60000, 2)
  await phone.open(BID_PAGE, { GoodsId })
  await press(page, /^出价竞拍/)
  await phone.toast('出价成功')
  await isClosed(BID_PAGE)
  await phone.open(BID_PAGE, { GoodsId })
  await press(page, /^系统代理出价/)
  await press(proxy, '确认系统代理出价')
  await phone.toast('系统代理出价成功')
  // He leads with 1000 already, so the proxy of 1200 is stored without adding a second bid.
  expect([lot.bids.length, proxyPriceOf(phone.sample, lot, as)]).toEqual([1, 1200])
})

test('who is about to bid sees a late bid, and then the end', async () => {
  // The page's timers run on a clock that the test controls. The sample keeps its own, so
  // fast-forwarding the page does not bring the lot nearer to its end.
  const prepare = (host: Page) => host.clock.install()
  const { phone, lot, page, isClosed } = await start({
    as,
    storage: { AuctionLetter: '1' },
    isOwn: true,
    prepare,
  })
  const question = phone.screen('auction_offer_price_confirm')
  const { clock } = phone.sample
  lot.end = clock.now() + HOUR
  await phone.open(BID_PAGE, { GoodsId })
  await press(page, /^出价竞拍/)
  await see(question, '您是否出价 1000 元？')
  bidBy(phone, RIVAL, lot, 1000)
  // HOUR counts seconds and fastForward takes milliseconds. The page believes the end has come,
  // but the sample still has an hour left, so the page has to go on with the rival's bid and ask
  // about 1200.
  await phone.host.clock.fastForward(HOUR * 1000)
  await see(question, '您是否出价 1200 元？')
  lot.end = clock.now()
  await phone.host.clock.fastForward(HOUR * 1000)
  await see(page, '拍卖结束')
  await isClosed('auction_offer_price_confirm')
})

test('whose bid stalls sees the end of its lot all the same', async () => {
  const prepare = (host: Page) => host.clock.install()
  const { phone, lot, page } = await start({ as, storage: UNASKED, isOwn: true, prepare })
  const { clock } = phone.sample
  lot.end = clock.now() + 40
  await phone.open(BID_PAGE, { GoodsId })
  // The route neither answers nor continues the request, so the bid hangs for good. Waiting for it
  // makes sure the bid is under way before the lot ends.
  const stalls = new Promise<void>((resolve) => phone.host.route('**/auction-offer-*', () => resolve()))
  await press(page, /^出价竞拍/)
  await stalls
  lot.end = clock.now()
  await phone.host.clock.fastForward(40_000)
  await see(page, '拍卖结束')
})

test('who runs short tops up, returns and bids', async () => {
  const { phone, lot, page, isClosed } = await start({ as, storage: UNASKED })
  // Leaves 10000 cents, so 100 yuan, half of the 200 that the deposit for a bid of 1000 takes.
  book(phone.sample, userOf(phone), 10000 - balanceOf(userOf(phone)), '购物')
  await phone.open(BID_PAGE, { GoodsId })
  await see(page, '余额不足以支付保证金')
  await press(page, /^出价竞拍/)
  await answerDialog(phone, '账户余额不足，是否前往充值')
  await tap(phone.screen('wallet/exchange_money_index'), '￥500')
  await tap(phone.screen('wallet/exchange_money_index'), '交纳拍卖保证金')
  await tap(phone.screen('wallet/payment_channel_list'), '确认支付')
  await answerPayer(phone, '500.00')
  await tap(phone.screen('wallet/exchange_money_suc'), '返回')
  // After the top-up there are 600 yuan, and as a deposit of a fifth they cover bids up to 3000.
  await see(page, '￥3000')
  await press(page, /^出价竞拍/)
  await isClosed(BID_PAGE)
  expect(leadingBid(lot)!.account).toBe(as)
})

test('a proxy bid is set after its notice, and raised once a rival has passed it', async () => {
  const { phone, lot, page, isClosed } = await start({ as, storage: UNASKED })
  const lotPage = await phone.open(LOT_PAGE, { GoodsId })
  const [notice, proxy] = [
    phone.screen('mall/sc_proxy_offer_agreement'),
    phone.screen('mall/sc_auction_proxy_bid_sub'),
  ]
  phone.sample.answer('agreement-proxy.html', { code: 108 })
  await lotPage.locator('.bid-button.bidding').click()
  await press(page, /^系统代理出价/)
  await see(notice, /^\s*我已阅读并知悉\s*$/)
  // The text of the notice failed to load, and nobody can confirm having read what is not there.
  // The button comes alive after a successful retry.
  expect(await notice.getByRole('button', { name: '我已阅读并知悉' }).isDisabled()).toBe(true)
  phone.sample.answer('agreement-proxy.html')
  await press(notice, /重试|刷新|重新加载/)
  await press(notice, '我已阅读并知悉')
  await press(proxy, '加价')
  await press(proxy, '加价')
  phone.sample.lose(/^auction-proxy-/)
  await press(proxy, '确认系统代理出价')
  await phone.toast('系统代理出价成功')
  await isClosed(BID_PAGE)

  await lotPage.locator('.bid-button.bidding').click()
  await see(page, '当前系统代理出价')
  await press(page, /^修改系统代理出价/)
  await proposes(proxy, 1600)
  // A proxy bids no more than it must. Without a rival the price is still the first 1000, however
  // high the proxy goes.
  await see(proxy, '当前出价：￥1000')
  // The proxy page is open and does not know of this bid yet, so its proposal is too low and gets
  // refused before 3200 is offered.
  bidBy(phone, RIVAL, lot, 3000)
  await press(proxy, '修改系统代理出价')
  await phone.toast('代理出价必须高于当前价格')
  await proposes(proxy, 3200)
  await press(proxy, '确认系统代理出价')
  await isClosed(BID_PAGE)
  expect([priceOf(lot), proxyPriceOf(phone.sample, lot, as)]).toEqual([3200, 3200])
})

test.each(['guest', 'manager', 'seller'])('a %s is stopped', async (who) => {
  // A guest has no entry here, so the account is undefined and the phone starts without a user.
  const as = { manager: 'vexa010000', seller: named.parent.seller.owner }[who]
  const { phone, lot, page } = await start({ as, storage: UNASKED })
  await phone.open(BID_PAGE, { GoodsId })
  await press(page, /^出价竞拍/)
  if (who === 'guest') await see(phone.screen('account_login_sub'), '密码登录')
  else if (who === 'manager') await answerDialog(phone, '协会管理员无法参与竞拍')
  else await phone.toast('商家不能对自己的商品出价')
  expect(lot.bids).toEqual([])
})

test('the first-generation page takes a typed amount, and its lot page shows the bid', async () => {
  const { phone, lot, isClosed } = await start({ as, storage: UNASKED })
  const lotPage = await phone.open('auction_details', { GoodsId })
  await lotPage.locator('.bid-button').last().click()
  const page = phone.screen('auction_place_bid_page_sub')
  // 1750 lies between the steps of 1600 and 1800, so a typed amount need not match a step. Its
  // deposit is a fifth, 350.
  await page.getByLabel('出价金额').fill('1750')
  await see(page, '￥350')
  await press(page, /^出价竞拍/)
  await isClosed('auction_place_bid_page')
  await see(lotPage, '1750')
  expect(priceOf(lot)).toBe(1750)
})
