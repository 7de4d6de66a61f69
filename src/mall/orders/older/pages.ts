/*
 * Extras of the older search and `kdniao` windows, and `PaymentOrder`, an event without data.
 */
import type { FromData } from '@/core/from_data'

declare module '@/core/windows' {
  interface PageExtras {
    order_myorder_search: { FromData?: FromData | null; From?: string; FromViewId?: string }
    order_myorder_search_sub: Record<never, never>
    kdniao: Record<never, never>
  }
  interface PageEvents {
    PaymentOrder: void
  }
}
