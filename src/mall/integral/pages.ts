/*
 * Declares what the pages of the points mall are opened with, merged as types into
 * `@/core/windows`. Pages built on `Return` may also be given a `FromData`, which can be null or
 * left out.
 */
import type { FromData } from '@/core/from_data'
import type { PointsExchangeResult } from './exchange'

type NoExtras = Record<never, never>
type Return = { FromData?: FromData | null }

declare module '@/core/windows' {
  interface PageExtras {
    'mall/integral/integral_mall_index': Return
    'mall/integral/integral_goods_detail': Return & { GoodsId: string }
    'mall/integral/integral_exchange_confirm': Return & { GoodsKey: string; GoodsType?: number | string }
    'mall/integral/integral_exchange_success': Return & {
      /**
       * The result of the exchange is handed over whole; its fields are all optional, so the page
       * must cope without any of them.
       */
      orderInfo: PointsExchangeResult
      goodsType?: number | string
      /** False hides the order and the way to it. */
      CanReturnOrderList?: boolean
    }
    'mall/integral/my_wallet_integral': NoExtras
    'mall/integral/gain_integral_list': NoExtras
    'mall/integral/my_integral_transaction_detail': NoExtras
  }
}
