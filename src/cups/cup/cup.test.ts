/*
 * Checks the cup helpers on plain data: which links and label a race gets, which season a time
 * belongs to, and how station records add up and sort.
 */
import { expect, test } from 'vitest'
import { seasonOf } from './cup_points'
import { choiceOf, linkLabelOf, linksOf } from './cup_race'
import { formatChinaCupDetailInfo } from './score_record'

// The replay counts only once a race has ended, as number or text. In the last row the label
// prefers arrival data, while the choices put the video first.
test.each([
  [2, {}, '', []],
  [2, { url: 'data', btn_url: 'replay' }, '报到数据', ['报到直播 data']],
  [4, { url: 'data', live_url: 'live' }, '视频直播', ['视频直播 live', '报到直播 data']],
  ['3', { btn_url: 'replay', live_url: 'live' }, '回放', ['回放 replay']],
  [3, { btn_url: 'replay', url: 'data' }, '报到', ['回放 replay', '报到 data']],
])('a race of status %j with %j', (raceStatus, links, label, choices) => {
  const race = { title: '决赛', raceStatus, ...links }
  expect(linkLabelOf(race)).toBe(label)
  expect(linksOf(choiceOf(race)).map(({ label, url }) => `${label} ${url}`)).toEqual(choices)
})

test('a season is the year in China', () => {
  // In UTC this is still 16:00 on 31 December 2025.
  const newYear = Date.parse('2026-01-01T00:00:00+08:00') / 1000
  expect([newYear - 1, `${newYear}`].map(seasonOf)).toEqual([2025, 2026])
})

test('stations count their base once, and stand by their sums within the years', () => {
  // 甲 in 2021 makes 10 + 5 + 2 + 3 = 20: the later base of 99 is ignored. 乙 and 丙 tie at 0.3 after
  // rounding and keep their order.
  const years = formatChinaCupDetailInfo([
    { year: 2019, station: '甲', base: '10', homing_base: '5', integral: '0.125' },
    { year: '2021', station: '乙', base: '', integral: 0.3 },
    { year: 2021, station: '丙', base: 0.1, integral: 0.2 },
    { year: 2021, station: '甲', base: 10, homing_base: 5, integral: 2 },
    { year: 2021, station: '甲', base: 99, homing_base: 5, integral: 3 },
  ])
  expect(
    years.map(({ year, stations }) => [
      year,
      ...stations.map(({ info, sum, pigeons }) => `${info.station} ${sum} ${pigeons.length}`),
    ]),
  ).toEqual([
    ['2021', '甲 20 2', '乙 0.3 1', '丙 0.3 1'],
    ['2019', '甲 15.125 1'],
  ])
})
