import { test } from 'vitest'
import { startPhone } from '../tests/pages/phone'
import { certificatePhoto, choosePhoto } from '../tests/pages/pigeons/steps'
import { report } from './measure'

test.each([
  ['12 megapixels', 4000, 3000],
  ['a strip wider than any texture', 20000, 600],
])('a photo of %s is sharpened anew', async (name, width, height) => {
  const phone = await startPhone()
  const page = await phone.open('tools_footring_image_verify_main')
  await choosePhoto(phone, page.getByLabel('选择图片'), (await certificatePhoto(phone, width, height)).buffer)
  await page.locator('canvas').screenshot()
  const blocked = await page
    .getByRole('button', { name: '超级锐化' })
    .evaluate(async (button: HTMLElement) => {
      const start = performance.now()
      button.click()
      await new Promise((resolve) => setTimeout(resolve))
      return performance.now() - start
    })
  report(`${name}: ms for which a redraw holds the page`, blocked, 100)
})
