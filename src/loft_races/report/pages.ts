/*
 * Declares the extras of the report, full-screen table and flight analysis pages, and the event
 * that refreshes the report.
 */
import type { RaceTabExtras } from '../detail/pages'
import type { LoftMatchReport } from './report'

declare module '@/core/windows' {
  interface PageExtras {
    'match_detail_loft/loft_match_report_sub': RaceTabExtras
    'match_detail_loft/my_report_statis_main': { resultData?: LoftMatchReport }
    'match_detail_loft/my_report_full_screen': {
      unique_key: string
      /**
       * Has the form of `head` from `onRefreshTableData`; its entries match a row's cells by
       * index.
       */
      resultTableHeadData: string[]
      /** The ring comes first in a row. */
      resultTableBodyData: string[][]
    }
    'match_detail_loft/flight_data_analysis_main': { unique_key: string; Footring: string }
  }
  interface PageEvents {
    RefreshMyReportData: void
  }
}
