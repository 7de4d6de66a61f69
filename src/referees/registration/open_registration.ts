/*
 * Opens the referee registration only after three checks in order: a login, an account other than
 * an association manager's, and the authentication state. The server's answer then picks the page
 * by whether it holds a record, and goes along as RegisterData.
 */
import { checkAuthenticationState, OpenLoginView } from '@/core/authentication'
import { getLoginState, isAssocManagerAccount } from '@/core/user_records'
import { askServer, openPage } from '@/navigation/openers/common'
import { runtime } from '@/runtime'
import type { RefereeRegistration } from './registration'

/** Whoever has applied sees what has become of it. */
export function onOpenRefereeRegister() {
  if (!getLoginState()) return OpenLoginView()
  if (isAssocManagerAccount()) return runtime.dialogs.toast('协会管理员不能进行裁判登记')
  if (!checkAuthenticationState()) return
  void askServer<RefereeRegistration>('GET', 'referee-verify.html', (RegisterData) =>
    openPage(RegisterData.record ? 'about_referee_register_result_main' : 'about_referee_register_main', {
      RegisterData,
    }),
  )
}
