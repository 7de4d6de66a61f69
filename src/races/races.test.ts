/*
 * Checks the small rules behind the race pages: which dates, stars, tabs and columns are shown,
 * and where a tap leads. Most cases are tables of input and expected output; only the ring taps
 * need the simulated phone, which is reset before each case.
 */
import { plusStorageSetItem } from '@/core/storage'
import { expect, test } from 'vitest'
import { phone } from '../../tests/phone'
import { firstStageOf, stageTabsOf } from './detail/match_details'
import { columnsOf } from './detail/race_tables'
import { starsOf } from './introduction/introduction'
import { liveAddressOf } from './live/live_data'
import { onClickPigeonFootring, timeRowOf } from './match_common'

/**
 * Seconds, as the server sends times. Months count from 0, so 2 is March.
 */
const noon = (day: number) => new Date(2026, 2, day, 12).getTime() / 1000
const times = { signup_start: noon(1), signup_end: noon(2), game_start_time: noon(3), game_end_time: noon(4) }

// A category of 0 and an empty status give way to race_category and race_status. Without any
// status the comparison with 2 is false, so the game dates are used.
test.each([
  [{ category: 2, status: 1 }, '收鸽时间：2026.03.01 - 2026.03.02'],
  [{ category: 0, race_category: '3', status: '', race_status: '1' }, '售环时间：2026.03.01 - 2026.03.02'],
  [{ category: 2, status: 2 }, '比赛时间：2026.03.03 - 2026.03.04'],
  [{ category: 1, status: 1 }, '比赛时间：2026.03.03 - 2026.03.04'],
  [{ category: 2 }, '比赛时间：2026.03.03 - 2026.03.04'],
  [{ game_start_time: undefined, game_end_time: null }, '比赛时间： - '],
])('the time row of %j', (race, text) => {
  expect(timeRowOf({ unique_key: 'k', ...times, ...race })).toBe(text)
})

test.each([
  [false, true, true, undefined],
  [undefined, undefined, true, undefined],
  ['true', 'true', true, 'look_pigeon_info'],
  [true, false, true, 'other_pigeon_details'],
  [true, undefined, true, 'other_pigeon_details'],
  [true, undefined, false, 'account_login'],
])('a ring with owner %s and self %s, logged in %s, opens %s', (owner, self, loggedIn, page) => {
  phone.reset()
  plusStorageSetItem('LoginState', `${loggedIn}`)
  onClickPigeonFootring('2026-01-0000001', owner, self)
  // The tapped page is the second window; it stays undefined when the tap opens nothing.
  expect(phone.windows[1]?.address.split('?')[0]).toBe(page)
})

test('a score has to exceed a step to get its stars', () => {
  // 4.01 doubles to 8.02, rounds up to 9, and (9 - 1) / 2 gives 4. 4.75 still gets 4.5 that way,
  // while 4.76 passes the early limit for 5.
  const scores = [undefined, 0, 0.2, 1, 1.01, '4.0', 4.01, 4.5, 4.75, 4.76, 7]
  expect(scores.map(starsOf)).toEqual([0, 0, 0.5, 0.5, 1, 3.5, 4, 4, 4.5, 5, 5])
})

test('only the results of a race of several stages have the combined tab', () => {
  const labels = (format: string, combined: boolean) =>
    stageTabsOf({ detail: { name: '', format }, game: [{ stage: -1, status: 2 }] }, combined).map(
      ({ label }) => label,
    )
  expect(labels('2', true)).toEqual(['资格赛', '多关赛(综)'])
  expect([labels('2', false), labels('1', true)]).toEqual([['资格赛'], ['资格赛']])
  // A race without stages still gets a stage and a status, both 0.
  expect(firstStageOf({ detail: { name: '' }, game: [] })).toEqual({ MatchStage: 0, MatchStatus: 0 })
})

test.each([
  ['signup', true, 1, '地区 足环号 赛鸽资料 报名时间'],
  ['collect', false, 3, '足环号 赛鸽资料 会员棚号 鸽棚坐标 集鸽时间'],
  ['result', true, 4, '足环号 赛鸽资料 归巢时间 飞行速度(米/分) 飞行时间(秒)'],
  ['result', false, '2', '足环号 赛鸽资料 会员棚号 鸽棚坐标 空距（KM） 归巢时间 飞行速度(米/分) 隶属协会'],
] as const)('the %s table, loft %s, type %s', (kind, isLoft, type, titles) => {
  // The first two columns stay in place, so the titles start at the third. Type "2" as text also
  // drops the flight time.
  const sliding = columnsOf(kind, isLoft, type).slice(2)
  expect(sliding.map(({ title }) => title).join(' ')).toBe(titles)
})

test('a live address says that the app asks', () => {
  // The question mark has to stand after the first character to count, so "?b" gets a second one.
  expect(['a', 'a?b', '?b'].map(liveAddressOf)).toEqual(['a?from=app', 'a?b&from=app', '?b?from=app'])
})
