/*
 * Opens slide_table on a started phone and hands a text of the table to the scrolling check.
 */
import { test } from 'vitest'
import { startPhone } from '../tests/pages/phone'
import { scrollsWithoutDroppedFrames } from './measure'

test('a long table scrolls', async () => {
  const phone = await startPhone()
  const page = await phone.open('slide_table')
  await scrollsWithoutDroppedFrames('table of 2,000 rows', page.getByText('鸽主姓名'))
})
