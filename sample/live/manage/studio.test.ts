/*
 * Checks the accounting of streaming time and the rules for replays and new lives, with a fresh
 * sample for each test. Requests go in as the organiser, whose studio comes furnished with past
 * lives and one open live for the tests to build on. Hours are passed by advancing the sample's
 * clock.
 */
import { expect, onTestFinished, test } from 'vitest'
import type { LiveInfo } from '../../../src/live/manage/lives/own_live'
import { HOUR } from '../../kit'
import portals from '../../lofts/portals'
import { Sample } from '../../sample'
import { lofts } from '../../world'
import lives, { streamOfLive } from '../lives'
import { ORGANISER } from './applications'
import ownLives from './own_lives'
import { studioOf } from './studio'

function start() {
  const sample = new Sample([lives, ownLives, portals])
  onTestFinished(() => sample.close())
  const post = (path: string, form = {}) =>
    sample.handle('POST', path, form, { ...sample.session(), account: ORGANISER })!
  // `studio` is a function because each look-up settles the running push; a studio held on to
  // could show old figures.
  return { sample, post, studio: () => studioOf(sample, sample.findUser(ORGANISER)!) }
}

test('a push uses time until there is none, also what is bought meanwhile and after the live is closed', () => {
  const { sample, studio } = start()
  const own = studio().openLive!
  studio().seconds = HOUR
  expect(streamOfLive(sample, own.live).state).toBe('cut')
  sample.play('encoder starts', ORGANISER)
  expect(streamOfLive(sample, own.live).state).toBe('on')
  // Half an hour is used and half is left; 60 minutes more make 90. The encoder goes on after the
  // close, so all of it, 2 hours in total, is used well before the 5 hours are over.
  sample.clock.advance(HOUR / 2)
  studio().addTime(60, '购买')
  studio().close(own)
  sample.clock.advance(5 * HOUR)
  expect([studio().seconds, own.seconds, studio().expenses[0]!.duration]).toEqual([0, 2 * HOUR, 2 * HOUR])
})

test('a replay that is ended keeps its code, and plays again', () => {
  const { post, sample, studio } = start()
  const { key } = studio().lives.find(({ live }) => live.status === 5)!.live
  const session = { ...sample.session(), account: ORGANISER }
  const code = () =>
    (sample.handle('GET', `live-edit-info-${key}.html`, {}, session)!.data as LiveInfo).vod_url
  const before = code()
  expect(before).toContain('<video')
  // The form has no `vod_url`, so the code stays.
  post(`live-edit-${key}.html`, { show: '1', status: '3' })
  expect(code()).toBe(before)
})

test("a second live waits for the open one, and is listed with its loft's films when it is shown", () => {
  const { post, studio } = start()
  const form = {
    title: '新直播',
    live_category: '1',
    live_company: lofts[0]!.name,
    cover: 'http://a/static/b.jpg',
    start_time: '2030-01-01 08:00',
    show: '1',
    status: '1',
    desc: '介绍',
  }
  expect(new Set(studio().lives.map(({ live }) => live.status)).size).toBe(5)
  // The furnished trial live is still open, so a new one is refused until that is closed.
  expect(post('live-create.html', form).code).toBe(108)
  post(`live-close-${studio().openLive!.live.key}.html`)
  expect(post('live-create.html', form).code).toBe(0)
  const titles = (path: string, number?: string) => JSON.stringify(post(path, { number }).data)
  const listed = () => titles('live-list-1.html')
  expect(listed()).toContain('新直播')
  expect(titles('gp-video.html', lofts[0]!.key)).toContain('新直播')
  expect(titles('gp-video.html', lofts[1]!.key)).not.toContain(lofts[0]!.name)
  post(`live-edit-${studio().openLive!.live.key}.html`, { ...form, show: '0' })
  expect(listed()).not.toContain('新直播')
})
