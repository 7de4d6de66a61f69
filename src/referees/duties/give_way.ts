import { rootWindow } from '@/core/windows'
import { openPage } from '@/navigation/openers/common'
import type { Duty, DutyExtras } from './duties'

/** The form and the show page take each other's place. */
export function giveWayTo(page: Duty['editPage' | 'showPage'], extras: DutyExtras) {
  openPage(page, extras)
  setTimeout(() => rootWindow().close('none'), 500)
}
