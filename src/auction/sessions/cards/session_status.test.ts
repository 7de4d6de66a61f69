/*
 * Runs `sessionStatus` and `liveMark` over the same topics with the clock set sixty days before
 * one shared moment, so that the limits for the end and the start are each met exactly and then
 * passed by one second.
 */
import { afterEach, expect, test, vi } from 'vitest'
import type { TopicInfo } from '@/auction/lots/topic_info'
import { liveMark, sessionStatus } from './session_status'

const DAY = 86400
const MOMENT = new Date(2027, 2, 5, 9, 30).getTime() / 1000

afterEach(() => vi.useRealTimers())

test.each<[Partial<TopicInfo>, string | undefined, string]>([
  [{ status: 3, interval_times: 180 * DAY }, '03月05日 结束', ''],
  [{ status: 3, interval_times: 180 * DAY + 1, seller: { b_live: true } }, '结束时间待定', '商家直播'],
  [{ status: 3, auction_type: 2 }, '03月05日 结束', '现场直播'],
  [{ status: 2, auction_type: 2, seller: { b_live: true } }, '03月05日 09:30 开始', ''],
  [{ status: 2, start_time: MOMENT + 1 }, '开始时间待定', ''],
  [{ status: 4, auction_type: 2 }, '已结束', ''],
  [{ status: 1 }, undefined, ''],
])('sixty days before, %j reads %s', (fields, text, mark) => {
  // Exactly sixty days ahead still shows a date, and `MOMENT + 1` is the first start that reads as
  // undecided.
  vi.setSystemTime((MOMENT - 60 * DAY) * 1000)
  const topic = { auction_type: 1, start_time: MOMENT, end_time: MOMENT, ...fields } as TopicInfo
  expect([sessionStatus(topic)?.text, liveMark(topic)]).toEqual([text, mark])
})
