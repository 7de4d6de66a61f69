import type { FromData } from '@/core/from_data'
import type { ConfirmOrder } from './confirm_order'

interface GiftExtras {
  GoodsId: string
  FromData?: FromData | null
}

declare module '@/core/windows' {
  interface PageExtras {
    /** `OrderData` is the answer that has started the order, a `ConfirmOrder`. */
    'mall/order/order_submit_by_normal': { OrderData: object; FixedBuy?: boolean; FromData?: FromData | null }
    'mall/order/half_order_select_gift': GiftExtras
    half_select_gift_list: GiftExtras
  }
  interface PageEvents {
    RefreshSelectGiftGoods: ConfirmOrder
  }
}
