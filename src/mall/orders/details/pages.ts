import type { FromData } from '@/core/from_data'

interface OrderExtras {
  orderKey: string
  FromData?: FromData | null
}

declare module '@/core/windows' {
  interface PageExtras {
    'mall/order/wait_payment_order': OrderExtras
    /** `PayType` only chooses the first request; the answer says what state the order is in. */
    'mall/order/order_detail_by_finish': OrderExtras & {
      PayType?: number
      OrderStatus?: number
      itemIndex?: number
    }
    'mall/order/order_detail_by_integral': OrderExtras
  }
}
