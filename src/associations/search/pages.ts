/*
 * Merges the association search into the window types; recommendations come as an extra or later
 * by RefreshRecommendAssoc, and may be absent in both.
 */
import type { AssocData } from '../membership/membership'

declare module '@/core/windows' {
  interface PageExtras {
    vexa_assoc_search_main: { RecommendAssoc?: AssocData[] }
    vexa_assoc_search_sub: Record<never, never>
    association_search: Record<never, never>
    association_region_menu: Record<never, never>
  }
  interface PageEvents {
    ShowRegionBlock: void
    RefreshRecommendAssoc: { RecommendAssoc?: AssocData[] }
    AssociationRegionSearch: { AssociationNumber: string }
  }
}
