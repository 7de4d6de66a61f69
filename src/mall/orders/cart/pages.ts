/*
 * Types the optional extras with which the `shopping_cart` window is opened.
 */
import type { EventName } from '@/runtime'

declare module '@/core/windows' {
  interface PageExtras {
    shopping_cart: { GoodsUniqueKey?: string; From?: string; FromViewId?: string; RefreshEvent?: EventName }
  }
}
