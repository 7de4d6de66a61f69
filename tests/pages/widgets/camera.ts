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

/** Answers the gallery that the tap opens with a picture of the code; without one, with a file that has none. */
export async function pickCode({ host }: TestPhone, tap: () => Promise<unknown>, code?: string | Buffer) {
  const buffer = Buffer.from(
    typeof code === 'string' ? encodeQR(code, 'gif', { scale: 6, border: 4 }) : (code ?? 'no picture'),
  )
  const [chooser] = await Promise.all([host.waitForEvent('filechooser'), tap()])
  await chooser.setFiles({ name: 'code.gif', mimeType: 'image/gif', buffer })
}

/** A photo of the code from far below, as a bitmap. */
export function codeAslant(text: string) {
  const SIDE = 600
  const rows = encodeQR(text, 'raw', { border: 3 })
  const photo = Buffer.alloc(54 + SIDE * SIDE * 3, 255)
  photo.write('BM')
  const head = [photo.length, 0, 54, 40, SIDE, -SIDE, 1 | (24 << 16), 0, 0, 0, 0, 0, 0]
  head.forEach((value, index) => photo.writeInt32LE(value, 2 + index * 4))
  for (let y = 0; y < SIDE; y++) {
    const nearness = 0.6 * (0.5 + y / SIDE)
    for (let x = 0; x < SIDE; x++) {
      const [across, down] = [x, y].map((place) =>
        Math.floor(((place / SIDE - 0.5) / nearness + 0.5) * rows.length),
      )
      if (rows[down!]?.[across!]) photo.fill(0, 54 + (y * SIDE + x) * 3, 57 + (y * SIDE + x) * 3)
    }
  }
  return photo
}
