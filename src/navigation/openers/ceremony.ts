/*
 * Opens the award ceremony's index and the detail pages of its prizes and candidates. The detail
 * openers all come from one factory and differ only in their page.
 */
import { GetFromData } from '@/core/from_data'
import type { PagePath } from '@/core/windows'
import type { EventName } from '@/runtime'
import { openPage } from './common'

/**
 * The window's id is spelled differently from the page's path, so a search by id has to use the
 * spelling given here.
 */
export function OpenAwardCeremonIndex(unique_key: string) {
  openPage('ban_jiang/award_ceremony_index_main', { unique_key }, { id: 'award_ceremon_index_main' })
}

interface ReturnData {
  From?: string
  RefreshEvent?: EventName
}

/**
 * Picks the matching paths out of all known pages, so a mistyped or unrelated path below doesn't
 * compile.
 */
type DetailPage = Extract<PagePath, `ban_jiang/${'award_ceremony_prize' | 'candidate_'}${string}_detail_main`>

/** Of a prize or a candidate; only a caller that names itself is returned to. */
const opens = (page: DetailPage) => (unique_key: string, plusData?: ReturnData | null) => {
  // Without From, no FromData field is added at all and a RefreshEvent alone has no effect.
  // Calling GetFromData regardless would pass on the current page's record.
  openPage(page, {
    unique_key,
    ...(plusData?.From && { FromData: GetFromData(plusData.From, plusData.RefreshEvent) }),
  })
}

export const OpenCeremonyPrizeDetail = opens('ban_jiang/award_ceremony_prize_detail_main')
export const OpenCandidateGoodsDetail = opens('ban_jiang/candidate_goods_detail_main')
export const OpenCandidateHouseDetail = opens('ban_jiang/candidate_house_detail_main')
export const OpenCandidateMatchDetail = opens('ban_jiang/candidate_match_detail_main')
export const OpenCandidateInnovateDetail = opens('ban_jiang/candidate_innovate_detail_main')
export const OpenCandidateCompanyDetail = opens('ban_jiang/candidate_company_detail_main')
export const OpenCandidateAuctioneerDetail = opens('ban_jiang/candidate_auctioneer_detail_main')
