/*
 * Merges the centre and suggestion pages, with their events, into the types of '@/core/windows'.
 */
import type { LoftKind } from '../kinds'
import type { RelatedUnit } from './centre'

type NoExtras = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    vexa_loft_center_main: NoExtras
    vexa_loft_center_sub: NoExtras
    vexa_club_center_main: NoExtras
    vexa_club_center_sub: NoExtras
    /**
     * `eleType` is required; the units may be left out, and `RefreshRecommendClub` carries the
     * same kind of list.
     */
    vexa_loftclub_suggest_main: { eleType: LoftKind; RecommendAssoc?: RelatedUnit[] }
    vexa_loftclub_suggest_sub: NoExtras
  }
  interface PageEvents {
    OpenLoftSearchView: void
    OpenClubSearchView: void
    RefreshAssocCenter: void
    RefreshRecommendClub: { RecommendClub?: RelatedUnit[] }
  }
}
