export interface WalletTradeRecord {
  id: number | string
  name: string
  /** Negative for an expense. */
  amount: number | string
  /** In lists only. */
  bIncom?: boolean | number
  left_amount: number | string
  create_time: number
  out_trade_no?: string
}

export interface WalletFreezeRecord {
  name: string
  amount: number | string
  unfreeze_time: number | string
  out_trade_no: string
}

/** The `unfreeze_time` of money that a dispute holds. */
export const FROZEN_BY_DISPUTE = 4070880001

export const MOST_AT_ONCE = 1000000

export const isTopUpAmount = (text: string) =>
  /^(0|[1-9]\d*)(\.\d{1,2})?$/.test(text) && Number(text) >= 0.01 && Number(text) <= MOST_AT_ONCE
