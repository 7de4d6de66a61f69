/*
 * Checks how the stream player holds, drops and regains its connection. The tests change the state
 * of a sample stream or the page around the player, then compare two things: the stream's count of
 * pulls and what the video element really does. Where retries matter, the page's clock is
 * installed before the player is mounted and moved on by hand.
 */
import { expect, test } from 'vitest'
import { addressesOf, setStreamState, streamOf, type Stream } from '../../../sample/live/streams'
import { originsOf } from '../../../sample/sample'
import { eventually, startPhone, type TestPhone } from '../phone'
import { framesAdvance, refuseSound, videoOf } from './video'

async function watch(phone: TestPhone, stream: Stream) {
  const addresses = addressesOf(stream, originsOf(new URL(phone.host.url()).host))
  const screen = await phone.mount('stream_player', addresses)
  await framesAdvance(videoOf(screen))
  return screen
}

test('the low-latency stream plays and rests; lost five more times, the ordinary one takes over', async () => {
  const phone = await startPhone({ isOwn: true })
  const stream = streamOf(phone.sample, 'rostrum', 'pigeon')
  await phone.host.clock.install()
  const screen = await watch(phone, stream)
  expect(stream.pulls).toBe(1)

  await phone.open('wox_common_empty_view', {})
  // Covering the player with another page must end its pull; going back must start the video
  // again.
  await eventually(() => stream.pulls).toBe(0)
  await phone.back()
  await framesAdvance(videoOf(screen))

  let refusals = 0
  phone.host.on('response', (response) => {
    // Successful answers and other addresses don't count, which leaves the failed attempts at the
    // low-latency stream.
    if (!response.url().endsWith('/live.ts') || response.ok()) return
    refusals++
  })
  stream.canPull = false
  await eventually(async () => {
    // Each poll moves the page's clock on by half a second, so timers for the next attempt come
    // due without real waiting.
    await phone.host.clock.fastForward(500)
    return screen.locator('p').textContent()
  }).toBe('ordinary')
  expect(refusals).toBe(5)
  await framesAdvance(videoOf(screen))
})

test('a low-latency stream that comes back only to break off again gives way, too', async () => {
  const phone = await startPhone({ isOwn: true })
  const stream = streamOf(phone.sample, 'rostrum', 'pigeon')
  await phone.host.clock.install()
  const screen = await watch(phone, stream)
  for (let breaks = 1; breaks <= 6; breaks++) {
    await framesAdvance(videoOf(screen))
    expect([breaks, await screen.locator('p').textContent()]).toEqual([breaks, 'low latency'])
    stream.canPull = false
    // The old pull has to be gone before the stream opens again, or its count of 1 would pass for
    // a successful return.
    await eventually(() => stream.pulls).toBe(0)
    stream.canPull = true
    await eventually(async () => {
      await phone.host.clock.fastForward(500)
      // Gives the number of pulls while there is one, otherwise the label. Rounds 1 to 5 must end
      // with 1, a resumed pull; round 6 must end with the label 'ordinary'.
      return stream.pulls || screen.locator('p').textContent()
    }).toBe(breaks < 6 ? 1 : 'ordinary')
  }
})

test('pulled headphones leave the live going on silently, until a tap', async () => {
  const phone = await startPhone()
  const screen = await watch(phone, streamOf(phone.sample, 'rostrum', 'pigeon'))
  const isMuted = () => videoOf(screen).evaluate((video: HTMLVideoElement) => video.muted)
  // A pause from outside the player's own controls plays the part of the pulled headphones.
  await videoOf(screen).evaluate((video: HTMLVideoElement) => video.pause())
  await eventually(isMuted).toBe(true)
  await framesAdvance(videoOf(screen))
  await screen.getByText('点击开启声音').click()
  await framesAdvance(videoOf(screen))
  expect(await isMuted()).toBe(false)
})

test('a pull that is given up while no picture comes lets go of its connection', async () => {
  const phone = await startPhone()
  const stream = streamOf(phone.sample, 'rostrum', 'pigeon')
  await watch(phone, stream)
  setStreamState(stream, 'stalled')
  await phone.open('wox_common_empty_view', {})
  await eventually(() => stream.pulls).toBe(0)
})

test('a phone that saves power pulls nothing until a tap; the low-latency stream then plays with its sound', async () => {
  const phone = await startPhone({ isOwn: true })
  const stream = streamOf(phone.sample, 'rostrum', 'pigeon')
  await phone.host.clock.install()
  const screen = await watch(phone, stream)
  // Refusal begins only once the video has played, so it strikes the play that follows the return
  // to the page.
  await refuseSound(screen, true)
  await phone.open('wox_common_empty_view', {})
  await eventually(() => stream.pulls).toBe(0)
  await phone.back()
  await screen.getByText('点击开启声音').waitFor()
  await eventually(() => stream.pulls).toBe(0)
  // Sixteen single seconds give any timer due in that span its chance to start a pull, and the
  // count must still be 0.
  for (let second = 0; second < 16; second++) await phone.host.clock.fastForward(1000)
  expect(stream.pulls).toBe(0)

  await screen.getByText('点击开启声音').click()
  await framesAdvance(videoOf(screen))
  expect(stream.pulls).toBe(1)
  expect(await screen.locator('p').textContent()).toBe('low latency')
  expect(await videoOf(screen).evaluate((video: HTMLVideoElement) => video.muted)).toBe(false)
})
