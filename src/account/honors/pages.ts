export {}

declare module '@/core/windows' {
  interface PageExtras {
    my_honor: Record<never, never>
    my_honor_statistics: Record<never, never>
    my_honor_details: Record<never, never>
  }
}
