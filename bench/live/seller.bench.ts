/*
 * Watches a seller's room under a stream of mixed messages and after it has been left. startViewer
 * calls up a lot first, and enter returns once the video advances and one listener is connected.
 * The first test counts three things over the same minute: dropped video frames, dropped page
 * frames and changes of the timer. The second looks for requests and connections that outlive the
 * room.
 */
import { test } from 'vitest'
import { publish } from '../../sample/live/broker'
import { say } from '../../sample/live/chat_rooms'
import { overlayOf, playerOf, ROOM, stillLive } from '../../tests/pages/live/seller/viewer'
import { framesAdvance, videoOf } from '../../tests/pages/live/video'
import { eventually, startPhone } from '../../tests/pages/phone'
import { givesItsMemoryBack, leastDropped, memoryOf, report } from '../measure'

async function startViewer() {
  const phone = await startPhone({ as: '10026001' })
  const { live, room, callUp, listeners } = stillLive(phone)
  const video = videoOf(playerOf(phone))
  callUp(10, 175)
  async function enter() {
    await phone.open(ROOM, { unique_key: live.key })
    await framesAdvance(video)
    await eventually(listeners).toBe(1)
  }
  return { phone, room, video, callUp, listeners, enter }
}

test('a seller’s room takes 20 messages a second for a minute', { timeout: 300000 }, async () => {
  const { phone, room, video, callUp, enter } = await startViewer()
  const { sample } = phone
  await enter()
  // The first look into a page loads the test's own scripts there.
  await overlayOf(phone).getByRole('timer').waitFor()
  let turn = 0
  // Of four turns one publishes type 1, one type 301 and two are chat lines, so a second brings 5,
  // 5 and 10 of them. The rising number gives each sender a new name.
  const talking = setInterval(() => {
    const name = `鸽友${++turn}`
    if (turn % 4 === 0) publish(sample, room.liveTopic, 1, { name, account: name, icon: '' })
    else if (turn % 4 === 1)
      publish(sample, room.liveTopic, 301, { user_name: name, amount: turn, goods_name: '雨点' })
    else say(sample, room, '主播，能看一下眼睛吗？', { role: 1, nickname: name })
  }, 50)
  // In the first minute the browser still compiles.
  await phone.host.waitForTimeout(60000)
  const before = await memoryOf(phone)
  const droppedOfVideo = () =>
    video.evaluate((element: HTMLVideoElement) => element.getVideoPlaybackQuality().droppedVideoFrames)
  let [skipped, grown] = [0, NaN]
  // Each round returns two counts, the video's and the page's, and a lot is called up anew so that
  // its timer keeps running in tenths for the whole minute.
  const [videoFrames, frames] = await leastDropped(async () => {
    // The last three minutes of a lot run in tenths.
    callUp(10, 175)
    const droppedBefore = await droppedOfVideo()
    const { dropped, steps } = await overlayOf(phone)
      .getByRole('timer')
      .evaluate(async (time) => {
        // The text starts empty, so the first reading already counts as a step.
        let [dropped, steps, text] = [0, 0, '']
        let last = await new Promise<number>(requestAnimationFrame)
        for (const end = last + 60000; last < end;) {
          const now = await new Promise<number>(requestAnimationFrame)
          dropped += Math.max(0, Math.round((now - last) / (1000 / 60)) - 1)
          if (text !== time.textContent) steps++
          ;[last, text] = [now, time.textContent]
        }
        return { dropped, steps }
      })
    if (isNaN(grown)) {
      // A minute has 600 tenths: a timer that changed 560 times has left out 40. The bound of 0
      // absorbs the extra first step. Like the memory, this is taken from the first round only.
      skipped = Math.max(0, 600 - steps)
      grown = (await memoryOf(phone)).megabytes - before.megabytes
    }
    return [(await droppedOfVideo()) - droppedBefore, dropped]
  })
  report('seller’s room: video frames dropped in a minute', videoFrames!, 0)
  report('seller’s room: frames dropped of 3600', frames!, 0)
  report('seller’s room: tenths left out of 600', skipped, 60)
  report('seller’s room: MB grown in a minute', grown, 1.5)
  clearInterval(talking)
})

test('a seller’s room leaves nothing behind', { timeout: 180000 }, async () => {
  const { phone, listeners, enter } = await startViewer()
  await givesItsMemoryBack(phone, 'seller’s room', enter)
  let requests = 0
  // Counting begins only after the room has been left, so the requests of its opening and closing
  // stay out.
  phone.host.on('request', () => requests++)
  // Longer than a heartbeat.
  await phone.host.waitForTimeout(26000)
  report('seller’s room: requests after it is left', requests, 0)
  report('seller’s room: connections left', listeners(), 0)
})
