/*
 * Counts the frames lost while the wheel and the tiger are drawn. Each page is drawn twice, with
 * droppedFrames running inside it, and the lower count is reported next to both runs.
 */
import { test } from 'vitest'
import { overlayOf } from '../tests/pages/activities/drawing'
import { startPhone } from '../tests/pages/phone'
import { fancier } from '../tests/pages/wallet/paying'
import { report } from './measure'

/** Runs in the page, for the first six seconds of a draw. */
async function droppedFrames() {
  const frame = () => new Promise<number>(requestAnimationFrame)
  // Frames before the draw begins must not count, so the clock starts only once some animation is
  // running.
  while (!document.getAnimations().some(({ playState }) => playState === 'running')) await frame()
  let dropped = 0
  let last = await frame()
  for (const end = last + 6000; last < end;) {
    const now = await frame()
    // A gap of 50 ms spans three frames of 16.7 ms, so two were dropped. The lower bound of 0
    // keeps a very short gap from cancelling a real loss.
    dropped += Math.max(0, Math.round((now - last) / (1000 / 60)) - 1)
    last = now
  }
  return dropped
}

test.each([
  ['wheel', 'raffle/raffle_draw_turntable'],
  ['tiger', 'raffle/raffle_draw_tiger'],
] as const)('the %s moves without dropped frames', async (unique_key, path) => {
  const phone = await startPhone({ as: fancier })
  phone.sample.answer(`raffle-draw-${unique_key}.html`, { code: 0, data: { category: 0, position: 3 } })
  const page = await phone.open(path, { unique_key })
  const runs: number[] = []
  for (let round = 0; round < 2; round++) {
    await page.getByRole('button', { name: '开始抽奖' }).click()
    runs.push(await page.locator('main').evaluate(droppedFrames))
    await overlayOf(page).getByText('关闭').click()
  }
  // Other work on the machine only adds to the count.
  report(`${path}: frames dropped of 360`, Math.min(...runs), 0, runs.join(', '))
})
