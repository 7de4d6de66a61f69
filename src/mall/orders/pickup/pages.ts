/*
 * Extras of the windows where a pick-up is registered.
 */
import type { FromData } from '@/core/from_data'

declare module '@/core/windows' {
  interface PageExtras {
    'mall/order/order_site_fetch': {
      orderKey: string
      userName?: string
      userTel?: string
      /**
       * `openPickup` sets it when the pick-up has a `send_timeout`, that is, is registered
       * already.
       */
      Change?: boolean
      itemIndex?: number
      FromData?: FromData | null
    }
    auction_scene_receive_main: {
      OrderId: string
      ReceiveName?: string
      ReceiveTel?: string
      FromData?: FromData | null
    }
    auction_scene_receive_sub: Record<never, never>
  }
}
