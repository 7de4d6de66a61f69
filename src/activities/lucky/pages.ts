/**
 * Types what each lucky page is opened with and the one event they share, by merging into the
 * interfaces of `@/core/windows`. None of these pages takes extras, and the event carries no data.
 */
declare module '@/core/windows' {
  interface PageExtras {
    personal_integral_lucky_main: Record<never, never>
    personal_integral_lucky_sub: Record<never, never>
    personal_integral_lucky_rule: Record<never, never>
    personal_integral_lucky_record_main: Record<never, never>
    personal_integral_lucky_record_sub: Record<never, never>
    personal_integral_lucky_edit_info: Record<never, never>
    personal_integral_lucky_detail_info: Record<never, never>
  }
  interface PageEvents {
    ShowLuckyRecordEmpty: void
  }
}
