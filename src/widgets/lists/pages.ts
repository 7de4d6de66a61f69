declare module '@/core/windows' {
  interface PageExtras {
    slide_table: Record<never, never>
  }
  interface PageEvents {
    /** From a list at its own page. */
    HttpConnectError: { Type: 'offline' | 'error' }
  }
}
