/*
 * Plays touches on a phone under test by sending them through the browser's devtools session, and
 * finds the lot that the feed shows. A test gets its `fingers` once per phone, moves them, and
 * then calls `restsOn` to wait for the turn to end before it looks further.
 */
import type { FrameLocator } from 'playwright-core'
import type { TestPhone } from '../../phone'
import { inHurry } from '../../steps'

type Point = [x: number, y: number]

/** The screen in view. */
export const inView = (feed: FrameLocator) => feed.locator('.lot-screen[aria-hidden="false"]')

/** Waits until the lot has come to rest at the top of the window. */
export async function restsOn(feed: FrameLocator, name: string) {
  await inView(feed)
    .filter({ hasText: name })
    .evaluate(async (screen) => {
      // A turn ends in an animation, so the position is read anew in each frame until it is within
      // half a pixel of the top.
      while (Math.abs(screen.getBoundingClientRect().top) > 0.5) await new Promise(requestAnimationFrame)
    })
}

/** Real touches on the phone's glass. */
export async function fingersOn({ host }: TestPhone) {
  const devtools = await host.context().newCDPSession(host)
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', points: Point[], timestamp?: number) =>
    devtools.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: points.map(([x, y], id) => ({ x, y, id })),
      timestamp,
    })
  const [x, y] = [180, 380]
  const fingers = {
    // Without points, one finger goes down at (180, 380), where `drag` also starts.
    down: (...points: Point[]) => send('touchStart', points.length ? points : [[x, y]]),
    move: (...points: Point[]) => send('touchMove', points),
    // An end bears no points and lifts all fingers together, so one call ends a pinch too.
    up: () => send('touchEnd', []),
    async drag(right: number, down: number) {
      await fingers.down()
      // The finger stays down afterwards, so the caller must lift it. `drag(0, -200)` moves y from
      // 380 to 300, 240 and 180.
      for (const part of [0.4, 0.7, 1]) await fingers.move([x + right * part, y + down * part])
    },
    async swipe(right: number, down: number) {
      await fingers.drag(right, down)
      await fingers.up()
    },
    /** The touches bear their times, which a busy machine doesn't stretch. */
    async doubleTap() {
      const now = Date.now() / 1000
      await inHurry(host, async () => {
        await send('touchStart', [[x, y]], now)
        await send('touchEnd', [], now + 0.02)
        await send('touchStart', [[x, y]], now + 0.1)
        await send('touchEnd', [], now + 0.12)
      })
    },
  }
  return fingers
}
