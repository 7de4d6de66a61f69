export {}

declare module '@/core/windows' {
  interface PageExtras {
    /** A whole address. Opened with the animation "zoom-fade-out". */
    vexa_full_screen_video: { VideoUrl?: string }
  }
}
