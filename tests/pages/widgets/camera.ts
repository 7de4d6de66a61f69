import encodeQR from 'qr'
import type { TestPhone } from '../phone'

/** What `sample/phone/camera.ts` offers besides. */
type Played = { hold(text: string): string; isHolding(): boolean; isOn(): boolean }

/** Holds the codes before the camera, each until it has been read. */
export async function showCode({ host }: TestPhone, ...texts: string[]) {
  await host.waitForFunction(() => phone.outside.camera)
  await host.evaluate(
    (texts) => texts.forEach((text) => (phone.outside.camera as unknown as Played).hold(text)),
    texts,
  )
}

/** For a tour's step, whose request may never reach the network. */
export const scanCode = (text: string) => async (testPhone: TestPhone) => {
  await showCode(testPhone, text)
  await testPhone.host.waitForFunction(() => !(phone.outside.camera as unknown as Played).isHolding())
}

export const cameraIsOn = ({ host }: TestPhone) =>
  host.evaluate(() => (phone.outside.camera as unknown as Played).isOn())

/** Answers the gallery that the tap opens with a picture of the code; without a text, with a file that has none. */
export async function pickCode({ host }: TestPhone, tap: () => Promise<unknown>, text?: string) {
  const buffer = Buffer.from(
    text === undefined ? 'no picture' : encodeQR(text, 'gif', { scale: 6, border: 4 }),
  )
  const [chooser] = await Promise.all([host.waitForEvent('filechooser'), tap()])
  await chooser.setFiles({ name: 'code.gif', mimeType: 'image/gif', buffer })
}
