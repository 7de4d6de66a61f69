declare module '@/core/windows' {
  interface PageExtras {
    /** A whole address. Opened with the animation "zoom-fade-out". */
    vexa_full_screen_video: { VideoUrl?: string }
  }
  interface PageEvents {
    /** From the older player at its own window. */
    PlayVideo: void
    StopVideo: void
    /** Destroys the window's player. */
    CloseVideo: void
  }
}
