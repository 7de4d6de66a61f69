/*
 * An address counts as a spreadsheet by the ending of its path, whatever the case; its host, query
 * and fragment don't count, and data addresses fail.
 */
import { expect, test } from 'vitest'
import { isSpreadsheet } from './spreadsheet'

test.each([
  ['https://m.vexa.example/files/成绩表.xls', true],
  ['http://m.vexa.example/2026.XLSX?from=app#1', true],
  ['https://evil.example/game.apk?from=.xls', false],
  ['https://evil.example/game.apk#.xls', false],
  ['https://evil.xls.example/a.xls/game.apk', false],
  ['data:text/plain,.xls', false],
  ['.xls', false],
])('whether %s is a spreadsheet: %s', (address, expected) => {
  expect(isSpreadsheet(address)).toBe(expected)
})
