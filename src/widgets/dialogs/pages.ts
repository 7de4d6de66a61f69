/*
 * Merges the confirm dialog's extras and events into the window module's interfaces, so that both
 * carry one request type.
 */
import type { CommonConfirmRequest } from './confirm'

declare module '@/core/windows' {
  interface PageExtras {
    vexa_common_confirm: CommonConfirmRequest
  }
  interface PageEvents {
    ShowCommonConfirmView: CommonConfirmRequest | undefined
    RefreshConfirmTipText: Pick<CommonConfirmRequest, 'ConfirmTipText'>
  }
}
