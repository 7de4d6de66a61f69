import { plusStorageRemoveItem, plusStorageSetItem } from '@/core/storage'

/** The next automatic login takes this account with the login code just received, not with an earlier password. */
export function rememberAccount(account: string) {
  plusStorageSetItem('Account', account)
  plusStorageRemoveItem('Password')
}
