/*
 * Plays a sample recording in the full-screen player and watches the video element itself: whether
 * frames advance, whether it is paused, ended or muted. An empty page opened on top serves to
 * cover the player, and going back uncovers it.
 */
import { expect, test } from 'vitest'
import { clip } from '../../../sample/live/clips'
import { eventually, startPhone } from '../phone'
import { framesAdvance, isPaused, refuseSound, videoOf } from './video'

test('a recording plays, rests while covered, stays paused for the user, and is sought to its end', async () => {
  const phone = await startPhone()
  const screen = await phone.open('vexa_full_screen_video', { VideoUrl: `/static${clip('pigeon')}` })
  const video = videoOf(screen)
  // Looping keeps the clip from running out while the test covers and uncovers it.
  await video.evaluate((element: HTMLVideoElement) => (element.loop = true))
  await framesAdvance(video)

  async function coverAndReturn() {
    await phone.open('wox_common_empty_view', {})
    await eventually(() => isPaused(video)).toBe(true)
    await phone.back()
    await eventually(phone.pages).not.toContain('wox_common_empty_view')
  }
  await coverAndReturn()
  await framesAdvance(video)

  // A pause by the user has to outlast the same round trip that the playing video came back from.
  await screen.getByLabel('暂停').press('Enter')
  await coverAndReturn()
  expect(await isPaused(video)).toBe(true)

  // A looping video does not reach its ended state, so looping goes off before the seek.
  await video.evaluate((element: HTMLVideoElement) => (element.loop = false))
  await screen.getByLabel('播放进度').fill('7.5')
  await screen.getByLabel('播放', { exact: true }).click()
  await eventually(() => video.evaluate((element: HTMLVideoElement) => element.ended)).toBe(true)
  await screen.getByText('关闭视频').click()
  await eventually(phone.pages).not.toContain('vexa_full_screen_video')
})

test('a recording that a phone refuses to start, to save power, has its sound after a tap', async () => {
  const phone = await startPhone()
  const screen = await phone.open('vexa_full_screen_video', { VideoUrl: `/static${clip('pigeon')}` })
  const video = videoOf(screen)
  await framesAdvance(video)
  await phone.open('wox_common_empty_view', {})
  await eventually(() => isPaused(video)).toBe(true)
  // Set while the player is still covered, so that the attempt to go on after the return already
  // meets the refusal.
  await refuseSound(screen, true)
  await phone.back()
  await screen.getByLabel('播放', { exact: true }).click()
  await framesAdvance(video)
  expect(await video.evaluate((element: HTMLVideoElement) => element.muted)).toBe(false)
})

test('a recording that is missing says so', async () => {
  const phone = await startPhone()
  const screen = await phone.open('vexa_full_screen_video', { VideoUrl: '/static/videos/gone.mp4' })
  await screen.getByText('视频加载失败，点击重试').waitFor()
})
