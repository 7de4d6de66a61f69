import { getLoginState } from '@/core/user_records'
import { openPage } from './common'
import { checkLogin } from '@/core/authentication'

/** Member cards have a login page of their own. */
export function OpenMemberCardView() {
  openPage(getLoginState() ? 'member_card/member_list_main' : 'member_card/member_login_main')
}

export function OpenVerifyMemberCardView() {
  if (checkLogin()) openPage('member_card/card_verify_index')
}
