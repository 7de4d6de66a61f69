/*
 * Opens two stores with the same prefix over one stubbed `localStorage`, as two tabs would, then
 * makes its writes fail and work again to see what each store reads from memory and from the
 * shared storage.
 */
import { expect, test, vi } from 'vitest'
import { openStore } from './storage'

test('two tabs keep their own copies, and read what the last has written, unless it found no room', () => {
  const items = new Map<string, string>()
  let isFull = false
  vi.stubGlobal('reportError', () => {})
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => items.get(key) ?? null,
    removeItem: (key: string) => items.delete(key),
    setItem(key: string, value: string) {
      if (isFull) throw new Error('QuotaExceededError')
      items.set(key, value)
    },
  })
  const [one, other] = [openStore('app:'), openStore('app:')]
  const read = (key: string) => [one, other].flatMap((tab) => [tab.getItem(key), tab.getNewest(key)])

  one.setItem('lines', '1')
  other.setItem('lines', '2')
  expect(read('lines')).toEqual(['1', '2', '2', '2'])
  isFull = true
  one.setItem('lines', '3')
  expect(read('lines')).toEqual(['3', '3', '2', '2'])
  isFull = false
  one.setItem('lines', '4')
  other.removeItem('lines')
  // Storing '4' went through and ended the refusal, so `one` looks in the shared storage again and
  // finds the key gone.
  expect(read('lines')).toEqual(['4', null, null, null])
  vi.unstubAllGlobals()
})
