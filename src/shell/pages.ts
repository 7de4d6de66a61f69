export {}

declare module '@/core/windows' {
  interface PageExtras {
    index: Record<never, never>
    vexa_index: Record<never, never>
  }
}
