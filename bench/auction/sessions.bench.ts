/*
 * Scrolls the race statistics downwards and then sideways, once all of the 2,000 rows are in the
 * table.
 */
import { test } from 'vitest'
import { named } from '../../sample/auction/sessions'
import { startPhone } from '../../tests/pages/phone'
import { scrollsWithoutDroppedFrames } from '../measure'

test('2,000 rows of race statistics scroll both ways', async () => {
  const phone = await startPhone()
  await phone.open('mall/sc_topic_match_statis_main', { unique_key: named.parent.race!.key })
  const page = phone.screen('mall/sc_topic_match_statis_sub')
  const table = page.locator('.slide-table')
  const height = () => page.locator('.slide-body').evaluate((body) => body.clientHeight)
  // Rows arrive as the end of the table is reached, so it is scrolled there again and again until
  // the body is 2000 × 52 = 104,000 px high.
  while ((await height()) < 2000 * 52) await table.evaluate((box) => box.scrollTo(0, box.scrollHeight))
  await scrollsWithoutDroppedFrames('2,000 scores', table)
  await scrollsWithoutDroppedFrames('2,000 scores, sideways too', table, { sideways: true })
})
