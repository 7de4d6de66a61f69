import { toRaw } from 'vue'

const keys = new WeakMap<object, number>()
let given = 0

/** For rows that the user adds and removes, whose records have no key: each keeps its elements when another goes. */
export function rowKey(row: object) {
  const record = toRaw(row)
  if (!keys.has(record)) keys.set(record, given++)
  return keys.get(record)!
}
