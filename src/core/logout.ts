import { runtime } from '@/runtime'
import { plusStorageRemoveItem, plusStorageSetItem } from './storage'
import { userRecordKeys } from './user_records'

/** What belongs to the user who was logged in. */
const userKeys = [
  ...userRecordKeys,
  'Password',
  'LoginCode',
  'AuctionLetter',
  'AuctionOfferConfirm',
  'AuctionProxyConfirm',
  'FollowUnreadMsgTotal',
]

/** Ends the login on this phone and tells every page. */
export function logoutClearUserData() {
  plusStorageSetItem('LoginState', 'false')
  userKeys.forEach(plusStorageRemoveItem)
  for (const window of runtime.windows.all()) {
    window.fire('VexaLogoutSucceed')
    window.fire('UpdateLoginState', { LoginState: false })
  }
}
