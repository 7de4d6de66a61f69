/*
 * Types what the DNA pages are opened with and the events sent to them, by adding keys to two
 * interfaces of the windows module. It holds types alone and leaves nothing at runtime.
 */
import type { FromData } from '@/core/from_data'
import type { EventName } from '@/runtime'
import type { CouponChoice } from '@/wallet/coupons/pages'
import type { PaidExtras } from '@/wallet/payment/pages'
import type { DnaOrder, OrderTab } from './orders/dna_order'
import type { DnaProduct } from './products'
import type { ReportTab } from './reports/dna_report'

type NoExtras = Record<never, never>
/**
 * `FromData` may be left out or be null, so a reader has to cope with both.
 */
type Return = { FromData?: FromData | null }
type FormExtras = { ProductInfo: DnaProduct }

/**
 * Adds to the existing module because the imports above make this file a module itself; without
 * any import or export the block would declare '@/core/windows' anew.
 */
declare module '@/core/windows' {
  // In a union such as that of the product introduction, `cate` tells the shapes apart: only
  // 'product' comes with `type` and `unique_key`.
  interface PageExtras {
    'dna/dna_index': Return
    'dna/dna_home': NoExtras
    'dna/dna_centre': NoExtras
    'dna/dna_product_intro':
      | { cate: 'product'; title: string; type: 'detail' | 'enterprise'; unique_key: string }
      | { cate: 'service'; title: string }
    'dna/dna_common_ad': { second_key?: string; FromType?: number }

    'dna/dna_confirm_order_main': Return & { unique_key: string }
    'dna/dna_confirm_order_sub1': FormExtras
    'dna/dna_confirm_order_sub2': FormExtras
    'dna/dna_confirm_order_sub3': FormExtras
    'dna/dna_confirm_order_sub4': FormExtras
    'dna/dna_confirm_order_sub5': FormExtras
    'dna/dna_confirm_order_sub6': FormExtras
    'dna/dna_confirm_order_coupons_list': CouponChoice
    'dna/dna_letter_attorney': NoExtras

    'dna/dna_order_list_main': Return
    'dna/dna_order_list_sub': NoExtras
    'dna/dna_order_detail': Return & { unique_key: string; RefreshViewId?: string; RefreshEvent?: EventName }
    'dna/dna_payment_success': PaidExtras & { Balance?: boolean }

    'dna/dna_report_list_main': NoExtras
    'dna/dna_report_list_search': NoExtras
    'dna/dna_report_list_sub': { SearchView?: boolean }
  }
  // Events typed void carry no data.
  interface PageEvents {
    ShowLetterAttorney: NoExtras
    AgreeLetterAttorney: void
    ChangeOrderListType: { OrderType: OrderTab }
    RefreshDnaOrderList: void
    /** What the server says of it now. */
    DnaOrderRead: Pick<DnaOrder, 'unique_key' | 'pay' | 'status'>
    RefreshOrderTipNumber: { WaitNumber: number }
    ChangeReportListType: { ReportType: ReportTab }
    DnaReportListSearch: { Keyword: string }
  }
}
