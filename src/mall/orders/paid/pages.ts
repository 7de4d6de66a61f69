import type { PaidExtras } from '@/wallet/payment/pages'

declare module '@/core/windows' {
  interface PageExtras {
    'mall/order/order_payment_success': PaidExtras & {
      /** False for what the mall's order list leaves out, such as live time. */
      inMyOrders?: boolean
    }
    mall_payfor_success: { From?: string; ordernum?: string; Balance?: boolean; unique_key?: string }
  }
  interface PageEvents {
    /** The raffle has drawn with the ticket that was tapped last. */
    RefreshTicketStatus: void
  }
}
