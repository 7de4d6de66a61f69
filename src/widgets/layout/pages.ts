/**
 * Adds an event without data to the known `PageEvents`, by declaration merging.
 */
declare module '@/core/windows' {
  interface PageEvents {
    RefreshComponentData: void
  }
}
