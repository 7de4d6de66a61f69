import { cbc } from '@noble/ciphers/aes.js'
import { plusStorageGetItem } from './storage'

export const hasPasswordKey = () => Boolean(plusStorageGetItem('PasswordKV'))

/**
 * A password's form on its way to the server: AES-CBC with zero padding under the key that the server sent last,
 * ready to be placed into a form text. Before a key has been received it travels as typed.
 */
export function passwordEncrypted(password: string): string {
  const stored = plusStorageGetItem('PasswordKV')
  if (!stored) return encodeURIComponent(password)
  const { key, iv } = JSON.parse(stored) as { key: string; iv: string }
  const utf8 = new TextEncoder()
  const text = utf8.encode(password)
  const padded = new Uint8Array(Math.ceil(text.length / 16) * 16)
  padded.set(text)
  const sealed = cbc(utf8.encode(key), utf8.encode(iv), { disablePadding: true }).encrypt(padded)
  return encodeURIComponent(btoa(String.fromCharCode(...sealed)))
}
