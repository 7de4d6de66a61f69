export {}

declare module '@/core/windows' {
  interface PageExtras {
    slide_table: Record<never, never>
  }
}
