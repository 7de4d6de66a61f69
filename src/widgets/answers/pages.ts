/**
 * Merges login_ended into PageExtras as a page that names no extras.
 */
declare module '@/core/windows' {
  interface PageExtras {
    login_ended: Record<never, never>
  }
}
