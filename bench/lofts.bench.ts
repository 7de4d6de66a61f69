/*
 * Loads the training result of the first sample loft to its end, then counts the frames dropped
 * while its table scrolls.
 */
import { test } from 'vitest'
import { lofts } from '../sample/world'
import { startPhone } from '../tests/pages/phone'
import { scrollsWithoutDroppedFrames } from './measure'

test('a training flight of 3,000 birds scrolls', async () => {
  const phone = await startPhone()
  await phone.open('loft_training_result_main', { unique_key: `${lofts[0]!.key}x0` })
  const page = phone.screen('loft_training_result_sub')
  const table = page.locator('.slide-table')
  const end = page.getByText('没有更多了')
  // Each jump to the bottom may load more rows, so loading is over before any frame is counted.
  while (!(await end.count())) await table.evaluate((box) => box.scrollTo(0, box.scrollHeight))
  await page.getByRole('cell', { name: '3000', exact: true }).waitFor()
  await scrollsWithoutDroppedFrames('3,000 homed birds', table)
})
