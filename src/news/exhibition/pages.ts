/*
 * Types what the exhibition's pages are opened with and the events they exchange. Some pages get
 * just a unique_key, while others are handed whole records, such as the areas in allData or the
 * activities in actData.
 */
import type {
  ExpositionActivity,
  ExpositionGuide,
  ExpositionHome,
  ExpositionNews,
  ExpositionSellerType,
} from './exposition'

type Key = { unique_key: string }
/**
 * Shared by the detail pages of an activity and lf_brank_detail; each field may be missing.
 */
type Text = { title?: string; content?: string; ShareUrl?: string }

/**
 * Because this file has imports, the block merges into the existing interfaces. Declaring a page
 * name again elsewhere with a different type would not compile.
 */
declare module '@/core/windows' {
  interface PageExtras {
    lf_index_main: Key
    /**
     * The key is required and the data optional, so the page can be opened with the key alone.
     */
    lf_index: { ExhibitionKey: string; ExhibitionData?: ExpositionHome }
    lf_read_news: Record<never, never>
    lf_bussiness: Key
    lf_bussiness_all: { allData: ExpositionSellerType[] }
    lf_buss_sub_detail: Key & { name?: string }
    lf_buss_sub_one: { oneBussData: ExpositionSellerType; bCd?: 1 }
    lf_bussiness_main_detail: Key
    lf_bussiness_detail: Key
    /** `title` is the exhibitor's name. */
    lf_commodiy_detail: { title?: string; name?: string; info?: string; img?: string }
    lf_act_index: { actData?: ExpositionActivity[] | null }
    lf_act_detail: Text & { startTime?: number; endTime?: number }
    lf_brank_main: Key
    lf_brank_index: Record<never, never>
    lf_brank_detail: Text
    lf_guide_main: { guideData?: ExpositionGuide | null }
  }
  interface PageEvents {
    /** From the overview at the directory: show this area. */
    onClickTop: Key & { index: number }
    titleName: { title: string }
  }
}

/** What `OpenReadNewsView` brings to the exhibition's reader. */
export interface OpenedExpositionNews {
  NewsJsonData: ExpositionNews
  StatisticsType?: number
}
