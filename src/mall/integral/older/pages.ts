/*
 * Declares the parameters of the older points pages and their one event, as types merged into
 * `@/core/windows`.
 */
import type { FromData } from '@/core/from_data'
import type { PointsGoodsDetail } from '../points_goods'

type NoExtras = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    integral_product_detail_main: { GoodsId: string; FromData?: FromData | null }
    /**
     * This page and the coupon one below take the details already loaded, where
     * `integral_product_detail_main` takes only a key.
     */
    integral_goods_details: { DetailData: PointsGoodsDetail }
    integral_coupons_details: { DetailData: PointsGoodsDetail }
    personal_integral_active: NoExtras
    personal_integral_detail_main: NoExtras
    personal_integral_detail_sub: NoExtras
    personal_integral_progress_bar: NoExtras
    integral_gain_main: NoExtras
    integral_gain_sub: NoExtras
  }
  interface PageEvents {
    AddPersonalIntegral: void
  }
}
