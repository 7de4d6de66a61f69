import type { FrameLocator, Locator } from 'playwright-core'
import { eventually } from '../phone'

/** The video that a screen shows. */
export const videoOf = (screen: FrameLocator) => screen.locator('video:visible')

export const isPaused = (video: Locator) => video.evaluate((element: HTMLVideoElement) => element.paused)

/** As a browser does until a tap starts the video; a phone that saves power refuses the silent start too. */
export const refuseSound = (screen: FrameLocator, savesPower = false) =>
  screen.locator('body').evaluate((_body, savesPower) => {
    const { play } = HTMLMediaElement.prototype
    const tapped = new WeakSet<HTMLMediaElement>()
    HTMLMediaElement.prototype.play = function () {
      if ([top!, window].some(({ event }) => event?.type === 'click')) tapped.add(this)
      return tapped.has(this) || (this.muted && !savesPower)
        ? play.call(this)
        : Promise.reject(new DOMException('', 'NotAllowedError'))
    }
  }, savesPower)

/** Waits until the video has shown some more frames. */
export async function framesAdvance(video: Locator) {
  const frames = () =>
    video.evaluate((element: HTMLVideoElement) =>
      element.paused ? 0 : element.getVideoPlaybackQuality().totalVideoFrames,
    )
  await eventually(frames).toBeGreaterThan(0)
  const before = await frames()
  await eventually(frames).toBeGreaterThan(before + 3)
}
