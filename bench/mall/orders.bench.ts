/*
 * Fills the order list with 300 entries made from the sample's orders and counts the frames
 * dropped while it scrolls. The answer must be set before the page opens and asks for it.
 */
import { test } from 'vitest'
import { cycle, times } from '../../sample/kit'
import { listedOrder } from '../../sample/mall/orders/order_records'
import { ordersOf } from '../../tests/pages/mall/orders/ordering'
import { fancier } from '../../tests/pages/wallet/paying'
import { scrollsWithoutDroppedFrames } from '../measure'
import { startPhoneWithPhotos } from '../photos'

test('a long order list scrolls', async () => {
  const phone = await startPhoneWithPhotos({ as: fancier })
  const orders = ordersOf(phone).map((order) => listedOrder(phone.sample, order))
  // The spread comes first, so that k0 to k299 replace the repeated orders' own keys.
  const list = times(300, (index) => ({ ...cycle(orders, index), unique_key: `k${index}` }))
  phone.sample.answer('order-all-1.html', { code: 0, data: { list } })
  const page = await phone.open('mall/order/order_list_normal')
  await page.locator('article').nth(299).waitFor({ state: 'attached' })
  await scrollsWithoutDroppedFrames('list of 300 orders', page.locator('[data-scroller]'))
})
