import { expect, test } from 'vitest'
import { tooNew } from './old_phones'

test.each([
  ['await Promise.try(work)', ['Promise.try']],
  ['chosen.union(others)', ['.union(']],
  ['rows.toSorted()', ['.toSorted(']],
  ['form.requestSubmit()', ['.requestSubmit(']],
  ['requestIdleCallback(work)', ['requestIdleCallback(']],
  ["new CompressionStream('gzip')", ['CompressionStream(']],
  ["navigator.wakeLock.request('screen')", ['navigator.wakeLock']],
  ['text.replace(/(?<=\\d)a/, "")', ['a look-behind in a regular expression']],
  // Old enough, or supplied.
  ['structuredClone(rows.at(-1)).findLast(Boolean); Object.hasOwn(a, b); new Map().keys()', []],
  ['URL.canParse(link); AbortSignal.timeout(1)', []],
  // Asked for first.
  ["navigator.wakeLock?.request('screen')", []],
  ["if ('BarcodeDetector' in window) new BarcodeDetector()", []],
  ['if (navigator.vibrate) navigator.vibrate(50)', []],
])('what the oldest phones lack of %s', (code, lacking) => {
  expect(tooNew(code)).toEqual(lacking)
})
