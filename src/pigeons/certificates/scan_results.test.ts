/*
 * Checks how a code is cut out of a scanned text, and that the stored history stays bounded.
 */
import { plusStorageSetItem } from '@/core/storage'
import { expect, test } from 'vitest'
import { encryptedPart, onSaveResult, readHistory, scanResult } from './scan_results'

// A "?" in first place gives nothing, but a quote before it is enough to pass.
test.each([
  ['https://a/v?k=1?2', false, 'k=1?2'],
  ['no query', false, undefined],
  ['?k=1', true, undefined],
  ['"?k=1"', true, 'k=1'],
  ['"a?k=1"', false, 'k=1"'],
])('the code %s, unquoted: %s', (text, unquote, part) => expect(encryptedPart(text, unquote)).toBe(part))

test('the history keeps the last 101 results, also after it was damaged', () => {
  // This is broken JSON, which reads as an empty history, so of the 103 results saved next only
  // the first two drop out.
  plusStorageSetItem('ToolsBarcodeHistory', '[{')
  for (let count = 1; count <= 103; count++) onSaveResult('ToolsBarcodeHistory', scanResult(true, `${count}`))
  const texts = readHistory('ToolsBarcodeHistory').map(({ Text }) => Text)
  expect([texts.length, texts[0], texts.at(-1)]).toEqual([101, '3', '103'])
  expect(readHistory('PigeonBarcodeHistory')).toEqual([])
})
