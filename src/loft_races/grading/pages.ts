/*
 * Registers the grade pages with what each is opened with; only the main page takes data, a whole
 * race as an object.
 */
import type { LoftMatchData } from './grading'

type NoExtras = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    tabbar_sub_loft_grade: NoExtras
    loft_match_grade_intro: NoExtras
    loft_match_grade_main: { LoftMatchData: LoftMatchData }
    loft_match_grade_info: NoExtras
    loft_match_grade_comment: NoExtras
    loft_match_grade_write_comment: NoExtras
    loft_match_grade_comment_detail: NoExtras
  }
}
