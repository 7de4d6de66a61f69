/**
 * Merges the race list pages and the region event into the types of '@/core/windows'.
 */
type NoExtras = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    vexa_mygp_main: NoExtras
    vexa_mygp_sub: NoExtras
    vexa_myclub_main: NoExtras
    vexa_myclub_sub: NoExtras
    vexa_gpregion_main: { FromViewId?: string }
    vexa_gpregion_sub: NoExtras
  }
  interface PageEvents {
    allRegion: { stateDeta: string; StateText: string }
  }
}
