import type { FromData } from '@/core/from_data'
import type { ColumnAuthorInfo } from './column'

type NoExtras = Record<never, never>
type Return = { FromData?: FromData | null }

declare module '@/core/windows' {
  interface PageExtras {
    /** `bcd` 1 edits the profile in place of applying. */
    culture_apply: Return & { bcd?: 1; icon?: string; intro?: string }
    /** `bcd` is 1 after an application, 0 after an edit. */
    culture_apply_success: Return & { bcd: 0 | 1 }
    culture_personal_special_main: Return
    culture_personal_special: NoExtras
    culture_personal_special_look_main: { account: string }
    culture_personal_special_look: { account: string }
    culture_personal_detail: Return & {
      account: string
      follow?: boolean
      /** The number of followers. */
      focuse?: number
      self?: boolean
      data: ColumnAuthorInfo
      /** 1 from another's column, 0 from the own. */
      bcd: 0 | 1
    }
    culture_report_main: NoExtras
    culture_report_sub: NoExtras
    culture_auther: NoExtras
    culture_auther_sub: NoExtras
    culture_search: NoExtras
    culture_search_sub: NoExtras
  }
  interface PageEvents {
    /** The own column has changed. */
    reflex: void
    /** The writer's profile has closed. */
    detailBack: { styId?: 1 | 2; val?: string; unique_keyA?: string } | undefined
    CultureReleaseNews: void
    onClickSearch: { val: string; styId?: 1 | 2; actId?: string; unique_key?: string }
  }
}
