/*
 * Opens the referee pages, each only when `checkLogin` passes.
 */
import type { FromData } from '@/core/from_data'
import { openPage } from './common'
import { checkLogin } from '@/core/authentication'

export function OpenMyRefereeCardView() {
  if (checkLogin()) openPage('referee_card/my_referee_card_main')
}

export function OpenLoftRefereeMatchView() {
  if (checkLogin()) openPage('referee_card/loft_referee_match_list_main')
}

export function OpenWaitRefereeMatchList(plusData?: { FromData?: FromData | null } | null) {
  if (!checkLogin()) return
  const FromData = plusData?.FromData
  // Only `FromData` is picked out of `plusData`, so other keys that come along don't reach the
  // page. Without a record the page gets no extras object at all.
  openPage('referee_card/wait_referee_match_main', FromData && { FromData })
}

export function OpenRefereeExperienceView() {
  if (checkLogin()) openPage('referee_card/referee_experience_main')
}
