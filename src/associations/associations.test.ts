/*
 * Tests the association helpers on awkward input: numbers that come as text, damaged storage,
 * missing fields and values right at a limit. The history tests go through the real storage
 * functions and set their own starting value first; the others call plain functions.
 */
import { expect, test } from 'vitest'
import { inListOrder, type AssocData } from './membership/membership'
import { cardFact, coordinateText, genderText, jsGetAge } from './members/person'
import { onGetNewsType, relativeTime } from './news/manager_news'
import { smsCount, telsOf } from './sms/group_sms'
import { lastVisited, saveVisit } from './units/browse_history'
import { plusStorageGetItem, plusStorageSetItem } from '@/core/storage'
import { timesToDateString } from '@/core/format'

test('my associations: the main one, joined, followed, applied, each once', () => {
  // The entries start out of order and mix text and number statuses, so the sort can't rely on
  // either. The one with status 0 must drop out.
  const my = Object.entries({ applied: '6', none: 0, followed: 4, joined: 7, main: '5' }).map(
    ([number, status]): AssocData => ({ number, name: '', status, main: number === 'main' ? '1' : 0 }),
  )
  expect(inListOrder(my).map(({ number }) => number)).toEqual(['main', 'joined', 'followed', 'applied'])
})

test.each(['{"a":1}', 'not JSON', '[null]'])('a history that held %s keeps each visit once', (stored) => {
  plusStorageSetItem('AssocHistory', stored)
  // The first number is visited again at the end: it must move to the front, not appear twice.
  // Three entries are stored, yet `lastVisited` gives only the latest two.
  for (const number of ['010000', '020000', '030000', '010000'])
    saveVisit({ kind: 'association', number, name: '甲' })
  expect(lastVisited('association')).toEqual(['010000', '030000'])
  expect(JSON.parse(plusStorageGetItem('AssocHistory')!)).toHaveLength(3)
})

test('each kind has its own history, where a number equals its text', () => {
  plusStorageSetItem('LoftHistory', '[{"LoftNumber":7},{"LoftNumber":12}]')
  saveVisit({ kind: 'gp', number: '12', name: '云栖' })
  // The stored number 12 and the visited text "12" are the same loft, so the old entry is replaced
  // at the front, while 7 keeps its stored form.
  expect(plusStorageGetItem('LoftHistory')).toBe('[{"LoftNumber":"12","LoftName":"云栖"},{"LoftNumber":7}]')
  expect(lastVisited('club')).toEqual([])
})

// The third and fourth rows show that the month decides before the day: on 31 March someone born
// on 1 April is still 34, and on 1 March someone born on 28 February is already 35.
test.each([
  ['1990-03-15', '2025-03-14', 34],
  ['1990-03-15', '2025-03-15', 35],
  ['1990-04-01', '2025-03-31', 34],
  ['1990-02-28', '2025-03-01', 35],
  ['2025-12-01', '2025-03-15', 1],
  ['2026-01-01', '2025-03-15', -1],
])('born on %s, on %s one is %i', (birthday, today, age) => {
  // A date with a time is read as local. A bare date would be read as UTC and could fall on the
  // day before.
  expect(jsGetAge(new Date(`${birthday}T12:00`), new Date(`${today}T12:00`))).toBe(age)
})

test("what a person's record lacks is not made up", () => {
  expect(['m', 'f', '', null].map(genderText)).toEqual(['男', '女', '--', '--'])
  expect(['H12345678', '1'.repeat(15), undefined].map((id) => cardFact(id)[0])).toEqual([
    '港澳回乡证',
    '身份证号',
    '身份证号',
  ])
  // The degrees mix text and number, and the minute of 0 must still be printed.
  const house = { longitude_degree: '116', latitude_degree: 40, latitude_minute: 0, latitude_second: 8 }
  expect(coordinateText(house, 'latitude')).toBe('40度0分8秒')
  // The latitude is complete, but a longitude of 0 makes the whole position count as missing.
  expect(coordinateText({ ...house, longitude_degree: '0' }, 'latitude')).toBe('')
})

test("the managers' lists name an article's first column and its age", () => {
  expect([3, 96, 16, undefined].map(onGetNewsType)).toEqual(['公告', '规程', '', ''])
  const now = Math.floor(Date.now() / 1000)
  // 5400 seconds are an hour and a half, rounded down; being mid-hour, the result holds even if a
  // second passes during the test. A full day switches to the date.
  expect([0, now - 5400, now - 86400].map(relativeTime)).toEqual([
    '',
    '1小时前',
    timesToDateString(now - 86400, 'MM-dd hh:mm'),
  ])
})

test('an SMS has 70 characters, and recipients keep their places', () => {
  expect([0, 70, 71, 140, 141].map(smsCount)).toEqual([0, 1, 2, 2, 3])
  // The key 1 is the recipient's index in the list; the empty places around it are skipped but not
  // closed up.
  expect(telsOf([null, { name: '甲', tel: '137' }, null])).toEqual({ 1: '甲(137)' })
})
