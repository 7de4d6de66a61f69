/*
 * Checks the rules of both generations of live management without drawing a page: the form's
 * checks and bodies, then the older list's conditions and buttons.
 */
import { expect, test } from 'vitest'
import { encodeForm } from '@/core/exchange'
import { closedLive, formOf, openLive } from './lives/live_form'
import type { LiveInfo } from './lives/own_live'
import {
  obstacleOf,
  personalOperations,
  unitOperations,
  wholeMinutes,
  type Operation,
} from './older/legacy_live'

/**
 * Every field is filled, so a test can spoil one and see that one alone fail. The category is a
 * string, which `categoryOf` turns into the number 2.
 */
const live: LiveInfo = {
  live_category: '2',
  live_company: '晨飞俱乐部',
  title: '司放',
  cover: '/cover.jpg',
  start_time: 1800000000,
  show: true,
  status: 5,
  desc: '介绍',
  vod_url: '<iframe></iframe>',
  is_close: false,
}

test.each([
  ['an open replay', openLive, 5],
  ['an open banned live', openLive, 4],
  ['a closed announcement', closedLive, 1],
  ['a closed banned live', closedLive, 4],
] as const)('%s asks for a status that its form offers', (_name, rules, status) => {
  // None of these statuses is in the form's own list, so `formOf` leaves it undefined.
  const failed = rules.checks(formOf(rules.statuses, { ...live, status })).filter(([failed]) => failed)
  expect(failed).toEqual([[true, '请选择直播状态']])
})

test('what the form has hidden is not sent', () => {
  const form = formOf(closedLive.statuses, live)
  expect(openLive.body(form)).toMatchObject({ live_category: 2, live_company: '晨飞俱乐部' })
  // Category 0 makes both fields undefined, and the encoded form then names neither.
  expect(encodeForm(openLive.body({ ...form, live_category: 0 }))).not.toContain('live_')
  expect(closedLive.body(form)).toEqual({ show: true, status: 5, vod_url: live.vod_url })
  expect(closedLive.body({ ...form, status: 3 })).toEqual({ show: true, status: 3 })
})

test('the older list wants every live ended and a whole hour', () => {
  const lives = (status: number) => [{ unique_key: 'a', title: '', create_time: 0, status }]
  // A banned live, 4, blocks as well, and this is told before the lack of minutes.
  expect(obstacleOf(lives(4), 59)).toMatch('请先结束直播')
  expect(obstacleOf(lives(3), 59.9)).toMatch('不足60分钟')
  expect(obstacleOf(lives(3), 60)).toBeUndefined()
  // Rounding down takes -12.5 to -13, so overtime shows as 13.
  expect([12.5, -12.5].map(wholeMinutes)).toEqual([12, 13])
})

test.each([
  [2, '结束 禁止 (允许)', '结束 暂停'],
  [3, '(结束) (禁止) (允许)', '(结束) (开始)'],
  [4, '结束 (禁止) 允许', '结束 开始'],
])('the older details in status %i offer %s, or %s', (status, unit, personal) => {
  // Disabled buttons are put in brackets, and 直播 is cut from each label to keep the table short.
  const drawn = (operations: Operation[]) =>
    operations.map(({ text, disabled }) => (disabled ? `(${text})` : text).replace('直播', '')).join(' ')
  expect([drawn(unitOperations(status)), drawn(personalOperations(status))]).toEqual([unit, personal])
})
