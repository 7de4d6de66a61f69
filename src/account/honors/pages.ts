declare module '@/core/windows' {
  interface PageExtras {
    my_honor: Record<never, never>
    /** With an account, those of that owner in place of the user's. */
    my_honor_statistics: { AccountId?: string }
    my_honor_details: Record<never, never>
  }
}
