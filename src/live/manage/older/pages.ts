/**
 * Declares for `@/core/windows` the extras of the older live pages and the payloads of their two
 * events. The details pages need the `unique_key` of a live; the other pages take nothing.
 */
type NoExtras = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    loft_live_manager_main: NoExtras
    loft_live_manager_sub: NoExtras
    loft_live_manager_details: { unique_key: string }
    loft_live_screen_setting: NoExtras
    loft_live_time_buy: NoExtras
    loft_live_manager_intro: NoExtras
    personal_live_manager_sub: NoExtras
    personal_live_manager_details: { unique_key: string }
    personal_live_create: NoExtras
    personal_live_input_loft_main: NoExtras
    personal_live_input_loft_sub: NoExtras
  }
  interface PageEvents {
    SearchInputChange: { key: string }
    SelectLiveLoft: { LoftName: string }
  }
}
