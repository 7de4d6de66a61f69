/*
 * Checks both ways of keeping searched keywords, the list of ten and the object, by reading each
 * history anew from storage.
 */
import { plusStorageGetItem, plusStorageSetItem } from '@/core/storage'
import { beforeEach, expect, test } from 'vitest'
import { phone } from '../../../tests/phone'
import { newestFirst, useSearchHistory } from './search_history'

beforeEach(() => phone.reset())

test('the last ten keywords are kept, each in its first place, whatever lay there before', () => {
  plusStorageSetItem('History', '{broken')
  const history = useSearchHistory('History')
  for (const word of 'abcdefghijkc') history.add(word)
  // The eleventh word, k, pushes out a; the second c is ignored and keeps its place.
  expect(useSearchHistory('History').words.join('')).toBe('bcdefghijk')
  history.clear()
  expect(plusStorageGetItem('History')).toBe('[]')
})

test('a history stored as an object keeps its order, also with numbers and quotes', () => {
  const history = useSearchHistory('History', newestFirst)
  for (const word of ['7', '"决赛":\\', '2026', '公棚', '7']) history.add(word)
  history.remove('公棚')
  // Parsing the object would put 7 before 2026, so the order is read from the stored text itself.
  expect(useSearchHistory('History', newestFirst).words).toEqual(['2026', '"决赛":\\', '7'])
  expect(JSON.parse(plusStorageGetItem('History')!)).toMatchObject({ 2026: '2026', 7: '7' })
  history.clear()
  expect(plusStorageGetItem('History')).toBeNull()
})
