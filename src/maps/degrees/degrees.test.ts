/*
 * Checks the degree formats, the way back from them, and the two rules for typed input, one for a
 * finished entry and one for each keystroke.
 */
import { expect, test } from 'vitest'
import {
  degreeConvertBackByNum,
  degreeConvertBackByStr,
  formatDegree,
  formatDegreeDetail,
  formatDegreeToDuFen,
  isInRange,
  mayType,
  onGetInputValue,
  onOutputDegree,
} from './degrees'

// 116.0999999 reads 6'0" in whole seconds but 5'59.999640" in the finer format: rounding comes
// before splitting, so 60 never shows.
test.each([
  [116.4, `116°24'0"`, [116, 24, '0.000000'], [116, '24.000000']],
  [-39.5, `39°30'0"`, [39, 30, '0.000000'], [39, '30.000000']],
  [116.0999999, `116°6'0"`, [116, 5, '59.999640'], [116, '5.999994']],
  [116.3, `116°18'0"`, [116, 18, '0.000000'], [116, '18.000000']],
  [29.99999999999, `30°0'0"`, [30, 0, '0.000000'], [30, '0.000000']],
])('%s degrees', (value, text, detail, minutes) => {
  expect([formatDegree(value), formatDegreeDetail(value), formatDegreeToDuFen(value)]).toEqual([
    text,
    detail,
    minutes,
  ])
  // The formats drop the sign, so the way back is compared with the absolute value.
  expect(degreeConvertBackByNum(...formatDegreeDetail(value))).toBeCloseTo(Math.abs(value), 8)
  // Whole seconds lose up to about 0.00014 degrees, hence the looser comparison.
  expect(degreeConvertBackByStr(text)).toBeCloseTo(Math.abs(value), 3)
})

// Minutes above 60 carry over: 116 and 75 make 117.25. Empty fields count as 0.
test.each([
  [['116', '30', ''], 2, `116°30.000000'`],
  [['116', '75'], 3, '117.250000°'],
  [['-116.3'], 1, `116°18'0.000000"`],
  [[], 1, `0°0'0.000000"`],
] as const)('%j in format %s is %s', (fields, format, text) => {
  expect(onOutputDegree(onGetInputValue([...fields]), format)).toBe(text)
})

// The limit itself and 60 are allowed, but zero degrees are not.
test.each([
  [['', '1', '1'], false],
  [['180', '', ''], true],
  [['181'], false],
  [['1', '60', '60'], true],
  [['1', '61', '0'], false],
  [['1', '0', '60.5'], false],
])('the picker takes %j: %s', (fields, isTaken) => expect(isInRange(fields, 180)).toBe(isTaken))

// Typed text is judged sign by sign, each against what stands before it, so '.5' passes as a
// whole.
test.each([
  ['0', '', false, false],
  ['10', '', false, true],
  ['.', '1', false, false],
  ['0', '', true, true],
  ['0', '0', true, false],
  ['.5', '', true, true],
  ['.', '1.5', true, false],
  ['-1', '', true, false],
])('%j after %j, with decimals %s: %s', (typed, value, hasDecimals, may) => {
  expect(mayType(typed, value, hasDecimals)).toBe(may)
})
