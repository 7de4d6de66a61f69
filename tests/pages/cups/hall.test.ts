/*
 * Walks through the pigeon hall, its people, pictures and search, and follows the background music
 * across those pages. The music is judged by the `audio` element in the host page, while the
 * switches sit in the separate page frames and the choice is stored under `KingAudioPause`. Tests
 * therefore change something in one frame and check the host, the other frames' switches and the
 * stored value. The steps build on one another, since open pages and a running video carry over to
 * the next check.
 */
import type { FrameLocator } from 'playwright-core'
import { expect, test } from 'vitest'
import { birdsOf } from '../../../sample/cups/ranked_results'
import { framesAdvance, videoOf } from '../live/video'
import { fire } from '../news/steps'
import { eventually, startPhone, type TestPhone } from '../phone'
import { pick } from './steps'

/**
 * Tells four states apart: no player, a paused one, one that has been started but is still at time
 * 0, and one whose time has moved. 'plays' therefore proves real progress and not just a call to
 * `play`. The poll is returned unfinished, so callers add the expected state and await it.
 */
const music = ({ host }: TestPhone) =>
  eventually(() =>
    host.evaluate(() => {
      const sound = document.querySelector('audio')
      return !sound ? 'none' : sound.paused ? 'silent' : sound.currentTime ? 'plays' : 'starts'
    }),
  )
const icon = (screen: FrameLocator) => screen.getByRole('switch', { name: '背景音乐' })
const isOn = (screen: FrameLocator) => eventually(() => icon(screen).isChecked())

test('each tab is asked once a season, and a season that fails shows no other', async () => {
  // The stored 'true' means that the music is switched off before the hall opens.
  const phone = await startPhone({ start: 'vexa_home', storage: { KingAudioPause: 'true' } })
  await phone.screen('vexa_home').getByRole('button', { name: '铭鸽馆' }).click()
  const hall = phone.screen('vexa_king_dove_sub')
  const pigeons = () => hall.locator('.hall-pigeon').count()
  await eventually(pigeons).toBe(100)
  for (const name of ['名人堂', '铭鸽馆', '名人堂']) await hall.getByRole('tab', { name }).click()
  await hall.locator('.hall-person').first().waitFor()

  phone.sample.answer('league-hall-people.html', { code: 108, data: null })
  await hall.getByText('2026年秋赛').click()
  await pick(hall, '2026年春赛')
  await hall.getByText('重试').waitFor()
  // The refused spring season must not leave the autumn people on screen under the new choice.
  expect(await hall.locator('article').count()).toBe(0)
  await hall.getByRole('tab', { name: '铭鸽馆' }).click()
  await eventually(pigeons).toBe(50)
  await hall.getByLabel('第11至50名').waitFor()
  // Switching tabs three times cost no repeated request: both tabs asked once for the first season
  // and once for the spring one, '2026_2'. The pigeons' first request names no year, while the
  // people's names '2026_1'.
  expect(phone.sent('league-hall-pigeon.html')).toEqual([{}, { year: '2026_2' }])
  expect(phone.sent('league-hall-people.html')).toEqual([{ year: '2026_1' }, { year: '2026_2' }])

  // The list counts from 0, so index 11 is the pigeon in 12th place, which the detail page has to
  // announce.
  const { ring, owner } = birdsOf('springleague', 2026)[11]!
  await hall.getByText(ring).click()
  await phone.screen('vexa_king_dove_detail_main').getByText('2026公棚鸽王赛(春赛)第12名').waitFor()
  await phone.screen('vexa_king_dove_detail_sub').getByText(owner.name).click()
  await phone.screen('vexa_king_people_sub').getByText('2026年公棚鸽王赛(春赛)获奖鸽').waitFor()
  await phone.screen('vexa_king_people_sub').getByText(ring).waitFor()

  // No player is made while the music is off.
  await music(phone).toBe('none')
  await icon(phone.screen('vexa_king_people_main')).click()
  await music(phone).toBe('plays')
})

test('the music follows the switch of every page, rests for a video and in the background, and ends with the hall', async () => {
  const phone = await startPhone()
  await phone.open('vexa_king_dove_main')
  const hall = phone.screen('vexa_king_dove_sub')
  const frame = phone.screen('vexa_king_dove_detail_main')
  const pigeon = phone.screen('vexa_king_dove_detail_sub')
  await hall.locator('.hall-pigeon').first().click()
  await music(phone).toBe('plays')

  await pigeon.getByText('00′08″').click()
  // Waits until the video really runs, so that the silence checked next belongs to playback and
  // not to the tap alone.
  await framesAdvance(videoOf(pigeon))
  await music(phone).toBe('silent')
  // `force` skips Playwright's own checks, so the tap is sent even if the switch isn't ready for
  // one. The stored value stays unset, so a tap during the video doesn't turn the music off, and
  // it returns when the video ends.
  await icon(frame).click({ force: true })
  expect(await phone.stored('KingAudioPause')).toBeNull()
  // Jumping to the end finishes the video without waiting for its full length.
  await videoOf(pigeon).evaluate((video: HTMLVideoElement) => (video.currentTime = video.duration))
  await music(phone).toBe('plays')

  await pigeon.getByLabel('播放视频').click()
  await music(phone).toBe('silent')
  // The video is still running here; opening the owner's page has to end its hold on the music.
  await pigeon.locator('.owner').click()
  await music(phone).toBe('plays')
  await icon(phone.screen('vexa_king_people_main')).click()
  await music(phone).toBe('silent')
  expect(await phone.stored('KingAudioPause')).toBe('true')
  await phone.back()
  // The music was switched off on the people page, and both pages beneath must show that although
  // their own switches weren't touched.
  await isOn(frame).toBe(false)
  await isOn(hall).toBe(false)
  await icon(frame).click()
  await music(phone).toBe('plays')

  await pigeon.getByLabel('播放视频').click()
  await music(phone).toBe('silent')
  // This closes the pigeon's page while its video plays, another way in which the music must come
  // back.
  await phone.back()
  await music(phone).toBe('plays')
  await fire(phone, 'vexa_king_dove_sub', 'pause')
  await music(phone).toBe('silent')
  await fire(phone, 'vexa_king_dove_sub', 'resume')
  await music(phone).toBe('plays')
  // A page from outside the hall on top silences the music, as the background did; leaving the
  // hall itself then removes the player.
  await phone.open('my_tools')
  await music(phone).toBe('silent')
  await phone.back()
  await music(phone).toBe('plays')
  await phone.back()
  await music(phone).toBe('none')
})

test('music that the browser has refused starts with the first tap', async () => {
  const phone = await startPhone({ isOwn: true })
  await phone.host.evaluate(() => {
    // Refuses just once: the first call deletes this override, which uncovers the real `play`
    // inherited from `HTMLMediaElement`, so the next attempt can succeed.
    HTMLAudioElement.prototype.play = () => {
      Reflect.deleteProperty(HTMLAudioElement.prototype, 'play')
      return Promise.reject(new DOMException('No tap yet', 'NotAllowedError'))
    }
  })
  await phone.open('vexa_king_dove_main')
  const hall = phone.screen('vexa_king_dove_sub')
  await hall.locator('.hall-pigeon').first().waitFor()
  await music(phone).toBe('silent')
  // The banner isn't the music switch, so this shows that an ordinary tap on the page is enough.
  await hall.locator('.banner').click()
  await music(phone).toBe('plays')
})

test("a pigeon's pictures open in the viewer, and the search finds the hall's people", async () => {
  const phone = await startPhone()
  await phone.open('vexa_king_dove_main')
  const hall = phone.screen('vexa_king_dove_sub')
  await hall.getByText('第11名').click()
  await phone.screen('vexa_king_dove_detail_sub').locator('.van-swipe').click()
  await phone.screen('photo_swipe_view').getByText('2026公棚鸽王赛(秋赛)第11名').waitFor()
  await phone.back()
  await eventually(phone.pages).not.toContain('photo_swipe_view')
  await phone.back()

  const { owner } = birdsOf('league', 2026)[0]!
  await hall.getByText('搜索鸽王殿堂').click()
  await phone.screen('vexa_king_dove_search_main').getByRole('searchbox').fill(owner.name)
  await phone.screen('vexa_king_dove_search_sub').getByText('公棚鸽王赛_冠军').click()
  await phone.screen('vexa_king_people_sub').getByText('2026年公棚鸽王赛(秋赛)获奖鸽').waitFor()
  // The field was filled with the owner's name, but the detail is requested by account and with an
  // empty year.
  expect(phone.sent('league-hall-people-detail.html')).toEqual([
    { keyword: owner.account, year: '', type: '1' },
  ])
  await icon(phone.screen('vexa_king_people_main')).click()
  await music(phone).toBe('silent')
})
