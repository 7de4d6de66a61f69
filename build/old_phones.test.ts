/*
 * Feeds short pieces of code to tooNew and compares the list it returns with what the oldest
 * phones lack. The answers rest on the installed browser data, so an update of that package can
 * change them.
 */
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
  ['structuredClone(rows)', ['structuredClone(']],
  ['text.replace(/(?<=\\d)a/, "")', ['a look-behind in a regular expression']],
  ["page.querySelector(':is(a, b) i')", ['":is(" in a script']],
  ["row.matches(':not(.a, .b)')", ['":not(.a, " in a script']],
  ["box.style.cssText = 'inset:0'", ['"inset:" in a script']],
  // Old enough, or supplied.
  ['rows.at(-1).findLast(Boolean); Object.hasOwn(a, b); reportError(a); new Map().keys()', []],
  ["row.matches(':not([role=tab])')", []],
  ['URL.canParse(link); AbortSignal.timeout(1)', []],
  // Asked for first.
  ["navigator.wakeLock?.request('screen')", []],
  ["if ('BarcodeDetector' in window) new BarcodeDetector()", []],
  ['if (navigator.vibrate) navigator.vibrate(50)', []],
])('what the oldest phones lack of %s', (code, lacking) => {
  // The whole list is compared: a use reported in addition fails a row as much as a missing one.
  // The rows with an empty list therefore guard against false alarms, which would stop a build.
  expect(tooNew(code)).toEqual(lacking)
})
