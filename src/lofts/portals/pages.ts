/*
 * Merges the follow pages of lofts and clubs into the types of '@/core/windows'; each main page
 * needs its unit's number.
 */
import type { FromData } from '@/core/from_data'

declare module '@/core/windows' {
  interface PageExtras {
    vexa_gpfollow_main: { LoftNumber: number | string; LoftName?: string; FromData?: FromData | null }
    vexa_gpfollow_sub: Record<never, never>
    vexa_clubfollow_main: { ClubNumber: number | string; ClubName?: string; FromData?: FromData | null }
    vexa_clubfollow_sub: Record<never, never>
  }
}
