import type { LoginAnswer } from '@/core/login'
import { passwordEncrypted } from '@/core/password'
import * as Code from '@/core/result_codes'
import { post } from '@/core/server'
import { plusStorageGetItem } from '@/core/storage'
import { getAccountId } from '@/core/user_records'

/** The server's answer to a login, which ends at once: it tells what became of a change that has ended the last one. */
export async function tryLogin(
  account = `${getAccountId()}`,
  password = plusStorageGetItem('Password') || plusStorageGetItem('LoginCode') || '',
) {
  const proof = `account=${encodeURIComponent(account)}&password=${passwordEncrypted(password)}`
  const options = { silent: true, changes: false }
  const reply = await post<LoginAnswer>('passport-login.html', proof, { ...options, expect: ['user'] })
  if (reply.ok) await post('passport-logout.html', null, options)
  return reply
}

export async function hasPassword(password: string, account?: string) {
  const { ok, code } = await tryLogin(account, password)
  return ok || code === Code.phoneToProve
}
