/*
 * Follows the rewards of a paid order from a first answer that gets lost to the raffle and the
 * goods they lead to. The order is placed and paid in the sample, and the page then opens with
 * nothing but the order's key. From there the sample's answers are set by hand, so that one tap on
 * a ticket fails and the next one succeeds.
 */
import { expect, test } from 'vitest'
import { giftCoupons } from '../../../../../sample/wallet/coupons'
import { payByBalance } from '../../../../../sample/wallet/order_book'
import { eventually, startPhone } from '../../../phone'
import { fancier, order, see, tap } from '../../../wallet/paying'

test('rewards come also when their first answer is lost: a ticket opens its raffle and leaves once it is drawn; a coupon leads to its goods', async () => {
  const phone = await startPhone({ as: fancier })
  const tickets = [7, 8].map((id) => ({ type: 1, id, unique_key: 'spring' }))
  const placed = order(phone, {
    onPaid: () => [...tickets, { type: 2, coupon: giftCoupons[2] }, { type: 9 }],
  })
  payByBalance(phone.sample, placed)
  // Has to come before the page opens, or its first request for the rewards would be answered.
  phone.sample.lose(/^payment-.+-activity/)
  const page = await phone.open('mall/order/order_payment_success', { orderInfo: { unique_key: placed.key } })
  await see(page, '￥2680.50')
  await see(page, '支付奖励')
  expect(await phone.host.locator('.van-toast:visible').count()).toBe(0)

  phone.sample.answer('ticket-status-7.html', { code: 108 })
  phone.sample.answer('ticket-status-8.html', { code: 0 })
  phone.sample.answer('raffle-spring.html', { code: 108 })
  await page.getByText('抽奖券').first().click()
  await phone.toast('操作失败')
  // The failed tap must not have gone on to the raffle, so the single request below belongs to the
  // second tap.
  expect(phone.sent('raffle-spring.html')).toEqual([])
  await tap(page, '抽奖券')
  await eventually(() => phone.sent('raffle-spring.html')).toHaveLength(1)
  // The window is told directly that tickets have changed, without playing the raffle. Of the two
  // tickets one is then left.
  await phone.host.evaluate(() =>
    globalThis.phone.windows.find('order_payment_success')!.fire('RefreshTicketStatus'),
  )
  await eventually(() => page.getByText('抽奖券').count()).toBe(1)

  await tap(page, '立即使用')
  await eventually(phone.pages).toContain('dna/dna_index')
})
