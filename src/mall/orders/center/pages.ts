/**
 * Declares that `mall/sc_my_center_main` is opened without extras.
 */
declare module '@/core/windows' {
  interface PageExtras {
    'mall/sc_my_center_main': Record<never, never>
  }
}
