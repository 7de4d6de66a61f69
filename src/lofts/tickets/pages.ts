/*
 * Merges the ticket scanning and record pages, and a start signal without payload, into
 * '@/core/windows'.
 */
import type { FromData } from '@/core/from_data'

declare module '@/core/windows' {
  interface PageExtras {
    'loft_manager/game_coupon_barcode_verify': Record<never, never>
    'loft_manager/game_coupon_barcode_record': { FromData?: FromData | null }
    'loft_manager/barcode_record_detail': { key: string }
  }
  interface PageEvents {
    StartBarcodeVerify: void
  }
}
