/*
 * Merges the association home and centre pages into the window types, so that opening one checks
 * its extras. The two main pages with extras need an association number, which
 * `vexa_assoc_info_main` also accepts as a number.
 */
import type { FromData } from '@/core/from_data'

type NoExtras = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    vexa_assoc_info_main: { AssocNumber: number | string; AssocName?: string; FromData?: FromData | null }
    vexa_assoc_info_sub: NoExtras
    vexa_assoc_info_detail_main: { AssocNumber: string }
    vexa_assoc_info_detail_sub: NoExtras
    vexa_assoc_center_main: NoExtras
    vexa_assoc_center_sub: NoExtras
  }
  interface PageEvents {
    RefreshAssocCenter: void
    OpenAssocSearchView: void
  }
}
