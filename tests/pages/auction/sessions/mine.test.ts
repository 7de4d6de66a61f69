/*
 * Follows the user's own lists, of follows and of bids, while lots are outbid, put off, won and
 * lost. The tests set up bids on the sample data through `bidOn` and `rivalBids`, open a list, and
 * then change the data or the sample clock under it. The cards must catch up by themselves or on
 * the user's return, and entries may go only when the server has agreed.
 */
import { expect, test } from 'vitest'
import { followsOf, priceOf, rivalBids } from '../../../../sample/auction/house'
import { offer } from '../../../../sample/auction/offers'
import { lotKey, named } from '../../../../sample/auction/sessions'
import { Failure } from '../../../../sample/feature'
import { HOUR } from '../../../../sample/kit'
import { eventually, startPhone } from '../../phone'
import { longPress } from '../../widgets/long_press'
import { as, bidOn, followSome, storage } from './bidder'

test('a long press cancels a follow once the server agrees, and the next touch only closes the mask', async () => {
  const phone = await startPhone({ as, storage })
  followSome(phone)
  const page = await phone.open('mall/sc_auction_follow_info_main')
  const cards = page.locator('.pressable')
  const path = `follow-auction-${lotKey(named.parent, 0)}-cancel.html`

  // The long press lays the mask over the cards. The tap that follows hits a card's place but must
  // only close the mask, neither opening the lot nor cancelling the follow.
  await longPress(phone, cards.first(), 'finger')
  await cards.last().tap()
  await page.getByText('取消关注').waitFor({ state: 'detached' })
  await longPress(phone, cards.first(), 'mouse')
  expect(phone.sent(path)).toEqual([])
  expect(await phone.pages()).not.toContain('mall/sc_auction_goods_detail')

  // The server refuses the first attempt, so all three cards must stay and the button must still
  // be there for a second one.
  phone.sample.answer(path, () => {
    throw new Failure(108)
  })
  await page.getByText('取消关注').click()
  await phone.toast('操作失败')
  expect(await cards.count()).toBe(3)
  phone.sample.answer(path)
  await page.getByText('取消关注').click()
  await eventually(() => cards.count()).toBe(2)

  await page.getByText('专题', { exact: true }).click()
  await page.getByText(named.ended.name).waitFor()
  // The three followed sessions go one after another, until the list is empty.
  for (const left of [2, 1, 0]) {
    await longPress(phone, cards.first(), 'finger')
    await page.getByText('取消关注').tap()
    await eventually(() => cards.count()).toBe(left)
  }
  await page.getByText('暂无相关信息～').waitFor()
  // Of six follows, one lot and three sessions are cancelled, which leaves the lots of the other
  // two sessions.
  expect(followsOf(phone.sample.findUser(as)!).size).toBe(2)
})

test('bids lead, are outbid, and end won or lost; a deleted entry keeps its bid', async () => {
  const phone = await startPhone({ as, storage })
  // The user leads on both lots until the rival's bid on the second.
  const [won, lost] = [bidOn(phone, named.live, 0), bidOn(phone, named.live, 1)]
  rivalBids(phone.sample, lost)
  const page = await phone.open('mall/sc_involved_offer_goods_lsit')
  const card = ({ name }: typeof won) => page.locator('.pressable', { hasText: name })
  await card(won).getByText('领先中').waitFor()
  await card(lost).getByText('竞拍出局').waitFor()

  // Six hours take the clock past the end of both lots, so one is won and the other lost.
  phone.sample.clock.advance(6 * HOUR)
  await page.getByRole('tab', { name: '已结束' }).click()
  await card(won).getByText('竞拍成功').waitFor()
  await card(lost).getByText('竞拍失败').waitFor()

  await longPress(phone, card(won), 'mouse')
  // The first round declines in the dialog and the second confirms, so just one request to delete
  // may be sent.
  for (const answer of ['取消', '确定']) {
    await page.getByText('删除').click()
    await phone.screen('vexa_common_confirm').getByRole('button', { name: answer }).click()
  }
  await card(won).waitFor({ state: 'detached' })
  expect(phone.sent(`my-auction-${won.key}-del.html`)).toHaveLength(1)
  // Going to the other tab and back shows that the entry stays away, and isn't only hidden for the
  // moment.
  await page.getByRole('tab', { name: '拍卖中' }).click()
  await page.getByText('暂无相关信息～').waitFor()
  await page.getByRole('tab', { name: '已结束' }).click()
  await card(lost).waitFor()
  // The card is gone, but the winning bid is still the user's.
  expect([await card(won).count(), won.bids.at(-1)!.account]).toEqual([0, as])

  const asked = phone.sent('my-auction-end-1.html').length
  await card(lost).getByText(lost.name).click()
  await phone.screen('mall/sc_auction_goods_detail').getByText('拍卖结束').first().waitFor()
  await phone.back()
  // Gives a needless reload time to be sent, as its absence can't be waited for.
  await phone.host.waitForTimeout(300)
  expect(phone.sent('my-auction-end-1.html')).toHaveLength(asked)
})

test('a late bid puts off the end of a lot, and its card says who is out', async () => {
  const phone = await startPhone({ as, storage })
  const lot = bidOn(phone, named.live)
  // The end is close, so without the rival's bid the lot would soon be over with the user in the
  // lead.
  lot.end = phone.sample.clock.now() + 3
  const page = await phone.open('mall/sc_involved_offer_goods_lsit')
  await page.getByText('领先中').waitFor()
  rivalBids(phone.sample, lot)
  await page.getByText('竞拍出局').waitFor()

  // What the card has read of the last bids is no news of the next.
  await page.getByText(lot.name).click()
  await phone.screen('mall/sc_auction_goods_detail').getByText('我要竞拍').waitFor()
  // The user's proxy goes up to 5000, so it outbids the rival below and the user stays in the
  // lead.
  offer(phone.sample, phone.sample.findUser(as)!, lot, 5000, true)
  lot.end = phone.sample.clock.now() + 4
  await phone.back()
  await page.getByText('系统代理出价 ￥5000').waitFor()
  // The lot's detail is slowed down, so the card has to show the new price without waiting for it.
  phone.sample.delay(`auction-detail-${lot.key}.html`, 60000, 9)
  rivalBids(phone.sample, lot)
  await page.getByText(`当前：￥${priceOf(lot)}`).waitFor()
  expect(await page.getByText('领先中').count()).toBe(1)
})

test("a proxy's price, not that of its last bid, is the user's own once it answers a rival", async () => {
  const phone = await startPhone({ as, storage })
  const { sample } = phone
  const lot = bidOn(phone, named.live)
  lot.end = sample.clock.now() + 4
  const page = await phone.open('mall/sc_involved_offer_goods_lsit')
  await page.getByText('领先中').waitFor()
  // The page isn't told of the proxy. Its price can reach the card only with the news of the bids
  // that follow.
  offer(sample, sample.findUser(as)!, lot, 5000, true)
  rivalBids(sample, lot)
  await page.getByText('系统代理出价 ￥5000').waitFor()
  expect(await page.getByText('领先中').count()).toBe(1)
})

test('a lot that is won at its end stays in sight, also when the user is outbid on another', async () => {
  const phone = await startPhone({ as, storage })
  const now = phone.sample.clock.now()
  // The first two lots end at 4 and 6 from now, and the third stays open much longer.
  for (const index of [0, 1]) bidOn(phone, named.live, index).end = now + 4 + 2 * index
  const open = bidOn(phone, named.live, 2)
  open.end = now + 400
  const page = await phone.open('mall/sc_involved_offer_goods_lsit')
  await eventually(() => page.getByText('拍卖结束').count()).toBe(2)
  // The two lots that are won still count as led, besides the open one.
  expect(await page.getByText('领先中').count()).toBe(3)
  rivalBids(phone.sample, open)
  await page.locator('.pressable', { hasText: open.name }).getByText('竞拍出局').waitFor()
  // Only the open lot has lost its lead; the news of it must not sweep away the two that have
  // ended.
  expect([await page.getByText('拍卖结束').count(), await page.getByText('领先中').count()]).toEqual([2, 2])
})

test('who comes back from a lot that others have bid on reads no more that he leads', async () => {
  const phone = await startPhone({ as, storage })
  const lot = bidOn(phone, named.pigeons)
  const page = await phone.open('mall/sc_involved_offer_goods_lsit')
  await page.getByText('领先中').waitFor()
  await page.getByText(lot.name).click()
  // The rival bids while the list lies under the lot's page, so the card is out of date when the
  // user returns.
  rivalBids(phone.sample, lot)
  await phone.screen('mall/sc_auction_goods_detail').getByText('我要竞拍').waitFor()
  await phone.back()
  await page.getByText('竞拍出局').waitFor()
})

test('the guide waits for the first card, and takes no early tap', async () => {
  const phone = await startPhone({ as })
  const page = await phone.open('mall/sc_involved_offer_goods_lsit')
  await page.getByText('暂无相关信息～').waitFor()
  await page.getByRole('tab', { name: '已结束' }).click()
  // Both tabs were empty, so the guide has not been shown and must not be marked as seen.
  expect(await phone.stored('MyInvolvedGuide')).toBeNull()
  bidOn(phone, named.parent)
  await page.getByRole('tab', { name: '拍卖中' }).click()
  // Clicks the guide at once, if it is still in its early phase. That must not close it, since the
  // button is needed next.
  await page
    .locator('.press-guide')
    .evaluate((guide: HTMLElement) => guide.querySelector('.early') && guide.click())
  await page.getByText('我知道了').click()
  await page.locator('.press-guide').waitFor({ state: 'detached' })
  // Only now is the guide marked as seen.
  expect(await phone.stored('MyInvolvedGuide')).toBe('1')
})
