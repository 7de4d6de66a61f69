/*
 * Watches a live room under heavy chat and after it has been left. startViewer prepares the phone
 * and its helpers, and enter opens the room and returns only when the video advances and the
 * broker has exactly one listener. The first test therefore starts from a playing room, and the
 * second can expect the listeners to fall back to 0.
 */
import { test } from 'vitest'
import { listenersOf } from '../sample/live/broker'
import { chatRoomOf, say } from '../sample/live/chat_rooms'
import { LIVES } from '../sample/live/lives'
import { eventually, startPhone } from '../tests/pages/phone'
import { framesAdvance, videoOf } from '../tests/pages/live/video'
import { givesItsMemoryBack, leastDropped, memoryOf, report } from './measure'

async function startViewer() {
  const phone = await startPhone()
  const room = chatRoomOf(phone.sample, LIVES.onAir)
  const video = videoOf(phone.screen('vexa_normal_live_play_video'))
  const listeners = () => listenersOf(phone.sample, room.liveTopic)
  const talk = () =>
    say(phone.sample, room, `第${room.count}羽归巢了，恭喜鸽友！`, { role: 1, nickname: '老赵爱鸽' })
  async function enter() {
    await phone.open('vexa_normal_live_play_main', { unique_key: LIVES.onAir })
    await framesAdvance(video)
    await eventually(listeners).toBe(1)
  }
  return { phone, video, listeners, talk, enter }
}

test('a room takes 20 lines a second for a minute', { timeout: 240000 }, async () => {
  const { phone, video, talk, enter } = await startViewer()
  await enter()
  // A line every 50 ms makes 20 a second. It goes on through all rounds and is stopped only after
  // the last.
  const talking = setInterval(talk, 50)
  await phone.host.waitForTimeout(3000)
  const before = await memoryOf(phone)
  let [shown, grown] = [0, NaN]
  const [dropped] = await leastDropped(async () => {
    const { total, dropped } = await video.evaluate(async (element: HTMLVideoElement) => {
      const start = element.getVideoPlaybackQuality()
      await new Promise((resolve) => setTimeout(resolve, 60000))
      const end = element.getVideoPlaybackQuality()
      return {
        total: end.totalVideoFrames - start.totalVideoFrames,
        dropped: end.droppedVideoFrames - start.droppedVideoFrames,
      }
    })
    // NaN marks the first round. Later rounds would measure growth over more than the one minute
    // since the baseline.
    if (isNaN(grown)) {
      shown = total - dropped
      grown = (await memoryOf(phone)).megabytes - before.megabytes
    }
    return [dropped]
  })
  clearInterval(talking)
  report('live room: video frames dropped in a minute', dropped!, 0, `${shown} shown`)
  // Takes 15 new frames for a full second: 885 frames shown are 59 seconds, which leaves 1
  // without.
  report('live room: seconds of the minute without new frames', Math.max(60 - shown / 15, 0), 1)
  report('live room: MB grown in a minute', grown, 1.5)
})

test('a room leaves nothing behind', { timeout: 120000 }, async () => {
  const { phone, listeners, talk, enter } = await startViewer()
  await givesItsMemoryBack(phone, 'live room', async () => {
    await enter()
    talk()
    // The room is left only after a comment has been drawn, so that the chat has also something to
    // give back.
    await phone.screen('vexa_normal_live_play_video').locator('.video-comments div div').first().waitFor()
  })
  report('live room: connections left', listeners(), 0)

  const devtools = await phone.host.context().newCDPSession(phone.host)
  // The prototype is only a handle: with it the browser lists the objects built on it, and the
  // function below counts the sources among them that are not closed.
  const { result } = await devtools.send('Runtime.evaluate', { expression: 'MediaSource.prototype' })
  const { objects } = await devtools.send('Runtime.queryObjects', { prototypeObjectId: result.objectId! })
  const open = await devtools.send('Runtime.callFunctionOn', {
    objectId: objects.objectId,
    functionDeclaration: `function () { return this.filter((source) => source.readyState !== 'closed').length }`,
  })
  report('live room: decoders left', open.result.value, 0)
})
