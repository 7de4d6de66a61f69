/*
 * Types what the windows of the session lists are opened with and which events pass between them,
 * by extending the shared window interfaces.
 */
import type { FromData } from '@/core/from_data'

type Nothing = Record<never, never>
/**
 * Expands to eight names, `startDate` to `endDay`. `ConfirmSelectDate` therefore has to carry both
 * days, each with its year, month and day, all as strings.
 */
type RangeField = `${'start' | 'end'}${'Date' | 'Year' | 'Month' | 'Day'}`

declare module '@/core/windows' {
  interface PageExtras {
    /** "market", or "exhibition" for the famous-pigeon mall. */
    'mall/sc_auction_topic_list_main': { Cate?: string; FromData?: FromData | null }
    'mall/sc_auction_topic_list_sub': Nothing
    'mall/sc_auction_date_select_view': Nothing
    /** "normal", "today", "tomorrow", or two days as yyyymmddyyyymmdd. */
    'auction_topic/topic_notimage_list_main': { DateType?: string }
    'auction_topic/topic_notimage_list_sub': { DateType: string }
    'auction_topic/topic_date_select': Nothing
  }
  interface PageEvents {
    ChangeAuctionTopicDate: { Date: string }
    ShowDateSelectView: Nothing
    ConfirmSelectDate: Record<RangeField, string>
    ClickControlItem: { DateType: string; Keyword: string }
    SelectTopicDate: { Date: string; StartTimeText: string; EndTimeText: string }
  }
}
