/**
 * Adds the region picker's extras and its answering event to the shared window types.
 */
declare module '@/core/windows' {
  interface PageExtras {
    vexa_common_region_select: {
      FromViewId?: string
      State?: number | string
      LocationState?: number | string
    }
  }
  interface PageEvents {
    SelectRegion: { State: string; StateText: string }
  }
}
