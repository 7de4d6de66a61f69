declare module '@/core/windows' {
  interface PageEvents {
    /** At the follow tab: the units that the user follows have changed. */
    RefreshFollowInfo: void
  }
}
