import { rerequestAccountData } from '@/core/login'
import { onSaveUserData } from '@/core/user_records'
import { runtime } from '@/runtime'
import type { Identity } from './identity'

/**
 * The server has somebody's real name: the phone takes over the account's new data and leaves the form. Should they not
 * arrive, the name that it has accepted still tells that the user is authenticated.
 */
export function onRealNameAccepted(accepted: Identity | false, onEnd?: () => void) {
  const end = () => {
    onEnd?.()
    runtime.dialogs.toast('实名认证成功')
    runtime.back()
  }
  rerequestAccountData(end, () => {
    if (accepted) {
      const { name, cardid } = accepted
      onSaveUserData({ name, cardid: cardid.replace(/^(.{2}).*(.{2})$/, '$1******$2') })
    }
    end()
  })
}
