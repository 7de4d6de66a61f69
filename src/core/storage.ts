import { runtime } from '@/runtime'
import { newSystemFunTip, notClearStorage } from './settings'

/**
 * Secrets, the identity number among the user's records, the forms of paid orders, and sums of what was sent, which would give
 * away a pay password, lie in the phone's protected storage.
 */
const protectedKeys = ['Password', 'LoginCode', 'UserData', 'LastOrders', 'ChangesInDoubt']
const storeOf = (key: string) => (protectedKeys.includes(key) ? runtime.secrets : runtime.storage)

export const plusIsReady = () => Boolean(runtime)
export const plusStorageGetItem = (key: string) => storeOf(key).getItem(key)
/** For a list that is changed and written back whole: other tabs of the browser may have added to it. */
export const plusStorageGetNewest = (key: string) => runtime.storage.getNewest(key)
export const plusStorageSetItem = (key: string, value: string) => storeOf(key).setItem(key, value)
/** Whether the next start has it, too. */
export const outlastsStart = (key: string) => storeOf(key).isKept(key)
export const plusStorageRemoveItem = (key: string) => storeOf(key).removeItem(key)
/** For this tab of the browser alone: its others, and the next start, keep it. */
export const plusStorageForgetItem = (key: string) => storeOf(key).removeItem(key, true)
export const plusStorageLenght = () => runtime.storage.keys().length
export function plusStorageClear() {
  runtime.storage.clear()
  runtime.secrets.clear()
}

export const localStorageGetItem = (key: string) => runtime.pageStorage.getItem(key)
export const localStorageSetItem = (key: string, value: string) => runtime.pageStorage.setItem(key, value)
export const localStorageRemoveItem = (key: string) => runtime.pageStorage.removeItem(key)
export const localStorageClear = () => runtime.pageStorage.clear()

/** What only a start or a login writes: the device's description, whether member levels show, and which login it is. */
const rarelyWritten = ['DeviceInfo', 'VipLevelControl', 'LoginTime']

/** What exists nowhere else: race lines, points of a release drive, and what keeps a lost exchange from being made twice. */
const onlyHere = ['ToolsTrackHistory', 'UnsentDrives', 'OpenedExchanges']

const isKept = (key: string) =>
  key in newSystemFunTip || [notClearStorage, rarelyWritten, onlyHere].some((keys) => keys.includes(key))

/** What clearing the cache would free, in bytes. */
export function plusStorageSize(): number {
  const cached = runtime.storage.keys().filter((key) => !isKept(key))
  return cached.reduce((sum, key) => sum + onPlusStorageSize(runtime.storage.getItem(key)!), 0)
}

export function clearStorageCache() {
  for (const key of runtime.storage.keys()) if (!isKept(key)) runtime.storage.removeItem(key)
}

export function onPlusStorageSize(text: string, charset = 'utf-8'): number {
  return /^utf-?16$/i.test(charset) ? text.length * 2 : new TextEncoder().encode(text).length
}
