/**
 * Names two pages that take no extras and two events without data.
 */
declare module '@/core/windows' {
  interface PageExtras {
    tabbar_home_info: Record<never, never>
    tabbar_home_notice: Record<never, never>
  }
  interface PageEvents {
    OpenHomeNewsView: void
    UpdateChooseArea: void
  }
}
