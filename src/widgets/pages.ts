import type { CommonConfirmRequest } from './confirm'
import type { CommonTextExtras } from './vexa_common_text_show'

/** A picture of the photo viewer. */
export interface PhotoItem {
  src: string
  /** A small version, shown while the picture loads. */
  msrc?: string
  /** In pixels. */
  w?: number
  h?: number
  /** The caption shows only with a title, which can be a blank. */
  title?: string
  intro?: string
  /** Unix seconds. */
  time?: number
}

declare module '@/core/windows' {
  interface PageExtras {
    photo_swipe_view: {
      PhotoItems?: PhotoItem[] | null
      OpenIndex?: number | string
      /** The key of an album on the server, in place of items. */
      unique_key?: string
    }
    slide_table: Record<never, never>
    vexa_common_confirm: CommonConfirmRequest
    vexa_common_region_select: {
      FromViewId?: string
      State?: number | string
      LocationState?: number | string
    }
    vexa_common_text_show: CommonTextExtras
    vexa_common_text_show_new: CommonTextExtras & { HideBanner?: boolean }
  }
}
