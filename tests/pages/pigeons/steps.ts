/*
 * Shared steps for the pigeon page tests: choosing from a wheel picker, typing a ring, and
 * supplying a photo. The photo is drawn inside the browser page and comes back as bytes, which the
 * file chooser then receives as an upload.
 */
import type { FrameLocator, Locator } from 'playwright-core'
import { certificateBack } from '../../../sample/pigeons/certificates'
import type { TestPhone } from '../phone'

export const FANCIER = '10026001'
export const RIVAL = '10026002'

/** The option may lie outside the drum's view. */
export async function pick(page: FrameLocator, opener: Locator, text: string) {
  await opener.click()
  const picker = page.locator('.van-picker').last()
  await picker.getByText(text, { exact: true }).dispatchEvent('click')
  // Confirming before the option is marked as selected could submit the previous choice.
  await picker.locator('.van-picker-column__item--selected', { hasText: text }).waitFor()
  await picker.getByText('确认').click()
  // A picker still closing could be taken for the next one when two picks follow each other, as in
  // enterRing.
  await picker.waitFor({ state: 'hidden' })
}

/** A ring of the first type, of 2026 and Beijing. */
export async function enterRing(page: FrameLocator, serial: string) {
  await pick(page, page.getByRole('button', { name: '年份' }), '2026年')
  await pick(page, page.getByRole('button', { name: '协会代码' }), '01[北京]')
  await page.getByPlaceholder('数字足环号').fill(serial)
}

export async function certificatePhoto({ host }: TestPhone, width: number, height: number) {
  const address = await host.evaluate(
    async ({ markup, width, height }) => {
      const back = Object.assign(new Image(), { src: `data:image/svg+xml,${encodeURIComponent(markup)}` })
      // An image that has not finished loading would leave the canvas blank.
      await back.decode()
      const canvas = Object.assign(document.createElement('canvas'), { width, height })
      canvas.getContext('2d')!.drawImage(back, 0, 0, width, height)
      return canvas.toDataURL('image/jpeg', 0.97)
    },
    { markup: certificateBack, width, height },
  )
  // The base64 data is the part of the data URL after its comma.
  return { address, buffer: Buffer.from(address.split(',')[1]!, 'base64') }
}

export async function choosePhoto(phone: TestPhone, opener: Locator, buffer?: Buffer) {
  buffer ??= (await certificatePhoto(phone, 300, 200)).buffer
  await opener.click()
  // The wait starts before the click, because a chooser event fired earlier would be missed.
  const [chooser] = await Promise.all([
    phone.host.waitForEvent('filechooser'),
    phone.host.getByText('从手机相册选择').click(),
  ])
  await chooser.setFiles({ name: 'photo.jpg', mimeType: 'image/jpeg', buffer })
}
