/*
 * Fills the points mall with 300 goods made from the sample's and counts the frames dropped while
 * the list scrolls.
 */
import { test } from 'vitest'
import { cycle, times } from '../sample/kit'
import { listedPointsGoods, pointsGoodsOf } from '../sample/points/goods'
import { scrollsWithoutDroppedFrames } from './measure'
import { startPhoneWithPhotos } from './photos'

test('a long points mall scrolls', async () => {
  const phone = await startPhoneWithPhotos()
  const goods = pointsGoodsOf(phone.sample).map(listedPointsGoods)
  // The goods repeat, so each copy gets a key of its own, k0 to k299.
  const point = times(300, (index) => ({ ...cycle(goods, index), unique_key: `k${index}` }))
  phone.sample.answer('point-market-1.html', { code: 0, data: { point } })
  const page = await phone.open('mall/integral/integral_mall_index')
  await page.locator('article').nth(299).waitFor({ state: 'attached' })
  await scrollsWithoutDroppedFrames('list of 300 points goods', page.locator('[data-scroller]'))
})
