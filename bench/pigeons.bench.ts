/*
 * Measures how long sharpening a large photo blocks the page, and how quickly one pigeon opens
 * after another.
 */
import { test } from 'vitest'
import { startPhone } from '../tests/pages/phone'
import { pigeons } from '../sample/world'
import { certificatePhoto, choosePhoto, FANCIER } from '../tests/pages/pigeons/steps'
import { opensQuickly, report } from './measure'
import { startPhoneWithPhotos } from './photos'

test.each([
  ['12 megapixels', 4000, 3000],
  ['a strip wider than any texture', 20000, 600],
])('a photo of %s is sharpened anew', async (name, width, height) => {
  const phone = await startPhone()
  const page = await phone.open('tools_footring_image_verify_main')
  await choosePhoto(phone, page.getByLabel('选择图片'), (await certificatePhoto(phone, width, height)).buffer)
  // The screenshot waits for a visible canvas and has it rendered before the clock starts.
  await page.locator('canvas').screenshot()
  const blocked = await page
    .getByRole('button', { name: '超级锐化' })
    .evaluate(async (button: HTMLElement) => {
      const start = performance.now()
      button.click()
      // The click runs its handlers at once, and the timeout can only fire when the thread is free
      // again. The difference is thus the time the page was held; work put off to later tasks is
      // not in it.
      await new Promise((resolve) => setTimeout(resolve))
      return performance.now() - start
    })
  report(`${name}: ms for which a redraw holds the page`, blocked, 100)
})

test('pigeons open one after another', async () => {
  const phone = await startPhoneWithPhotos({ as: FANCIER })
  await phone.open('my_pigeon_main')
  await opensQuickly(phone, {
    kind: 'next one',
    tap: phone.screen('my_pigeon_sub').locator('.pigeon').first(),
    request: `dove-self-detail-${pigeons[0]!.ring}-1.html`,
    shows: ['look_pigeon_info_sub', 'dl'],
  })
})
