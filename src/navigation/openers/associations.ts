/*
 * Opens the portal pages of associations, lofts and clubs, and the pages for a user's associations
 * and their costs. The three portal openers work alike: they pass the number, a name for the time
 * of loading and a return record.
 */
import type { PageExtras } from '@/core/windows'
import { GetFromData } from '@/core/from_data'
import type { EventName } from '@/runtime'
import { openPage } from './common'
import { checkLogin } from '@/core/authentication'

/** The name to show before the page has loaded, and the way back. */
export interface PortalData {
  /**
   * Stands in for whichever specific name is missing: { Name: '北京' } reaches the association page
   * as AssocName. An empty specific name still wins, since only null and undefined fall through.
   */
  Name?: string
  AssocName?: string
  LoftName?: string
  ClubName?: string
  /**
   * Without it, the current page's own return record is passed on instead of a new one.
   */
  From?: string
  RefreshEvent?: EventName
}

export function OpenAssociationInfoView(nAssocId: string | number, plusData?: PortalData | null) {
  openPage('vexa_assoc_info_main', {
    AssocNumber: nAssocId,
    AssocName: plusData?.AssocName ?? plusData?.Name,
    FromData: GetFromData(plusData?.From, plusData?.RefreshEvent),
  })
}

export function OpenLoftInfoView(nLoftNumber: string | number, plusData?: PortalData | null) {
  openPage('vexa_gpfollow_main', {
    LoftNumber: nLoftNumber,
    LoftName: plusData?.LoftName ?? plusData?.Name,
    FromData: GetFromData(plusData?.From, plusData?.RefreshEvent),
  })
}

export function OpenClubInfoView(nClubNumber: string | number, plusData?: PortalData | null) {
  openPage('vexa_clubfollow_main', {
    ClubNumber: nClubNumber,
    ClubName: plusData?.ClubName ?? plusData?.Name,
    FromData: GetFromData(plusData?.From, plusData?.RefreshEvent),
  })
}

export function OpenMyAssociationListView() {
  if (checkLogin()) openPage('my_association')
}

export function OpenAssociationCostView(
  costData: PageExtras['association_cost']['CostData'],
  strFrom?: string,
  strRefreshEvent?: EventName,
) {
  return openPage('association_cost', { FromData: GetFromData(strFrom, strRefreshEvent), CostData: costData })
}
