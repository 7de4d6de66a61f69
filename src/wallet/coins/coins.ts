/*
 * Types alone for the coin data, with no runtime code: a summary, a package on sale and a dated
 * record with the amount left.
 */
import type { JumpTarget } from '@/navigation/jump'

export interface CoinSummary {
  dcoin_amount?: number
  /** Coins can be bought. */
  recharge?: boolean
  rule?: JumpTarget
}

export interface CoinPackage {
  id: number | string
  name: string
  /** Its price in yuan. */
  amount: number | string
}

export interface CoinRecord {
  name: string
  bIncome: boolean | number
  amount: number | string
  create_time: number
  left_amount: number | string
}
