import type { Locator } from 'playwright-core'
import type { TestPhone } from '../phone'

/** Holds the middle of a card, where the mask's button comes to lie, until that is there. */
export async function longPress({ host }: TestPhone, card: Locator, by: 'mouse' | 'finger') {
  await card.hover()
  const { x, y, width, height } = (await card.boundingBox())!
  const touch = await host.context().newCDPSession(host)
  const touchPoints = [{ x: x + width / 2, y: y + height / 2 }]
  await (by === 'mouse'
    ? host.mouse.down()
    : touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints }))
  await card.locator('.press-mask').waitFor()
  await (by === 'mouse'
    ? host.mouse.up()
    : touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] }))
  await touch.detach()
}
