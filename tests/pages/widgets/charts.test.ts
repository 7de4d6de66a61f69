/*
 * Mounts a bar chart and checks that it requests the series script for bars and none for lines,
 * and that 600 pixels of drawing scroll within a box of 375.
 */
import { expect, test } from 'vitest'
import { startPhone } from '../phone'

test('a chart loads only its own kind of series, and scrolls when it is wider than the phone', async () => {
  const phone = await startPhone()
  const loaded: string[] = []
  phone.host.on('request', (request) => loaded.push(request.url()))
  const page = await phone.mount('bar_chart')
  await page.locator('svg').getByText('317').waitFor()
  expect(new Set(loaded.join().match(/(bar|line)_series/g))).toEqual(new Set(['bar_series']))
  const widths = await page.locator('.chart-view').evaluate((box) => [box.clientWidth, box.scrollWidth])
  expect(widths).toEqual([375, 600])
})
