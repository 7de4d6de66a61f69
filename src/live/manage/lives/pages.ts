/*
 * Adds the pages for managing lives to the page types of `@/core/windows`, with the extras that
 * each is opened with, and the events that go between them with what they carry. It holds types
 * alone, so nothing here runs.
 */
import type { FromData } from '@/core/from_data'
import type { LiveInfo } from './own_live'

type NoExtras = Record<never, never>
type Return = { FromData?: FromData | null }
/**
 * The edit page requires both. The create page takes them through `Partial`, where either may be
 * absent without the other.
 */
type Edited = { key_id: string; LiveInfo: LiveInfo }

declare module '@/core/windows' {
  interface PageExtras {
    'live_manage/vexa_live_video_administration': Return
    'live_manage/match_live_list_main': NoExtras
    'live_manage/match_live_list_sub': NoExtras
    'live_manage/personal_live_manager_intro': NoExtras
    'live_manage/vexa_live_video_create_main': Return & Partial<Edited>
    'live_manage/vexa_live_video_create_sub': NoExtras
    'live_manage/vexa_live_video_edit_main': Return & Edited
    'live_manage/vexa_live_video_edit_sub': NoExtras
    'live_manage/vexa_live_video_search_main': Return & { cata: number }
    'live_manage/vexa_live_video_search_sub': NoExtras
    'live_manage/vexa_live_video_detail_main': Return & { key_id: string }
    'live_manage/vexa_live_video_detail_sub': NoExtras
  }
  interface PageEvents {
    RefreshLiveManagerList: void
    SearchLiveObject: { keyword: string }
    /** The loft or club that the search has found, at the form. */
    NameShow: { name: string }
  }
}
