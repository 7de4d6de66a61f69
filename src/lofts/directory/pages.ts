/*
 * Merges the directory, search and league list pages into the types of '@/core/windows', along
 * with the event for a chosen region.
 */
import type { LoftKind } from '../kinds'

type NoExtras = Record<never, never>
/** A keyword goes before a province; "0" is all of them. */
type UnitSearch = { Keyword?: string; State?: string }

declare module '@/core/windows' {
  interface PageExtras {
    vexa_gpnavigation_main: NoExtras
    vexa_gpnavigation_sub: NoExtras
    vexa_clubnavigation_main: NoExtras
    vexa_clubnavigation_sub: NoExtras
    /**
     * Beyond what the sub page takes, this one accepts the province's text and a view id.
     */
    vexa_loftclub_search_main: UnitSearch & { Cate: LoftKind; StateText?: string; FromViewId?: string }
    vexa_loftclub_search_sub: UnitSearch & { Cate: LoftKind }
    loft_club_list: { Type: 'gp'; Cate: 'league' | 'springleague' }
  }
  interface PageEvents {
    UpdateRegionText: { State: string; StateText: string }
  }
}
