/*
 * Tests the rules for a lot's times, bids and deposit at their limits. Figures come as numbers in
 * some rows and as strings in others, because the code has to take both.
 */
import { localTimeStamp } from '@/core/format'
import { expect, test } from 'vitest'
import {
  bidderName,
  bidStanding,
  fixedEndText,
  secondsToCount,
  startText,
  type AuctionBidRecord,
} from './auction_goods'
import { bidLimit, depositText, GetAuctionRationPercentage, GetAuctionScale, GetNeedDeposit } from './deposit'

const DAY = 86400

test('a start beyond 60 days is not yet fixed, and a lot for show has none', () => {
  const start = (ahead: number, only_view = 0) =>
    startText({ start_time: localTimeStamp() + ahead, only_view }, 'yyyy', '待定')
  expect(start(60 * DAY)).toMatch(/^\d{4}$/)
  // Two seconds over the limit, not one, so the start still lies beyond 60 days if the clock ticks
  // before the check.
  expect([start(60 * DAY + 2), start(DAY, 1)]).toEqual(['待定', ''])
})

// Exactly 180 days still counts down; one second more is pending. A lot that closes on site goes
// by `view_interval_times` alone, so 200 days in the other field don't matter in the third row.
test.each([
  [{ interval_times: 180 * DAY }, '', 180 * DAY],
  [{ interval_times: `${180 * DAY + 1}` }, '待定', false],
  [{ b_scene_end: true, interval_times: 200 * DAY, view_interval_times: DAY }, '06-18\u00a0现场结拍', false],
  [{ b_scene_end: true, interval_times: DAY, view_interval_times: 200 * DAY }, '待定', false],
])('the end of %o', (times, text, seconds) => {
  // Months count from 0, so 5 is June.
  const lot = { ...times, status: '2', end_time: new Date(2027, 5, 18, 12).getTime() / 1000 }
  expect([fixedEndText(lot, '待定'), secondsToCount(lot)]).toEqual([text, seconds])
})

// A bid in the room hides the account and the mark for the user's own bid; a missing status reads
// as a deal.
test.each([
  [{ offer_type: 1, self: true, status: '1' }, '138****1(您)', '领先'],
  [{ offer_type: '2', self: true, status: 2 }, '现场出价', '出局'],
  [{ offer_type: 1 }, '138****1', '成交'],
])('the bid %o', (given, name, standing) => {
  const bid: AuctionBidRecord = { account: '138****1', price: 1, create_time: 1, ...given }
  expect([bidderName(bid), bidStanding(bid)]).toEqual([name, standing])
})

// Each row gives the percentage, the deposit on 1000 and the scale. No index means row 0, and row
// 12 doesn't exist. Row 11 expects 1.66 although 100 / 60 is 1.666…, so this figure is not rounded
// up.
test.each([
  [undefined, 20, 200, 5],
  [0, 20, 200, 5],
  ['3', 33.33, 333.33, 3],
  [6, 66.67, 666.67, 1.5],
  [8, 28.57, 285.71, 3.5],
  [9, 22.22, 222.22, 4.5],
  [10, 80, 800, 1.25],
  [11, 60, 600, 1.66],
  [12, undefined, undefined, undefined],
])('deposit row %s', (index, ...figures) => {
  expect([GetAuctionRationPercentage(index), GetNeedDeposit(1000, index), GetAuctionScale(index)]).toEqual(
    figures,
  )
})

test('the limit counts the own leading bid, and a row that is unknown has no figures', () => {
  // 1000 × 1.66 = 1660, and 100.1 × 3 + 500 = 800.3.
  expect([bidLimit('1000.00', 11), bidLimit(100.1, 3, '500'), bidLimit(1000, 12)]).toEqual([
    1660,
    800.3,
    undefined,
  ])
  expect([depositText(11), depositText(12)]).toEqual([
    '保证金比例1:1.66(60%)，未拍到全额退还',
    '未拍到全额退还',
  ])
})
