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
  }
}
