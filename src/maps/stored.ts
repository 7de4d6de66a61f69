import { plusStorageGetNewest, plusStorageSetItem } from '@/core/storage'

/** Nothing for what is missing or can't be read. */
export function readStored(key: string): unknown {
  try {
    return JSON.parse(plusStorageGetNewest(key) ?? '')
  } catch {
    return undefined
  }
}

/** A list under a storage key; what isn't one of its records is left out. */
export const storedList = <Item>(key: string, isItem: (item: any) => unknown) => ({
  read(): Item[] {
    const list = readStored(key)
    return Array.isArray(list) ? list.filter((item) => item && isItem(item)) : []
  },
  write: (list: Item[]) => plusStorageSetItem(key, JSON.stringify(list)),
})
