/*
 * Types a membership fee's order and merges the two pages of its payment into the window types;
 * only association_cost is handed the order.
 */
import type { FromData } from '@/core/from_data'
import type { PaymentData } from '@/wallet/checkout/checkout_records'

/** The order of a membership fee. */
export interface CostData extends PaymentData {
  name?: string
  start?: number
  end?: number
  desc?: string
  out_trade_no?: string
}

declare module '@/core/windows' {
  interface PageExtras {
    association_cost: { CostData: CostData; FromData?: FromData | null }
    association_cost_sub: Record<never, never>
  }
}
