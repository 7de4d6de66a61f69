import { logoutClearUserData } from '@/core/logout'
import { plusStorageRemoveItem } from '@/core/storage'
import { loginNow } from '@/core/user_records'

/** For the user who wants it. Gives whether he is logged out. */
export async function logOut(send: (path: string) => Promise<{ ok: boolean }>) {
  const before = loginNow()
  // First, so that nobody is logged in again who loads the app anew meanwhile.
  for (const key of ['Password', 'LoginCode']) plusStorageRemoveItem(key)
  const { ok } = await send('passport-logout.html')
  // The answer may come after the next login.
  if (!ok || loginNow() !== before) return false
  logoutClearUserData()
  return true
}
