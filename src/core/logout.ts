import { runtime } from '@/runtime'
import { VEXA_INDEX_VIEW } from './settings'
import {
  plusStorageForgetItem,
  plusStorageGetItem,
  plusStorageGetNewest,
  plusStorageRemoveItem,
  plusStorageSetItem,
} from './storage'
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

/** Ends the user's login on this phone, in every tab of the browser. */
export function logoutClearUserData() {
  plusStorageSetItem('LoginState', 'false')
  userKeys.forEach(plusStorageRemoveItem)
  tellOfLogout()
}

/** Ends this tab's login. What a newer one in another tab has stored stays. */
export function endLoginHere() {
  plusStorageForgetItem('LoginState')
  const isOutdated = plusStorageGetItem('LoginTime') !== plusStorageGetNewest('LoginTime')
  userKeys.forEach(isOutdated ? plusStorageForgetItem : plusStorageRemoveItem)
  tellOfLogout()
}

function tellOfLogout() {
  runtime.windows.find(VEXA_INDEX_VIEW)?.fire('SetJpushTagsWithAlias', { Tags: [], Alias: '' })
  for (const window of runtime.windows.all()) {
    window.fire('VexaLogoutSucceed')
    window.fire('UpdateLoginState', { LoginState: false })
  }
}
