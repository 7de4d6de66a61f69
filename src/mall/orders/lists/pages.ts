/*
 * Types the extras of the order list windows. `GoodsOfOrder` serves both the goods sheet and the
 * `ShowGoodsListView` event, so a change to it affects the two alike.
 */
import type { Figure } from '@/core/format'
import type { FromData } from '@/core/from_data'
import type { OrderGoods } from '../records/mall_order'
import type { OrderTab } from './order_list'

interface GoodsOfOrder {
  productList: OrderGoods[]
  orderKey: string
  nPayType: Figure
  nOrderStatus: Figure
  /** Leads the order's events back to the list. */
  FromData?: FromData | null
}

declare module '@/core/windows' {
  interface PageExtras {
    'mall/order/order_list_main': {
      OrderCate?: 'normal' | 'integral'
      /**
       * The name of a tab, such as 'wait', unlike the numeric `nOrderStatus` above.
       */
      OrderStatus?: OrderTab
      FromData?: FromData | null
    }
    'mall/order/order_list_normal': { OrderStatus?: OrderTab }
    'mall/order/order_list_integral': Record<never, never>
    'mall/order/half_order_goods_list': GoodsOfOrder
  }
  interface PageEvents {
    ShowGoodsListView: GoodsOfOrder
  }
}
