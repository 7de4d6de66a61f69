import { afterEach, expect, test, vi } from 'vitest'
import {
  Format,
  formatPhone,
  getLocalDateText,
  GetRemainingTime,
  localTimeToEndTime,
  moneyFormat,
  timesToDateString,
  timeToDay,
  timeToSurplusString,
  videoLengthText,
} from './format'

afterEach(() => void vi.useRealTimers())

test.each([
  ['yyyy-MM-dd hh:mm:ss.S', '2006-07-02 08:09:04.423'],
  ['yy-M-d h:m:s q', '06-7-2 8:9:4 3'],
  ['MM月dd日 hh:mm', '07月02日 08:09'],
  ['MM/MM', '07/MM'],
])('date pattern %s', (pattern, text) => {
  expect(Format(new Date(2006, 6, 2, 8, 9, 4, 423), pattern)).toBe(text)
})

test('server times are seconds, as numbers or texts', () => {
  const time = new Date(2024, 1, 29, 23, 5).getTime() / 1000
  expect([timesToDateString(time), timesToDateString(`${time}`, 'MM.dd'), timesToDateString(null)]).toEqual([
    '2024-02-29 23:05',
    '02.29',
    '',
  ])
  expect(timesToDateString(0)).toBe(Format(new Date(0), 'yyyy-MM-dd hh:mm'))
})

test('the date text ends with the weekday', () => {
  vi.useFakeTimers({ now: new Date(2024, 5, 2, 7, 8, 9) })
  expect(getLocalDateText()).toBe('2024年06月02日 07:08:09 星期天')
})

test.each([
  [90061, undefined, undefined, '剩：01天01时01分01秒'],
  [3599, undefined, false, '剩：59分59秒'],
  [86400, undefined, false, '剩：01天00时00分00秒'],
  [0, 'hh:mm:ss', undefined, '00:00:00'],
  [59, 'dd:hh:mm:ss', false, '00:59'],
  [90000, 'hh:mm:ss', undefined, '25:00:00'],
  ['7325', 'mm分ss秒', undefined, '122分05秒'],
])('%s seconds left in %s, zero days and hours shown: %s', (seconds, pattern, showZero, text) => {
  expect(timeToSurplusString(seconds, pattern, showZero)).toBe(text)
})

test('remaining days', () => {
  vi.useFakeTimers({ now: 1_700_000_000_400 })
  expect([GetRemainingTime(180305), GetRemainingTime('59'), localTimeToEndTime(1_700_003_600)]).toEqual([
    '剩2天2小时5分5秒',
    '剩0分59秒',
    '1小时0分0秒',
  ])
  expect([3600, 3540, 30, 86400].map(timeToDay)).toEqual(['1小时0分', '59分', '1分', '1天0小时0分'])
})

test('amounts and phone numbers', () => {
  expect([100000, 100001, '250000.5', '99.5'].map(moneyFormat)).toEqual([100000, '10万', '25万', 99.5])
  expect(['13812345678', '138-12345678', '138123456789', ''].map(formatPhone)).toEqual([
    '138-1234-5678',
    '138-12345678',
    '138123456789',
    '',
  ])
})

test('the length of a video', () => {
  expect([59.9, 60, '75', 6000].map(videoLengthText)).toEqual(['00′59″', '01′', '01′15″', '100′'])
})
