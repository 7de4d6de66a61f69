/*
 * Adds the pages of activities to the shared maps of page extras and events, so that each page
 * name is tied to the data it is opened with. The hand-over pages pass one HandOverFlow along, and
 * the confirm page gets the filled-in form on top of it.
 */
import type { FromData } from '@/core/from_data'
import type { HandOverFlow, HandOverSignupForm } from './hand_over'

type NoExtras = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    activity_detail: { unique_key: string }
    activity_apply: { unique_key: string; FromData?: FromData | null }
    'signup_activity/signup_pigeon_detail': { unique_key: string }
    'signup_activity/signup_pigeon_main': HandOverFlow
    'signup_activity/signup_pigeon_sub': NoExtras
    'signup_activity/signup_pigeon_confirm_main': HandOverFlow & { bodyData: HandOverSignupForm }
    'signup_activity/signup_pigeon_confirm_sub': NoExtras
    'signup_activity/signup_pigeon_look_main': HandOverFlow & { canSingup: boolean }
    'signup_activity/signup_pigeon_look_sub': NoExtras
    'signup_activity/signup_success': { name?: string; TipText?: string; FromData?: FromData | null }
  }
  interface PageEvents {
    RefreshActivityDetail: void
  }
}
