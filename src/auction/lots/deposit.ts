import { multiplyMoney, type Amount } from '@/core/money'

/** A deposit of `value1` covers a bid of `value2`. */
export interface DepositRow {
  value1: number
  value2: number
  /** The deposit for each yuan, where it isn't the quotient. */
  percentage?: number
}

/** A lot's `auction_ratio`. Every function below gives nothing for one that has no row. */
type Index = number | string | null | undefined

const DEFAULT_ROW = 5

export const AuctionDepositRatio: (DepositRow | undefined)[] = [
  undefined,
  ...[1, 2, 3, 4, 5, 1.5, 2.5, 3.5, 4.5, 1.25].map((value2) => ({ value1: 1, value2 })),
  { value1: 1, value2: 1.66, percentage: 0.6 },
]

export const GetAuctionDeposit = (index?: Index) => AuctionDepositRatio[Number(index) || DEFAULT_ROW]

export function GetAuctionRatio(index?: Index) {
  const row = GetAuctionDeposit(index)
  return row && (row.percentage || row.value1 / row.value2)
}

export function GetNeedDeposit(price: Amount, index?: Index) {
  const ratio = GetAuctionRatio(index)
  return ratio && multiplyMoney(price, ratio)
}

export const GetAuctionRationPercentage = (index?: Index) => GetNeedDeposit(100, index)

/** Turns a balance into the highest bid that it covers. */
export function GetAuctionScale(index?: Index) {
  const row = GetAuctionDeposit(index)
  return row && multiplyMoney(row.value2, 1 / row.value1)
}

/** How high a user can bid, not rounded. The deposit of the user's own leading bid counts too. */
export function bidLimit(balance: Amount, index?: Index, ownLeadingBid: Amount = 0) {
  const scale = GetAuctionScale(index)
  return scale && Number((Number(balance ?? 0) * scale + Number(ownLeadingBid)).toFixed(4))
}

/** The line below a bid button. */
export function depositText(index?: Index) {
  const row = GetAuctionDeposit(index)
  if (!row) return '未拍到全额退还'
  return `保证金比例${row.value1}:${row.value2}(${GetAuctionRationPercentage(index)}%)，未拍到全额退还`
}
