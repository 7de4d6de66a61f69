import type { FrameLocator } from 'playwright-core'
import { eventually } from '../phone'

export const overlayOf = (page: FrameLocator) => page.locator('.prize-box')

/** Waits for the wheel or the reels to move, and lets them come to their end at once, unless it shall not. */
export async function skipMotion(page: FrameLocator, isSkipped = true) {
  const finish = (body: Element, isSkipped: boolean) => {
    const running = body
      .getAnimations({ subtree: true })
      .filter(
        ({ playState, effect }) => playState === 'running' && Number(effect!.getTiming().duration) >= 6000,
      )
    if (isSkipped) for (const animation of running) animation.finish()
    return running.length
  }
  await eventually(() => page.locator('main').evaluate(finish, isSkipped)).toBeGreaterThan(0)
}

/** Reads the server's picture where the screen has it: the word at the wheel's top, or in each reel's window. */
export const prizesInSight = (page: FrameLocator) =>
  page.locator('main').evaluate(async (main) => {
    const names: string[] = []
    for (const moving of main.querySelectorAll<HTMLElement>('.face, .strip')) {
      const wheel = moving.querySelector('img')
      const markup = await (await fetch(wheel?.src ?? moving.style.backgroundImage.slice(5, -2))).text()
      const copy = document.createElement('div')
      copy.style.cssText = 'position:absolute;inset:0'
      copy.innerHTML = wheel ? markup : markup + markup
      for (const picture of copy.querySelectorAll('svg'))
        picture.style.cssText = `display:block;width:100%;height:${wheel ? 100 : 50}%`
      moving.append(copy)
      const frame = moving.parentElement!.getBoundingClientRect()
      for (const word of copy.querySelectorAll('text')) {
        const { x, y, width } = word.getBoundingClientRect()
        const isCentred = Math.abs(x + width / 2 - frame.x - frame.width / 2) < 5
        if (isCentred && y > frame.y && y < frame.y + frame.height * (wheel ? 0.5 : 1))
          names.push(word.textContent!)
      }
      copy.remove()
    }
    return names
  })
