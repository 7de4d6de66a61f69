/*
 * Tests what each kind of card says about a lot. A row names a variant and the fields that matter;
 * the test joins the status word, time, mark, price and standing of the bid into one string,
 * leaving out what is empty.
 */
import { localTimeStamp } from '@/core/format'
import { expect, test } from 'vitest'
import type { AuctionGoods } from '../auction_goods'
import { cardVariants, type CardVariant } from './card_variants'

const DAY = 86400
/**
 * `as const` keeps the status a literal 1, which the lot's type demands.
 */
const soon = { status: 1, start_time: localTimeStamp() + DAY } as const
/**
 * One day past the 60 after which a start counts as not yet fixed.
 */
const far = { status: 1, start_time: localTimeStamp() + 61 * DAY } as const

// The same lot can read differently: with status 3 and two bids the session card names a deal
// price, while the mall card does so only for 4 and 5. The double card cuts the last three
// characters of the amount, so 99.999, first rounded to 100.00, shows as 100.
test.each<[keyof typeof cardVariants, Partial<AuctionGoods>, string]>([
  ['session', { status: 5, auction_number: 0 }, '拍卖结束 出价25万'],
  ['session', { status: '3', auction_number: 2 }, '拍卖结束 成交价25万'],
  ['session', { ...soon, only_view: 1 }, '出价25万'],
  ['session', { status: 2, interval_times: 181 * DAY }, '拍卖中 结拍时间待定 出价25万'],
  ['helper', soon, '未开始 250000.5'],
  ['follow', { status: 1 }, '未开始 当前：25万'],
  ['follow', { status: 3, auction_number: 0 }, '拍卖结束 当前：25万'],
  ['bid', { status: 4, offer: { status: 2, price: 1 } }, '拍卖结束 成交价：25万 竞拍失败'],
  ['bid', { status: 2, offer: { status: 2, price: 1 } }, '拍卖中 当前：25万 竞拍出局'],
  ['older-bid', { status: 2, offer: { status: 2, price: 1 } }, '拍卖中 出局 当前出价：250000.5'],
  ['older-outcome', { status: 4, offer: { status: 3, price: 1 } }, '竞拍成功 当前出价：250000.5'],
  ['mall', { status: 3, auction_number: 2 }, '已结束 出价：250000.50'],
  ['mall', far, '未开始 开始时间待定 出价：250000.50'],
  ['mall-double', soon, '未开始 出价:250000'],
  ['mall-double', { status: 4, curr_price: 99.999 }, '已结束 成交价:100'],
])('the %s card of %o', (name, given, text) => {
  const variant: CardVariant = cardVariants[name]
  // The row's fields come last and override the defaults, a running lot at 250000.5.
  const lot: AuctionGoods = { unique_key: 'a', name: '', status: 2, curr_price: 250000.5, ...given }
  const { word, time, mark } = variant.status(lot)
  const price = variant.label(lot) + variant.amount(lot.curr_price)
  expect([word, time, mark, price, variant.offer?.(lot).standing].filter(Boolean).join(' ')).toBe(text)
})
