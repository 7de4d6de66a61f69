/*
 * Turns a lot's deposit ratio and the user's bid limit into display text. Both ratio texts are
 * empty when `GetAuctionDeposit` has no row for the index.
 */
import type { Figure } from '@/core/format'
import { moneyText } from '@/core/money'
import type { AuctionBidRecord } from '@/auction/lots/auction_goods'
import { GetAuctionDeposit, GetAuctionRationPercentage } from '@/auction/lots/deposit'

/** "1:5，20%", or for a button "1:5(20%)"; empty for a lot whose ratio the app doesn't know. */
export function ratioText(index?: Figure, { bracketed = false } = {}) {
  const row = GetAuctionDeposit(index)
  const percent = `${GetAuctionRationPercentage(index)}%`
  return row ? `${row.value1}:${row.value2}${bracketed ? `(${percent})` : `，${percent}`}` : ''
}

export function ratioNote(index?: Figure) {
  const row = GetAuctionDeposit(index)
  if (!row) return ''
  // A percentage of 20 becomes 0.2 yuan here.
  const amount = moneyText(GetAuctionRationPercentage(index)! / 100)
  return `3、此次竞拍保证金比例为${row.value1}:${row.value2}，即每出价${row.value1}元，需要扣除账户余额里${amount}元保证金。`
}

/**
 * Bids come newest first, so 0 means that another user leads or nobody has bid.
 */
export const ownLeadingPrice = (bids?: AuctionBidRecord[] | null) => (bids?.[0]?.self ? bids[0].price : 0)

/**
 * Rounded down, so that it never promises more than the limit: 1234.9 shows as ￥1234.
 */
export const limitText = (limit?: number) => (limit === undefined ? '--' : `￥${Math.floor(limit)}`)
