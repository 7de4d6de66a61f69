import type { KeyValueStore, Runtime } from '@/runtime/types'
import { openTable } from './table'

/** A browser that blocks all cookies refuses its storage, too, and some apps' own views have none. */
export function hasStorage() {
  try {
    return Boolean(localStorage)
  } catch {
    return false
  }
}

/**
 * A store that lives in memory and writes through to the browser's storage. Each phone keeps its own copy,
 * so that a second tab of the browser doesn't log the first one out.
 */
export function openStore(prefix: string): Runtime['storage'] {
  const values = new Map<string, string>()
  if (!hasStorage()) {
    const store = memoryStore(values)
    return { ...store, getNewest: store.getItem }
  }
  for (const key of Object.keys(localStorage)) {
    if (key.startsWith(prefix)) values.set(key.slice(prefix.length), localStorage.getItem(key)!)
  }
  const refused = new Set<string>()
  const store = memoryStore(values, (key, value) => {
    refused.delete(key)
    if (value === undefined) return localStorage.removeItem(prefix + key)
    try {
      localStorage.setItem(prefix + key, value)
    } catch (error) {
      // The browser's storage is full: the value lasts as long as the phone is open.
      refused.add(key)
      reportError(error)
    }
  })
  const getNewest = (key: string) =>
    refused.has(key) ? store.getItem(key) : localStorage.getItem(prefix + key)
  const isKept = (key: string) => localStorage.getItem(prefix + key) === store.getItem(key)
  return { ...store, getNewest, isKept }
}

function memoryStore(
  values = new Map<string, string>(),
  write: (key: string, value?: string) => void = () => {},
): KeyValueStore {
  return {
    isKept: () => false,
    getItem: (key) => values.get(key) ?? null,
    setItem(key, value) {
      write(key, `${value}`)
      values.set(key, `${value}`)
    },
    removeItem(key, hereOnly) {
      values.delete(key)
      // Another tab may have stored it since.
      if (!hereOnly) write(key)
    },
    clear() {
      for (const key of values.keys()) write(key)
      values.clear()
    },
    keys: () => [...values.keys()],
  }
}

/** Some browsers keep nothing, and on unsafe origins none encrypts: secrets then last as long as the phone is open. */
export const openSecrets = () => openSealedStore().catch(() => memoryStore())

/** Encrypted under a key that the browser keeps and never hands out; read into memory before any page runs. */
async function openSealedStore(): Promise<KeyValueStore> {
  const ask = openTable('secrets', 'secrets')
  const stored: CryptoKey | undefined = await ask('readonly', (secrets) => secrets.get('key'))
  const key =
    stored ??
    (await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']))
  if (!stored) await ask('readwrite', (secrets) => secrets.put(key, 'key'))

  const values = new Map<string, string>()
  const names = (await ask('readonly', (secrets) => secrets.getAllKeys())) as string[]
  async function read(name: string) {
    const { iv, data, key: own = key }: Sealed = await ask('readonly', (secrets) => secrets.get(name))
    const text = await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, own, data)
    values.set(name, new TextDecoder().decode(text))
  }
  // A browser that has lost a key may not even give what was stored with it.
  for (const name of names.filter((name) => name !== 'key')) await read(name).catch(() => {})

  async function write(name: string, value?: string) {
    if (value === undefined) return ask('readwrite', (secrets) => secrets.delete(name))
    const iv = crypto.getRandomValues(new Uint8Array(12))
    const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, new TextEncoder().encode(value))
    return ask('readwrite', (secrets) => secrets.put({ iv, data, key } satisfies Sealed, name))
  }
  const unwritten = new Set<string>()
  let writing = Promise.resolve<unknown>(undefined)
  // One after the other; one that fails doesn't keep the next from being written.
  const store = memoryStore(values, (name, value) => {
    writing = writing
      .then(() => write(name, value))
      .then(
        () => unwritten.delete(name),
        (error) => {
          unwritten.add(name)
          reportError(error)
        },
      )
  })
  return { ...store, isKept: (name) => !unwritten.has(name) }
}

interface Sealed {
  iv: Uint8Array<ArrayBuffer>
  data: ArrayBuffer
  /** The browser may have lost the common one since, with all that it kept. */
  key?: CryptoKey
}
