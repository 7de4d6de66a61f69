import { GetFromData } from '@/core/from_data'
import type { EventName } from '@/runtime'
import { openPage } from './common'

export function OpenAwardCeremonIndex(unique_key: string) {
  openPage('ban_jiang/award_ceremony_index_main', { unique_key }, { id: 'award_ceremon_index_main' })
}

interface ReturnData {
  From?: string
  RefreshEvent?: EventName
}

/** A prize or a candidate; only a caller that names itself is returned to. */
const ceremonyExtras = (unique_key: string, plusData?: ReturnData | null) => ({
  unique_key,
  ...(plusData?.From && { FromData: GetFromData(plusData.From, plusData.RefreshEvent) }),
})

export function OpenCeremonyPrizeDetail(unique_key: string, plusData?: ReturnData | null) {
  openPage('ban_jiang/award_ceremony_prize_detail_main', ceremonyExtras(unique_key, plusData))
}

export function OpenCandidateGoodsDetail(unique_key: string, plusData?: ReturnData | null) {
  openPage('ban_jiang/candidate_goods_detail_main', ceremonyExtras(unique_key, plusData))
}

export function OpenCandidateHouseDetail(unique_key: string, plusData?: ReturnData | null) {
  openPage('ban_jiang/candidate_house_detail_main', ceremonyExtras(unique_key, plusData))
}

export function OpenCandidateMatchDetail(unique_key: string, plusData?: ReturnData | null) {
  openPage('ban_jiang/candidate_match_detail_main', ceremonyExtras(unique_key, plusData))
}

export function OpenCandidateInnovateDetail(unique_key: string, plusData?: ReturnData | null) {
  openPage('ban_jiang/candidate_innovate_detail_main', ceremonyExtras(unique_key, plusData))
}

export function OpenCandidateCompanyDetail(unique_key: string, plusData?: ReturnData | null) {
  openPage('ban_jiang/candidate_company_detail_main', ceremonyExtras(unique_key, plusData))
}

export function OpenCandidateAuctioneerDetail(unique_key: string, plusData?: ReturnData | null) {
  openPage('ban_jiang/candidate_auctioneer_detail_main', ceremonyExtras(unique_key, plusData))
}
