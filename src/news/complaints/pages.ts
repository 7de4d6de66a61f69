/*
 * Types what the complaint pages are opened with: the detail page gets just a key, and the events
 * carry no data.
 */
import type { FromData } from '@/core/from_data'

declare module '@/core/windows' {
  interface PageExtras {
    complain_write_main: { FromData?: FromData | null }
    complain_write_sub: Record<never, never>
    complain_detail_main: { ComplainKey: string }
  }
  interface PageEvents {
    SubmitComplain: void
    RefreshComplaintList: void
  }
}
