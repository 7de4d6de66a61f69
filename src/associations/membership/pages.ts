/*
 * Merges three pages and two events without details into the window types; my_association and
 * my_association_sub take no extras.
 */
import type { HouseData } from '@/core/user_records'

declare module '@/core/windows' {
  interface PageExtras {
    my_association: Record<never, never>
    my_association_sub: Record<never, never>
    set_pige_info: { AssocName: string; AssocNumber: string; HouseData?: HouseData | null }
  }
  interface PageEvents {
    RefreshAssociationList: void
    AssociationSearch: void
  }
}
